#include "base/Text.h"
#include "club/Phone.h"
#include "club/WebServer.h"
#include "device/Device.h"
#include "device/Files.h"
#include "kit/Kit.h"
#include "stage/Photo.h"
#include "stage/Stage.h"
#include "ui/AssetsLoader.h"
#include "ui/CompoNotify.h"
#include "ui/DynamicAnimationManager.h"
#include "ui/DynamicAssetsManager.h"
#include "ui/ImageLoader.h"
#include "ui/Marquee.h"
#include "ui/PanelGameInfo.h"
#include "ui/Popup.h"
#include "ui/PopupRed.h"
#include "ui/RichFontHelper.h"
#include "ui/Toggles.h"
#include "ui/WebPage.h"
#include "ui/WebPanel.h"
#include "ui/tests/QuietRoot.h"
#include <atomic>
#include <filesystem>
#include <future>
#include <nlohmann/json.hpp>

using namespace stage;
using namespace ui;
using testing::ElementsAre;

namespace {

class ToolkitTest : public LoopTest, public ui::QuietRoot {
protected:
    std::vector<std::string> heard;
    Ref<Stage> root = make<Stage>();

    base::Call<> note(std::string text) {
        return [this, text] { heard.push_back(text); };
    }
    void tap(Node* node) {
        Point place = node->toStage({5, 5});
        root->pressPointer(place);
        root->releasePointer(place);
    }
};

TEST_F(ToolkitTest, OneOfTheListedGamesIsChosen) {
    auto panel = root->addNew<PanelGameInfo>("games");
    panel->onChoose = [this](int game) { heard.push_back(std::to_string(game)); };
    panel->show({"Tiến lên", "", "Phỏm", "Liêng", "Xì tố"});
    auto container = panel->find<Sprite>("containerGame");
    auto row = [&](int place) { return static_cast<Sprite*>(container->children()[place].get()); };
    EXPECT_EQ(row(1)->find<Text>("lbText")->text(), Clip::caption("unknown-game"));
    tap(row(0)); // it is the chosen one already
    tap(row(2));
    tap(row(2));
    EXPECT_THAT(heard, ElementsAre("2"));
    EXPECT_FALSE(row(0)->child("bgActive")->visible);
    EXPECT_TRUE(row(2)->child("bgActive")->visible);
    EXPECT_FALSE(panel->find<IOSScrollArea>("scroll")->isActive);
    panel->show({"1", "2", "3", "4", "5", "6"});
    EXPECT_EQ(panel->chosen(), 0);
    EXPECT_TRUE(panel->find<IOSScrollArea>("scroll")->isActive);
    panel->show({});
    EXPECT_EQ(panel->chosen(), -1);
}

// Pages of the web on a phone, whose view lies above all that the program draws.
class WebPageTest : public ToolkitTest {
protected:
    WebPageTest() {
        root->on(CompoWithLoading::LOADING_TIME_OUT, root.get(), [this] { heard.push_back("can't be had"); });
        page->slideIn();
        advance(1s);
    }
    club::Phone::WebView& view() { return *phone.webViews.at(0); }

