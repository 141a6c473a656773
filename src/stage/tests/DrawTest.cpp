#include "kit/Kit.h"
#include "stage/Effects.h"
#include "stage/Page.h"
#include "stage/Photo.h"
#include "stage/Picture.h"
#include "stage/PixelFile.h"
#include "stage/Text.h"
#include "stage/Window.h"

using namespace stage;

namespace {

// A real window without a display.
class DrawTest : public LoopTest {
protected:
    DrawTest() { setenv("SDL_VIDEODRIVER", "offscreen", 1); }

    Ref<Stage> root = make<Stage>();
    std::unique_ptr<Window> window;

    void open(int width = 1280, int height = 720) {
        window = std::make_unique<Window>(*root, "test", width, height);
    }
    static std::uint32_t colorAt(const Pixels& picture, int x, int y) {
        const std::uint8_t* pixel = picture.at(x, y);
        return pixel[0] << 16 | pixel[1] << 8 | pixel[2];
    }
    void expectColor(const Pixels& picture, int x, int y, std::uint32_t wanted) {
        std::uint32_t found = colorAt(picture, x, y);
        for (int shift : {0, 8, 16}) {
            EXPECT_NEAR(found >> shift & 255, wanted >> shift & 255, 3)
                << std::hex << found << " instead of " << wanted << std::dec << " at " << x << ", " << y;
        }
    }
    static Pixels plain(int width, int height, std::uint32_t rgb) {
        Pixels pixels(width, height);
        for (std::size_t i = 0; i < pixels.data.size(); i += 4) {
            for (int part = 0; part < 3; ++part)
                pixels.data[i + part] = static_cast<std::uint8_t>(rgb >> (16 - part * 8));
            pixels.data[i + 3] = 255;
        }
        return pixels;
    }
    Ref<Sprite> block(std::string name, const Rect& area, std::uint32_t rgb, float alpha = 1) {
        auto made = root->addNew<Sprite>(std::move(name));
        made->drawing().rect({0, 0, area.width, area.height}, {rgb, alpha});
        made->place(area.x, area.y);
        return made;
    }
};

TEST_F(DrawTest, DrawsInOrderWithAlphaTurnAndTint) {
    open();
    block("ground", {0, 0, 1280, 720}, 0x204060);
    auto red = block("red", {100, 100, 100, 100}, 0xFF0000);
    red->alpha = 0.5f;
    auto turned = block("turned", {400, 100, 100, 50}, 0x00FF00);
    turned->rotation = 90;
    auto tinted = root->addNew<Picture>("tinted", Image::of(plain(50, 50, 0xFFFFFF)));
    tinted->place(600, 100);
    tinted->setEffects(Effects{.tint = {0x8000FF}});
    Pixels picture = window->picture();
    expectColor(picture, 50, 50, 0x204060);
    expectColor(picture, 150, 150, 0x902030);
    expectColor(picture, 375, 150, 0x00FF00);
    expectColor(picture, 425, 120, 0x204060);
    expectColor(picture, 620, 120, 0x8000FF);
}

TEST_F(DrawTest, ATextOfAnyLengthShowsWholeAndOnlyWhatShowsIsDrawn) {
    open();
    auto line = root->addNew<Text>("line", std::string(1100, '_'), TextStyle{.size = 40});
    int under = static_cast<int>(line->baseline()) + 1;
    auto sent = Page::uploaded;
    window->picture();
    EXPECT_LT(Page::uploaded - sent, 2048 * 80);
    for (; line->x > -line->width(); line->x -= 1000) {
        Pixels picture = window->picture();
        auto brightest = [&](int x) {
            std::uint32_t light = 0;
            for (int y = under; y < under + 12; ++y) light = std::max(light, colorAt(picture, x, y) >> 16);
            return light;
        };
        int end = static_cast<int>(std::min(1280.0f, line->x + line->width())) - 4;
        for (int x = 4; x < end; ++x) ASSERT_GT(brightest(x), 50u) << x << ", " << line->x;
    }
}

TEST_F(DrawTest, WhatFadesAtAnEdgeIsAsSharpAsTheWindow) {
    open(2560, 1440);
    auto rows = root->addNew<Sprite>("rows");
    for (int x = 0; x < 1200; ++x) rows->drawing().rect({static_cast<float>(x), 0, 0.5f, 600}, {0xFFFFFF});
    auto faded = make<Sprite>();
    faded->drawing().rect({0, 0, 1200, 600}, Fill::linear({0, 0}, {0, 1}, {{0.9f, {0}}, {1, {0, 0.0f}}}));
    rows->setMask(faded);
    Pixels picture = window->picture();
    for (int x : {100, 1000, 2300}) {
        expectColor(picture, x, 300, 0xFFFFFF);
        expectColor(picture, x + 1, 300, 0x070F1C);
    }
}

TEST_F(DrawTest, ClipsAndMasksLetOnlyTheirInsideBeSeen) {
    open();
    auto clipped = block("clipped", {100, 100, 200, 200}, 0xFF0000);
    clipped->setClip(Rect{50, 50, 50, 50});
    auto masked = block("masked", {400, 100, 200, 200}, 0x00FF00);
    auto hole = make<Sprite>();
    hole->drawing().circle({100, 100}, 50, {0});
    masked->setMask(hole);
    Pixels picture = window->picture();
    expectColor(picture, 120, 120, 0x070F1C);
    expectColor(picture, 170, 170, 0xFF0000);
    expectColor(picture, 220, 220, 0x070F1C);
    expectColor(picture, 500, 200, 0x00FF00);
    expectColor(picture, 460, 160, 0x070F1C);
}

TEST_F(DrawTest, GlowAndShadowReachBeyondAndStayWhileTheInsideDoes) {
    open();
    auto lit = block("lit", {100, 100, 100, 100}, 0xFFFFFF);
    lit->setEffects(Effects{.glow = 12, .glowColor = {0xFF0000}});
    auto raised = block("raised", {400, 100, 100, 100}, 0xFFFFFF);
    raised->setEffects(Effects{.shadow = 4, .shadowDown = 10, .shadowColor = {0x00FF00}});
    Pixels picture = window->picture();
    EXPECT_GT(colorAt(picture, 96, 150) >> 16, 60u);
    expectColor(picture, 150, 150, 0xFFFFFF);
    EXPECT_GT(colorAt(picture, 450, 205) >> 8 & 255, 200u);
    lit->setEffects(Effects{.tint = {0x808080}, .glow = 12, .glowColor = {0xFF0000}});
    expectColor(window->picture(), 150, 150, 0x808080);
    auto sent = Page::uploaded;
    lit->x = 500;
    lit->rotation = 30;
    lit->alpha = 0.5f;
    window->picture();
    EXPECT_EQ(Page::uploaded, sent);
}

TEST_F(DrawTest, WhatFadesInAndOutIsGoneAtOnceForThePointer) {
    open();
    auto dialog = block("dialog", {0, 0, 1280, 720}, 0xFFFFFF);
    dialog->setEffects(Effects{.fadesInAndOut = true});
    dialog->visible = false;
    auto light = [&] { return colorAt(window->picture(), 640, 360) & 255; };
    EXPECT_EQ(light(), 0x1Cu);
    dialog->visible = true;
    EXPECT_EQ(light(), 0x1Cu);
    advance(60ms);
    EXPECT_NEAR(light(), 0x8D, 8);
    advance(100ms);
    EXPECT_EQ(light(), 0xFFu);
    advance(5s);
    dialog->visible = false;
    EXPECT_FALSE(root->hit({640, 360}) == dialog);
    EXPECT_EQ(light(), 0xFFu);
    advance(60ms);
    EXPECT_NEAR(light(), 0x8D, 8);
    advance(100ms);
    EXPECT_EQ(light(), 0x1Cu);
}

TEST_F(DrawTest, TheWindowFillsTheScreenAndComesBack) {
    open();
    window->setFullScreen(true);
    EXPECT_TRUE(window->isFullScreen());
    window->setFullScreen(false);
    EXPECT_FALSE(window->isFullScreen());
}

TEST_F(DrawTest, FitsAnyWindowWithTheBackdropInTheMargins) {
    block("room", {0, 0, 1280, 720}, 0x0000FF)->spread();
    block("all", {0, 0, 1280, 720}, 0xFF0000);
    block("parked", {1280, 0, 500, 720}, 0x00FF00);
    open(900, 900);
    Pixels picture = window->picture();
    expectColor(picture, 450, 450, 0xFF0000);
    expectColor(picture, 450, 50, 0x0000FF);
    expectColor(picture, 450, 850, 0x0000FF);
    Point middle = window->toWindow({640, 360});
    EXPECT_NEAR(middle.x, 450, 0.5f);
    EXPECT_NEAR(middle.y, 450, 0.5f);
    window = nullptr;
    open(1600, 720);
    picture = window->picture();
    expectColor(picture, 100, 360, 0x0000FF);
    expectColor(picture, 1500, 360, 0x0000FF);
    expectColor(picture, 800, 360, 0xFF0000);
    window = nullptr;
    open(1000, 720); // where the stage ends between two pixels
    expectColor(window->picture(), 500, 715, 0x0000FF);
}

TEST_F(DrawTest, ScreensSlideOverTheWholeWindow) {
    auto screen = [&](const char* name, float x, std::uint32_t backdrop, std::uint32_t content) {
        auto made = block(name, {x, 0, 1280, 720}, backdrop);
        made->addNew<Sprite>("backdrop")->drawing().rect({0, 0, 1280, 720}, backdrop);
        made->find("backdrop")->spread();
        made->addNew<Sprite>("content")->drawing().rect({0, 0, 1280, 720}, content);
        made->setClip(Rect{0, 0, 1280, 720});
    };
    screen("leaving", -640, 0x00FF00, 0xFF0000);
    screen("coming", 640, 0x0000FF, 0xFFFFFF);
    open(1600, 720); // with margins 160 wide
    Pixels picture = window->picture();
    expectColor(picture, 10, 360, 0xFF0000);
    expectColor(picture, 630, 360, 0xFF0000);
    expectColor(picture, 650, 360, 0x00FF00); // its margin
    expectColor(picture, 799, 360, 0x00FF00);
    expectColor(picture, 800, 360, 0x0000FF);
    expectColor(picture, 970, 360, 0xFFFFFF);
    expectColor(picture, 1590, 360, 0xFFFFFF);
}

TEST_F(DrawTest, AStillScreenIsNotDrawnAgainAndAPictureGoesUpOnce) {
    open();
    auto image = Image::of(plain(300, 300, 0x123456));
    auto first = root->addNew<Picture>("first", image);
    advance(100ms);
    int frames = window->framesDrawn();
    auto sent = Page::uploaded;
    base::Timer busy(10ms, [] {});
    busy.start();
    advance(1s);
    EXPECT_EQ(window->framesDrawn(), frames);
    auto second = root->addNew<Picture>("second", image);
    second->x = 400;
    advance(100ms);
    EXPECT_EQ(window->framesDrawn(), frames + 1);
    EXPECT_EQ(Page::uploaded, sent);
}

TEST_F(DrawTest, APictureInTheOldPlaceOfAnotherIsDrawn) {
    open();
    auto shown = root->addNew<Picture>("shown", Image::of(plain(50, 50, 0xFF0000)));
    advance(100ms);
    int frames = window->framesDrawn();
    Rect place = shown->image()->area;
    shown->show(nullptr);
    shown->show(Image::of(plain(50, 50, 0x0000FF)));
    EXPECT_EQ(shown->image()->area, place);
    loop.wantFrame();
    advance(100ms);
    EXPECT_EQ(window->framesDrawn(), frames + 1);
    expectColor(window->picture(), 25, 25, 0x0000FF);
}

TEST_F(DrawTest, AMaskMayChangeInside) {
    auto part = [](Sprite* whole, const Rect& area) {
        auto made = whole->addNew<Sprite>("part");
        made->drawing().rect(area, {0xFF00FF});
        return made;
    };
    auto shape = make<Sprite>();
    part(shape, {0, 0, 50, 50});
    auto masked = block("masked", {400, 100, 200, 200}, 0x00FF00);
    masked->setMask(shape);
    open();
    expectColor(window->picture(), 420, 120, 0x00FF00);
    shape->removeAll();
    part(shape, {100, 100, 50, 50});
    Pixels picture = window->picture();
    expectColor(picture, 420, 120, 0x070F1C);
    expectColor(picture, 520, 220, 0x00FF00);
}

TEST_F(DrawTest, SmallPicturesShareAPageAndLeaveTheirPlace) {
    auto first = Image::of(plain(100, 60, 1));
    auto page = first->page;
    Rect place = first->area;
    auto second = Image::of(plain(100, 60, 2));
    EXPECT_EQ(second->page, page);
    first = nullptr;
    auto third = Image::of(plain(90, 62, 3));
    EXPECT_EQ(third->page, page);
    EXPECT_EQ(third->area.x, place.x);
    EXPECT_EQ(third->area.y, place.y);
}

// Drawn from a file of pressed pixels: in half its size, as long as the window shows no more.
TEST_F(DrawTest, APageIsReadWhenItShowsAndPutAwayWhenItDoesNot) {
    Pixels whole = plain(80, 40, 0x204060);
    std::fill_n(whole.at(40, 0), 4, std::uint8_t(255)); // a single light pixel
    std::string bytes = PixelFile::pack({&whole, 1}, {80, 40}, true, 1);
    EXPECT_EQ(PixelFile::of(bytes.substr(0, bytes.size() - 1)), nullptr);
    EXPECT_EQ(PixelFile::of("PIX1"), nullptr);
    auto file = PixelFile::of(bytes);
    ASSERT_TRUE(file);
    EXPECT_EQ(file->read(0, true).data, whole.halved().data);

    std::vector<bool> reads; // whether a half was wanted
    auto page = make<Page>(80, 40, [&](bool half) {
        reads.push_back(half);
        return file->read(0, half);
    });
    auto image = make<Image>(page, Rect{0, 0, 80, 40}, 2.0f);
    auto shown = root->addNew<Picture>("shown", image);
    EXPECT_TRUE(reads.empty());
    open();
    auto sent = Page::uploaded;
    expectColor(window->picture(), 10, 10, 0x204060);
    EXPECT_EQ(Page::uploaded - sent, 40 * 20);
    Page::mark();
    window->picture();
    Page::putAway();
    expectColor(window->picture(), 10, 10, 0x204060);
    EXPECT_EQ(reads.size(), 1u);

    shown->visible = false;
    Page::mark();
    window->picture();
    Page::putAway();
    shown->visible = true;
    page->prepare();
    expectColor(window->picture(), 10, 10, 0x204060);
    EXPECT_EQ(reads, std::vector({true, true}));

    window = nullptr;
    open(2560, 1440);
    expectColor(window->picture(), 40, 0, 0xFFFFFF);
    EXPECT_FALSE(reads.back());
}

TEST_F(DrawTest, WhatIsNotSeenIsNotPainted) {
    struct Counted : Node {
        void paint(Painter& painter) const override {
            ++painted;
            painter.fill(box(), {0xFF0000});
        }
        Rect box() const override { return {0, 0, 10, 10}; }
        mutable int painted = 0;
    };
    open();
    auto hidden = root->addNew<Counted>("hidden");
    hidden->visible = false;
    window->picture();
    EXPECT_EQ(hidden->painted, 0);
    hidden->visible = true;
    expectColor(window->picture(), 5, 5, 0xFF0000);
    window->picture();
    EXPECT_EQ(hidden->painted, 1);
}

TEST_F(DrawTest, PicturesOfTheWebAreRead) {
    using namespace std::string_literals;
    // Without a loss, and with one.
    std::string
        exact = "RIFF\x1E\0\0\0WEBPVP8L\x11\0\0\0/\x02@\0\0\x07P\xC0\x02\x17\xA4\xFF\x81\x88\xE8\x7F\0\0"s,
        usual = "RIFF8\0\0\0WEBPVP8 ,\0\0\0\xB0\x01\0\x9D\x01*\x03\0\x02\0\x02\xC0L%\xA0\x02t\xBA"
                "\0\0\0\0\0\xD6\x37&\x04\xFF\xC8\x31\xDB\xCFo<\x01\xFD\xA9\xB1U<\x9C\0\0\0"s;
    for (auto& file : {exact, usual}) {
        Pixels pixels = Pixels::decode(file.data(), file.size());
        EXPECT_EQ(std::pair(pixels.width, pixels.height), std::pair(3, 2));
    }
    expectColor(Pixels::decode(exact.data(), exact.size()), 2, 1, 0xC08020);
    usual[27] = usual[29] = '\x3F'; // more pixels than anybody shows
    EXPECT_TRUE(Pixels::decode(usual.data(), usual.size()).isEmpty());
}

TEST_F(DrawTest, BrokenAndHugePicturesShowNothing) {
    std::uint8_t huge[40] = {0x89, 'P', 'N', 'G', 13, 10, 26, 10, 0, 0, 0, 13,
                             'I',  'H', 'D', 'R', 0,  1,  0,  0,  0, 1, 0, 0};
    EXPECT_TRUE(Pixels::decode(huge, sizeof(huge)).isEmpty());
    std::uint8_t hugeJpeg[40] = {0xFF, 0xD8, 0xFF, 0xE0, 0, 4,    0,    0,    0xFF,
                                 0xC0, 0,    17,   8,    0, 0x10, 0xFF, 0xFF, 3};
    EXPECT_TRUE(Pixels::decode(hugeJpeg, sizeof(hugeJpeg)).isEmpty());
    EXPECT_TRUE(Pixels::decode("nonsense", 8).isEmpty());
    // A mark without a length leads nobody astray who looks for the size.
    std::string jpeg = photo::jpeg(plain(3, 2, 0x102030), 90);
    jpeg.insert(2, "\xFF\xD0");
    EXPECT_EQ(Pixels::decode(jpeg.data(), jpeg.size()).width, 3);
    // What begins like a small JPEG may be a drawing of any size.
    std::string drawing = "\xFF\xD8\xFF\xC0\x11\x11\x08\x01\x01\x01\x01"
                          R"(<svg width="9" height="9"><rect width="9" height="9"/></svg>)";
    EXPECT_TRUE(Pixels::decode(drawing.data(), drawing.size()).isEmpty());
    EXPECT_EQ(Image::load("/missing.png"), nullptr);
    Picture picture(nullptr);
    EXPECT_EQ(picture.width(), 0);

    Pixels pixels = plain(3, 2, 0x102030);
    pixels.at(0, 0)[3] = 0;
    std::string path = testing::TempDir() + "round.png";
    ASSERT_TRUE(pixels.savePng(path));
    Pixels read = Pixels::load(path);
    EXPECT_EQ(read.width, 3);
    EXPECT_EQ(colorAt(read, 1, 1), 0x102030u);
    EXPECT_EQ(read.at(0, 0)[3], 0);
}

} // namespace
