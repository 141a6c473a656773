/*
 * Builds the sections for the toolkit: inputs, buttons, lists, notices, pictures, downloads,
 * fonts, sounds and animations. Each method makes its section, fills it with controls in notable
 * states and ties the handlers to the gallery, which keeps in members what has to outlast the
 * method. A web server inside the program serves pictures and downloads, so that loading, failure
 * and retry can be seen without outside help. A download goes from the button through the asset
 * manager and comes back by way of the host methods, which drive the bar and the notices.
 */
#include "base/Package.h"
#include "club/Portal.h"
#include "device/Device.h"
#include "device/Files.h"
#include "gallery/Gallery.h"
#include "stage/BitmapText.h"
#include "stage/TextArea.h"
#include "stage/TextInput.h"
#include "ui/AssetsLoader.h"
#include "ui/AtlasPicture.h"
#include "ui/ClipButton.h"
#include "ui/DynamicAnimationManager.h"
#include "ui/ImageLoader.h"
#include "ui/TextureButton.h"
#include <filesystem>
#include <nlohmann/json.hpp>

namespace gallery {

using namespace stage;

namespace {

// lists() draws all eight as tiles, pictures() only the first four, so a shorter list has to be
// matched there.
constexpr const char* games[] = {"tienlen", "phom", "samloc", "binh", "xito", "lieng", "taixiu", "xocdia"};

} // namespace

// The name is also the caption, which is why captions stay the same in every language. A face 260
// wide puts the middle of the caption at 130.
void Gallery::button(Sprite* to, const std::string& name, float x, float y, base::Call<> act) {
    auto face = make<Clip>("InkButton");
    face->fit(260, 64);
    auto made = to->addNew<ui::ClipButton>(name, face);
    label(made, 130, 15, name, {.size = 24, .weight = 800, .align = Align::center});
    made->place(x, y);
    made->on(Pointer::click, this, act);
}

void Gallery::inputs() {
    auto s = section("inputs", say("Ô nhập chữ", "Text inputs", "ប្រអប់បញ្ចូលអក្សរ"));
    struct Field {
        const char* name;
        std::string title, text;
        std::string filter;
        int limit;
    };
    float y = 100;
    // The temporary list lives as long as the loop, so references into it hold. Each Field is one
    // case: a short limit, a long text, a digit filter, a masked wrong entry and a locked one.
    for (auto& [name, title, text, filter, limit] :
         {Field{"nick", say("Biệt danh", "Nickname", "ឈ្មោះហៅក្រៅ"), "", "", 12},
          Field{"filled", say("Lời chào", "Greeting", "ពាក្យស្វាគមន៍"),
                say("Chúc mừng năm mới, chúc cả nhà vui vẻ!", "Happy new year to everybody here!",
                    "សួស្តីឆ្នាំថ្មីដល់អ្នកទាំងអស់គ្នា!"),
                "", 0},
          Field{"amount", say("Chỉ chữ số", "Digits only", "តែលេខ"), "5000", "0-9", 9},
          Field{"password", say("Mật khẩu sai", "Wrong password", "ពាក្យសម្ងាត់ខុស"), "secret", "", 0},
          Field{"off", say("Đã khóa", "Locked", "បានចាក់សោ"), "An", "", 0}}) {
        label(s, 60, y + 12, title, {.size = 24, .color = quiet});
        auto input = s->addNew<TextInput>(name, 360.0f, 56.0f, TextStyle{.size = 24});
        input->place(290, y);
        input->setPlaceholder(say("Nhập ở đây", "Type here", "វាយនៅទីនេះ"));
        input->setText(text);
        input->filter = filter;
        input->limit = limit;
        // Compares the node's name and not the loop's, which is a const char* and would be
        // compared by address.
        if (input->name == "password") {
            input->setMasked(true);
            input->setWrong(true);
        }
        if (input->name == "off") input->setEnabled(false);
        y += 84;
    }
    // The frame leaves 20 at the sides and 16 above and below the area of 460 by 360.
    s->drawing().round({720, 100, 500, 392}, 14, {0x06101D}, {2.5f, {0x315A80}});
    auto area = s->addNew<TextArea>("area", 460.0f, 360.0f, TextStyle{.size = 22});
    area->place(740, 116);
    for (int line = 1; line <= 30; ++line) {
        // The break goes before each line but the first, so that the text has no empty line at its
        // end.
        area->append(
            (line > 1 ? "\n" : "") + std::to_string(line) + ". " +
            say("Kéo để đọc những dòng cũ hơn.", "Drag to read the lines above.", "អូសដើម្បីអានបន្ទាត់ខាងលើ។"));
    }
}

void Gallery::controls() {
    auto s = section("controls", say("Nút và ô chọn", "Buttons and boxes", "ប៊ូតុង និងប្រអប់"));
    float x = 60;
    // The string is both node name and texture. Widths differ between textures, so x moves on by
    // the width found plus a gap of 24.
    for (auto texture : {"BtnAgree", "BtnDisagree", "BtnConfirm", "BtnExit"}) {
        auto each = s->addNew<ui::TextureButton>(texture, texture);
        each->place(x, 90);
        each->on(Pointer::click, this, &Gallery::playSoundClick);
        x += each->width() + 24;
    }
    // One family a row: up, over, pressed, off.
    float y = 190;
    for (auto family : {"RedButton", "InkButton", "PearlButton"}) {
        for (int state = 1; state <= 4; ++state) {
            auto face = s->addNew<Clip>(family, family);
            face->fit(130, 56);
            // Frames count from 1, hence the minus one in the placing below.
            face->gotoAndStop(state);
            face->place(60 + 154 * static_cast<float>(state - 1), y);
        }
        y += 76;
    }
    // One group for the three radio buttons below, which makes them exclude each other.
    auto group = make<ui::GroupRadio>();
    const std::string speeds[] = {say("Nhanh", "Fast", "លឿន"), say("Vừa", "Medium", "មធ្យម"),
                                  say("Chậm", "Slow", "យឺត")};
    for (int i = 0; i < 3; ++i) {
        float row = 194 + 76 * static_cast<float>(i);
        auto box = s->addNew<ui::CheckBox>("box" + std::to_string(i),
                                           say("Tự chọn bài", "Smart selection", "ជ្រើសស្វ័យប្រវត្តិ"));
        box->place(720, row);
        box->setColor(pearl);
        // Gives three states in three rows: selected, selected but disabled, and clear.
        if (i < 2) box->setSelected(true);
        if (i == 1) box->setEnabled(false);
        auto radio = s->addNew<ui::RadioButton>("radio" + std::to_string(i), group, speeds[i]);
        radio->place(1040, row);
        radio->setColor(pearl);
        if (i == 1) radio->setSelected(true);
    }
    for (bool on : {true, false}) {
        auto control = s->addNew<ui::OnOffController>(on ? "on" : "off", say("Âm thanh", "Sound", "សំឡេង"));
        control->place(on ? 860 : 1120, 430);
        control->setON(on);
    }
    // A device that vibrates shows it here.
    auto* shake = s->addNew<ui::OnOffController>("shake", say("Rung", "Vibration", "ញ័រ")).get();
    shake->place(1120, 520);
    // A tap ends up in the lambda below: setShakeOn() vibrates the device, and the device calls
    // the vibrator.
    shake->on(ui::OnOffController::EVENT_CHANGE, this, [this, shake] { setShakeOn(shake->isON()); });
    // The resting x is read once, after place(), and kept in the lambda. Were it read at each
    // vibration, one that began during another would take a shifted position for the resting one.
    device::setVibrator(
        {shake, [shake, rest = shake->x](int milliseconds) {
             // A swing takes 50 ms, so 1000 ms gives 20 repeats; anything under 50 gives 0 by
             // integer division. onEnd puts x back, as the tween aims 6 to the right of it.
             animate(shake, 50ms, {.x = rest + 6},
                     {.repeat = milliseconds / 50, .onEnd = {shake, [shake, rest] { shake->x = rest; }}});
         }});
    for (int level = 1; level <= 6; ++level) {
        s->addNew<ui::VipIcon>("vip" + std::to_string(level), level)
            ->place(60 + 130 * static_cast<float>(level - 1), 530);
    }
}

void Gallery::lists() {
    auto s = section("lists", say("Danh sách", "Lists", "បញ្ជី"));
    auto rows = s->addNew<Sprite>("rows");
    rows->place(40, 100);
    // A thousand real rows, to put a load on the scrolling. At 64 apart and 56 high they leave
    // gaps of 8 and reach about 64000 down, behind a window of 568.
    for (int i = 0; i < 1000; ++i) {
        auto row = rows->addNew<Sprite>("row" + std::to_string(i));
        row->drawing().round({0, 0, 500, 56}, 8, Fill::down({0x1A3858}, {0x122A45}));
        row->y = static_cast<float>(i) * 64;
        label(row, 20, 12, say("Bàn ", "Board ", "តុ ") + std::to_string(i + 1), {.size = 22});
        label(row, 480, 12, "5,000", {.size = 22, .color = gold, .weight = 800, .align = Align::right});
        // chosen is assigned only after this loop. The handler captures this and reads the member
        // at the tap, so the order does no harm.
        row->on(Pointer::click, this, [this, i] { chosen->setText(std::to_string(i + 1)); });
    }
    auto inner = s->addNew<ui::IOSScrollArea>("scroll", 500.0f, 568.0f);
    inner->place(40, 100);
    // The rows are complete by now, and both they and the area stand at 40, 100.
    inner->Initialize(ui::IOSScrollArea::VERTICAL, rows);
    chosen = label(s, 540, 30, "", {.size = 26, .color = gold, .weight = 800, .align = Align::right});
    chosen->name = "chosen";

    auto strip = s->addNew<Sprite>("strip");
    strip->place(620, 100);
    // One page is 600 wide, as is this window, so just one shows at rest. Each card is 580 wide
    // and starts 10 in, which leaves a gap of 20 between neighbors.
    strip->setClip(Rect{0, 0, 600, 340});
    auto content = strip->addNew<Sprite>("content");
    for (int i = 0; i < 4; ++i) {
        auto one = content->addNew<Sprite>("page" + std::to_string(i));
        one->x = static_cast<float>(i) * 600;
        one->drawing().round({10, 0, 580, 290}, 22,
                             Fill::down({i % 2 ? 0x2B5B87u : 0xB32826u}, {i % 2 ? 0x173653u : 0x7E1719u}));
        label(one, 300, 100, std::to_string(i + 1), {.size = 60, .weight = 800, .align = Align::center});
    }
    // The width of 600 must match the distance between the pages above.
    pager = make<ui::IPhonePageScroller>(content, 600.0f, 300.0f);
    // Moves the pager by the same amount of time at every tick, however long the frame really
    // took.
    paging.call = [this] { pager->process(base::Time(16667)); };
    // Ticking starts with a press and stops when the pager reports that a page has come to rest,
    // so nothing runs while the strip is idle.
    content->on(Pointer::press, this, [this] { paging.start(); });
    pager->on(ui::IPhonePageScrollerEvents::PAGE_FOCUS_END, this, [this] { paging.stop(); });

    auto tiles = s->addNew<Sprite>("tiles");
    tiles->place(620, 470);
    for (int i = 0; i < 8; ++i) {
        std::string file = icon(games[i]);
        // Decodes from the string in memory, so file has to live until the end of this statement
        // only.
        auto tile = tiles->addNew<Picture>("tile", Image::of(Pixels::decode(file.data(), file.size()), 2));
        tile->fit(190, 190);
        // Tiles of 190 stand 206 apart. The eight take 1632 in all, so the window of 396 shows
        // about two of them.
        tile->x = static_cast<float>(i) * 206;
    }
    auto across = s->addNew<ui::IOSScrollArea>("across", 396.0f, 198.0f);
    across->place(620, 470);
    across->Initialize(ui::IOSScrollArea::HORIZONTAL, tiles);

    auto window = s->addNew<Sprite>("window");
    window->place(1030, 470);
    window->setClip(Rect{0, 0, 190, 198});
    auto column = window->addNew<Sprite>("column");
    for (int i = 0; i < 12; ++i) {
        float top = static_cast<float>(i) * 66;
        column->drawing().round({0, top, 190, 58}, 12, Fill::down({0xA8262A}, {0x7E191C}));
        label(column, 95, top + 12, std::to_string(i + 1),
              {.size = 22, .weight = 800, .align = Align::center});
    }
    // Comes after the rows are drawn: twelve at 66 make 792, four times the window. canvasHeight
    // repeats the 198 of the window's clip and must change with it.
    flick.emplace(column);
    flick->canvasHeight = 198;
}

// These hang on the root and not on the page, where they would count as sections and go() would
// show and hide them. Both start hidden and are opened by buttons of notices().
void Gallery::popups() {
    Stage& root = Stage::current();
    popup = root.addNew<ui::Popup>("popup");
    popup->visible = false;
    popup->setTitle(say("Một trang", "A page", "ទំព័រមួយ"));
    auto close = popup->addNew<ui::ClipButton>("close", make<Clip>("BtnClosePopUp"));
    close->place(1190, 24);
    close->on(Pointer::click, this, [this] { popup->slideOut(); });
    framed = root.addNew<ui::PopupRed>("framed", 640.0f, 300.0f);
    framed->visible = false;
    // The words go into the container of the frame and not onto the frame itself, so their place
    // is counted from there.
    label(framed->container, 320, 20,
          say("Khung với nút đóng", "A frame with its close button", "ស៊ុមជាមួយប៊ូតុងបិទ"),
          {.size = 34, .weight = 800, .align = Align::center});
}

// Gives each kind of notice a button, with the same question so that they can be compared. The
// handlers copy the strings, which are locals and gone by the time of a tap, but read notify and
// popup through this, since both are made later.
void Gallery::notices() {
    auto s = section("notices", say("Thông báo và trang", "Notices and pages", "សេចក្តីជូនដំណឹង និងទំព័រ"));
    std::string question = say("Bạn có muốn chơi ngoại tuyến ngay bây giờ không?",
                               "Do you want to play offline right now?", "តើអ្នកចង់លេងក្រៅបណ្តាញឥឡូវនេះទេ?");
    // Long enough for several lines, with one forced break and the rest left to wrapping.
    std::string lines = question + "<br>" + question + " " + question + " " + question;
    button(s, "none", 60, 120,
           [=, this] { notify->Show(question, {.timeOut = 10s, .showCountdown = true}); });
    button(s, "agree", 360, 120, [=, this] { notify->ShowWithAgree(question, {}); });
    button(s, "yesno", 660, 120, [=, this] { notify->ShowWithArgreeAndNoAgree(question, {}, {}); });
    button(s, "confirm", 60, 220, [=, this] { notify->ShowWithConfirm(question, {}); });
    button(s, "exit", 360, 220, [=, this] {
        notify->ShowWithExit(question, {}, {.closeButton = false, .timeOut = 10s, .showCountdown = true});
    });
    button(s, "ok", 660, 220, [=, this] { notify->ShowNormal(question, {}); });
    button(s, "long", 960, 220, [=, this] { notify->ShowNormal(lines, {}); });
    button(s, "framed", 60, 320, [this] { framed->visible = true; });
    button(s, "page", 360, 320, [this] {
        // Loading begins in the callback of slideIn(), when the page has arrived, and not at the
        // tap. The area leaves 119 free at both sides.
        popup->slideIn({this, [this] { popup->startLoad({119, 130, screenWidth - 119, 590}, -1, 3s); }});
    });
    auto box = s->addNew<ui::CompoWithLoading>("covered");
    box->place(60, 440);
    box->drawing().round({0, 0, 560, 220}, 14, Fill::down({0x21456A}, {0x15304E}));
    label(box, 280, 90, say("Danh sách đang được tải", "The list is loading", "កំពុងផ្ទុកបញ្ជី"),
          {.size = 24, .align = Align::center});
    // Covers exactly the 560 by 220 drawn above, so the two sizes belong together. It can be
    // tapped again for another five seconds.
    button(s, "cover", 660, 440, [box] { box->startLoad({0, 0, 560, 220}, -1, 5s, 0.5f); });
}

void Gallery::pictures() {
    auto s = section("pictures", say("Hình ảnh", "Pictures", "រូបភាព"));
    // From the stand-in web server, as other people's pictures come. The last one is nowhere.
    for (int i = 0; i < 4; ++i) {
        std::string path = std::string("/") + games[i] + ".png";
        // The fourth path is never put on the server, so its request fails and shows the error
        // case.
        if (i < 3) server.put(path, club::Answer{icon(games[i]), 200, "image/png"});
        float x = 40 + 220 * static_cast<float>(i);
        s->drawing().round({x, 100, 200, 200}, 14, {0x06101D}, {2, {0x315A80}});
        // The picture gets the frame less 10 on every side. Loading ends after this method has
        // returned, so the error handler keeps its own copies of the section and of x.
        ui::ImageLoader::getInstance().loadImagePath(
            server.address(path), {.container = s.get(),
                                   .name = "picture",
                                   .place = {x + 10, 110, 180, 180},
                                   .proportional = true,
                                   .onError = [this, s, x] {
                                       // Puts the message at the middle of the frame that stayed
                                       // empty, 100 in from its left edge.
                                       label(s, x + 100, 185,
                                             say("không tải được", "can't be loaded", "មិនអាចផ្ទុកបាន"),
                                             {.size = 16, .color = quiet, .align = Align::center});
                                   }});
    }
    web = std::make_unique<ui::WebPanel>(s);
    web->place({940, 90, 300, 270});
    web->load("https://club.example/news?id=1");
    web->setVisible(true);
    // Textures of an atlas, each in the program's language.
    float x = 40, y = 360;
    for (auto texture :
         {"TitleDailyBonus", "TitleCongratulation", "TitleUserMission", "HeaderDaiGia", "HeaderCaoThu",
          "BtnAddFriendGreen", "BtnTransferGoldWithIcon", "BtnLogout"}) {
        auto image = ui::AssetsLoader::getBitmapDataTextureOfAtlas(texture, "0", ui::AssetsLoader::general);
        // A texture that is not found is left out and takes no room, as x has not moved yet.
        if (!image) continue;
        // Starts a new row when the picture would pass 1240. With x at 1100 a width of 150 would
        // end at 1250, so it goes to 40 and 90 further down.
        if (x + image->width() > 1240) {
            x = 40;
            y += 90;
        }
        s->addNew<Picture>(texture, image)->place(x, y);
        x += image->width() + 30;
    }
}

// Makes the bar that the host methods initProgressBar() and updateRatioProgressBar() write to, so
// it must have run before a download starts.
void Gallery::downloads() {
    auto s = section("downloads", say("Tải về", "Downloads", "ការទាញយក"));
    bar = s->addNew<ui::LoadingResourceBar>("bar");
    bar->place(280, 420);
    bar->reset();
    button(s, "download", 60, 120, [this] { download(); });
    // Shows the question about a slow network without a download, with an empty call where the
    // action would be.
    button(s, "slow", 360, 120, [this] { askToWait({}); });
}

// Fetches eight files. The line breaks once, and a second later it goes on.
void Gallery::download() {
    // Each run has its own version, "gallery1", "gallery2" and so on. Its paths are thus new to
    // the server and to the cache.
    std::string version = "gallery" + std::to_string(++runs), files;
    for (int i = 1; i <= 8; ++i) {
        std::string file = "part" + std::to_string(i) + ".xml";
        files += (i > 1 ? "," : "") + file;
        // Makes only the fourth file fail, and only once. The flag is shared because the handler
        // outlives this turn of the loop and may be copied: its first request reads true and
        // stores false, so the second gets the whole file.
        auto isBroken = std::make_shared<bool>(i == 4);
        server.put("/" + language + "/" + version + "/" + file, [isBroken](const club::Asked&) {
            return club::Answer{.body = "<TextureAtlas><SubTexture/></TextureAtlas>",
                                .broken = std::exchange(*isBroken, false)};
        });
        // runs starts at 0 with every start of the program, so an earlier start may have left
        // files under the same version.
        device::removeFile(device::cacheFolder() + "/" + language + "/" + version + "/" + file);
    }
    // The braces make an array of one object whose "Data" is again an array of one object, the
    // same shape as the text parsed in the constructor.
    base::Json resources = {{{"ID", 99}, {"Data", {{{"Version", version}, {"Resource", files}}}}}};
    // Must come before initialize(), as the manager asks the host through isNoNetwork().
    isNetworkThere = true;
    device::waitForDisk(); // or they are taken for fetched
    assets.initialize(language, resources, server.address("/"), nullptr);
}

// Shows the same notice whether or not the server answered. It has no buttons and goes after two
// seconds, since trying again needs no consent.
void Gallery::showLoadError(bool) {
    notify->Show(say("Mất kết nối. Đang thử lại…", "The connection is lost. Trying again…",
                     "បាត់ការតភ្ជាប់។ កំពុងព្យាយាមម្តងទៀត…"),
                 {.timeOut = 2s});
}

// Passes the manager's own call to the agreeing button, so waiting goes on only by the user's
// choice. The refusing one gets an empty call.
void Gallery::askToWait(base::Call<> wait) {
    notify->ShowWithArgreeAndNoAgree(say("Mạng đang chậm. Bạn có muốn chờ tiếp không?",
                                         "The network is slow. Do you want to wait on?",
                                         "បណ្តាញយឺត។ តើអ្នកចង់រង់ចាំបន្តទេ?"),
                                     std::move(wait), {});
}

void Gallery::letters() {
    auto s = section("letters",
                     say("Phông chữ ảnh và âm thanh", "Bitmap fonts and sounds", "ពុម្ពអក្សររូបភាព និងសំឡេង"));
    float y = 100;
    for (auto [font, text] : {std::pair{"fontG", "+2,480,500"},
                              {"fontB", "−40,000"},
                              {"fontCoin", "2,480,500"},
                              {"fontBet", "5K 10K 1M"},
                              {"font40", "0123456789"},
                              {"fontTime", "15"}}) {
        label(s, 60, y + 8, font, {.size = 20, .color = quiet});
        // The font's name serves three times: as label, as node name and to find the packaged
        // font.
        s->addNew<BitmapText>(font, BitmapFont::packaged(font), text)->place(200, y);
        y += 80;
    }
    int i = 0;
    // Folders are listed in no fixed order, so the set sorts the buttons. stem() drops the
    // extension, and a sound stored in two formats gets just one button.
    std::set<std::string> sounds;
    for (auto& file : std::filesystem::directory_iterator(base::packaged("sounds")))
        sounds.insert(file.path().stem());
    for (auto& sound : sounds) {
        auto face = make<Clip>("InkButton");
        face->fit(140, 50);
        auto each = s->addNew<ui::ClipButton>(sound, face);
        label(each, 70, 11, sound, {.size = 20, .align = Align::center});
        // Four a row: the sixth sound, number 5, stands at x 800, y 159.
        each->place(650 + 150 * static_cast<float>(i % 4), 95 + 64 * static_cast<float>(i / 4));
        // Captures the name by value, as the set ends with this method.
        each->on(Pointer::click, this, [sound] { Stage::current().speaker.play(sound); });
        ++i;
    }
}

void Gallery::animations() {
    auto s = section("animations", say("Hoạt hình", "Animations", "ចលនារូប"));
    struct Shown {
        const char* key;
        float scale;
    };
    int i = 0;
    // Each scale belongs to one animation, as they come in very different sizes and all have to
    // suit the same cell.
    for (auto [key, scale] : {Shown{"menu.coin", 1},
                              {"menu.event", 1},
                              {"menu.star", 1.2f},
                              {"menu.tab", 0.8f},
                              {"header.buy", 1},
                              {"header.newmessage", 1},
                              {"header.giftbox", 0.9f},
                              {"header.giftopen", 0.7f},
                              {"iap.light", 0.26f},
                              {"iap.title", 1},
                              {"vip.congratulation", 0.2f},
                              {"vip.light", 0.23f},
                              {"mission.light", 0.65f},
                              {"loginbonus.bgbonus", 0.23f},
                              {"loginbonus.coin", 0.32f},
                              {"loginbonus.spin", 0.36f}}) {
        // Four cells a row, 308 apart for a width of 296. Number 6 stands at x 646, y 246.
        float x = 30 + 308 * static_cast<float>(i % 4), y = 90 + 156 * static_cast<float>(i / 4);
        ++i;
        auto cell = s->addNew<Sprite>(key);
        cell->place(x, y);
        cell->drawing().round({0, 0, 296, 148}, 14, Fill::down({0x17334F}, {0x0B1B2E}));
        // Cuts off whatever an animation draws outside of its cell, so that it does not run over
        // the neighbors.
        cell->setClip(Rect{0, 0, 296, 148});
        label(cell, 12, 122, key, {.size = 14, .color = quiet});
        auto animation = ui::DynamicAnimationManager::getAnimation(std::string("animation.") + key);
        animation->scaleX = animation->scaleY = scale;
        animation->place(148, 72);
        cell->add(animation);
        animation->play(0);
        // A tap goes to its next animation.
        cell->on(Pointer::click, this, [animation] {
            // Looks up the running animation by name and plays the one after it, going round at
            // the end: the last of three gives 3 % 3, which is 0. If the name is not found nothing
            // changes, and this also keeps an empty list from reaching the division.
            auto names = animation->animations();
            auto now = std::find(names.begin(), names.end(), animation->animation());
            if (now != names.end())
                animation->play(static_cast<int>(now - names.begin() + 1) % static_cast<int>(names.size()));
        });
    }
}

// Returns the bytes of the picture file, not a path. lists() decodes them on the spot, and
// pictures() lets the server send them.
std::string Gallery::icon(const std::string& game) const {
    return club::servedFile("iconGame/" + language + "/" + game + ".png");
}

} // namespace gallery