    club::Phone phone;
    WebViewController web;
    Ref<WebPage> page = root->addNew<WebPage>("page", 11, WebViewController::Area{255, 140, 890, 515},
                                              [this](const std::string& text) { heard.push_back(text); });
};

TEST_F(WebPageTest, ItShowsOnceItHasLoaded) {
    page->loadURL(" www.club.example/guild\n"); // as people copy it
    EXPECT_FALSE(web.isShowing());
    EXPECT_TRUE(page->isLoading);
    view().onLoad();
    EXPECT_FALSE(page->isLoading);
    EXPECT_THAT(phone.asked, ElementsAre("web.place 255 140 890 515", "web.show",
                                         "web.load http://www.club.example/guild", "web.hide", "web.show"));
    page->hide();
    view().onLoad(); // of the empty page, or one that comes too late
    EXPECT_FALSE(web.isShowing());
    EXPECT_THAT(phone.asked, testing::IsSupersetOf({"web.load "}));
    EXPECT_EQ(phone.asked.back(), "web.hide");
}

TEST_F(WebPageTest, WhatCantBeHadIsTold) {
    page->loadURL("https://club.example/lost");
    view().onFail("no such host");
    EXPECT_FALSE(page->isLoading);
    page->loadURL("https://club.example/slow");
    advance(30s);
    view().onFail("too late"); // he knows it already
    page->loadURL("https://club.example/slow");
    advance(30s);
    EXPECT_FALSE(web.isShowing());
    view().onLoad(); // at last
    EXPECT_TRUE(web.isShowing());
    EXPECT_THAT(heard, ElementsAre("can't be had", "can't be had", "can't be had"));
    page->loadURL("Bạn chưa có bang hội");
    EXPECT_EQ(heard.back(), "Bạn chưa có bang hội");
    EXPECT_FALSE(page->isOpen());
}

TEST_F(WebPageTest, ItsPictureStandsBelowANotice) {
    page->loadURL("https://club.example/guild");
    view().onLoad();
    view().shot = device::readFile("tests/programs/club/pictures/first-coins.jpg").value();
    auto notice = root->addNew<CompoNotify>("notice");
    notice->playSoundClick = [] {};
    notice->ShowNormal("Xin chào", {});
    advance(50ms);
    EXPECT_EQ(phone.asked.back(), "web.hide");
    auto picture = root->find<Picture>("webFrame/picture");
    EXPECT_FLOAT_EQ(picture->width(), 890);
    EXPECT_TRUE(web.isShowing());
    notice->Hide();
    root->runFrame();
    EXPECT_EQ(phone.asked.back(), "web.show");
    EXPECT_FALSE(picture->image());
}

TEST_F(WebPageTest, APageCanAskForThings) {
    WebHandlers handlers{.onComplete = note("loaded"),
                         .onError = note("failed"),
                         .onCommand = [this](const WebCommand& command) {
                             heard.push_back(command.name + "|" + command.first + "|" + command.second);
                         }};
    web.show(page, {0, 130, 1280, 590}, handlers);
    web.loadURL("https://club.example/event");
    view().onLoad();
    auto go = [&](const std::string& address) {
        device::WebView::Navigation navigation{address};
        view().onNavigate(navigation);
        return navigation.isCancelled;
    };
    EXPECT_TRUE(go("triggercode:loadGame,40,1,2"));
    EXPECT_TRUE(go("triggercode:goToStore"));
    EXPECT_TRUE(go("https://club.example/?triggercode:loadGame,40"));
    EXPECT_FALSE(go("https://club.example/next"));
    view().onFail("can't open triggercode:loadGame,34");
    view().onFail("can't open https://club.example/next");
    EXPECT_THAT(heard, ElementsAre("loaded", "loadGame|40|1", "goToStore||", "loadGame|34|", "failed"));
}

TEST_F(ToolkitTest, AWebPanelTellsItsPageAndOpensItInTheBrowser) {
    device::setOpener([&](const std::string& address) { heard.push_back(address); });
    WebPanel panel(root);
    panel.onLoad = note("loaded");
    panel.place({95, 145, 1090, 503});
    panel.setVisible(true);
    panel.load("https://club.example/news?id=1");
    advance(1ms);
    panel.load("javascript:alert(1)");
    advance(1ms);
    EXPECT_EQ(root->find<Text>("webPanel/link")->text(), "club.example/news");
    tap(root->find("webPanel/btnOpen"));
    EXPECT_THAT(heard, ElementsAre("loaded", "https://club.example/news?id=1"));
    panel.setVisible(false);
    EXPECT_FALSE(root->find("webPanel"));
    device::setOpener({});
}

TEST_F(ToolkitTest, TextsHaveAFontThatHoldsTheirLanguage) {
    struct Case {
        const char *language, *font, *family;
        int weight;
    };
    for (auto [code, font, family, weight] : {Case{"vi", "", "Open Sans", 800},
                                              {"km", "", "Noto Sans Khmer", 400},
                                              {"th", "", "Open Sans", 400},
                                              {"vi", RichFontHelper::KHMER_FONT, "Noto Sans Khmer", 400}}) {
        language = code;
        auto style = RichFontHelper::createRichFormat(font, 30, {0}, true);
        EXPECT_EQ(style.family, family) << code;
        EXPECT_EQ(style.weight, weight) << code;
    }
}

class NotifyTest : public ToolkitTest {
protected:
    Ref<CompoNotify> notify = root->addNew<CompoNotify>("notify");
    NotifyTest() {
        notify->on(Overlay::CLOSED, root.get(), [this] { heard.push_back("next"); });
    }
    void tap(Point place) const {
        root->pressPointer(place);
        root->releasePointer(place);
    }
};

TEST_F(NotifyTest, FadesAwayByItselfAndTellsIt) {
    notify->Show("Gold 50G", {.timeOut = 10s, .showCountdown = true, .onTimeout = note("timeout")});
    EXPECT_EQ(notify->find<Text>("txt_Notify")->text(), "Chip 50Xu");
    EXPECT_EQ(notify->find<Text>("txt_Timer")->text(), "10");
    advance(3100ms);
    EXPECT_EQ(notify->find<Text>("txt_Timer")->text(), "7");
    advance(7s);
    EXPECT_LT(notify->alpha, 1);
    advance(1s);
    EXPECT_FALSE(notify->visible);
    EXPECT_THAT(heard, ElementsAre("next", "timeout"));
}

TEST_F(NotifyTest, HiddenOtherwiseItRunsNothingMore) {
    notify->ShowWithExit("wait", note("exit"),
                         {.closeButton = false, .timeOut = 5s, .onTimeout = note("timeout")});
    advance(500ms);
    tap({5, 5});
    EXPECT_TRUE(notify->visible); // it must be answered
    notify->Hide();
    advance(1min);
    EXPECT_THAT(heard, ElementsAre("next"));
}

TEST_F(NotifyTest, ItsWordsCanBeReadOnInk) {
    EXPECT_EQ(lighten("<font color='#DD0000'>Lưu ý</font> #102030 <font color='#EFC36A'>"),
              "<font color='#EE8080'>Lưu ý</font> #102030 <font color='#EFC36A'>");
}

TEST_F(NotifyTest, AMessageLongerThanTheScreenIsShownWhole) {
    std::string text;
    for (int i = 0; i < 40; ++i)
        text += "a line of many words that goes on and on and on, far beyond the frame<br>";
    notify->ShowNormal(text, {});
    EXPECT_GE(notify->find("btnClose")->boundsIn(root).y, 0);
    EXPECT_LE(notify->find("btnOK")->boundsIn(root).bottom(), screenHeight);
    EXPECT_LE(notify->find("txt_Notify")->width(), 600);
    notify->Show(std::string(3000000, 'a'));
    EXPECT_EQ(notify->find<Text>("txt_Notify")->text().size(), 10000u); // nobody reads on
}

TEST_F(NotifyTest, NoWordStandsAloneBelowAMessage) {
    notify->Show("Thiết bị của bạn không hỗ trợ tính năng này");
    auto text = notify->find<Text>("txt_Notify");
    EXPECT_EQ(text->lines(), 2);
    EXPECT_LT(text->width(), 450); // 600 would leave "này" below
}

TEST_F(NotifyTest, AWordIsNotTornWhereALineHoldsIt) {
    notify->Show("ឧបករណ៍របស់អ្នកមិនគាំទ្រមុខងារនេះទេ។ សូមព្យាយាមម្តងទៀតនៅពេលក្រោយ");
    auto text = notify->find<Text>("txt_Notify");
    EXPECT_EQ(text->lines(), 2);
    EXPECT_EQ(text->tornWords(), 0);
}

// A phrase that is longer than a line needs a blank where it may end.
TEST_F(NotifyTest, EveryPackagedNoticeInKhmerFitsItsLines) {
    std::vector<std::filesystem::path> files{"config/glconfig-km.json", "art/captions/km.json"};
    for (auto& game : std::filesystem::directory_iterator("config/game/km")) files.push_back(game.path());
    auto text = notify->find<Text>("txt_Notify");
    for (auto& file : files) {
        auto texts = base::parseJson(*device::readFile(file)).value().flatten();
        for (auto& [key, said] : texts.items()) {
            if (!said.is_string() || key.ends_with("ListGameBuildVersion")) continue;
            notify->Show(said.get<std::string>());
            EXPECT_EQ(text->tornWords(), 0) << file << key;
        }
    }
}

TEST_F(NotifyTest, ACallbackMayShowTheNextNotice) {
    notify->ShowWithArgreeAndNoAgree(
        "leave?", [&] { notify->ShowNormal("left", note("ok")); }, note("no"),
        {.onForceClose = note("close")}, note("exit"));
    notify->find("btnAgree")->raise(Pointer::click);
    EXPECT_TRUE(notify->visible);
    EXPECT_EQ(notify->mode(), CompoNotify::Notify_Default);
    notify->find("btnOK")->raise(Pointer::click);
    EXPECT_THAT(heard, ElementsAre("next", "next", "ok"));
    heard.clear();
    notify->ShowWithArgreeAndNoAgree("leave?", note("yes"), note("no"), {.onForceClose = note("close")},
                                     note("exit"));
    advance(500ms);
    tap({5, 5});
    EXPECT_THAT(heard, ElementsAre("next", "close", "exit"));
}

TEST_F(NotifyTest, TheSecondOfTwoTapsDoesNotCloseItUnread) {
    notify->ShowNormal("refused", note("ok"));
    auto button = notify->find("btnOK")->boundsIn(root);
    Point onButton{button.x + button.width / 2, button.y + button.height / 2};
    for (auto end :
         std::initializer_list<std::function<void()>>{[&] {
                                                          tap({5, 5});
                                                      },
                                                      [&] { tap(onButton); }, [&] { notify->hide(); }}) {
        notify->ShowNormal("refused", note("ok"));
        end();
        EXPECT_TRUE(notify->visible);
        advance(500ms);
        end();
        EXPECT_FALSE(notify->visible);
    }
    EXPECT_THAT(heard, ElementsAre("next", "next", "ok", "next"));
}

TEST_F(ToolkitTest, PagesSlideInLandOthersAndSlideOut) {
    auto first = root->addNew<Popup>("first"), second = root->addNew<Popup>("second");
    first->slideIn(note("first"));
    EXPECT_EQ(first->x, 1280);
    advance(100ms);
    second->slideIn(note("second"));
    EXPECT_EQ(first->x, 0);
    advance(600ms);
    EXPECT_TRUE(second->bgMask->visible);
    second->slideOut(note("out"));
    advance(600ms);
    EXPECT_FALSE(second->visible);
    EXPECT_EQ(second->x, 0);
    EXPECT_THAT(heard, ElementsAre("first", "second", "out"));

    first->slideOut();
    advance(100ms);
    first->slideOut(note("again")); // a second tap on its close button
    EXPECT_FALSE(first->visible);
    EXPECT_EQ(heard.back(), "again");

    // Who leaves a page that still comes in doesn't arrive there.
    first->slideIn(note("arrived"));
    advance(100ms);
    first->slideOut(note("left"));
    advance(600ms);
    EXPECT_EQ(heard.back(), "left");
    EXPECT_THAT(heard, testing::Not(testing::Contains("arrived")));
}

TEST_F(ToolkitTest, ACoverGivesUpAndTellsIt) {
    auto page = root->addNew<CompoWithLoading>("page");
    root->on(CompoWithLoading::LOADING_TIME_OUT, root.get(), [&] { heard.push_back("time-out"); });
    page->startLoad({0, 0, 100, 100}, -1, 10s);
    advance(5s);
    page->startLoad({0, 0, 100, 100}, -1, 10s);
    advance(9s);
    EXPECT_TRUE(page->isLoading);
    advance(2s);
    EXPECT_FALSE(page->isLoading);
    EXPECT_THAT(heard, ElementsAre("time-out"));
}

TEST_F(ToolkitTest, OneChoiceOfAGroupIsSelected) {
    auto group = make<GroupRadio>();
    auto slow = root->addNew<RadioButton>("slow", group, "slow"),
         fast = root->addNew<RadioButton>("fast", group, "fast");
    root->on(RadioButton::EVENT_CHANGE, root.get(),
             [&](Event& event) { heard.push_back(static_cast<Node*>(event.target.get())->name); });
    fast->y = 60;
    slow->setSelected(true);
    for (Point place : {Point{45, 80}, {70, 48}, {10, 52}, {45, 88}}) { // also beside what shows
        root->pressPointer(place);
        root->releasePointer(place);
    }
    EXPECT_FALSE(slow->isSelected());
    fast->setSelected(false);
    EXPECT_THAT(heard, ElementsAre("slow", "fast", "slow", "fast", "fast"));
}

TEST_F(ToolkitTest, ADoubleTapOpensADialogAndDoesNotCloseIt) {
    auto dialog = root->addNew<PopupRed>("dialog", 300.0f, 200.0f);
    auto tapBeside = [&] {
        root->pressPointer({5, 5});
        root->releasePointer({5, 5});
    };
    dialog->visible = false;
    dialog->appear();
    tapBeside();
    EXPECT_TRUE(dialog->visible);
    advance(500ms);
    tapBeside();
    EXPECT_FALSE(dialog->visible);
}

TEST_F(ToolkitTest, ASwitchIsTappedOrDraggedOver) {
    auto control = root->addNew<OnOffController>("switch");
    root->on(OnOffController::EVENT_CHANGE, root.get(),
             [&] { heard.push_back(control->isON() ? "on" : "off"); });
    control->setON(true);
    EXPECT_TRUE(control->isON());
    tap(control);
    root->pressPointer({20, 20});
    root->movePointer({60, 20});
    root->releasePointer({60, 20});
    // A list that is dragged across it means the list.
    root->pressPointer({60, 300});
    root->movePointer({60, 20});
    root->movePointer({20, 20});
    root->releasePointer({20, 20});
    EXPECT_THAT(heard, ElementsAre("off", "on"));
}

TEST_F(ToolkitTest, ALongNameSlidesWhileItIsOnTheStage) {
    auto name = root->addNew<MarqueeTextField>("name", TextStyle{}, 50.0f);
    name->setText("Nguyễn Thị Minh Khai");
    advance(2s);
    float place = name->textField->x;
    EXPECT_LT(place, 0);
    // One that is a little too wide for it shrinks instead.
    name->setText("Ngân");
    auto wide = name->textField->textWidth();
    auto narrow = root->addNew<MarqueeTextField>("narrow", TextStyle{}, wide / 1.1f);
    narrow->setText("Ngân");
    advance(2s);
    EXPECT_GE(narrow->textField->x, 0);
    name->setText("Nguyễn Thị Minh Khai");
    advance(2s);
    place = name->textField->x;
    name->removeFromParent();
    advance(2s);
    EXPECT_FALSE(loop.wantsFrame());
    EXPECT_FLOAT_EQ(name->textField->x, place);
    root->add(name);
    name->setText(name->text());
    EXPECT_FLOAT_EQ(name->textField->x, place);
    advance(2s);
    EXPECT_LT(name->textField->x, place);
}

TEST_F(ToolkitTest, AnnouncementsRunInTheirOrder) {
    auto ticker = root->addNew<ScrollingMessage>("ticker");
    ticker->repeat = 1;
    ticker->showMessage("một hai\nba");
    ticker->showMessage("");
    ticker->showMessage("khôngcókhoảngtrắng");
    advance(3900ms);
    EXPECT_EQ(ticker->find<Text>("txt")->text(), "một hai ba");
    advance(300ms);
    EXPECT_EQ(ticker->find<Text>("txt")->text(), "khôngcókhoảngtrắng");
    root->movePointer({600, 30});
    EXPECT_EQ(root->under(), nullptr); // what lies below it takes taps
    ticker->find("btnClose")->raise(Pointer::click);
    EXPECT_FALSE(ticker->visible);
    ticker->showMessage("khôngcókhoảngtrắng");
    EXPECT_FALSE(ticker->visible);
    ticker->showMessage("b");
    EXPECT_TRUE(ticker->visible);
}

// A picture and a description of it, as an asset server has them.
class ArtTest : public ToolkitTest, public ResourceHost {
protected:
    club::WebServer server;
    device::Http http;
    std::string home = testing::TempDir() + "club-art";
    bool offline = false;
    DynamicAssetsManager assets{*this};

