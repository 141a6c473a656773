#include "stage/BitmapText.h"
#include "kit/Kit.h"

using namespace stage;

namespace {

Ref<Image> picture() { return Image::of(Pixels(64, 32)); }

constexpr auto asText = R"(info face="A B" size=20 bold=0
common lineHeight=24 base=20 scaleW=64 scaleH=32 pages=1
page id=0 file="x.png"
chars count=3
char id=49 x=0 y=0 width=10 height=20 xoffset=1 yoffset=2 xadvance=12 page=0 chnl=15
char id=50 x=10 y=0 width=10 height=20 xoffset=0 yoffset=2 xadvance=10 page=0
char id=32 x=0 y=0 width=0 height=0 xoffset=0 yoffset=0 xadvance=6 page=0
kernings count=1
kerning first=49 second=50 amount=-2
)";

constexpr auto asXml = R"(<?xml version="1.0"?><font><info face="A" size="20"/><common lineHeight="24"/>
<chars count="3"><char id="49" x="0" y="0" width="10" height="20" xoffset="1" yoffset="2" xadvance="12"/>
<char id="50" x="10" y="0" width="10" height="20" xoffset="0" yoffset="2" xadvance="10"/>
<char id="32" xadvance="6"/></chars><kernings><kerning first="49" second="50" amount="-2"/></kernings></font>)";

TEST(BitmapTextTest, LaysOutBothForms) {
    for (auto description : {asText, asXml}) {
        auto font = BitmapFont::read(description, picture());
        ASSERT_TRUE(font);
        BitmapText text(font, "12 1", Align::center);
        EXPECT_EQ(text.bounds(), (Rect{-19, 0, 38, 24}));
        EXPECT_EQ(BitmapText(font, "12 1", Align::right).bounds().x, -38);
        text.setWidth(100);
        EXPECT_EQ(text.bounds(), (Rect{0, 0, 100, 24}));
        text.setWidth(30); // it grows with its text
        EXPECT_EQ(text.width(), 38);
    }
}

TEST(BitmapTextTest, CopesWithWhatIsMissing) {
    EXPECT_FALSE(BitmapFont::read(asText, nullptr));
    EXPECT_FALSE(BitmapFont::read("<font><char id=", picture()));
    EXPECT_EQ(BitmapText(nullptr, "12").width(), 0);
    BitmapText khmer(BitmapFont::read(asText, picture()), "ខ្ញុំ");
    EXPECT_GT(khmer.width(), 10);
}

} // namespace
