/*
 * Loads the language's configuration and starts the loading of resources, then builds a set of
 * full-screen sections under one page sprite and steps through them. The constructor itself shows
 * only the backdrop: build() runs later, out of the resource callbacks in the header. Sections are
 * children of page in the order in which they are made, and go() leaves one of them visible at a
 * time. Popups, arrows and the notice are children of the stage root instead, so that stepping
 * does not touch them.
 */
#include "gallery/Gallery.h"
#include "base/Package.h"
#include "device/Device.h"
#include "shell/Settings.h"
#include "stage/Effects.h"
#include "ui/ClipButton.h"
#include <fstream>
#include <nlohmann/json.hpp>

namespace gallery {

using namespace stage;

// An empty argument falls back to "vi". The parameter hides the member of the same name, so the
// body must say this->language: with the bare name an empty argument would lead to paths such as
// "config/glconfig-.json".
Gallery::Gallery(const std::string& language) : language(language.empty() ? "vi" : language) {
    Clip::setLanguage(this->language);
    auto room = Stage::current().addNew<Sprite>("room");
    room->drawing().rect({0, 0, screenWidth, screenHeight}, Fill::down({0x10233A}, {0x070F1C}));
    room->spread();
    // The backdrop covers the whole screen, so it is kept out of pointer input.
    room->touchable = false;
    // Each Resource is one string of file names joined by commas. The entry with ID 40 is the one
    // that onInitializeResourceComplete() asks for by "40", so the two have to change together.
    // download() builds its list in the same shape.
    base::Json resources = base::Json::parse(
        R"([{"ID":0,"Data":[{"Version":"1.0","Resource":"atlasGeneral.png,atlasGeneral.xml,atlasGameLoader.png,atlasGameLoader.xml"}]},
            {"ID":40,"Data":[{"Version":"1.0","Resource":"atlasTLMN.png,atlasTLMN.xml"}]}])");
    // This parse has exceptions on, so a configuration that cannot be read ends the constructor
    // here, before any resource is asked for.
    std::ifstream texts(base::packaged("config/glconfig-" + this->language + ".json"));
    base::Json configuration = base::Json::parse(texts);
    configuration["config"].erase("AvatarPath"); // nothing is fetched
    global.updateConfig(configuration);
    global.updateBuzz(
        base::listOf(shell::Settings::packaged("remarks-" + this->language + ".json"), "remarks"));
    // Comes last because the host's callbacks lead to build(), whose sections use the language and
    // the configuration set above. The address is empty here, whereas download() passes that of
    // its own server.
    assets.initialize(this->language, resources, "", nullptr);
}

// The flag is stored for both states, but only turning it on vibrates. The call comes back to the
// gallery through the vibrator that controls() installs, which moves the switch itself.
void Gallery::setShakeOn(bool on) {
    isShakeOn = on;
    if (on) device::vibrate(1000);
}

void Gallery::playSoundClick() { Stage::current().speaker.play("click"); }
void Gallery::playSoundShowPopup() { Stage::current().speaker.play("popup"); }

// Only "en" and "km" are compared, so every other language gets the first text. A new language
// needs a branch here and a further argument at each caller.
std::string Gallery::say(const char* vi, const char* en, const char* km) const {
    return language == "en" ? en : language == "km" ? km : vi;
}

// The label is made untouchable so that a tap on the words of a button or a row goes to what lies
// under them. The text is returned so that callers can still set a field, markup or name.
Ref<Text> Gallery::label(Sprite* to, float x, float y, const std::string& text, TextStyle style) {
    auto made = to->addNew<Text>("label", text, std::move(style));
    made->place(x, y);
    made->touchable = false;
    return made;
}

// Needs page, so it can only be called once build() has made it. Each call adds one more stop for
// go(), in the order of the calls.
Ref<Sprite> Gallery::section(const std::string& name, const std::string& title) {
    auto made = page->addNew<Sprite>(name);
    // Color 0 with alpha 0 leaves nothing to see, but gives the section a shape of the full screen
    // whatever is drawn on it later.
    made->drawing().rect({0, 0, screenWidth, screenHeight}, {0, 0.0f});
    label(made, 40, 20, title, {.size = 34, .color = pearl, .weight = 800});
    return made;
}