    ArtTest() {
        device::waitForDisk(); // from the test before
        std::filesystem::remove_all(home);
        device::setHome(home);
    }
    ~ArtTest() override { device::setHome(""); }
    bool isNoNetwork() const override { return offline; }
    std::string storedVersion(const std::string&) const override { return "2.0"; }
    void initProgressBar() override { heard.push_back("bar"); }
    void updateRatioProgressBar(double) override {}
    void stopUpdateRatioProgressBar() override {}
    void showLoadError(bool) override { heard.push_back("error"); }
    void askToWait(base::Call<>) override { heard.push_back("wait?"); }
    void onInitializeResourceComplete() override { heard.push_back("ready"); }
    void finishLoadResources() override { heard.push_back("game"); }

    std::string png(int width = 4, int height = 2) {
        Pixels pixels(width, height);
        std::fill(pixels.data.begin(), pixels.data.end(), 255);
        std::string path = testing::TempDir() + "atlas.png";
        pixels.savePng(path);
        return *device::readFile(path);
    }
    static constexpr const char* xml =
        "<TextureAtlas scale='2'><SubTexture name='BtnAgree' x='0' y='0' "
        "width='2' height='1'/><SubTexture name='Outside' x='9' y='0' width='2' height='1'/>"
        "</TextureAtlas>";
    Json list() {
        return Json::parse(
            R"([{"ID":0,"Data":[{"Version":"2.0","Resource":"a.png,a.xml,../b.png"}]},{"ID":40,"Data":[{"Version":"1.0","Resource":"gone.png,gone.xml"}]}])");
    }
};

TEST_F(ArtTest, FetchesWhatTheDeviceLacksOnce) {
    server.put("/vi/2.0/a.png", club::Answer{png()});
    server.put("/vi/2.0/a.xml", club::Answer{xml});
    assets.initialize("vi", list(), server.address("/"), nullptr);
    until([&] { return !heard.empty() && heard.back() == "ready"; });
    EXPECT_THAT(heard, ElementsAre("bar", "ready"));
    ASSERT_TRUE(assets.atlases("0").contains("a"));
    auto atlas = assets.atlases("0").at("a");
    EXPECT_EQ(atlas->getTexture("BtnAgree")->width(), 2);
    EXPECT_EQ(atlas->getTexture("nothing"), nullptr);
    EXPECT_EQ(atlas->getTexture("Outside"), nullptr);
    EXPECT_EQ(server.asked().size(), 2u + 2); // each once, also what the server hasn't got
    // What is shown was made ready, for the next time too; and once more where that is damaged.
    std::string ready = assets.folder("2.0") + "a.pixels";
    device::waitForDisk();
    std::string whole = device::readFile(ready).value_or("");
    EXPECT_FALSE(whole.empty());
    device::writeFile(ready, whole.substr(0, 30));
    device::waitForDisk();
    heard.clear();
    assets.loadResourceByGameID("0");
    until([&] { return !heard.empty(); });
    EXPECT_NE(assets.atlases("0").at("a")->getTexture("BtnAgree"), nullptr);
    device::waitForDisk();
    EXPECT_EQ(device::readFile(ready), whole);
    // A game whose art is nowhere opens all the same.
    assets.loadResourceByGameID("40");
    until([&] { return heard.back() == "game"; });

    heard.clear();
    offline = true;
    assets.dispose();
    assets.initialize("vi", list(), server.address("/"), nullptr);
    until([&] { return !heard.empty(); });
    EXPECT_THAT(heard, ElementsAre("ready"));
    EXPECT_TRUE(assets.atlases("0").contains("a"));
    EXPECT_EQ(assets.getCurrentResourcesInfoOffline(), "0;2.0#40;2.0");
}

TEST_F(ArtTest, WhatIsNotConfiguredComesFromThePackage) {
    assets.initialize("vi", nullptr, "", nullptr);
    until([&] { return !heard.empty(); });
    EXPECT_TRUE(assets.atlases("0").contains("atlasGeneral"));
    // Of two games that are tapped at once the later one opens, when its own art is there.
    assets.loadResourceByGameID("40");
    assets.loadResourceByGameID("41");
    until([&] { return heard.size() > 1; });
    EXPECT_FALSE(assets.atlases("41").empty());
    until([&] { return !loop.isPending(); });
    EXPECT_THAT(heard, ElementsAre("ready", "game"));

    assets.loadResourceByGameID("34");
    until([&] { return heard.size() > 2; });
    auto font = AssetsLoader::getBitmapFont("34", "fontBinh");
    ASSERT_TRUE(font);
    EXPECT_TRUE(font->letter('1'));
    EXPECT_FALSE(AssetsLoader::getBitmapFont("34", "font") || AssetsLoader::getBitmapFont("7", "fontBinh"));
}

TEST_F(ArtTest, WhatTheServersArtLacksComesFromThePackage) {
    for (std::string atlas : {"lotus-atlasGeneral", "atlasXito"}) {
        server.put("/vi/2.0/" + atlas + ".png", club::Answer{png()});
        server.put("/vi/2.0/" + atlas + ".xml", club::Answer{xml});
    }
    assets.initialize("vi", Json::parse(R"([
        {"ID": 0, "Data": [{"Version": "2.0", "Resource": "lotus-atlasGeneral.png,lotus-atlasGeneral.xml"}]},
        {"ID": 42, "Data": [{"Version": "2.0", "Resource": "atlasXito.png,atlasXito.xml"}]}])"),
                      server.address("/"), nullptr);
    until([&] { return !heard.empty() && heard.back() == "ready"; });
    assets.loadResourceByGameID("42");
    until([&] { return heard.back() == "game"; });
    auto width = [](const char* texture, const char* game, const char* atlas) {
        auto image = AssetsLoader::getBitmapDataTextureOfAtlas(texture, game, atlas);
        return image ? image->width() : 0;
    };
    EXPECT_EQ(width("BtnAgree", "0", "atlasGeneral"), 2);
    EXPECT_GT(width("BtnNextBack", "0", "atlasGeneral"), 2);
    EXPECT_GT(width("BtnCreateBoard", "0", "atlasGameLoader"), 2); // an atlas that isn't there at all
    EXPECT_EQ(width("BtnAgree", "42", "atlasXito"), 2);
    EXPECT_GT(width("BtnToX1", "42", "atlasXito"), 2);
}

