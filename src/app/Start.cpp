#include "app/Start.h"
#include "device/mobile/Mobile.h"
#include "shell/InfoStoredOnClientManager.h"
#include "shell/LanguageManager.h"
#include "shell/MAnalytics.h"
#include "shell/Settings.h"
#include "stage/Stage.h"
#include "ui/Veil.h"

namespace app {

using shell::InfoStoredOnClientManager;
using shell::LanguageManager;
using shell::TextContentConstants;
using stage::screenHeight;
using stage::screenWidth;

namespace {

void speak(const std::string& language) {
    LanguageManager::languageId = language;
    std::string packaged = LanguageManager::packaged(language);
    stage::Clip::setLanguage(packaged);
    TextContentConstants::updateValueWithLanguage(
        base::member(shell::Settings::packaged("glconfig-" + packaged + ".json"), "config"));
}

// The one spoken now, or what stands in for it in the package.
std::string packagedLanguage() { return LanguageManager::packaged(LanguageManager::languageId); }

// Questions for when no server has given any texts.
Json offerTexts() { return base::member(shell::Settings::packaged("offer.json"), packagedLanguage()); }

} // namespace

Start::Start(ui::CompoWithLoading& root, Screens& screens, shell::Account& player, shell::WebserviceInfo& api,
             shell::URLGamePath& paths, ServerConfig& config)
    : root(root), screens(screens), player(player), api(api), paths(paths), config(config) {
    config.onCompleteLoadWebConfig = {this, &Start::onCompleteLoadWebConfig};
    config.onLoadWebConfigError = {this, &Start::onLoadWebConfigError};
    config.onLoadedGLConfig = {this, &Start::loadResourceAtlas};
    version.showNativeAlert = {this, &Start::showNativeAlert};
}

// All of it before the first frame: where no server is known, that one shows the offer to play offline.
void Start::init() {
    LanguageManager::Init();
    speak(InfoStoredOnClientManager::getLanguage());
    assets.loadPackaged(packagedLanguage());
    initSplashScreen();
    startServices();
}

// --- The splash.

void Start::initSplashScreen() {
    removeSplashScreen();
    splashScreen = root.addNew<stage::Sprite>("splashScreen");
    splashScreen->addNew<stage::Clip>("picture", "splashScreenNew")->spread();
    auto dark = splashScreen->addNew<ui::Veil>("splashScreenMask", 1.0f);
    stage::animate(dark, 3s, {.alpha = 0}, {.onEnd = {dark.get(), &stage::Node::removeFromParent}});
    wait();
}

void Start::wait() { root.startLoad({0, 0, screenWidth, screenHeight}, -1, 200s); }

// Something is asked below its title: it comes into full light sooner.
void Start::lightSplashScreen() {
    root.endLoad();
    if (auto dark = splashScreen->child("splashScreenMask"))
        stage::animate(dark, 400ms, {.alpha = 0}, {.onEnd = {dark, &stage::Node::removeFromParent}});
}

void Start::removeSplashScreen() {
    if (splashScreen) splashScreen->removeFromParent();
    splashScreen = nullptr;
}

// --- A phone's services.

void Start::startServices() {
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

// The start may have gone on without them.
void Start::onServicesReported() {
    if (!services.isRunning()) return;
    services.stop();
    startLoadConfig();
}

void Start::watchConnection() {
    if (!device::kind().isPhone()) return;
    base::Call<bool> warn{
        this, [this](bool isConnected) {
            if (isConnected) return;
            showNativeAlert({TextContentConstants::APP_NAME, TextContentConstants::CHECK_CONNECTION});
        }};
    warn(device::isConnected());
    connection.emplace(warn);
}

void Start::showNativeAlert(const device::Alert& alert) {
    if (!device::alert(alert)) screens.alert(alert);
}

// --- The configuration, or offline play instead.

void Start::startLoadConfig() {
    again.stop();
    config.loadWebserviceConfig();
}

void Start::onCompleteLoadWebConfig(bool isGood) {
    stopTrying();
    if (!isLoadedConfig) endQuestion();
    if (isGood) onConfig();
    if (config.refusals == 1) screens.notice(TextContentConstants::CANNOT_LOAD_WS);
    if (std::exchange(isLoadedConfig, true)) return;
    InfoStoredOnClientManager::getIsShowSetLanguage() ? loadGLConfig() : showPopupChangeLanguage();
}

void Start::onLoadWebConfigError() {
    if (isLoadedConfig && api.isReady()) return;
    if (!device::isConnected()) again.period = firstPause; // what he asks then reaches nobody
    again.restart();
    again.period = std::min<base::Time>(again.period * 2, 1min); // many may be waiting for the club
    if (isLoadedConfig || isAsking()) return;
    if (player.loginInfo) return askToTryAgain();
    offerOfflinePlay(!shell::Settings::hasClub() ? "noClub"
                     : device::isConnected()     ? "noServer"
                                                 : "noNetwork");
}

void Start::stopTrying() {
    again.stop();
    again.period = firstPause;
}

bool Start::isAsking() const { return offer || isQuestionOpen; }

// The servers answer after all. What was meant for the question taps nothing else.
void Start::endQuestion() {
    if (!isAsking()) return;
    if (offer) {
        std::exchange(offer, nullptr)->removeFromParent();
    } else {
        screens.compoNotify().Hide();
    }
    wait();
    screens.rest(500ms);
}

void Start::offerOfflinePlay(const char* reason) {
    lightSplashScreen();
    const Json texts = offerTexts();
    base::Call<> accept{this, [this] {
                            offer->removeFromParent();
                            offer = nullptr;
                            initializeOfflineGame();
                        }};
    offer = splashScreen->addNew<account::PlayOfflineOffer>("playOfflineOffer", base::text(texts, reason),
                                                            base::text(texts, "question"), accept);
}

// Somebody has just signed in after offline play, and the program waits to be loaded anew.
void Start::askToTryAgain() {
    root.endLoad();
    base::Call<> load{this, [this] {
                          wait();
                          startLoadConfig();
                      }};
    screens.compoNotify().ShowNormal(base::text(offerTexts(), "tryAgain"), load, eitherWay(load));
    isQuestionOpen = true;
}

// Of a question that does the same however it is closed.
ui::CompoNotify::Options Start::eitherWay(base::Call<> act) {
    base::Call<> end{this, [this] { isQuestionOpen = false; }};
    return {.closeButton = false, .onForceClose = std::move(act), .onGone = std::move(end)};
}

void Start::initializeOfflineGame() {
    stopTrying();
    noNetwork = true;
    player.initializeUserAcountOffline();
    config.setOffline();
    onConfig();
    if (!std::exchange(isLoadedConfig, true)) loadGLConfig();
}

void Start::goOnline() {
    if (std::exchange(noNetwork, false)) {
        isLoadedConfig = false;
        api.clearApiConfigOffline();
        reloadApp();
    }
    startLoadConfig();
}

// --- The language, its texts and its art.

void Start::showPopupChangeLanguage() {
    auto languages = account::LanguageSelectPopup::languagesOf(api.get("languageConfig"));
    if (languages.empty()) {
        speak(packagedLanguage()); // the server has no further ones
        return loadGLConfig();
    }
    config.prepareGLConfig(); // most people stay with the language of their device
    lightSplashScreen();
    selectLanguage =
        splashScreen->addNew<account::LanguageSelectPopup>("LanguageSelectPopup", std::move(languages));
    selectLanguage->place((screenWidth - selectLanguage->wide()) / 2, 524); // below the title
    selectLanguage->show({this, [this](const std::string& code) {
                              selectLanguage->removeFromParent();
                              selectLanguage = nullptr;
                              InfoStoredOnClientManager::setLanguage(code);
                              speak(code);
                              wait();
                              loadGLConfig();
                          }});
}

void Start::reLoadLanguage(const std::string& code) {
    InfoStoredOnClientManager::setLanguage(code);
    speak(code);
    reloadApp();
    loadGLConfig();
}

bool Start::takeLate() {
    if (noNetwork || isReloadApp) return false;
    bool hasTexts = config.takeLateTexts(), hasArt = assets.takeLate();
    if (hasArt) InfoStoredOnClientManager::setResourcesInfo(assets.getCurrentResourcesInfoOffline());
    return hasTexts || hasArt;
}

void Start::reloadApp() {
    isReloadApp = true;
    initSplashScreen();
    assets.dispose();
}

void Start::loadResourceAtlas() {
    version.yes = config.text("No_AnswerYes");
    version.later = config.text("No_AnswerLater");
    const Json& resources = api.get("DynamicResourceConfig");
    // Without a network there is only what ships with the program.
    assets.initialize(noNetwork ? packagedLanguage() : LanguageManager::languageId,
                      base::member(resources, "DynamicListResource"),
                      base::text(resources, "DynamicResourcePath"), paths.GameIconPath());
}

void Start::onInitializeResourceComplete() {
    InfoStoredOnClientManager::setResourcesInfo(assets.getCurrentResourcesInfoOffline());
    if (!isReloadApp) return onHideSplashScreen();
    onTexts();
    reloaded.restart();
}

void Start::onHideSplashScreen() {
    if (loadingStatus) loadingStatus->removeFromParent();
    loadingStatus = nullptr;
    root.endLoad();
    if (std::exchange(isReloadApp, false)) {
        onReloaded();
    } else {
        watchConnection();
        onReady();
    }
    removeSplashScreen();
}

// --- The download of art.

std::string Start::storedVersion(const std::string& gameId) const {
    auto versions = InfoStoredOnClientManager::getCurrentResourcesInfo();
    auto found = versions.find(gameId);
    return found == versions.end() ? "" : found->second;
}

void Start::initProgressBar() {
    if (!loadingStatus) {
        loadingStatus = root.addNew<ui::LoadingResourceBar>("loadingStatus");
        loadingStatus->touchable = false;
        loadingStatus->place(std::floor((screenWidth - loadingStatus->width()) / 2),
                             screenHeight - loadingStatus->height());
    }
    loadingStatus->reset();
    root.bringToFront(loadingStatus);
    root.endLoad();
}

void Start::updateRatioProgressBar(double percent) {
    if (loadingStatus) loadingStatus->updateRatioProgressBar(std::round(percent));
}

// Nobody has to wait any more: the question about that goes.
void Start::stopUpdateRatioProgressBar() {
    if (isQuestionOpen) screens.compoNotify().Hide();
}

void Start::showLoadError(bool isAnswered) {
    screens.notice(config.text(isAnswered ? "msgAlertLoadResourceError" : "msgAlertLoadResourceReconnect"));
}

// Whoever doesn't answer waits, too.
void Start::askToWait(base::Call<> wait) {
    screens.compoNotify().ShowWithArgreeAndNoAgree(config.text("msgAlertNetworkTimeout"), wait,
                                                   {this, [] { base::Loop::current().stop(); }},
                                                   eitherWay(wait));
    isQuestionOpen = true;
}

} // namespace app
