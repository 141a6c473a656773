#include "gallery/Gallery.h"
#include "base/Package.h"
#include "device/Files.h"
#include "stage/Effects.h"
#include "stage/Picture.h"
#include "ui/AtlasPicture.h"
#include "ui/ImageLoader.h"
#include <fstream>
#include <nlohmann/json.hpp>

namespace gallery {

using namespace stage;

namespace {

constexpr Color pearl{0xFBF7EE}, quiet{0xA9B5C0}, gold{0xF8DC9A};
const TextStyle titleStyle{.size = 34, .color = pearl, .weight = 800}, small{.size = 16, .color = quiet};

} // namespace

Gallery::Gallery(const std::string& language) : language(language.empty() ? "vi" : language) {
    Clip::setLanguage(this->language);
    auto room = make<Sprite>();
    room->drawing().rect({0, 0, screenWidth, screenHeight}, Fill::down({0x10233A}, {0x070F1C}));
    Stage::current().backdrop = room;
    base::Json resources = base::Json::parse(
        R"([{"ID":0,"Data":[{"Version":"1.0","Resource":"atlasGeneral.png,atlasGeneral.xml,atlasGameLoader.png,atlasGameLoader.xml"}]},
            {"ID":40,"Data":[{"Version":"1.0","Resource":"atlasTLMN.png,atlasTLMN.xml"}]}])");
    std::ifstream texts(base::packaged("config/glconfig-" + this->language + ".json"));
    base::Json configuration = base::Json::parse(texts);
    configuration["config"].erase("AvatarPath"); // nothing is fetched
    global.updateConfig(configuration);
    assets.initialize(this->language, resources, "", nullptr);
}

void Gallery::playSoundClick() { Stage::current().speaker.play("click"); }
void Gallery::playSoundShowPopup() { Stage::current().speaker.play("popup"); }

std::string Gallery::say(const char* vi, const char* en, const char* km) const {
    return language == "en" ? en : language == "km" ? km : vi;
}

Ref<Text> Gallery::label(Sprite* to, float x, float y, const std::string& text, TextStyle style) {
    auto made = to->addNew<Text>("label", text, std::move(style));
    made->place(x, y);
    made->touchable = false;
    return made;
}

Ref<Sprite> Gallery::section(const std::string& name, const std::string& title) {
    auto made = page->addNew<Sprite>(name);
    made->y = static_cast<float>(sections++) * screenHeight;
    made->drawing().rect({0, 0, screenWidth, screenHeight}, {0, 0.0f});
    label(made, 40, 20, title, titleStyle);
    return made;
}

void Gallery::build() {
    Stage& root = Stage::current();
    page = root.addNew<Sprite>("gallery");
    texts();
    controls();
    motions();
    drawings();
    cards();
    tableHost();
    lists();
    notices();
    pictures();
    area = root.addNew<ui::IOSScrollArea>("area", screenWidth, screenHeight);
    area->Initialize(ui::IOSScrollArea::VERTICAL, page);
    popup = root.addNew<ui::Popup>("popup");
    popup->visible = false;
    framed = root.addNew<ui::PopupRed>("framed", 640.0f, 300.0f);
    framed->visible = false;
    label(framed->container, 20, 20,
          say("Khung với nút đóng", "A frame with its close button", "ស៊ុមជាមួយប៊ូតុងបិទ"), {.size = 26});
    notify = root.addNew<ui::CompoNotify>("notify");
    notify->playSoundClick = {this, &Gallery::playSoundClick};
    root.on(Keys::down, this, [this](Event& event) {
        auto& key = static_cast<KeyEvent&>(event).key;
        if (key == "PageDown") go(1);
        if (key == "PageUp") go(-1);
        if (key == "Home") go(-sections);
    });
}