TEST_F(ArtTest, NoticesHaveTheirButtonsWhileArtIsFetched) {
    assets.loadPackaged("vi");
    assets.initialize("vi", list(), "http://127.0.0.1:1/", nullptr);
    EXPECT_TRUE(assets.atlases("0").contains("atlasGeneral"));
    assets.dispose();
    EXPECT_TRUE(assets.atlases("0").contains("atlasGeneral"));
}

TEST_F(ArtTest, AnimatedIconsHaveThreeFiles) {
    std::string address = server.address("/[lang]/coin.v2.png?v=1.2");
    Json icons{{{"imagePath", address}, {"animation", true}}};
    for (std::string file : {"coin.v2.png", "coin.json", "coin.atlas"})
        server.put("/vi/" + file, club::Answer{"x"});
    assets.initialize("vi", nullptr, "", icons);
    until([&] { return heard.size() == 2; });
    for (std::string ending : {".png", ".json", ".atlas"})
        EXPECT_TRUE(
            device::fileExists(assets.iconPath("vi", base::replaceFirst(address, "[lang]", "vi"), ending)))
            << ending;
}

TEST_F(ArtTest, IconsOfOneNameAreKeptApart) {
    Json icons = Json::array();
    std::vector<std::string> paths{"/40/icon.png", "/41/icon.png", "/41/icon.png?v=2", "/icon (1).png"};
    for (auto& path : paths) {
        server.put(path.substr(0, path.find('?')), [](const club::Asked& asked) {
            return club::Answer{asked.path + (asked.form.empty() ? "" : "?v=" + asked.form.at("v"))};
        });
        icons.push_back({{"imagePath", server.address(path)}});
    }
    assets.initialize("vi", nullptr, "", icons);
    until([&] { return heard.size() == 2; });
    for (auto& path : paths) EXPECT_EQ(device::readFile(assets.iconPath("vi", server.address(path))), path);
}

