#pragma once
#include "account/LoginScreen.h"
#include "account/PlayOfflineOffer.h"
#include "app/CheckVersion.h"
#include "app/PlayerCalls.h"
#include "device/ConnectionWatch.h"
#include "device/Store.h"
#include "shell/LanguageManager.h"
#include "table/GameLauncher.h"
#include "ui/CompoWithLoading.h"
#include "ui/DynamicAssetsManager.h"
#include "ui/LoadingResourceBar.h"
#include "ui/Marquee.h"
#include "ui/Root.h"

namespace app {

using namespace std::chrono_literals;
using stage::Ref;

// The root of all that shows. It starts the program, from the splash to the menu or the sign-in, and then
// changes between its three screens: LoginScreen, MenuGame and the table host.
class PreLoader : public ui::CompoWithLoading,
                  public ui::Root,
                  public ui::ResourceHost,
                  public table::TableRoot,
                  public table::LaunchHost,
                  public menu::MenuHost {
public:
    PreLoader();
    // Puts a new one on the stage, and lets it begin.
    static Ref<PreLoader> start();
    void setActive(bool active); // whether the person uses the program, or another one

    // --- MenuHost.
    shell::Account& account() override { return player; }
    shell::WebserviceInfo& webserviceInfo() override { return api; }
    shell::URLGamePath& urlGamePath() override { return paths; }
    const shell::Features& features() const override { return config.features; }
    ui::CompoNotify& compoNotify() override;
    void loadGame(int id) override;
    bool isBuilt(int game) const override { return built.contains(game % table::GameLauncher::OFFLINE); }
    void logOut() override;
    void reLoadLanguage(const std::string& code) override;

    // --- Root.
    std::string languageId() const override { return shell::LanguageManager::languageId; }
    std::string currency() const override { return config.text("currency"); }
    void playSoundClick() override;
    void playSoundShowPopup() override;
    bool shakeOn() const override { return isShakeOn; }
    void setShakeOn(bool on) override;
    void endLoad() override { CompoWithLoading::endLoad(); }

    // --- ResourceHost.
    bool isNoNetwork() const override { return noNetwork; }
    std::string storedVersion(const std::string& gameId) const override;
    void initProgressBar() override;
    void updateRatioProgressBar(double percent) override;
    void stopUpdateRatioProgressBar() override;
    void showLoadError(bool isAnswered) override;
    void askToWait(base::Call<> wait) override;
    void onInitializeResourceComplete() override;
    void finishLoadResources() override { launcher->finishLoadResources(); }

    // --- TableRoot.
    bool soundOn() const override { return isSoundOn; }
    void setSoundOn(bool on) override;
    void showMessageAdmin(const std::string& text) override;
    void showOtherUserInfoGame(const session::UserInfo&, base::Call<>) override {} // profiles come later
    bool isOfflineOnly() const override { return player.getIsLoginLocal(); }

    // --- LaunchHost.
    void notice(const std::string& text) override;
    void loadResources(int game) override { assets.loadResourceByGameID(std::to_string(game)); }
    void slideToTable() override { playSlideScreenEffect(gameLoader, true); }
    void slideToMenu() override { playSlideScreenEffect(menuGame(), false); }
    void openLink(const std::string&) override {
    } // pages of the web come later, and icons of their games with them
    void openWebGame(int, const std::string&) override {}

private:
    // --- The start.
    void init();
    void initShareObject();
    void initSplashScreen();
    void removeSplashScreen();
    void lightSplashScreen();
    void startServices();
    void onServicesReported();
    void startLoadConfig();
    void onCompleteLoadWebConfig(bool isGood);
    void onLoadWebConfigError();
    void offerOfflinePlay(const char* reason);
    void initializeOfflineGame();
    void showPopupChangeLanguage();
    void loadGLConfig();
    void loadResourceAtlas();
    void onHideSplashScreen();
    void autoLoginByInfoStoredOnClient();
    void reloadGUI();

    // --- Screens.
    menu::MenuGame* menuGame();
    void playSlideScreenEffect(stage::Sprite* next, bool forward);
    bool isSliding() const { return sliding && sliding->isPlaying(); }
    void arrive(stage::Sprite* next);
    void putArtAway();
    void gotoMenuGame();
    void reloadMenuGame();
    void showPopupLogin();
    void leaveMenu(); // nobody is signed in any more
    void onRemoveGame(session::CustomEvent& event);
    void onBackOnAndroid(stage::KeyEvent& event);
    void onLoadingTimeOut();

    net::VeskClient client;
    session::Global global;
    shell::WebserviceInfo api;
    shell::URLGamePath paths;
    shell::Account player{api};
    shell::WebApi webApi{player};
    ui::DynamicAssetsManager assets{*this};
    ServerConfig config{api, paths};
    menu::PopupController popUpController;
    PlayerCalls playerCalls{*this, config, popUpController};
    CheckVersion version{paths};
    device::Store settings{"SoundAndShake"};
    std::optional<device::ConnectionWatch> connection;

    const std::map<int, std::function<Ref<table::IGame>(table::IHost&)>> built;
    Ref<table::GameLoader> gameLoader;
    std::optional<table::GameLauncher> launcher;
    Ref<account::LoginScreen> loginScreen;
    Ref<menu::MenuGame> _menuGame;
    Ref<account::LanguageSelectPopup> selectLanguage;
    Ref<account::PlayOfflineOffer> offer; // while it stands on the splash
    Ref<stage::Sprite> splashScreen, currentScreen, mask;
    Ref<ui::CompoNotify> _compoNotify;
    Ref<ui::LoadingResourceBar> loadingStatus;
    Ref<ui::ScrollingMessage> ThongBaoAdmin;
    Ref<stage::Motion> sliding;

    bool isSoundOn = true, isShakeOn = false;
    bool isLoadedConfig = false; // the first answer of the servers, or offline play instead
    bool noNetwork = false;
    bool isReloadApp = false;     // another language is being loaded
    std::string messageOnArrival; // a screen that arrives puts away what was shown before
    base::Timer services{10s, this, &PreLoader::startLoadConfig, 1}; // a phone's own, which may never report
    base::Timer resting{1s, this, &PreLoader::putArtAway, 1};
    base::Timer greeting{600ms, {}, 1}, reloaded{2s, this, &PreLoader::onHideSplashScreen, 1};
};

} // namespace app