void Gallery::go(int by) {
    int now = static_cast<int>(std::lround(-page->y / screenHeight));
    page->y = -static_cast<float>(std::clamp(now + by, 0, sections - 1)) * screenHeight;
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
    for (auto script : scripts) label(s, 40, std::exchange(y, y + 48), script, {.size = 30});
    label(s, 760, 90, "16 · 2,480,500", small);
    label(s, 760, 120, "2,480,500", {.size = 34, .color = gold, .weight = 800});
    label(s, 760, 180, "+40,000", {.size = 34, .color = gold, .weight = 800, .contour = 9});
    label(s, 1000, 180, "−40,000", {.size = 34, .color = {0xDCE6EC}, .weight = 800, .contour = 9});
    auto rich = label(s, 760, 250, "", {.size = 26});
    rich->setField(460);
    rich->setMarkup("<b>" + say("Đậm", "Bold", "ដិត") + "</b> <i>" + say("nghiêng", "italic", "ទ្រេត") +
                    "</i> <font color='#EFC36A' size='34'>" + say("vàng", "gold", "មាស") + "</font><br>" +
                    say("và một dòng dài được ngắt ở mép phải của khung.",
                        "and a long line that breaks at the right edge of its field.",
                        "និងបន្ទាត់វែងមួយដែលបំបែកនៅគែមខាងស្តាំ។"));
    for (auto [align, x] : {std::pair{Align::left, 60.0f}, {Align::center, 400.0f}, {Align::right, 740.0f}}) {
        s->drawing().line({{x, 440}, {x, 500}}, {2, {0xD9A040}});
        label(s, x, 450, say("từ đây", "from here", "ពីទីនេះ"), {.size = 26, .align = align});
    }
    std::string longText = say("Một cái tên quá dài cho chỗ của nó", "A name too long for its place",
                               "ឈ្មោះវែងពេកសម្រាប់កន្លែងរបស់វា");
    int i = 0;
    for (auto overflow : {Overflow::shrink, Overflow::dots, Overflow::cut}) {
        float x = 60 + 300 * static_cast<float>(i++);
        s->drawing().round({x - 10, 540, 260, 50}, 8, {0x06101D}, {2, {0x315A80}});
        label(s, x, 548, longText, {.size = 24})->setField(240, overflow);
    }
    auto marquee = s->addNew<ui::MarqueeTextField>("marquee", TextStyle{.size = 24}, 240.0f, 50.0f);
    marquee->place(960, 548);
    marquee->setText(longText);
    auto ticker = s->addNew<ui::ScrollingMessage>("ticker");
    ticker->place(10, 630);
    ticker->repeat = 100;
    ticker->showMessage(say("Chúc mừng năm mới! Chúc bạn một buổi tối vui vẻ.",
                            "Happy new year! Have a merry evening.", "សួស្តីឆ្នាំថ្មី! សូមឱ្យមានពេលល្ងាចរីករាយ។"));
}

void Gallery::controls() {
    auto s = section("controls", say("Nút và ô chọn", "Buttons and boxes", "ប៊ូតុង និងប្រអប់"));
    float x = 60;
    for (auto texture : {"BtnAgree", "BtnDisagree", "BtnConfirm", "BtnExit", "BtnOK"}) {
        auto button = s->addNew<ui::TextureButton>(texture, texture);
        button->place(x, 100);
        button->on(Pointer::click, this, &Gallery::playSoundClick);
        x += button->width() + 24;
    }
    auto group = make<ui::GroupRadio>();
    const std::string speeds[] = {say("Nhanh", "Fast", "លឿន"), say("Vừa", "Medium", "មធ្យម"),
                                  say("Chậm", "Slow", "យឺត")};
    for (int i = 0; i < 3; ++i) {
        float y = 240 + 70 * static_cast<float>(i);
        auto box = s->addNew<ui::CheckBox>("box" + std::to_string(i),
                                           say("Tự chọn bài", "Smart selection", "ជ្រើសស្វ័យប្រវត្តិ"));
        box->place(60, y);
        box->setColor(pearl);
        if (i < 2) box->setSelected(true);
        if (i == 1) box->setEnabled(false);
        auto radio = s->addNew<ui::RadioButton>("radio" + std::to_string(i), group, speeds[i]);
        radio->place(460, y);
        radio->setColor(pearl);
        if (i == 1) radio->setSelected(true);
    }
    for (bool on : {true, false}) {
        auto control = s->addNew<ui::OnOffController>(on ? "on" : "off", say("Âm thanh", "Sound", "សំឡេង"));
        control->place(1000, on ? 240 : 310);
        control->setON(on);
    }
    for (int level = 1; level <= 6; ++level) {
        s->addNew<ui::VipIcon>("vip" + std::to_string(level), level)
            ->place(60 + 130 * static_cast<float>(level - 1), 500);
    }
}