TEST_F(ArtTest, IconsGoAMonthAfterNoListNamesThemAnyMore) {
    std::string address = server.address("/icon.png"), listed = assets.iconPath("vi", address),
                recent = assets.iconPath("vi", "recent"), old = home + "/cache/vi/icons/coin/coin.png";
    for (auto& icon : {listed, recent, old}) device::writeFile(icon, png());
    device::waitForDisk();
    auto then = std::filesystem::file_time_type::clock::now() - std::chrono::days(31);
    for (auto& icon : {listed, old}) std::filesystem::last_write_time(icon, then);
    assets.initialize("vi", nullptr, "", {{{"imagePath", address}}});
    device::waitForDisk();
    EXPECT_TRUE(device::fileExists(listed) && device::fileExists(recent));
    EXPECT_FALSE(device::fileExists(old));
}

// Some servers answer with a page, and as if all were well, where a file is missing.
TEST_F(ArtTest, PagesInThePlaceOfIconsHoldNothingUp) {
    Json icons = Json::array();
    for (std::string icon : {"/1.png", "/2.png", "/3.png"}) {
        server.put(icon, club::Answer{"<!DOCTYPE html><title>Not here", 200, "text/html"});
        icons.push_back({{"imagePath", server.address(icon)}});
    }
    server.put("/vi/2.0/a.png", club::Answer{png()});
    server.put("/vi/2.0/a.xml", club::Answer{xml});
    assets.initialize("vi", Json::parse(R"([{"ID":0,"Data":[{"Version":"2.0","Resource":"a.png,a.xml"}]}])"),
                      server.address("/"), icons);
    until([&] { return heard.size() > 1; });
    EXPECT_THAT(heard, ElementsAre("bar", "ready"));
    EXPECT_TRUE(assets.atlases("0").contains("a"));
}

