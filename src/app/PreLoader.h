#pragma once
#include "account/LoginScreen.h"
#include "account/Profiles.h"
#include "app/GetLinkControler.h"
#include "app/PlayerCalls.h"
#include "app/Start.h"
#include "device/Store.h"
#include "shell/LanguageManager.h"
#include "support/Support.h"
#include "support/shop/Shop.h"
#include "table/GameLauncher.h"
#include "ui/Root.h"
#include "ui/WebViewController.h"

namespace app {

using namespace std::chrono_literals;
using stage::Ref;

// The root of all that shows. Once the program has started it holds the screens, and answers what they and
// the rooms ask of the program around them.
class PreLoader : public ui::CompoWithLoading,
                  public ui::Root,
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
    Start& startUp() { return starting; }

    // --- MenuHost.
    shell::Account& account() override { return player; }
    shell::WebserviceInfo& webserviceInfo() override { return api; }
    shell::URLGamePath& urlGamePath() override { return paths; }
    const shell::Features& features() const override { return config.features; }
    account::Profiles& profiles() override { return people; }
    ui::Pages& pages() override { return *screens.pages; }
    ui::CompoNotify& compoNotify() override { return screens.compoNotify(); }
    menu::PopupController& popUpController() override { return popups; }
    std::string text(std::string_view key) const override { return config.text(key); }
    void loadGame(int id) override;
    bool canLoad(int id) const override { return launcher->canLoad(id); }
    void logOut() override;
    void reLoadLanguage(const std::string& code) override;
    void showNapGold() override { shop.showNapGold(); }
    void checkRefeshGoldInfo() override;
    shell::WebServiceControler askForCoins(std::string_view name, std::vector<std::string> values,
                                           base::Call<const Json&> onAnswer, base::Call<> onError) override {
        return playerCalls.askForCoins(name, std::move(values), std::move(onAnswer), std::move(onError));
    }
    void coverScreen() override;
    void prepareSignIn() override;
    void loginOK() override;
    void enterAtOnce() override;
    void initializeOfflineGame() override { starting.initializeOfflineGame(); }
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
    void endLoad() override;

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
    void signInAnew(base::Call<> onEnd) override { webApi.reNewToken(api.wsPath(), std::move(onEnd)); }
    bool isOfflineOnly() const override { return player.getIsLoginLocal(); }
    bool isShopOpen() const override { return features().isOpenNapGold; }
    ui::Pages& questions() override { return *screens.questions; }

    // --- LaunchHost.
    void notice(const std::string& text) override { screens.notice(text); }
    void loadResources(int game) override;
    void slideToTable() override { screens.slideTo(gameLoader, true); }
    void slideToMenu() override;
    void openLink(const std::string& key) override;
    void openWebGame(int, const std::string& key) override { openLink(key); }

private:
    void init();
    void initShareObject();
    void onConfig();
    void onReady();
    void makeScreens();
    void autoLoginByInfoStoredOnClient();
    void reloadGUI();
    void remakeMenu();
    bool takeLate();
    void askForNews();
    void onReloaded();

    // --- Screens.
    menu::MenuGame* menuGame();
    void onSlide(stage::Sprite* next);
    void onBack(stage::Sprite* screen);
    bool mayShow(menu::PopupController::Turn popup) const;
    void onArrival(stage::Sprite* screen);
    void onSlideEnd(stage::Sprite* screen);
    void tidyUp();
    void gotoMenuGame();
    void enterMenu(base::Call<> greet);
    void reloadMenuGame();
    void showPopupLogin();
    void checkUserChoiNgayAndShowPopupCapNhatThongTin();
    void callWSOpenPopupKhuyenMai();
    void showPopUpEventWebView(const std::string& url);
    void onSignInRefused(const std::string& reason);
    void leaveMenu(); // nobody is signed in any more
    void onRemoveGame(session::CustomEvent& event);
    void onKey(stage::KeyEvent& event);
    void onLoadingTimeOut(base::Event& event);
    void tellTables(); // who plays
    void onPurchaseNews(const Json& balance, const std::string& text);
    void takeTableCoins();

    Screens screens{*this};
    ui::WebViewController webViewController;
    net::VeskClient client;
    session::Global global;
    shell::WebserviceInfo api;
    shell::URLGamePath paths;
    shell::Account player{api};
    shell::WebApi webApi{player};
    ServerConfig config{api, paths};
    Start starting{*this, screens, player, api, paths, config};
    menu::PopupController popups;
    GetLinkControler getLinkController{*this};
    PlayerCalls playerCalls{*this, config};
    account::Profiles people{*this, *this};
    support::Support help{*this};
    support::Shop shop{*this, inAppPurchase};
    std::optional<account::FaceBookController> _faceBook;
    std::optional<account::GoogleSignInController> _google;
    device::Store settings{"SoundAndShake"};

    Ref<table::GameLoader> gameLoader;
    std::optional<table::GameLauncher> launcher;
    Ref<account::LoginScreen> loginScreen;
    Ref<menu::MenuGame> _menuGame;

    base::Weak<net::User> lastTaken; // the player as the last table knew him

    bool isSoundOn = true, isShakeOn = false;
    bool areTablesOld = false;  // the menu has been made anew since
    bool isGreetingDue = false; // when the program has been loaded anew
    bool isEventAsked = false;  // the club's page about what goes on, once after each sign-in
    base::Timer resting{1s, this, &PreLoader::tidyUp, 1};
    base::Timer greeting{600ms, {}, 1};
};

} // namespace app
