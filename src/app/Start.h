#pragma once
#include "account/LanguageSelectPopup.h"
#include "account/PlayOfflineOffer.h"
#include "app/CheckVersion.h"
#include "app/Screens.h"
#include "app/ServerConfig.h"
#include "device/ConnectionWatch.h"
#include "shell/Account.h"
#include "ui/CompoWithLoading.h"
#include "ui/DynamicAssetsManager.h"
#include "ui/LoadingResourceBar.h"

namespace app {

// The way from a dark window to a program that can be used: a phone's services, the configuration, the
// language, its texts and its art, one after the other behind the splash. Where no server answers it offers
// to play offline, and goes on by itself when one does. Another language, and the way back from offline play,
// lead over a part of it again.
class Start : public base::Tied, public ui::ResourceHost {
public:
    Start(ui::CompoWithLoading& root, Screens& screens, shell::Account& player, shell::WebserviceInfo& api,
          shell::URLGamePath& paths, ServerConfig& config);

    void init();
    base::Call<> onConfig; // what is open to the player is known anew
    base::Call<> onReady;  // for the first time there is all that screens need

    void reLoadLanguage(const std::string& code);
    void initializeOfflineGame();
    void goOnline(); // after offline play the servers' texts, art and games are loaded as at the start
    bool isReloading() const { return isReloadApp; }
    // Whether something of the club's own has come since the package had to stand in for it: what is made
    // from now on has it.
    bool takeLate();
    base::Call<> onTexts;    // they are new, and so is the art: the splash still hides what shows
    base::Call<> onReloaded; // it shows again

    void loadResources(int game) { assets.loadResourceByGameID(std::to_string(game)); }
    base::Call<> onGameArt; // of the game that was asked for last
    bool mustUpgradeVersion() const { return version.mustUpgradeVersion; }
    void offerUpgrade() { version.offer(); }

    // --- ResourceHost.
    bool isNoNetwork() const override { return noNetwork; }
    std::string storedVersion(const std::string& gameId) const override;
    void initProgressBar() override;
    void updateRatioProgressBar(double percent) override;
    void stopUpdateRatioProgressBar() override;
    void showLoadError(bool isAnswered) override;
    void askToWait(base::Call<> wait) override;
    void onInitializeResourceComplete() override;
    void finishLoadResources() override { onGameArt(); }

private:
    // --- One after the other.
    void initSplashScreen();
    void startServices();
    void onServicesReported();
    void startLoadConfig();
    void onCompleteLoadWebConfig(bool isGood);
    void showPopupChangeLanguage();
    void loadGLConfig() { config.loadGLConfig(noNetwork); }
    void loadResourceAtlas();
    void onHideSplashScreen();

    // --- Without a server.
    void onLoadWebConfigError();
    void offerOfflinePlay(const char* reason);
    void askToTryAgain();
    ui::CompoNotify::Options eitherWay(base::Call<> act);
    void stopTrying();
    bool isAsking() const;
    void endQuestion();

    void wait();
    void lightSplashScreen();
    void removeSplashScreen();
    void reloadApp();
    void watchConnection();
    void showNativeAlert(const device::Alert& alert);

    ui::CompoWithLoading& root;
    Screens& screens;
    shell::Account& player;
    shell::WebserviceInfo& api;
    shell::URLGamePath& paths;
    ServerConfig& config;
    ui::DynamicAssetsManager assets{*this};
    CheckVersion version{paths};
    std::optional<device::ConnectionWatch> connection;
    Ref<stage::Sprite> splashScreen;
    Ref<account::LanguageSelectPopup> selectLanguage;
    Ref<account::PlayOfflineOffer> offer; // while it stands on the splash
    Ref<ui::LoadingResourceBar> loadingStatus;
    bool isLoadedConfig = false; // the first answer of the servers, or offline play instead
    bool isQuestionOpen = false; // in a notice, until an answer makes it needless
    bool noNetwork = false;
    static constexpr base::Time firstPause = 5s;
    // Behind a question about missing servers, and behind the login screen after offline play without them.
    base::Timer again{firstPause, this, &Start::startLoadConfig, 1};
    bool isReloadApp = false;                                    // texts and art are loaded anew
    base::Timer services{10s, this, &Start::startLoadConfig, 1}; // a phone's own, which may never report
    base::Timer reloaded{2s, this, &Start::onHideSplashScreen, 1};
};

} // namespace app