TEST_F(ArtTest, WhatCantBeFetchedStaysAsItWasAtTheLastStart) {
    device::writeFile(home + "/cache/vi/2.0/a.png", png());
    device::writeFile(home + "/cache/vi/2.0/a.xml", xml);
    Json resources = Json::parse(
        R"([{"ID":0,"Data":[{"Version":"3.0","Resource":"a.png,a.xml"}]},{"ID":40,"Data":[{"Version":"3.0","Resource":"b.png,b.xml"}]}])");
    for (auto& answer :
         {club::Answer{"", 500}, club::Answer{"", 429}, club::Answer{.body = "half of it", .broken = true}}) {
        for (auto file : {"a.png", "a.xml"}) server.put(std::string("/vi/3.0/") + file, answer);
        heard.clear();
        std::size_t before = server.asked().size();
        assets.initialize("vi", resources, server.address("/"), nullptr);
        while (heard.back() != "ready" && !HasFailure()) {
            until([&] { return !loop.isPending(); });
            advance(1s); // until it tries again
        }
        EXPECT_THAT(heard, ElementsAre("bar", "error", "ready"));
        EXPECT_EQ(server.asked().size() - before, 2u * 3 + 2); // the others, fetched beside them, only once
        EXPECT_FALSE(assets.atlases("0").empty());
        EXPECT_EQ(assets.getCurrentResourcesInfoOffline(), "0;2.0#40;3.0");
    }
}

