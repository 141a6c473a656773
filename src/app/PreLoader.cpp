#include "app/PreLoader.h"
#include "app/Games.h"
#include "device/Device.h"
#include "shell/InfoStoredOnClientManager.h"
#include "shell/PushNotifications.h"
#include "shell/UserOfflineInfoManager.h"
#include "stage/Page.h"
#include "stage/Stage.h"
#include "support/CompoChangeGift.h"
#include "ui/ImageLoader.h"

namespace app {

using shell::InfoStoredOnClientManager;
using shell::TextContentConstants;
using stage::screenHeight;
using stage::screenWidth;
using stage::Stage;

namespace {
// Where a player spends coins, or buys some.
template <class Page> bool isShop(Page* page) {
    return dynamic_cast<support::CompoChangeGift*>(page) || dynamic_cast<support::NapGoldScreen*>(page) ||
           dynamic_cast<support::ExchangeScreen*>(page);
}
} // namespace

PreLoader::PreLoader() {
    starting.onConfig = {this, &PreLoader::onConfig};
    starting.onReady = {this, &PreLoader::onReady};
    starting.onTexts = {this, &PreLoader::reloadGUI};
    starting.onReloaded = {this, &PreLoader::onReloaded};
    starting.onGameArt = {this, [this] {
                              CompoWithLoading::endLoad();
                              launcher->finishLoadResources();
                          }};
    player.onToken = {this, [this](shell::Account::Later what) {
                          if (what == shell::Account::Later::requestMessageUnread)
                              menuGame()->requestMessageUnread();
                          if (what == shell::Account::Later::requestBroadcastMessage)
                              menuGame()->requestBroadcastMessage();
                          if (what == shell::Account::Later::callWSOpenPopupKhuyenMai)
                              callWSOpenPopupKhuyenMai();
                      }};
    playerCalls.onRefused = {this, &PreLoader::onSignInRefused};
    playerCalls.onFriends = {this, [this](const std::string& friends) { global.ListFriendID = friends; }};
    playerCalls.onSignIn = {&inAppPurchase, &support::InAppPurchaseBilling::claim};
    inAppPurchase.onNews = {this, &PreLoader::onPurchaseNews};
    player.onRenewal = {&playerCalls, &PlayerCalls::onRenewal};
    // A table that is open needs it when its line comes back.
    player.onIssuedPass = {this, [this](const std::string& pass) { global.myPassword = pass; }};
    player.change.onNews = {&playerCalls, &PlayerCalls::tellChange};
    getLinkController.places = {
        {"BangHoi", {this, [this](const std::string& url) { menuGame()->showBangHoiWeb(url); }}},
        {"GameMoiLink", [](const std::string& url) { device::openAddress(url); }},
        {"BrowserLink", [](const std::string& url) { device::openAddress(url); }}};
    for (std::string type : {"DienDan", "Lucky", "WebviewLink", "DoiQua", "GameMoi", "GoldFree", "GiaiDau"})
        getLinkController.places[type] = {this,
                                          [this, type](const std::string& url) { help.open(type, url); }};
    getLinkController.places["SuKien"] = {this, &PreLoader::showPopUpEventWebView};
    for (auto type : {"LichSuNapGold", "TyGia", "NapXuNH"})
        getLinkController.places[type] = {&shop, &support::Shop::loadURL};
    getLinkController.places["RutXuVeNH"] = {&shop, &support::Shop::openBank};
    shop.onExchanged = {this, [this](bool hasLetter) {
                            playerCalls.refeshGoldInLobby();
                            if (hasLetter) menuGame()->requestMessageUnread();
                        }};
    getLinkController.onAnswered = {&shop, &support::Shop::onLinkAnswered};
    help.onChangePass = {this, [this] { menuGame()->showPopupSetting(); }};
    popups.mayShow = [this](auto popup) { return mayShow(popup); };
    popups.onShown = {this, [this] { screens.rest(500ms); }}; // what was meant for the one before
}

// --- Putting it together.

Ref<PreLoader> PreLoader::start() {
    auto root = Stage::current().addNew<PreLoader>("root");
    root->init();
    return root;
}

void PreLoader::init() {
    initShareObject();
    on(session::CustomEvent::REMOVE_GAME, this, &PreLoader::onRemoveGame);
    on(LOADING_TIME_OUT, this, &PreLoader::onLoadingTimeOut);
    on(session::CustomEvent::HOTLINE, this,
       [this] { help.showPopUpHotLineAndFeedBack(screens.current() == _menuGame); });
    on(session::CustomEvent::OPEN_POPUP_NAP_GOLD, this, &PreLoader::showNapGold);
    on(stage::Pointer::release, this, [this](base::Event& event) {
        auto target = dynamic_cast<stage::Node*>(event.target.get());
        if (_menuGame) _menuGame->onMouseUp(target);
        help.onMouseUp(target);
    });
    on(ui::Overlay::CLOSED, this, [this](base::Event& event) {
        auto page = event.target.get();
        if (isShop(page) || dynamic_cast<ui::WebPage*>(page)) { // coins are sold there too
            checkRefeshGoldInfo();
            playerCalls.awaitCoins();
        }
        popups.startShowPopUp();
    });
    Stage::current().on(stage::Keys::down, this, &PreLoader::onKey);
    screens.onSlide = {this, &PreLoader::onSlide};
    screens.onArrival = {this, &PreLoader::onArrival};
    screens.onSlideEnd = {this, &PreLoader::onSlideEnd};
    screens.onBack = {this, &PreLoader::onBack};
    starting.init();
}

void PreLoader::initShareObject() {
    const Json& stored = settings.get("soundOn");
    setSoundOn(stored.is_null() || base::flag(stored));
    setShakeOn(false);
}

void PreLoader::onConfig() {
    playerCalls.applyOwnSwitches();
    if (loginScreen) loginScreen->find<account::Register_mc>("containerRegister")->onConfig();
    if (!_menuGame) return;
    _menuGame->refeshButtonHaveConfig();
    _menuGame->reloadCurrentListGame();
    callWSOpenPopupKhuyenMai();
}

void PreLoader::onReady() {
    auto background = stage::make<stage::Clip>("BG"); // behind a table that is still to come
    background->spread();
    add(background, 0);
    makeScreens();
    screens.begin(loginScreen);
    if (!starting.isNoNetwork()) {
        autoLoginByInfoStoredOnClient();
        shell::PushNotifications::initialize();
    } else {
        gotoMenuGame();
    }
}

// The menu apart, which is made when it is first wanted.
void PreLoader::makeScreens() {
    areTablesOld = false;
    global.updateConfig(config.configObj);
    std::optional<double> offlineCoins;
    if (launcher) offlineCoins = launcher->offlineCoins();
    launcher.reset();
    questions().removeAllChild();
    gameLoader = nullptr; // the session has one table host at a time
    gameLoader = stage::make<table::GameLoader>(*this);
    gameLoader->name = "gameLoader";
    launcher.emplace(*gameLoader, *this, player, api, config.features, paths);
    launcher->makers = games();
    launcher->configObj = config.configObj;
    if (offlineCoins) launcher->setOfflineCoins(*offlineCoins);
    loginScreen = stage::make<account::LoginScreen>(*this);
    loginScreen->name = "loginScreen";
    loginScreen->onHidden = {this, &PreLoader::reloadMenuGame};
}

void PreLoader::autoLoginByInfoStoredOnClient() {
    player.loginInfo = InfoStoredOnClientManager::getInfoLoginByEmailAndPass();
    if (!player.loginInfo) return loginScreen->show();
    // So that a sign-out reaches the social network too.
    if (player.loginInfo->openIDDomain == shell::OpenIDDomain::FaceBookDomain) faceBook();
    if (player.loginInfo->openIDDomain == shell::OpenIDDomain::GoogleDomain) google();
    gotoMenuGame(); // which signs him in
}

// --- Another language.

void PreLoader::reLoadLanguage(const std::string& code) {
    player.listVipInfo = Json::array();
    starting.reLoadLanguage(code);
}

// All screens are made anew. Whoever was in the menu is there again.
void PreLoader::reloadGUI() {
    bool isSignedOut = screens.current() == loginScreen;
    makeScreens();
    remakeMenu();
    if (isSignedOut) {
        screens.replace(loginScreen);
        loginScreen->show();
    } else {
        screens.replace(menuGame());
        menuGame()->show();
        if (!isGreetingDue) askForNews();
    }
}

// With the same games before the player, and pages when they are wanted.
void PreLoader::remakeMenu() {
    auto menu = std::exchange(_menuGame, nullptr);
    Ref<menu::CompoBigBannerPromotion> promotion =
        pages().made<menu::CompoBigBannerPromotion>("CompoBigBannerPromotion");
    pages().removeAllChild();
    if (menu) menuGame()->showCategory(menu->currentCategory());
    if (promotion) menuGame()->goOnWithPromotion(*promotion);
}

// What a greeting brings, without its gifts.
void PreLoader::askForNews() {
    menuGame()->loadListEventHighLight();
    menuGame()->checkOpenGiftBox();
    playerCalls.updateUserBaseInfo();
}

void PreLoader::onReloaded() {
    popups.startShowPopUp();
    if (std::exchange(isGreetingDue, false)) greeting.restart();
}

// --- Screens.

menu::MenuGame* PreLoader::menuGame() {
    if (!_menuGame) playerCalls.menu = (_menuGame = stage::make<menu::MenuGame>(*this)).get();
    return _menuGame;
}

void PreLoader::loadGame(int id) {
    if (starting.mustUpgradeVersion()) {
        playSoundClick();
        return starting.offerUpgrade();
    }
    tellTables();
    for (auto folder : {"table", "people", "host"}) stage::Clip::prepare(folder);
    // In a large window they take too much room to wait there for a deal.
    if (stage::Page::isCoarse) stage::Clip::prepare("cards");
    launcher->loadGame(id);
}

// Whatever he opened while the game's art is read would be taken from him when the table comes.
void PreLoader::loadResources(int game) {
    startLoad({0, 0, screenWidth, screenHeight}, -1, 30s, 0);
    starting.loadResources(game);
}

// Art of the screen before, like the table of a game that was left, is read again when it is wanted. What the
// player has left is made anew, if the menu was, but not below a game that he has tapped.
void PreLoader::tidyUp() {
    if (screens.isSliding()) return;
    if (areTablesOld && screens.current() == _menuGame && !isLoading) makeScreens();
    stage::Page::putAway();
    device::collectGarbage();
}

void PreLoader::slideToMenu() {
    screens.finishSlide();
    bool isAnew = screens.current() == gameLoader && takeLate();
    screens.slideTo(menuGame(), false);
    if (isAnew) askForNews();
}

// What the club has sent after the player was let in without it: the menu comes in with that.
bool PreLoader::takeLate() {
    if (!starting.takeLate()) return false;
    remakeMenu();
    return areTablesOld = true;
}

void PreLoader::onSlide(stage::Sprite* next) {
    pages().putAway();
    questions().putAway();
    getLinkController.giveUp();
    next == _menuGame ? _menuGame->show() : menuGame()->switchStatusEnterFrame(false);
}

// Where no page has taken the back key.
void PreLoader::onBack(stage::Sprite* screen) {
    if (screen == loginScreen) loginScreen->handleBack();
    if (screen == _menuGame) _menuGame->getBackFromAndroidButton();
    if (screen == gameLoader) gameLoader->onBack();
}

// Whoever asks for a page sees that it is on its way. The shop has something for that already.
void PreLoader::openLink(const std::string& key) {
    if (!isShop(pages().top())) startLoad({0, 0, screenWidth, screenHeight}, -1, 30s);
    getLinkController.callWSGetLink(key);
}

void PreLoader::onArrival(stage::Sprite* screen) {
    endLoad();
    pages().putAway();
    if (screen == _menuGame) {
        playerCalls.refeshGoldInLobby();
        inAppPurchase.claim();
    }
    stage::Page::mark();
    resting.restart();
}

void PreLoader::onSlideEnd(stage::Sprite* screen) {
    if (screen != _menuGame) return;
    if (!player.isLoginLocalGame) config.loadWebserviceConfig(); // offline he stays until he signs in
    playerCalls.updateUserBaseInfo();
    checkUserChoiNgayAndShowPopupCapNhatThongTin();
}

// Whoever plays with an account that was made for it loses that with his device, unless he completes it.
void PreLoader::checkUserChoiNgayAndShowPopupCapNhatThongTin() {
    const auto& info = player.loginInfo;
    if (!info || info->nickName.find(shell::Account::prefixRandomAcount) == std::string::npos) return;
    if (screens.openNotice()) return; // what has just happened goes before: he is asked the next time
    compoNotify().ShowWithArgreeAndNoAgree(config.text("msgRequireUpdateUserInfo"),
                                           {this, [this] { people.showMyProfile(); }}, {});
}

void PreLoader::gotoMenuGame() {
    menuGame()->showCategory(menu::ListGameCategory::GAME_THUONG_ALL); // whoever was there before
    menuGame()->show();
    screens.arrive(menuGame());
    callWSOpenPopupKhuyenMai();
}

// --- The page about what goes on in the club, which greets a player.

void PreLoader::callWSOpenPopupKhuyenMai() {
    if (!features().isShowPopUpEvent || isEventAsked || !player.loginInfo) return;
    if (!device::kind().isPhone()) return; // there the browser would open over the program
    if (!player.checkValidCallWS(shell::Account::Later::callWSOpenPopupKhuyenMai)) return;
    isEventAsked = true;
    getLinkController.callWSGetLinkQuietly("SuKien");
}

void PreLoader::showPopUpEventWebView(const std::string& url) {
    popups.pushPopup(menu::PopupController::EVENT_PAGE, {this, [this, url] {
                                                             bool isReviewed =
                                                                 device::kind().system == device::Kind::ios &&
                                                                 features().isCloseNapGold;
                                                             if (!isReviewed) help.showPopUpEventWebView(url);
                                                         }});
}

// Notices come wherever he is, all else when he has nothing before him but the menu.
bool PreLoader::mayShow(menu::PopupController::Turn popup) const {
    if (screens.isSliding() || screens.openNotice() || starting.isReloading()) return false;
    if (popup == menu::PopupController::WELCOME) return true;
    if (popup > menu::PopupController::DAILY_BONUS && playerCalls.isBonusAsked) return false;
    bool isGreeted = !greeting.isRunning() && !isGreetingDue;
    return isGreeted && screens.current() == _menuGame && !screens.pages->top() && !isLoading;
}

void PreLoader::onNewName() {
    menuGame()->refeshMyCoinAndName();
    tellTables();
}

void PreLoader::tellTables() {
    const auto& info = player.loginInfo;
    if (!info) return;
    const std::string& path = info->avatarPath;
    global.profile = {info->userId, info->shownName(),
                      path.empty() ? "" : ui::avatarAddress(paths.imagePath, path), info->coin};
    gameLoader->lobbyScreen().showMyInfo();
}

// --- Coins.

void PreLoader::checkRefeshGoldInfo() {
    if (screens.current() != gameLoader) return playerCalls.refeshGoldInLobby();
    if (!net::VeskClient::isConnectLocal) gameLoader->updateCoinUser();
}

// Whether the web API answers or not: what he had when he left the table is newer than what it said before.
void PreLoader::takeTableCoins() {
    auto me = global.Me();
    bool hasPlayed = me && std::exchange(lastTaken, me).get() != me; // or the server was never reached
    if (!hasPlayed || net::VeskClient::isConnectLocal) return;
    playerCalls.credit(global.MyInfo().coin());
    playerCalls.awaitCoins();
}

// He is told when the notices before have gone.
void PreLoader::onPurchaseNews(const Json& balance, const std::string& text) {
    playerCalls.credit(balance);
    checkRefeshGoldInfo();
    playerCalls.greet(text);
}

// From the login screen. Whoever is greeted may have to wait for the texts.
void PreLoader::enterMenu(base::Call<> greet) {
    takeLate();
    gotoMenuGame();
    greeting.call = std::move(greet);
    if (!player.isLoginLocalGame) starting.goOnline();
    isGreetingDue = starting.isReloading();
    if (!isGreetingDue) greeting.restart();
}

void PreLoader::reloadMenuGame() {
    auto& info = *player.loginInfo;
    bool isNew = std::exchange(info.isRegister, false);
    enterMenu({this, [this, messages = info.message, isOpenID = info.isLoginWithOpenID,
                      nick = isNew ? info.nickName : ""] {
                   playerCalls.showPopupGiveGoldLogin(messages, nick, isOpenID);
               }});
}

void PreLoader::endLoad() {
    CompoWithLoading::endLoad();
    popups.startShowPopUp();
}

void PreLoader::coverScreen() { startLoad({0, 0, screenWidth, screenHeight}, -1, 30s, 0.7f); }

void PreLoader::prepareSignIn() {
    player.isLoginLocalGame = net::VeskClient::isConnectLocal = false;
    if (!api.isReady() || config.refusals > 0) config.loadWebserviceConfig();
}

void PreLoader::loginOK() {
    global.ListFriendID = player.loginInfo->listFriendsID;
    loginScreen->hide(); // then the menu shows
}

void PreLoader::enterAtOnce() {
    loginScreen->close();
    enterMenu({&playerCalls, &PlayerCalls::CallWebLogin});
}

void PreLoader::showPopupLogin() {
    menuGame()->switchStatusEnterFrame(false);
    screens.arrive(loginScreen);
    loginScreen->show();
}

account::FaceBookController& PreLoader::faceBook() {
    if (!_faceBook) _faceBook.emplace(*this);
    return *_faceBook;
}

account::GoogleSignInController& PreLoader::google() {
    if (!_google) _google.emplace();
    return *_google;
}

// He may have been asked before a table began to slide in: then he leaves that first.
void PreLoader::logOut() {
    if (screens.isSliding()) gameLoader->leave();
    screens.finishSlide();
    if (_faceBook) _faceBook->handleLogOut();
    if (_google) _google->handleLogOut();
    player.logOut();
    leaveMenu();
}

// Nobody is taken from a table: it is tried again when he comes back.
void PreLoader::onSignInRefused(const std::string& reason) {
    if (screens.current() != _menuGame || screens.isSliding()) return;
    player.endSignIn();
    leaveMenu();
    if (!reason.empty()) notice(reason);
}

void PreLoader::leaveMenu() {
    webApi.forgetPlayer();
    playerCalls.forgetPlayer();
    isEventAsked = false;
    launcher->forgetGames(); // one may be on its way to the screen
    popups.clearAllData();
    showPopupLogin();
    api.clearApiConfigOffline();
    player.isLoginLocalGame = net::VeskClient::isConnectLocal = false; // that account asks the club nothing
    if (!api.isReady() || starting.isNoNetwork())
        config.loadWebserviceConfig(); // what is open, signing up too
}

// --- What happens anywhere.

void PreLoader::onRemoveGame(session::CustomEvent& event) {
    launcher->leave();
    takeTableCoins();
    slideToMenu(); // perhaps before the table has arrived
    if (!event.data.message.empty()) notice(event.data.message);
}

void PreLoader::onLoadingTimeOut(base::Event& event) {
    // A page that comes late would surprise him.
    getLinkController.giveUp();
    if (event.target.get() == this) CompoWithLoading::endLoad();
    notice(TextContentConstants::CANNOT_LOAD_WS);
}

void PreLoader::onKey(stage::KeyEvent& event) {
    if (event.key == "Escape") screens.back();
}

void PreLoader::setActive(bool active) {
    if (device::kind().isPhone()) {
        Stage::current().setFocus(nullptr); // its keyboard would cover what he comes back to
        device::keepAwake(active);
    }
    Stage::current().speaker.setVolume(active && isSoundOn ? 0.5f : 0);
    if (!active || !_menuGame) return;
    _menuGame->onActivated();
    checkRefeshGoldInfo(); // he may have bought some outside
}

void PreLoader::setSoundOn(bool on) {
    isSoundOn = on;
    Stage::current().speaker.setVolume(on ? 0.5f : 0);
    settings.set("soundOn", on);
}

void PreLoader::setShakeOn(bool on) {
    isShakeOn = on;
    settings.set("shakeOn", on);
    if (on) device::vibrate(1000);
}

void PreLoader::playSoundClick() { Stage::current().speaker.play("click"); }
void PreLoader::playSoundShowPopup() { Stage::current().speaker.play("popup"); }

} // namespace app
