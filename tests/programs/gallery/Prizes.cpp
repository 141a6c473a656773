/*
 * Shows the exchange screen by acting as the menu host that it expects. The first tap on a button
 * makes a Member, which signs a Guest in at a portal of its own and adds the screen to the stage;
 * later taps only show the tab asked for. Requests of the screen go out through the host's account
 * and service address, and notices go to the gallery's own notify. Services that the gallery does
 * not have either do nothing or throw.
 */
#include "club/Portal.h"
#include "gallery/Gallery.h"
#include "shell/WebApi.h"
#include "support/shop/ExchangeScreen.h"
#include "ui/WebViewController.h"

namespace gallery {

namespace {

// Somebody who is signed in at a stand-in club, and of whom nothing is stored here.
class Guest : public shell::Account {
public:
    // Signs in with the portal's first account, so there must be one. The one answer feeds both
    // the login information and the token that getDeviceInfo() sends along later.
    Guest(const shell::WebserviceInfo& api, club::Portal& portal) : Account(api) {
        auto answer = portal.signedIn(portal.accounts[0]);
        loginInfo = shell::LoginInfo::parse(answer);
        key = base::text(answer, "token");
    }
    Device getDeviceInfo() const override {
        const char* name = "gallery";
        return {.DeviceInfo = name, .version = "1", .did = name, .token = key, .packagename = name};
    }

private:
    std::string key;
};

} // namespace

// What pages of the program ask of it, as far as those here do.
class Gallery::Member : public menu::MenuHost {
public:
    // Members are initialized before this body runs, and exchange is one of them. The address is
    // therefore set only after the screen's constructor has returned.
    explicit Member(Gallery& gallery) : gallery(gallery) {
        api.set("APIWebServicePath", portal.web.address("/mobile/api"));
        open.isCloseDoiThuongWeb = false;
    }

    shell::Account& account() override { return player; }
    shell::WebserviceInfo& webserviceInfo() override { return api; }
    const shell::Features& features() const override { return open; }
    shell::URLGamePath& urlGamePath() override { return paths; }
    ui::Pages& pages() override { return absent<ui::Pages>(); }
    // The exchange screen joins the root after notify, on the first tap, and would cover it. So
    // the notice is lifted each time somebody asks for it.
    ui::CompoNotify& compoNotify() override {
        gallery.notify->parent()->bringToFront(gallery.notify);
        return *gallery.notify;
    }
    std::string text(std::string_view key) const override { return gallery.global.configured(key); }
    // Asks for the link by the user's ID and the key, then loads the "url" of the first element of
    // "data" into the screen. The answer may come later, which works because the gallery keeps the
    // Member once it is made.
    void openLink(const std::string& key) override {
        ask("GET_LINK_BY_TYPE", {player.getUserLoginID(), key}, [this](const base::Json& answer) {
            exchange->loadURL(base::text(base::element(base::member(answer, "data"), 0), "url"));
        });
    }
    bool soundOn() const override { return true; }
    bool canLoad(int) const override { return true; }

    // Nothing here leads there.
    account::Profiles& profiles() override { return absent<account::Profiles>(); }
    account::FaceBookController& faceBook() override { return absent<account::FaceBookController>(); }
    account::GoogleSignInController& google() override { return absent<account::GoogleSignInController>(); }
    menu::PopupController& popUpController() override { return absent<menu::PopupController>(); }
    void coverScreen() override {}
    void prepareSignIn() override {}
    void loginOK() override {}
    void enterAtOnce() override {}
    void initializeOfflineGame() override {}
    void onNewName() override {}
    void loadGame(int) override {}
    void logOut() override {}
    void setSoundOn(bool) override {}
    void reLoadLanguage(const std::string&) override {}
    void showNapGold() override {}
    void checkRefeshGoldInfo() override {}
    // Passes the request on to the same ask() that openLink() uses, moving the values and both
    // handlers.
    shell::WebServiceControler askForCoins(std::string_view request, std::vector<std::string> values,
                                           base::Call<const base::Json&> onAnswer,
                                           base::Call<> onError) override {
        return ask(request, std::move(values), std::move(onAnswer), std::move(onError));
    }

private:
    // These methods must return a reference and there is no object to refer to, so a call ends in
    // an exception. The template lets one body serve each return type.
    template <class T> static T& absent() { throw std::logic_error("not in the gallery"); }

    Gallery& gallery;
    // The order of these members matters, as they are initialized from top to bottom: player takes
    // api and portal, and webApi takes player.
    club::Portal portal;
    shell::WebserviceInfo api;
    shell::URLGamePath paths;
    shell::Features open;
    Guest player{api, portal};
    shell::WebApi webApi{player};
    ui::WebViewController web;

public:
    // Last, so that the rest of the host exists when the screen gets *this. Public, because
    // prizes() calls show() on it.
    Ref<support::ExchangeScreen> exchange =
        stage::Stage::current().addNew<support::ExchangeScreen>("exchange", *this);
};

void Gallery::prizes() {
    auto s = section("prizes", say("Phần quà", "Prizes", "រង្វាន់"));
    // The Member is made at the first tap and not with the section, so that signing in and the
    // extra screen wait until somebody wants them. Both buttons share it, each with a copy of this
    // lambda.
    auto open = [this](int tab) {
        if (!member) member = std::make_shared<Member>(*this);
        member->exchange->show(tab);
    };
    using support::ExchangeScreen;
    button(s, "cards", 60, 120, [open] { open(ExchangeScreen::CARDS); });
    button(s, "goods", 360, 120, [open] { open(ExchangeScreen::ITEMS); });
}

} // namespace gallery