TEST_F(ArtTest, AHotspotsPageIsNoArtWhateverAClubsArtLooksLike) {
    for (std::string page :
         {"<!DOCTYPE html><html><meta charset=utf-8>Sign in", "\n<HTML><font size=2>", ""}) {
        for (auto file : {"a.xml", "font.fnt", "a.png", "coin.json", "coin.atlas"})
            EXPECT_FALSE(DynamicAssetsManager::isArt(file, page)) << file << page;
    }
    for (auto& [file, bytes] : std::initializer_list<std::pair<std::string, std::string>>{
             {"a.xml", xml},
             {"a.xml", "\xEF\xBB\xBF<?xml version='1.0'?>\n<TextureAtlas imagePath='a.png'/>"},
             {"font.fnt", "info face=\"A\"\nchar   id=48 x=1"},
             {"font.fnt", "<?xml version=\"1.0\"?><font><chars><char x='1' id='48'/></chars></font>"},
             {"coin.json", "{\"skeleton\":{}}"},
             {"coin.atlas", "\r\ncoin.png\r\nsize: 64,64"},
             {"a.png", png()}})
        EXPECT_TRUE(DynamicAssetsManager::isArt(file, bytes)) << file << bytes;
}

// A server that doesn't answer, and a hotspot that does so in its place.
TEST_F(ArtTest, WhatGotLostAtTheStartComesBehindTheScenes) {
    Json resources = Json::parse(
        R"([{"ID":0,"Data":[{"Version":"1","Resource":"own-atlasGeneral.png,own-atlasGeneral.xml"}]}])");
    Json icons{{{"imagePath", server.address("/icon.png")}}};
    const std::map<std::string, std::string> files{
        {"/vi/1/own-atlasGeneral.png", png()}, {"/vi/1/own-atlasGeneral.xml", xml}, {"/icon.png", png()}};
    auto width = [] {
        return AssetsLoader::getBitmapDataTextureOfAtlas("BtnAgree", "0", "atlasGeneral")->width();
    };
    for (auto& lost : {club::Answer{"<html><meta charset=utf-8>Sign in", 200, "text/html"},
                       club::Answer{.body = "half of it", .broken = true}}) {
        device::waitForDisk();
        std::filesystem::remove_all(home); // a new device
        for (auto& [path, body] : files) server.put(path, lost);
        heard.clear();
        assets.dispose();
        assets.initialize("vi", resources, server.address("/"), icons);
        auto wait = [&] {
            until([&] { return !loop.isPending(); });
            advance(1s);
        };
        while (heard.empty() || heard.back() != "ready") wait();
        EXPECT_GT(width(), 2); // as it ships
        advance(5s);
        wait();
        EXPECT_FALSE(assets.takeLate());
        for (auto& [path, body] : files) {
            EXPECT_FALSE(device::fileExists(assets.folder("1") + path.substr(path.rfind('/'))));
            server.put(path, club::Answer{body});
        }
        advance(15s);
        while (!assets.takeLate()) wait();
        EXPECT_EQ(width(), 2);
        EXPECT_TRUE(device::fileExists(assets.iconPath("vi", server.address("/icon.png"))));
        EXPECT_EQ(heard.back(), "ready"); // nobody was told
        EXPECT_FALSE(assets.takeLate());
    }
}

TEST_F(ArtTest, ASlowNetworkIsAskedAboutOnce) {
    std::promise<void> end;
    server.put("/vi/1/a.png", [isEnded = end.get_future().share()](const club::Asked&) {
        isEnded.wait();
        return club::Answer{"picture"};
    });
    Json resources = Json::parse(R"([{"ID":0,"Data":[{"Version":"1","Resource":"a.png"}]}])");
    assets.initialize("vi", resources, server.address("/"), nullptr);
    advance(500s);
    EXPECT_THAT(heard, ElementsAre("bar", "wait?"));
    end.set_value();
    until([&] { return heard.back() == "ready"; });
}

