#pragma once
#include "account/LoginScreen.h"
#include "account/PlayOfflineOffer.h"
#include "account/Profiles.h"
#include "app/CheckVersion.h"
#include "app/GetLinkControler.h"
#include "app/PlayerCalls.h"
#include "app/Screens.h"
#include "device/ConnectionWatch.h"
#include "device/Store.h"
#include "shell/LanguageManager.h"
#include "support/Support.h"
#include "support/shop/Shop.h"
#include "table/GameLauncher.h"
#include "ui/CompoWithLoading.h"
#include "ui/DynamicAssetsManager.h"
#include "ui/LoadingResourceBar.h"
#include "ui/Root.h"
#include "ui/WebViewController.h"

namespace app {

using namespace std::chrono_literals;
using stage::Ref;

// The root of all that shows. It starts the program, from the splash to the menu or the sign-in, and answers
// what screens and rooms ask of the program around them.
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

    support::InAppPurchaseBilling inAppPurchase{*this};
    void showExchange() { shop.showExchange(); }

    // --- MenuHost.
    shell::Account& account() override { return player; }
    shell::WebserviceInfo& webserviceInfo() override { return api; }
    shell::URLGamePath& urlGamePath() override { return paths; }
    const shell::Features& features() const override { return config.features; }
    account::Profiles& profiles() override { return people; }
    ui::CompoNotify& compoNotify() override { return screens.compoNotify(); }
    std::string text(std::string_view key) const override { return config.text(key); }
    void loadGame(int id) override;
    bool isBuilt(int game) const override;
    void logOut() override;
    void reLoadLanguage(const std::string& code) override;
    void showNapGold() override { shop.showNapGold(); }
    void coverScreen() override;
    void prepareSignIn() override;
    void loginOK() override;
    void enterAtOnce() override;
    void initializeOfflineGame() override;
    void onNewName() override;
    account::FaceBookController& faceBook() override;
    account::GoogleSignInController& google() override;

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
    void showMessageAdmin(const std::string& text) override {
        screens.showMessageAdmin(text, features().messageRepeat);
    }
    void showOtherUserInfoGame(const session::UserInfo& user, base::Call<> onAddFriend) override {
        people.showPopupUserInfoInGame(user, std::move(onAddFriend));
    }
    void showPopupUserInfo(session::Id user) override { people.showPopupUserInfo(user); }
    void showMyProfile() override { people.showMyProfile(); }
    bool isOfflineOnly() const override { return player.getIsLoginLocal(); }
    bool isShopOpen() const override { return features().isOpenNapGold; }

    // --- LaunchHost.
    void notice(const std::string& text) override { screens.notice(text); }
    void loadResources(int game) override { assets.loadResourceByGameID(std::to_string(game)); }
    void slideToTable() override { screens.slideTo(gameLoader, true); }
    void slideToMenu() override { screens.slideTo(menuGame(), false); }
    void openLink(const std::string& key) override;
    void openWebGame(int, const std::string& key) override { openLink(key); }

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
    void askToTryAgain();
    void showPopupChangeLanguage();
    void loadGLConfig();
    void loadResourceAtlas();
    void onHideSplashScreen();
    void autoLoginByInfoStoredOnClient();
    void reloadApp();
    void reloadGUI();

    // --- Screens.
    menu::MenuGame* menuGame();
    void onSlide(stage::Sprite* next);
    void onPage();
    bool hasPage() const; // one lies over the screen
    void onArrival(stage::Sprite* screen);
    void onSlideEnd(stage::Sprite* screen);
    void putArtAway();
    void gotoMenuGame();
    void enterMenu(base::Call<> greet);
    void reloadMenuGame();
    void goOnline();
    void showPopupLogin();
    void checkUserChoiNgayAndShowPopupCapNhatThongTin();
    void callWSOpenPopupKhuyenMai();
    void showPopUpEventWebView(const std::string& url);
    void leaveMenu(); // nobody is signed in any more
    void onRemoveGame(session::CustomEvent& event);
    void showNativeAlert(const device::Alert& alert);
    void onKey(stage::KeyEvent& event);
    void onLoadingTimeOut();
    void showOwnAvatar();
    void checkRefeshGoldInfo(); // the coins, where the player is
    void onCredited(const Json& balance, const std::string& text);

    Screens screens{*this};
    ui::WebViewController webViewController;
    net::VeskClient client;
    session::Global global;
    shell::WebserviceInfo api;
    shell::URLGamePath paths;
    shell::Account player{api};
    shell::WebApi webApi{player};
    ui::DynamicAssetsManager assets{*this};
    ServerConfig config{api, paths};
    menu::PopupController popUpController;
    GetLinkControler getLinkController{*this};
    PlayerCalls playerCalls{*this, config, popUpController};
    account::Profiles people{*this, *this};
    support::Support help{*this, *this};
    support::Shop shop{*this, *this, inAppPurchase};
    std::optional<account::FaceBookController> _faceBook;
    std::optional<account::GoogleSignInController> _google;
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
    Ref<stage::Sprite> splashScreen, mask;
    Ref<ui::LoadingResourceBar> loadingStatus;

    bool isSoundOn = true, isShakeOn = false;
    bool isArtRead = false;      // that of the package
    bool isLoadedConfig = false; // the first answer of the servers, or offline play instead
    bool noNetwork = false;
    bool isReloadApp = false;   // texts and art are loaded anew
    bool isGreetingDue = false; // when that has ended
    bool isEventAsked = false;  // the club's page about what goes on, once after each sign-in
    base::Timer services{10s, this, &PreLoader::startLoadConfig, 1}; // a phone's own, which may never report
    base::Timer resting{1s, this, &PreLoader::putArtAway, 1};
    base::Timer greeting{600ms, {}, 1}, reloaded{2s, this, &PreLoader::onHideSplashScreen, 1};
};

} // namespace app
