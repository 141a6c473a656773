#include "app/PreLoader.h"
#include "app/Games.h"
#include "device/Device.h"
#include "device/mobile/Mobile.h"
#include "shell/InfoStoredOnClientManager.h"
#include "shell/Settings.h"
#include "shell/UserOfflineInfoManager.h"
#include "stage/Page.h"
#include "stage/Stage.h"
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
                      }};
    playerCalls.onRefused = {this, [this] {
                                 // Nobody is taken from a table: it is tried again when he comes back.
                                 if (currentScreen != _menuGame || isSliding()) return;
                                 player.endSignIn();
                                 leaveMenu();
                             }};
    playerCalls.onFriends = {this, [this](const std::string& friends) { global.ListFriendID = friends; }};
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
    on(stage::Pointer::release, this, [this](base::Event& event) {
        if (_menuGame) _menuGame->onMouseUp(dynamic_cast<stage::Node*>(event.target.get()));
    });
    Stage::current().on(stage::Keys::down, this, &PreLoader::onBackOnAndroid);

    // The splash comes up out of the dark. So the window can show that at once, and all that costs time
    // begins behind it.
    auto dark = addNew<ui::Veil>("dark", 1.0f);
    base::Loop::current().after(
        1ms,
        {this, [this, dark] {
             dark->removeFromParent();
             initSplashScreen();
             assets.loadPackaged(LanguageManager::packaged(languageId()), {this, &PreLoader::startServices});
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
             app.startAnalytics();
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
    if (isGood && _menuGame) _menuGame->refeshButtonHaveConfig();
    if (std::exchange(isLoadedConfig, true)) return;
    InfoStoredOnClientManager::getIsShowSetLanguage() ? loadGLConfig() : showPopupChangeLanguage();
}

void PreLoader::onLoadWebConfigError() {
    if (!isLoadedConfig && !offer) offerOfflinePlay(device::isConnected() ? "noServer" : "noNetwork");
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
        return playerCalls.updateUserBaseInfo();
    }
    if (device::kind().isPhone()) {
        base::Call<bool> warn{
            this, [](bool isConnected) {
                if (isConnected) return;
                device::alert({TextContentConstants::APP_NAME, TextContentConstants::CHECK_CONNECTION});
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
    loginScreen = stage::make<account::LoginScreen>();
    loginScreen->name = "loginScreen";
    loginScreen->onPlayOffline = {this, [this] {
                                      initializeOfflineGame();
                                      loginScreen->hide();
                                  }};
    loginScreen->onHidden = {this, &PreLoader::reloadMenuGame};
    currentScreen = loginScreen;
    add(loginScreen);
    if (!noNetwork) {
        autoLoginByInfoStoredOnClient();
        device::mobile().notifications->start();
    } else {
        if (_compoNotify) _compoNotify->reLoadGUI();
        gotoMenuGame();
    }
    removeSplashScreen();
}

void PreLoader::autoLoginByInfoStoredOnClient() {
    player.loginInfo = InfoStoredOnClientManager::getInfoLoginByEmailAndPass();
    if (!player.loginInfo) return loginScreen->show();
    gotoMenuGame(); // which signs him in
}

// --- Another language.

void PreLoader::reLoadLanguage(const std::string& code) {
    InfoStoredOnClientManager::setLanguage(code);
    speak(code);
    player.listVipInfo = Json::array();
    isReloadApp = true;
    initSplashScreen();
    assets.dispose();
    loadGLConfig();
}

void PreLoader::reloadGUI() {
    menuGame()->reLoadGUI();
    if (_compoNotify) _compoNotify->reLoadGUI();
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
    if (_compoNotify) _compoNotify->Hide();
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

ui::CompoNotify& PreLoader::compoNotify() {
    if (!_compoNotify) {
        _compoNotify = addNew<ui::CompoNotify>("_compoNotify");
        _compoNotify->playSoundClick = {this, &PreLoader::playSoundClick};
    }
    bringToFront(_compoNotify);
    return *_compoNotify;
}

void PreLoader::loadGame(int id) {
    for (auto folder : {"table", "people", "host"}) stage::Clip::prepare(folder);
    // In a large window they take too much room to wait there for a deal.
    if (stage::Page::isCoarse) stage::Clip::prepare("cards");
    launcher->mustUpgradeVersion = version.mustUpgradeVersion;
    launcher->loadGame(id);
}

// The one that shows goes off to one side while the next comes in from the other.
void PreLoader::playSlideScreenEffect(stage::Sprite* next, bool forward) {
    if (isSliding()) sliding->finish();
    if (next == currentScreen) return;
    bool isMenu = next == _menuGame;
    isMenu ? _menuGame->show() : menuGame()->switchStatusEnterFrame(false);
    add(next);
    next->visible = true;
    for (auto* screen : {currentScreen.get(), next}) {
        screen->childrenTouchable = false;
        screen->setClip(stage::Rect{0, 0, screenWidth, screenHeight}); // neither reaches into the other
    }
    float way = forward ? -screenWidth : screenWidth;
    next->place(-way, 0);
    sliding =
        stage::together({stage::tween(currentScreen, 500ms, {.x = way}), stage::tween(next, 500ms, {.x = 0})},
                        {.onEnd = {this, [this, next, isMenu] {
                                       if (isSoundOn) Stage::current().speaker.play("slide");
                                       arrive(next);
                                       if (!isMenu) return;
                                       config.loadWebserviceConfig();
                                       playerCalls.updateUserBaseInfo();
                                   }}});
    sliding->play();
    // What comes in has often just been built, which took time. The slide begins after that.
    sliding->pause();
    base::Loop::current().after(0us, {sliding.get(), &stage::Motion::resume});
}

void PreLoader::arrive(stage::Sprite* next) {
    endLoad();
    next->setClip({});
    if (currentScreen && currentScreen != next) {
        currentScreen->setClip({});
        currentScreen->visible = false;
        currentScreen->childrenTouchable = true;
        currentScreen->removeFromParent();
    }
    currentScreen = next;
    next->childrenTouchable = next->visible = true;
    next->place(0, 0);
    add(next);
    if (_compoNotify) _compoNotify->Hide();
    if (next == _menuGame) playerCalls.refeshGoldInLobby();
    if (ThongBaoAdmin) bringToFront(ThongBaoAdmin);
    stage::Page::mark();
    resting.restart();
    if (std::string message = std::exchange(messageOnArrival, ""); !message.empty())
        compoNotify().Show(message);
}

// Art of the screen before, like the table of a game that was left, is read again when it is wanted.
void PreLoader::putArtAway() {
    if (isSliding()) return;
    stage::Page::putAway();
    device::collectGarbage();
}

void PreLoader::notice(const std::string& text) {
    if (isSliding()) {
        messageOnArrival = text;
    } else {
        compoNotify().Show(text);
    }
}

void PreLoader::gotoMenuGame() {
    menuGame()->show();
    arrive(menuGame());
}

// From the login screen.
void PreLoader::reloadMenuGame() {
    gotoMenuGame();
    if (!player.loginInfo) return;
    auto& info = *player.loginInfo;
    greeting.call = {this, [this, messages = info.message, isOpenID = info.isLoginWithOpenID,
                            nick = info.isRegister ? info.nickName : ""] {
                         playerCalls.showPopupGiveGoldLogin(messages, nick, isOpenID);
                     }};
    greeting.restart();
    info.isRegister = false;
}

void PreLoader::showPopupLogin() {
    menuGame()->switchStatusEnterFrame(false);
    arrive(loginScreen);
    loginScreen->show();
}

void PreLoader::logOut() {
    player.logOut();
    leaveMenu();
}

void PreLoader::leaveMenu() {
    webApi.forgetPlayer();
    launcher->forgetGames(); // one may be on its way to the screen
    popUpController.clearAllData();
    showPopupLogin();
    api.clearApiConfigOffline();
    if (!api.isReady()) config.loadWebserviceConfig();
}

// --- What happens anywhere.

void PreLoader::onRemoveGame(session::CustomEvent& event) {
    launcher->leave();
    messageOnArrival = event.data.message;
    slideToMenu();
}

void PreLoader::onLoadingTimeOut() { notice(TextContentConstants::CANNOT_LOAD_WS); }

// The back key closes one thing, and never the program.
void PreLoader::onBackOnAndroid(stage::KeyEvent& event) {
    if (event.key != "Escape") return;
    if (isSliding()) return;
    if (_compoNotify && _compoNotify->visible) return _compoNotify->Hide();
    if (loginScreen && loginScreen->isShown() && loginScreen->handleBack()) return;
    if (_menuGame && _menuGame->isShown()) {
        _menuGame->getBackFromAndroidButton();
    } else if (gameLoader && currentScreen == gameLoader) {
        gameLoader->onBack();
    }
}

void PreLoader::setActive(bool active) {
    Stage::current().setFocus(nullptr);
    if (device::kind().isPhone()) device::keepAwake(active);
    Stage::current().speaker.setVolume(active && isSoundOn ? 0.5f : 0);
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

void PreLoader::showMessageAdmin(const std::string& text) {
    if (!ThongBaoAdmin) ThongBaoAdmin = addNew<ui::ScrollingMessage>("ScrollingMessage");
    bringToFront(ThongBaoAdmin);
    ThongBaoAdmin->repeat = features().messageRepeat;
    ThongBaoAdmin->showMessage(text);
}

} // namespace app
