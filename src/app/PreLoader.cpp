#include "app/PreLoader.h"
#include "app/Games.h"
#include "device/Device.h"
#include "device/mobile/Mobile.h"
#include "shell/InfoStoredOnClientManager.h"
#include "shell/MAnalytics.h"
#include "shell/PushNotifications.h"
#include "shell/Settings.h"
#include "shell/UserOfflineInfoManager.h"
#include "stage/Page.h"
#include "stage/Stage.h"
#include "ui/ImageLoader.h"
#include "ui/Veil.h"

namespace app {

using shell::InfoStoredOnClientManager;
using shell::LanguageManager;
using shell::TextContentConstants;
using stage::screenHeight;
using stage::screenWidth;
using stage::Stage;

namespace {
void speak(const std::string& language) {
    LanguageManager::languageId = language;
    stage::Clip::setLanguage(LanguageManager::packaged(language));
}
} // namespace

PreLoader::PreLoader() : built(games()) {
    config.onCompleteLoadWebConfig = {this, &PreLoader::onCompleteLoadWebConfig};
    config.onLoadWebConfigError = {this, &PreLoader::onLoadWebConfigError};
    config.onLoadedGLConfig = {this, &PreLoader::loadResourceAtlas};
    player.onToken = {this, [this](shell::Account::Later what) {
                          if (what == shell::Account::Later::requestMessageUnread)
                              menuGame()->requestMessageUnread();
                          if (what == shell::Account::Later::requestBroadcastMessage)
                              menuGame()->requestBroadcastMessage();
                          if (what == shell::Account::Later::callWSOpenPopupKhuyenMai)
                              callWSOpenPopupKhuyenMai();
                      }};
    playerCalls.onRefused = {this, [this](const std::string& message) {
                                 // Nobody is taken from a table: it is tried again when he comes back.
                                 if (screens.current() != _menuGame || screens.isSliding()) return;
                                 player.endSignIn();
                                 leaveMenu();
                                 if (!message.empty()) notice(message);
                             }};
    playerCalls.onFriends = {this, [this](const std::string& friends) { global.ListFriendID = friends; }};
    playerCalls.onSignIn = {&inAppPurchase, &support::InAppPurchaseBilling::onSignIn};
    inAppPurchase.onCredited = {this, &PreLoader::onCredited};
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
    config.onCountry = {this, [this] {
                            if (_menuGame) _menuGame->refeshButtonHaveConfig();
                        }};
    popUpController.onMask = {this, [this](bool shown) {
                                  if (shown) bringToFront(mask);
                                  mask->visible = shown;
                              }};
}

// --- The start.

Ref<PreLoader> PreLoader::start() {
    auto root = Stage::current().addNew<PreLoader>("root");
    root->init();
    return root;
}

void PreLoader::init() {
    LanguageManager::Init();
    initShareObject();
    speak(InfoStoredOnClientManager::getLanguage());
    mask = addNew<ui::Veil>("mask");
    mask->visible = false;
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
    for (auto change : {ui::Overlay::OPENED, ui::Overlay::CLOSED}) on(change, this, &PreLoader::onPage);
    on(ui::Overlay::CLOSED, this, [this](base::Event& event) {
        // He may have spent coins there, or bought some.
        auto page = event.target.get();
        if (dynamic_cast<support::CompoChangeGift*>(page) || dynamic_cast<support::NapGoldScreen*>(page) ||
            dynamic_cast<support::ExchangeScreen*>(page))
            checkRefeshGoldInfo();
    });
    Stage::current().on(stage::Keys::down, this, &PreLoader::onKey);
    version.showNativeAlert = {this, &PreLoader::showNativeAlert};
    screens.onSlide = {this, &PreLoader::onSlide};
    screens.onArrival = {this, &PreLoader::onArrival};
    screens.onSlideEnd = {this, &PreLoader::onSlideEnd};
    screens.closers = {
        [this] { return shop.closeOne(); },
        [this] { return help.closeEvent(); },
        [this] { return people.closeOne(); },
        [this] { return help.closeOne(); },
        [this] { return loginScreen && loginScreen->isShown() && loginScreen->handleBack(); },
        [this] { return people.closeMyProfile(); },
        [this] {
            bool isMenu = _menuGame && _menuGame->isShown();
            if (isMenu) _menuGame->getBackFromAndroidButton();
            return isMenu;
        },
        [this] {
            bool isTable = gameLoader && screens.current() == gameLoader;
            if (isTable) gameLoader->onBack();
            return isTable;
        },
    };

    // The splash comes up out of the dark. So the window can show that at once, while the first art is read
    // on another thread, and all else that costs time begins behind it.
    auto dark = addNew<ui::Veil>("dark", 1.0f);
    assets.loadPackaged(LanguageManager::packaged(languageId()), {this, [this] {
                                                                      isArtRead = true;
                                                                      if (splashScreen) startServices();
                                                                  }});
    base::Loop::current().after(1ms, {this, [this, dark] {
                                          dark->removeFromParent();
                                          initSplashScreen();
                                          if (isArtRead) startServices();
                                      }});
}

void PreLoader::startServices() {
    version.checkVersion();
    if (!device::kind().isPhone()) return startLoadConfig();
    device::keepAwake(true);
    services.start();
    device::mobile().app->start(
        {this, [this](bool isThere) {
             if (!isThere) return onServicesReported();
             auto& app = *device::mobile().app;
             app.onToken = {this, [this](const std::string& token) { player.pushToken = token; }};
             app.startMessaging();
             app.startCrashReports();
             shell::MAnalytics::init();
             app.fetchConfig(60s, {this, [this](bool isNew) {
                                       if (isNew) device::mobile().app->activateConfig();
                                       onServicesReported();
                                   }});
         }});
}

void PreLoader::initShareObject() {
    const Json& stored = settings.get("soundOn");
    setSoundOn(stored.is_null() || base::flag(stored));
    setShakeOn(false);
}

void PreLoader::initSplashScreen() {
    removeSplashScreen();
    splashScreen = addNew<stage::Sprite>("splashScreen");
    splashScreen->addNew<stage::Clip>("picture", "splashScreenNew")->spread();
    auto dark = splashScreen->addNew<ui::Veil>("splashScreenMask", 1.0f);
    stage::animate(dark, 3s, {.alpha = 0}, {.onEnd = {dark.get(), &stage::Node::removeFromParent}});
    startLoad({0, 0, screenWidth, screenHeight}, -1, 200s);
}

void PreLoader::removeSplashScreen() {
    if (splashScreen) splashScreen->removeFromParent();
    splashScreen = nullptr;
}

// The start may have gone on without them.
void PreLoader::onServicesReported() {
    if (!services.isRunning()) return;
    services.stop();
    startLoadConfig();
}

void PreLoader::startLoadConfig() { config.loadWebserviceConfig(); }

void PreLoader::onCompleteLoadWebConfig(bool isGood) {
    if (!isGood) notice(TextContentConstants::CANNOT_LOAD_WS);
    if (isGood && _menuGame) {
        _menuGame->refeshButtonHaveConfig();
        _menuGame->reloadCurrentListGame();
        callWSOpenPopupKhuyenMai();
    }
    if (std::exchange(isLoadedConfig, true)) return;
    InfoStoredOnClientManager::getIsShowSetLanguage() ? loadGLConfig() : showPopupChangeLanguage();
}

void PreLoader::onLoadWebConfigError() {
    if (isLoadedConfig || offer) return;
    if (player.loginInfo) return askToTryAgain();
    offerOfflinePlay(device::isConnected() ? "noServer" : "noNetwork");
}

// Somebody has just signed in after offline play, and the program waits to be loaded anew.
void PreLoader::askToTryAgain() {
    endLoad();
    base::Call<> load{this, [this] {
                          startLoad({0, 0, screenWidth, screenHeight}, -1, 200s);
                          config.loadWebserviceConfig();
                      }};
    const Json texts = shell::Settings::packaged("offer.json");
    compoNotify().ShowNormal(
        base::text(base::member(texts, LanguageManager::packaged(languageId())), "tryAgain"), load,
        {.closeButton = false, .onForceClose = load});
}

// Something is asked below its title: it comes into full light sooner.
void PreLoader::lightSplashScreen() {
    endLoad();
    if (auto dark = splashScreen->child("splashScreenMask"))
        stage::animate(dark, 400ms, {.alpha = 0}, {.onEnd = {dark, &stage::Node::removeFromParent}});
}

void PreLoader::offerOfflinePlay(const char* reason) {
    lightSplashScreen();
    const Json all = shell::Settings::packaged("offer.json"),
               texts = base::member(all, LanguageManager::packaged(languageId()));
    offer = splashScreen->addNew<account::PlayOfflineOffer>("playOfflineOffer", base::text(texts, reason),
                                                            base::text(texts, "question"),
                                                            base::Call<>{this, [this] {
                                                                             offer->removeFromParent();
                                                                             offer = nullptr;
                                                                             initializeOfflineGame();
                                                                         }});
}

void PreLoader::initializeOfflineGame() {
    noNetwork = true;
    player.initializeUserAcountOffline();
    config.setOffline();
    menuGame()->refeshButtonHaveConfig();
    if (!std::exchange(isLoadedConfig, true)) loadGLConfig();
}

void PreLoader::showPopupChangeLanguage() {
    auto languages = account::LanguageSelectPopup::languagesOf(api.get("languageConfig"));
    if (languages.empty()) {
        speak(LanguageManager::packaged(languageId())); // the server has no further ones
        return loadGLConfig();
    }
    lightSplashScreen();
    selectLanguage =
        splashScreen->addNew<account::LanguageSelectPopup>("LanguageSelectPopup", std::move(languages));
    selectLanguage->place((screenWidth - selectLanguage->wide()) / 2, 524); // below the title
    selectLanguage->show({this, [this](const std::string& code) {
                              selectLanguage->removeFromParent();
                              selectLanguage = nullptr;
                              InfoStoredOnClientManager::setLanguage(code);
                              speak(code);
                              startLoad({0, 0, screenWidth, screenHeight}, -1, 200s);
                              loadGLConfig();
                          }});
}

void PreLoader::loadGLConfig() { config.loadGLConfig(noNetwork); }

void PreLoader::loadResourceAtlas() {
    version.yes = config.text("No_AnswerYes");
    version.later = config.text("No_AnswerLater");
    const Json& resources = api.get("DynamicResourceConfig");
    // Without a network there is only what ships with the program.
    assets.initialize(noNetwork ? LanguageManager::packaged(languageId()) : languageId(),
                      base::member(resources, "DynamicListResource"),
                      base::text(resources, "DynamicResourcePath"), paths.GameIconPath());
}

void PreLoader::onInitializeResourceComplete() {
    InfoStoredOnClientManager::setResourcesInfo(assets.getCurrentResourcesInfoOffline());
    if (!isReloadApp) return onHideSplashScreen();
    reloadGUI();
    reloaded.restart();
}

void PreLoader::onHideSplashScreen() {
    if (loadingStatus) loadingStatus->removeFromParent();
    loadingStatus = nullptr;
    endLoad();
    if (std::exchange(isReloadApp, false)) {
        removeSplashScreen();
        if (std::exchange(isGreetingDue, false)) greeting.restart();
        return playerCalls.updateUserBaseInfo();
    }
    if (device::kind().isPhone()) {
        base::Call<bool> warn{
            this, [this](bool isConnected) {
                if (isConnected) return;
                showNativeAlert({TextContentConstants::APP_NAME, TextContentConstants::CHECK_CONNECTION});
            }};
        warn(device::isConnected());
        connection.emplace(warn);
    }
    auto background = stage::make<stage::Clip>("BG"); // behind a table that is still to come
    background->spread();
    add(background, 0);
    gameLoader = stage::make<table::GameLoader>(*this);
    gameLoader->name = "gameLoader";
    launcher.emplace(*gameLoader, *this, player, api, config.features, paths);
    launcher->makers = built;
    launcher->configObj = config.configObj;
    loginScreen = stage::make<account::LoginScreen>(*this);
    loginScreen->name = "loginScreen";
    loginScreen->onHidden = {this, &PreLoader::reloadMenuGame};
    screens.begin(loginScreen);
    if (!noNetwork) {
        autoLoginByInfoStoredOnClient();
        shell::PushNotifications::initialize();
    } else {
        screens.reLoadGUI();
        gotoMenuGame();
    }
    removeSplashScreen();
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
    InfoStoredOnClientManager::setLanguage(code);
    speak(code);
    player.listVipInfo = Json::array();
    reloadApp();
    loadGLConfig();
}

void PreLoader::reloadApp() {
    isReloadApp = true;
    initSplashScreen();
    assets.dispose();
}

void PreLoader::reloadGUI() {
    menuGame()->reLoadGUI();
    screens.reLoadGUI();
    people.reLoadGUI();
    help.reLoadGUI();
    shop.reLoadGUI();
    launcher->forgetGames();
    launcher->configObj = config.configObj;
    global.updateConfig(config.configObj);
    gameLoader->reLoadGUI();
}

// --- The download of art.

std::string PreLoader::storedVersion(const std::string& gameId) const {
    auto versions = InfoStoredOnClientManager::getCurrentResourcesInfo();
    auto found = versions.find(gameId);
    return found == versions.end() ? "" : found->second;
}

void PreLoader::initProgressBar() {
    if (!loadingStatus) {
        loadingStatus = addNew<ui::LoadingResourceBar>("loadingStatus");
        loadingStatus->touchable = false;
        loadingStatus->place(std::floor((screenWidth - loadingStatus->width()) / 2),
                             screenHeight - loadingStatus->height());
    }
    loadingStatus->reset();
    bringToFront(loadingStatus);
    endLoad();
}

void PreLoader::updateRatioProgressBar(double percent) {
    if (loadingStatus) loadingStatus->updateRatioProgressBar(std::round(percent));
}

// Nobody has to wait any more: a question about that goes.
void PreLoader::stopUpdateRatioProgressBar() {
    if (auto question = screens.openNotice()) question->Hide();
}

void PreLoader::showLoadError(bool isAnswered) {
    notice(config.text(isAnswered ? "msgAlertLoadResourceError" : "msgAlertLoadResourceReconnect"));
}

void PreLoader::askToWait(base::Call<> wait) {
    compoNotify().ShowWithArgreeAndNoAgree(config.text("msgAlertNetworkTimeout"), std::move(wait),
                                           {this, [] { base::Loop::current().stop(); }},
                                           {.closeButton = false});
}

// --- Screens.

menu::MenuGame* PreLoader::menuGame() {
    if (!_menuGame) playerCalls.menu = (_menuGame = stage::make<menu::MenuGame>(*this)).get();
    return _menuGame;
}

void PreLoader::loadGame(int id) {
    showOwnAvatar();
    for (auto folder : {"table", "people", "host"}) stage::Clip::prepare(folder);
    // In a large window they take too much room to wait there for a deal.
    if (stage::Page::isCoarse) stage::Clip::prepare("cards");
    launcher->mustUpgradeVersion = version.mustUpgradeVersion;
    launcher->loadGame(id);
}

// Art of the screen before, like the table of a game that was left, is read again when it is wanted.
void PreLoader::putArtAway() {
    if (screens.isSliding()) return;
    stage::Page::putAway();
    device::collectGarbage();
}

void PreLoader::onSlide(stage::Sprite* next) {
    people.putAway();
    help.putAway();
    shop.putAway();
    next == _menuGame ? _menuGame->show() : menuGame()->switchStatusEnterFrame(false);
}

// The menu rests below a page about a player.
void PreLoader::onPage() {
    if (!_menuGame || screens.current() != _menuGame || screens.isSliding()) return;
    _menuGame->switchStatusEnterFrame(!hasPage());
}

bool PreLoader::hasPage() const {
    return std::ranges::any_of(children(), [](auto& each) {
        auto page = dynamic_cast<ui::Overlay*>(each.get());
        return page && page->isOpen();
    });
}

// Whoever asks for a page sees that it is on its way. On a page there is something for that already.
void PreLoader::openLink(const std::string& key) {
    if (!hasPage()) startLoad({0, 0, screenWidth, screenHeight}, -1, 30s);
    getLinkController.callWSGetLink(key);
}

void PreLoader::onArrival(stage::Sprite* screen) {
    endLoad();
    people.putAway();
    help.putAway();
    shop.putAway();
    if (screen == _menuGame) playerCalls.refeshGoldInLobby();
    stage::Page::mark();
    resting.restart();
}

void PreLoader::onSlideEnd(stage::Sprite* screen) {
    if (screen != _menuGame) return;
    config.loadWebserviceConfig();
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
    menuGame()->show();
    screens.arrive(menuGame());
    callWSOpenPopupKhuyenMai();
}

// --- The page about what goes on in the club, which greets a player.

void PreLoader::callWSOpenPopupKhuyenMai() {
    if (!features().isShowPopUpEvent || isEventAsked || !player.loginInfo) return;
    if (!player.checkValidCallWS(shell::Account::Later::callWSOpenPopupKhuyenMai)) return;
    isEventAsked = true;
    getLinkController.callWSGetLinkQuietly("SuKien");
}

// It waits for its turn. Whoever has been greeted already waits for nothing.
void PreLoader::showPopUpEventWebView(const std::string& url) {
    auto& page = help.popUpEventWebView();
    page.onLoad = {this, [this] { mask->visible = false; }}; // it has a veil of its own
    popUpController.pushPopup(&page, {&page, [&page, url] { page.show(url); }}, [this] {
        bool isReviewed = device::kind().system == device::Kind::ios && features().isCloseNapGold;
        return !isReviewed && screens.current() == _menuGame;
    });
    bool isGreeted = !greeting.isRunning() && !isGreetingDue && !screens.openNotice();
    if (isGreeted && !screens.isSliding()) popUpController.startShowPopUp();
}

// --- Help, and what the menu opens.

bool PreLoader::isBuilt(int game) const {
    auto entry = paths.getGameConfig(game);
    return (entry && entry->isWeb()) || built.contains(game % table::GameLauncher::OFFLINE);
}

void PreLoader::onNewName() {
    menuGame()->refeshMyCoinAndName();
    showOwnAvatar();
}

// In the lobbies he has the picture of his account too, before the game servers know it.
void PreLoader::showOwnAvatar() {
    const auto& info = player.loginInfo;
    if (!info) return;
    const std::string& path = info->avatarPath;
    launcher->configObj["config"]["ownAvatar"] = path.empty() ? "" : ui::avatarAddress(paths.imagePath, path);
    global.updateConfig(launcher->configObj);
    gameLoader->lobbyScreen().showMyInfo();
}

// --- Coins.

void PreLoader::checkRefeshGoldInfo() {
    screens.current() == gameLoader ? gameLoader->updateCoinUser() : playerCalls.refeshGoldInLobby();
}

// He is told when the notices before have gone.
void PreLoader::onCredited(const Json& balance, const std::string& text) {
    playerCalls.credit(balance);
    checkRefeshGoldInfo();
    bool isFree = !screens.openNotice();
    popUpController.pushNotice(&compoNotify(), text);
    if (isFree) popUpController.startShowPopUp();
}

// From the login screen. Whoever is greeted may have to wait for the texts.
void PreLoader::enterMenu(base::Call<> greet) {
    gotoMenuGame();
    greeting.call = std::move(greet);
    if (!player.isLoginLocalGame) goOnline();
    isGreetingDue = isReloadApp;
    if (!isReloadApp) greeting.restart();
}

void PreLoader::reloadMenuGame() {
    auto& info = *player.loginInfo;
    bool isNew = std::exchange(info.isRegister, false);
    enterMenu({this, [this, messages = info.message, isOpenID = info.isLoginWithOpenID,
                      nick = isNew ? info.nickName : ""] {
                   playerCalls.showPopupGiveGoldLogin(messages, nick, isOpenID);
               }});
}

void PreLoader::coverScreen() { startLoad({0, 0, screenWidth, screenHeight}, -1, 30s, 0.7f); }

void PreLoader::prepareSignIn() {
    player.isLoginLocalGame = net::VeskClient::isConnectLocal = false;
    if (!api.isReady()) config.loadWebserviceConfig();
}

void PreLoader::loginOK() {
    global.ListFriendID = player.loginInfo->listFriendsID;
    loginScreen->hide(); // then the menu shows
}

void PreLoader::enterAtOnce() {
    loginScreen->close();
    enterMenu({&playerCalls, &PlayerCalls::CallWebLogin});
}

// After offline play the servers' texts, art and games are loaded as at the start.
void PreLoader::goOnline() {
    if (std::exchange(noNetwork, false)) {
        isLoadedConfig = false;
        api.clearApiConfigOffline();
        reloadApp();
    }
    config.loadWebserviceConfig();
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

void PreLoader::logOut() {
    if (_faceBook) _faceBook->handleLogOut();
    if (_google) _google->handleLogOut();
    player.logOut();
    leaveMenu();
}

void PreLoader::leaveMenu() {
    webApi.forgetPlayer();
    isEventAsked = false;
    if (_menuGame) _menuGame->hideAllComponentsInMenuGame();
    launcher->forgetGames(); // one may be on its way to the screen
    popUpController.clearAllData();
    showPopupLogin();
    api.clearApiConfigOffline();
    player.isLoginLocalGame = net::VeskClient::isConnectLocal = false; // that account asks the club nothing
    if (!api.isReady() || noNetwork) config.loadWebserviceConfig();    // what is open, signing up too
}

// --- What happens anywhere.

void PreLoader::onRemoveGame(session::CustomEvent& event) {
    launcher->leave();
    screens.noticeOnArrival(event.data.message);
    slideToMenu();
}

void PreLoader::onLoadingTimeOut() {
    getLinkController.giveUp(); // a page that comes late would surprise him
    notice(TextContentConstants::CANNOT_LOAD_WS);
}

void PreLoader::showNativeAlert(const device::Alert& alert) {
    if (!device::alert(alert)) screens.alert(alert);
}

void PreLoader::onKey(stage::KeyEvent& event) {
    if (event.key == "Escape") screens.back();
}

void PreLoader::setActive(bool active) {
    Stage::current().setFocus(nullptr);
    if (device::kind().isPhone()) device::keepAwake(active);
    Stage::current().speaker.setVolume(active && isSoundOn ? 0.5f : 0);
    if (active && _menuGame) _menuGame->onActivated();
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