TEST_F(ToolkitTest, ThePackagedAnimationsPlay) {
    for (std::string name :
         {"menu.coin", "menu.event", "menu.star", "menu.tab", "header.buy", "header.newmessage",
          "header.giftbox", "header.giftopen", "iap.light", "iap.title", "vip.congratulation", "vip.light",
          "mission.light", "loginbonus.bgbonus", "loginbonus.petals", "loginbonus.coin", "loginbonus.spin"}) {
        EXPECT_FALSE(DynamicAnimationManager::getAnimation("animation." + name)->animations().empty())
            << name;
    }
    EXPECT_THAT(DynamicAnimationManager::getAnimation("animation.menu.coin")->animations(),
                ElementsAre("coin1", "coin2"));
    EXPECT_TRUE(DynamicAnimationManager::getAnimation("animation.menu.none")->animations().empty());
}

TEST_F(ArtTest, PicturesByAddressAreFetchedOnceAndSharedAndTriedAgain) {
    ImageLoader loader;
    server.put("/avatar.png", club::Answer{png()});
    auto box = root->addNew<Sprite>("box");
    for (auto name : {"first", "second"}) {
        loader.loadImagePath(server.address("/avatar.png"), {.container = box.get(),
                                                             .name = name,
                                                             .place = {1, 2, 30, 30},
                                                             .proportional = true,
                                                             .onComplete = note(name)});
    }
    until([&] { return heard.size() == 2; });
    EXPECT_THAT(heard, ElementsAre("second", "first"));
    EXPECT_EQ(box->child("first")->height(), 15);
    EXPECT_EQ(box->child("first")->y, 2 + 15 / 2.0f);
    EXPECT_EQ(server.asked().size(), 1u);
    // It keeps as many pixels as a large window can show.
    for (auto [width, height, kept] : {std::tuple{4096, 3000, 1024}, {1920, 1080, 1920}}) {
        std::string address = server.address("/photo" + std::to_string(width) + ".png");
        server.put("/photo" + std::to_string(width) + ".png", club::Answer{png(width, height)});
        loader.loadImagePath(address, {.container = box.get(), .name = address});
        until([&] { return box->child(address); });
        auto& photo = *static_cast<Picture*>(box->child(address))->image();
        EXPECT_EQ(photo.width(), width);
        EXPECT_EQ(photo.area.width, kept);
    }

    loader.clearCache();
    for (int i = 0; i < 2; ++i) {
        loader.loadImagePath(server.address("/none.png"), {.onError = note("error")});
        until([&] { return heard.size() == 3u + static_cast<std::size_t>(i); });
    }
    EXPECT_EQ(server.asked().size(), 5u);

    // Copied with what stood around it.
    loader.loadImagePath(" " + server.address("/avatar.png") + "\n",
                         {.container = box.get(), .name = "copied"});
    until([&] { return box->child("copied"); });

    // A hotspot has answered in the server's place.
    std::atomic<int> answers = 0;
    server.put("/late.png",
               [&answers, picture = png()](auto&) { return club::Answer{answers++ ? picture : "<html>"}; });
    loader.loadImagePath(server.address("/late.png"), {.container = box.get(), .name = "late"});
    until([&] { return box->child("late"); });
    server.put("/people/guestavatar.gif", club::Answer{png()});
    loader.showAvatar(server.address("/people/none.png"), *box, {0, 0, 30, 30});
    until([&] { return box->count() == 1; });
    EXPECT_EQ(box->height(), 30);
    EXPECT_EQ(avatarAddress("http://base/", "https://other/a.png"), "https://other/a.png");
    EXPECT_EQ(avatarAddress("http://base/", "www.other/a.png"), "www.other/a.png");
    EXPECT_EQ(avatarAddress("http://base/", "a.png"), "http://base/a.png");
    EXPECT_EQ(avatarAddress("", "file:///etc/passwd"), "");
}

TEST_F(ArtTest, APhotoStandsAsTheCameraWasHeld) {
    ImageLoader loader;
    std::string photo = stage::photo::jpeg(stage::Pixels(80, 48), 90);
    photo.insert(2, std::string("\xFF\xE1\0\x22"
                                "Exif\0\0"
                                "MM\0*\0\0\0\x08"
                                "\0\x01"
                                "\x01\x12\0\x03\0\0\0\x01\0\x06\0\0"
                                "\0\0\0\0",
                                36));
    server.put("/photo.jpg", club::Answer{photo});
    auto box = root->addNew<Sprite>("box");
    loader.loadImagePath(server.address("/photo.jpg"), {.container = box.get(), .name = "photo"});
    until([&] { return box->child("photo"); });
    EXPECT_EQ(box->child("photo")->height(), 80);
}

TEST_F(ArtTest, TheLargePicturesOfManyPeopleDontFillTheMemory) {
    ImageLoader loader;
    server.put("/person.png", club::Answer{png(1400, 1400)});
    auto see = [&](int person) {
        std::size_t before = heard.size();
        loader.loadImagePath(server.address("/person.png?" + std::to_string(person)),
                             {.onComplete = note("there")});
        until([&] { return heard.size() > before; });
        return server.asked().size();
    };
    for (int person = 0; person < 10; ++person) see(person);
    EXPECT_EQ(see(0), 11u); // he was forgotten meanwhile
    EXPECT_EQ(see(9), 11u);
}

} // namespace