void Gallery::motions() {
    auto s = section("motions", say("Chuyển động", "Motions", "ចលនា"));
    std::pair<const char*, Ease> eases[] = {
        {"linear", Ease::linear()},   {"quadOut", Ease::quadOut()},       {"cubicInOut", Ease::cubicInOut()},
        {"backOut", Ease::backOut()}, {"elasticOut", Ease::elasticOut()}, {"bounceOut", Ease::bounceOut()}};
    float y = 100;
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
    auto block = [&](const std::string& name, float x, float y) {
        auto made = s->addNew<Sprite>(name);
        made->drawing().rect({0, 0, 160, 160},
                             Fill::linear({0, 0}, {1, 1}, {{0, {0xC62F2A}}, {1, {0xEFC36A}}}));
        made->place(x, y);
        label(made, 10, 60, name, {.size = 20, .weight = 800});
        return made;
    };
    block("clip", 40, 300)->setClip(Rect{20, 20, 120, 120});
    auto lotus = make<Sprite>();
    for (int petal = 0; petal < 8; ++petal) {
        auto leaf = lotus->addNew<Sprite>("petal");
        leaf->drawing().ellipse({-22, -78, 44, 78}, {0xFFFFFF});
        leaf->rotation = static_cast<float>(petal) * 45;
    }
    lotus->place(80, 80);
    block("mask", 260, 300)->setMask(lotus);
    block("tint", 480, 300)->setEffects(Effects{.tint = {0x8080FF}});
    block("blur", 700, 300)->setEffects(Effects{.blur = 5});
    block("glow", 920, 300)->setEffects(Effects{.glow = 12, .glowColor = {0xF8DC9A}});
    auto turned = block("shadow", 1090, 520);
    turned->setEffects(Effects{.shadow = 9, .shadowDown = 6, .shadowColor = {0x02060C, 0.8f}});
    auto faded = block("alpha", 60, 520);
    faded->alpha = 0.5f;
    auto rotated = block("turn", 400, 540);
    rotated->rotation = 15;
}

void Gallery::lists() {
    auto s = section("lists", say("Danh sách", "Lists", "បញ្ជី"));
    auto rows = s->addNew<Sprite>("rows");
    rows->place(40, 100);
    for (int i = 0; i < 1000; ++i) {
        auto row = rows->addNew<Sprite>("row" + std::to_string(i));
        row->drawing().round({0, 0, 500, 56}, 8, Fill::down({0x1A3858}, {0x122A45}));
        row->y = static_cast<float>(i) * 64;
        label(row, 20, 12, say("Bàn ", "Board ", "តុ ") + std::to_string(i + 1), {.size = 22});
        label(row, 480, 12, "5,000", {.size = 22, .color = gold, .weight = 800, .align = Align::right});
        row->on(Pointer::click, this, &Gallery::playSoundClick);
    }
    auto inner = s->addNew<ui::IOSScrollArea>("scroll", 500.0f, 560.0f);
    inner->place(40, 100);
    inner->Initialize(ui::IOSScrollArea::VERTICAL, rows);

    auto strip = s->addNew<Sprite>("strip");
    strip->place(620, 100);
    auto content = strip->addNew<Sprite>("content");
    for (int i = 0; i < 4; ++i) {
        auto one = content->addNew<Sprite>("page" + std::to_string(i));
        one->x = static_cast<float>(i) * 600;
        one->drawing().round({10, 0, 580, 300}, 22,
                             Fill::down({i % 2 ? 0x2B5B87u : 0xB32826u}, {i % 2 ? 0x173653u : 0x7E1719u}));
        label(one, 300, 110, std::to_string(i + 1), {.size = 60, .weight = 800, .align = Align::center});
    }
    pager = make<ui::IPhonePageScroller>(content, 600.0f, 300.0f);
    paging.call = [this] { pager->process(base::Time(16667)); };
    content->on(Pointer::press, this, [this] { paging.start(); });
    pager->on(ui::IPhonePageScrollerEvents::PAGE_FOCUS_END, this, [this] { paging.stop(); });
}