// The order of the calls is the order in which Page Down goes through the sections. Handlers made
// on the way may name notify, popup or framed before these exist, because they read the members
// only when tapped.
void Gallery::build() {
    Stage& root = Stage::current();
    page = root.addNew<Sprite>("gallery");
    texts();
    inputs();
    controls();
    motions();
    drawings();
    cards();
    tableHost();
    lists();
    notices();
    pictures();
    downloads();
    letters();
    animations();
    prizes();
    // Until this call no section has been hidden. With shown still 0 it keeps the first and hides
    // the rest.
    go(0);
    int place = 0;
    // place counts the arrows, which puts "back" at x 760 and "next" at 824. The step is captured
    // by value, as the loop variable is gone by the time of a click.
    for (auto [name, by] : {std::pair{"back", -1}, {"next", 1}}) {
        auto face = make<Clip>("InkButton");
        face->fit(56, 44);
        auto arrow = root.addNew<ui::ClipButton>(name, face);
        label(arrow, 28, 2, by < 0 ? "‹" : "›", {.size = 28, .weight = 800, .align = Align::center});
        arrow->place(760 + 64 * static_cast<float>(place++), 12);
        arrow->on(Pointer::click, this, [this, by] { go(by); });
    }
    // Made after the page and the arrows, and the notice after that, so that each is a later child
    // of the root than what it has to cover.
    popups();
    notify = root.addNew<ui::CompoNotify>("notify");
    notify->playSoundClick = {this, &Gallery::playSoundClick};
    root.on(Keys::down, this, [this](Event& event) {
        auto& key = static_cast<KeyEvent&>(event).key;
        if (key == "PageDown") go(1);
        if (key == "PageUp") go(-1);
        // Steps back by the whole index: from section 5 this is go(-5), which gives 0.
        if (key == "Home") go(-shown);
    });
}

// Moves by a relative step and stops at both ends without wrapping: go(-1) on the first section
// clamps -1 to 0. The page must have a child, as the upper bound would otherwise be -1, below the
// lower one.
void Gallery::go(int by) {
    shown = std::clamp(shown + by, 0, page->count() - 1);
    for (int i = 0; i < page->count(); ++i) page->children()[i]->visible = i == shown;
}

void Gallery::texts() {
    auto s = section("texts", say("Chữ", "Texts", "អក្សរ"));
    const char* scripts[] = {"Tiến lên miền Nam — Bạn có muốn chơi ngay không?",
                             "Tien len — do you want to play right now?",
                             "តើអ្នកចង់លេងក្រៅបណ្តាញឥឡូវនេះទេ?",
                             "ยินดีต้อนรับสู่โต๊ะไพ่",
                             "ကြိုဆိုပါတယ်",
                             "欢迎来到牌桌"};
    float y = 90;
    // exchange() hands the old y to the label and stores the next, so the lines stand at 90, 140,
    // 190 and so on.
    for (auto script : scripts) label(s, 40, std::exchange(y, y + 50), script, {.size = 27});
    label(s, 760, 90, "16 · 2,480,500", {.size = 16, .color = quiet});
    label(s, 760, 120, "2,480,500", {.size = 34, .color = gold, .weight = 800});
    label(s, 760, 180, "+40,000", {.size = 34, .color = gold, .weight = 800, .contour = 9});
    label(s, 1000, 180, "−40,000", {.size = 34, .color = {0xDCE6EC}, .weight = 800, .contour = 9});
    auto rich = label(s, 760, 250, "", {.size = 26});
    // From x 760 a field of 460 ends at 1220. That is the edge at which the long sentence below
    // has to break.
    rich->setField(460);
    rich->setMarkup("<b>" + say("Đậm", "Bold", "ដិត") + "</b> <i>" + say("nghiêng", "italic", "ទ្រេត") +
                    "</i> <font color='#EFC36A' size='34'>" + say("vàng", "gold", "មាស") + "</font><br>" +
                    say("và một dòng dài được ngắt ở mép phải của khung.",
                        "and a long line that breaks at the right edge of its field.",
                        "និងបន្ទាត់វែងមួយដែលបំបែកនៅគែមខាងស្តាំ។"));
    // Each rule is drawn at the very x given to its label, so one sees which point of the text the
    // alignment ties to that x.
    for (auto [align, x] : {std::pair{Align::left, 60.0f}, {Align::center, 400.0f}, {Align::right, 740.0f}}) {
        s->drawing().line({{x, 440}, {x, 500}}, {2, {0xD9A040}});
        label(s, x, 450, say("từ đây", "from here", "ពីទីនេះ"), {.size = 26, .align = align});
    }
    std::string longText = say("Một cái tên quá dài cho chỗ của nó", "A name too long for its place",
                               "ឈ្មោះវែងពេកសម្រាប់កន្លែងរបស់វា");
    int i = 0;
    // The same text in three equal boxes, one for each way to treat what does not fit. A box
    // starts 10 left of its text and is 260 wide, which leaves 10 on both sides of the 240 field.
    for (auto overflow : {Overflow::shrink, Overflow::dots, Overflow::cut}) {
        float x = 60 + 300 * static_cast<float>(i++);
        s->drawing().round({x - 10, 540, 260, 50}, 8, {0x06101D}, {2, {0x315A80}});
        label(s, x, 548, longText, {.size = 24})->setField(240, overflow);
    }
    s->drawing().round({950, 540, 260, 50}, 8, {0x06101D}, {2, {0x315A80}});
    // The fourth box of the row, with the same text and field width, but in a control made to move
    // it.
    auto marquee = s->addNew<ui::MarqueeTextField>("marquee", TextStyle{.size = 24}, 240.0f, 50.0f);
    marquee->place(960, 548);
    marquee->setText(longText);
    auto ticker = s->addNew<ui::ScrollingMessage>("ticker");
    ticker->place(0, 630);
    ticker->repeat = 100;
    ticker->showMessage(say("Chúc mừng năm mới! Chúc bạn một buổi tối vui vẻ.",
                            "Happy new year! Have a merry evening.", "សួស្តីឆ្នាំថ្មី! សូមឱ្យមានពេលល្ងាចរីករាយ។"));
}

