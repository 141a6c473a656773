/*
 * Measures laid out text instead of looking at pictures of it: sizes, line counts, scroll
 * positions and the places of single letters. Most checks compare one measured width or height
 * with another, such as a sign with and without a neighbour, so that they hold for whatever size
 * the fonts give. The text area is tested on a stage because it needs pointer and wheel events,
 * and the markup reader is tested on strings alone.
 */
#include "stage/Text.h"
#include "kit/Kit.h"
#include "stage/Fonts.h"
#include "stage/Markup.h"
#include "stage/TextArea.h"
#include "stage/Window.h"
#include <pango/pangocairo.h>

using namespace stage;

namespace {

class TextAreaTest : public LoopTest {
protected:
    Ref<Stage> root = make<Stage>();
};

TEST(TextTest, KnowsItsSizeAndGrowsFromWhereItIsAligned) {
    Text text("Tiến lên", {.size = 40});
    EXPECT_NEAR(text.width(), 158, 12);
    EXPECT_NEAR(text.height(), 54, 3);
    float width = text.width();
    EXPECT_EQ(text.bounds().x, 0);
    text.setStyle({.size = 40, .align = Align::center});
    // The origin stays where it is and the text grows away from it: to both sides when centred, to
    // the left when aligned right.
    EXPECT_NEAR(text.bounds().x, -width / 2, 0.01f);
    text.setStyle({.size = 40, .align = Align::right});
    EXPECT_NEAR(text.bounds().x, -width, 0.01f);
    text.setText("");
    EXPECT_EQ(text.width(), 0);
    // A byte that is not UTF-8 must not make the whole text vanish.
    text.setText("\xff broken");
    EXPECT_GT(text.width(), 0);
}

TEST(TextTest, FieldsWrapShrinkCutAndEndInDots) {
    std::string long_ = "Bạn có muốn chơi ngoại tuyến ngay bây giờ không?";
    Text text(long_, {.size = 20});
    float line = text.height(), whole = text.width();
    text.setField(200);
    // With a field, width() is that of the field; textWidth() is that of the letters in it.
    EXPECT_EQ(text.width(), 200);
    EXPECT_NEAR(text.height(), line * static_cast<float>(text.lines()), 1);
    EXPECT_GE(text.lines(), 3);
    text.setField(whole / 2, Overflow::shrink);
    EXPECT_NEAR(text.textWidth(), whole / 2, 2);
    // Shrunken letters still stand in a line of the old height, so neighbours need not move.
    EXPECT_EQ(text.height(), line);
    text.setField(200, Overflow::dots);
    EXPECT_EQ(text.lines(), 1);
    EXPECT_LE(text.textWidth(), 200);
    text.setField(200, Overflow::wrap, line);
    EXPECT_EQ(text.height(), line);
    text.scrollTo(1000);
    // 1000 is beyond the end, so the scroll stops where the last line fills the field.
    EXPECT_NEAR(text.scrollTop(), text.textHeight() - line, 0.01f);
}

TEST(TextTest, NoLineOfKhmerBeginsWithTheSignThatEndsASentence) {
    std::string letters;
    for (int i = 0; i < 20; ++i) letters += "ក";
    Text text(letters + "។", {.size = 30});
    float whole = text.width();
    // Goes pixel by pixel through the widths, as a bad break may show at just a few of them. Unit
    // 20 is the sign after the twenty letters, and x = 0 would mean that it begins a line.
    for (float width = whole / 3; width < whole + 2; width += 1) {
        text.setField(width);
        ASSERT_GT(text.placeOf(20).x, 0) << width;
        // There are no spaces, so each line break falls inside the one long word: three lines tear
        // it twice.
        ASSERT_EQ(text.tornWords(), text.lines() - 1) << width;
    }
}

TEST(TextTest, EmojiStandAmongLettersThatStayAsTheyAre) {
    auto wide = [](const std::string& text) { return Text(text, {.size = 20}).width(); };
    float face = wide("😀");
    // One picture each, however many signs it has.
    for (auto emoji : {"🇻🇳", "👨‍👩‍👧‍👦", "👍🏽", "1️⃣", "❤️‍🔥"})
        EXPECT_NEAR(wide(emoji), face, 3) << emoji;
    // Digits, # and © can be emoji too, but without the sign that asks for it they keep the width
    // of plain text.
    EXPECT_NEAR(wide("#1 ©😀"), wide("#1 ©") + face, 0.1f);
    EXPECT_NEAR(wide("♥ 5"), wide("♥") + wide(" 5"), 0.5f); // with a space as wide as others
    EXPECT_EQ(Text("Chào 😀", {.size = 20}).height(), Text("Chào", {.size = 20}).height());
}

TEST(TextTest, SignsThatPlayersLoveAreNoBoxes) {
    for (std::string text :
         {"★ ☆ ✓ → ♪ ♡ ♛ ❶", "ღ Hà ღ ツ", "꧁༺ 𝓗𝓪̀ ༻꧂", "ᴛʜᴜ ʜᴀ̀", "ۣۜHà", "╔═█═╗", "( ͡° ͜ʖ ͡°) ಠ‿ಠ"}) {
        // Asks Pango directly, with the same font chain, since a box for a missing glyph has a
        // width as well and would pass a test of sizes.
        std::shared_ptr<PangoLayout> layout(pango_layout_new(fonts::context()), g_object_unref);
        PangoFontDescription* font = pango_font_description_from_string(fonts::chain("Open Sans").c_str());
        pango_layout_set_font_description(layout.get(), font);
        pango_font_description_free(font);
        pango_layout_set_text(layout.get(), text.c_str(), -1);
        EXPECT_EQ(pango_layout_get_unknown_glyphs_count(layout.get()), 0) << text;
        // A fallback font with taller lines must not push the line apart.
        EXPECT_NEAR(Text(text, {.size = 20}).height(), Text("Hà", {.size = 20}).height(), 0.1f) << text;
    }
    auto wide = [](const std::string& text) { return Text(text, {.size = 20}).width(); };
    for (std::string sign : {"★", "ღ", "ʜ", "𝓗"}) {
        EXPECT_NEAR(wide(sign + " 5"), wide(sign) + wide(" 5"), 0.5f) << sign;
    }
}

TEST(TextTest, FindsPlacesOfLetters) {
    // Places count UTF-16 units: a is 0, б is 1, the card takes 2 and 3, and c is 4. A point
    // behind the end gives 5, the length.
    Text text("aб🂡c", {.size = 30});
    EXPECT_EQ(text.placeOf(0).x, 0);
    EXPECT_EQ(text.unitAt({text.placeOf(4).x + 1, 5}), 4);
    EXPECT_EQ(text.unitAt({1000, 5}), 5);
}

TEST_F(TextAreaTest, ScrollsWithWheelAndDrag) {
    auto area = root->addNew<TextArea>("area", 200.0f, 100.0f);
    for (int i = 0; i < 20; ++i) area->append("line " + std::to_string(i) + "\n");
    // The area is 100 high and follows its end while text is appended.
    float end = area->textHeight() - 100;
    EXPECT_EQ(area->height(), 100);
    EXPECT_NEAR(area->scrollTop(), end, 0.01f);
    root->pressPointer({100, 50});
    // Dragging 30 down pulls the text down, so the scroll gets smaller by 30. x = 300 is outside
    // the area, which does not end the drag.
    root->movePointer({300, 80});
    EXPECT_NEAR(area->scrollTop(), end - 30, 0.01f);
    root->releasePointer({100, 80});
    root->movePointer({100, 20});
    EXPECT_NEAR(area->scrollTop(), end - 30, 0.01f);
    // Far more than there is to scroll, so it stops at the top.
    root->turnWheel(100);
    EXPECT_EQ(area->scrollTop(), 0);
}

TEST(MarkupTest, IsReadLeniently) {
    // The plain text and the Pango markup come from one call and must agree. Tags that nobody
    // opened are skipped, and styles may overlap: after </b> the italic goes on in a span of its
    // own. A size of 20 becomes 20480 because Pango counts in 1024ths of a point. A colour or size
    // that makes no sense is dropped while its text stays, and an unknown entity is kept as it was
    // written.
    struct {
        const char* markup;
        const char* plain;
        const char* pango;
    } cases[] = {
        {"a<br>b</br>c<BR/>d", "a\nb\nc\nd", "<span>a\nb\nc\nd</span>"},
        {"a <br/> b", "a\nb", "<span>a\nb</span>"},
        {"1 < 2 & 3", "1 < 2 & 3", "<span>1 &lt; 2 &amp; 3</span>"},
        {"<B>x</i></B>y", "xy", "<span weight=\"800\">x</span><span>y</span>"},
        {"<b><i>x</b>y", "xy",
         "<span style=\"italic\" weight=\"800\">x</span><span style=\"italic\">y</span>"},
        {"<font color='#FF0000' size=\"20\">x", "x", "<span foreground=\"#FF0000\" size=\"20480\">x</span>"},
        {"<font color='red\" x=\"' size='-3'>x</font>", "x", "<span>x</span>"},
        {"&lt;b&gt;&#7871;&#x41;&nope;&", "<b>ếA&nope;&", "<span>&lt;b>ếA&amp;nope;&amp;</span>"},
        {"<a href='http://x'>link</a><img src='http://x'>", "link", "<span>link</span>"},
    };
    for (auto& each : cases) {
        std::string plain;
        EXPECT_EQ(toPangoMarkup(each.markup, plain), each.pango);
        EXPECT_EQ(plain, each.plain);
    }
}

} // namespace