void Gallery::notices() {
    auto s = section("notices", say("Thông báo và trang", "Notices and pages", "សេចក្តីជូនដំណឹង និងទំព័រ"));
    std::string question = say("Bạn có muốn chơi ngoại tuyến ngay bây giờ không?",
                               "Do you want to play offline right now?", "តើអ្នកចង់លេងក្រៅបណ្តាញឥឡូវនេះទេ?");
    auto button = [&](const std::string& name, float x, float y, auto act) {
        auto made = s->addNew<Button>(name);
        made->drawing().round({0, 0, 260, 64}, 16, Fill::down({0x2C557C}, {0x1F4265}));
        label(made, 130, 15, name, {.size = 24, .align = Align::center});
        made->place(x, y);
        made->on(Pointer::click, this, act);
    };
    button("none", 60, 120, [=, this] { notify->Show(question, {.timeOut = 10s, .showCountdown = true}); });
    button("agree", 360, 120, [=, this] { notify->ShowWithAgree(question, {}); });
    button("yesno", 660, 120, [=, this] { notify->ShowWithArgreeAndNoAgree(question, {}, {}); });
    button("confirm", 60, 220, [=, this] { notify->ShowWithConfirm(question, {}); });
    button("exit", 360, 220, [=, this] {
        notify->ShowWithExit(question, {}, {.closeButton = false, .timeOut = 10s, .showCountdown = true});
    });
    button("ok", 660, 220, [=, this] { notify->ShowNormal(question, {}); });
    button("framed", 60, 320, [this] { framed->visible = true; });
    button("page", 360, 320, [this] {
        popup->setTitle(say("Một trang", "A page", "ទំព័រមួយ"));
        popup->slideIn({this, [this] { popup->startLoad({0, 130, screenWidth, 590}, -1, 3s); }});
        popup->on(Pointer::click, this, [this] { popup->slideOut(); });
    });
}

void Gallery::pictures() {
    auto s = section("pictures", say("Hình ảnh và tải về", "Pictures and downloads", "រូបភាព និងការទាញយក"));
    // From the stand-in web server, as other people's pictures come.
    std::string file = *device::readFile(base::packaged("atlas/" + language + "/0/atlasGeneral.png"));
    server.put("/picture.png", club::Answer{file, 200, "image/png"});
    for (int i = 0; i < 3; ++i) {
        ui::ImageLoader::getInstance().loadImagePath(
            server.address("/picture.png"), {.container = s.get(),
                                             .name = "picture",
                                             .place = {40 + 300 * static_cast<float>(i), 100, 280, 280},
                                             .proportional = true});
    }
    bar = s->addNew<ui::LoadingResourceBar>("bar");
    bar->place(280, 520);
    bar->updateRatioProgressBar(64);
    web = std::make_unique<ui::WebPanel>(s);
    web->place({940, 100, 300, 280});
    web->load("https://club.example/news?id=1");
    web->setVisible(true);
}

} // namespace gallery