void Gallery::motions() {
    auto s = section("motions", say("Chuyển động", "Motions", "ចលនា"));
    std::pair<const char*, Ease> eases[] = {
        {"linear", Ease::linear()},   {"quadOut", Ease::quadOut()},       {"cubicInOut", Ease::cubicInOut()},
        {"backOut", Ease::backOut()}, {"elasticOut", Ease::elasticOut()}, {"bounceOut", Ease::bounceOut()}};
    float y = 100;
    // Start, end and duration are the same in each row, so that balls differ only by their ease.
    // The name serves as label and as node name.
    for (auto& [name, ease] : eases) {
        label(s, 40, y, name, {.size = 20});
        auto ball = s->addNew<Sprite>(name);
        ball->drawing().circle({16, 16}, 15, Fill::down({0xF8DC9A}, {0xD9A040}));
        ball->place(240, y);
        animate(ball, 2s, {.x = 1100}, {.ease = ease, .repeat = -1});
        y += 50;
    }
    auto coin = s->addNew<Sprite>("coin");
    coin->drawing().circle({0, 0}, 18, Fill::down({0xF8DC9A}, {0xD9A040}), {3, {0x8A5C1C}});
    coin->place(300, 620);
    // Start and end share y 620, so the rise and the dip come from the points in through alone.
    animate(coin, 3s, {.x = 1000, .y = 620, .through = {{500, 450}, {800, 680}}}, {.repeat = -1});
}

void Gallery::drawings() {
    auto s = section("drawings", say("Hình vẽ", "Drawings", "គំនូរ"));
    auto& d = s->drawing();
    d.round({40, 100, 200, 120}, 14, Fill::down({0x21456A}, {0x15304E}));
    d.round({270, 100, 200, 120}, {40, 0, 40, 0}, Fill::down({0xD63C33}, {0xB9282A}), {3, {0xF8DC9A}});
    d.circle({580, 160}, 60, Fill::radial({0.5f, 0.4f}, 0.6f, {{0, {0xF8DC9A}}, {1, {0x8A5C1C}}}));
    d.polygon({{700, 220}, {760, 100}, {820, 220}}, {0x315A80}, {2, pearl});
    d.curve({{860, 200}, {930, 110}, {1000, 200}, {1070, 110}}, {6, {0xEFC36A}});
    d.ring({1170, 160}, 40, 56, 0, 250, {0xEFC36A});
    // Returns the square so that each call below can put one property on it, always against the
    // same gradient. The name becomes both node name and caption.
    auto block = [&](const std::string& name, float x, float y) {
        auto made = s->addNew<Sprite>(name);
        made->drawing().rect({0, 0, 160, 160},
                             Fill::linear({0, 0}, {1, 1}, {{0, {0xC62F2A}}, {1, {0xEFC36A}}}));
        made->place(x, y);
        label(made, 80, 62, name, {.size = 20, .weight = 800, .align = Align::center});
        return made;
    };
    // Leaves the middle 120 of 160, so 20 is cut from each side.
    block("clip", 40, 290)->setClip(Rect{20, 20, 120, 120});
    // Each petal is an ellipse whose lower end is at the origin. Turning it by 45 degrees times
    // its number, 0 to 315, makes a flower around that point.
    auto lotus = make<Sprite>();
    for (int petal = 0; petal < 8; ++petal) {
        auto leaf = lotus->addNew<Sprite>("petal");
        leaf->drawing().ellipse({-22, -78, 44, 78}, {0xFFFFFF});
        leaf->rotation = static_cast<float>(petal) * 45;
    }
    // The middle of the 160 square that it will mask. Petals reach 78 from there, just short of
    // the edges. The flower is given to no parent here, only to setMask().
    lotus->place(80, 80);
    block("mask", 290, 290)->setMask(lotus);
    block("tint", 540, 290)->setEffects(Effects{.tint = {0x8080FF}});
    block("blur", 790, 290)->setEffects(Effects{.blur = 5});
    block("glow", 1040, 290)->setEffects(Effects{.glow = 12, .glowColor = {0xF8DC9A}});
    block("alpha", 40, 510)->alpha = 0.5f;
    block("turn", 330, 500)->rotation = 15;
    block("shadow", 540, 510)
        ->setEffects(Effects{.shadow = 9, .shadowDown = 6, .shadowColor = {0x02060C, 0.8f}});
    auto flat = block("scale", 790, 530);
    // Unequal factors turn the square of 160 into 192 by 112, which also stretches its caption.
    flat->scaleX = 1.2f;
    flat->scaleY = 0.7f;
}

} // namespace gallery
