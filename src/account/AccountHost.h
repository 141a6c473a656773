#pragma once
#include "shell/Account.h"
#include "shell/Features.h"
#include "shell/URLGamePath.h"
#include "ui/CompoNotify.h"
#include "ui/Pages.h"

namespace account {

class Profiles;
class FaceBookController;
class GoogleSignInController;

// What the screens of signing in ask of the program around them.
class AccountHost {
public:
    virtual ~AccountHost() = default;
    virtual shell::Account& account() = 0;
    virtual shell::WebserviceInfo& webserviceInfo() = 0;
    virtual const shell::Features& features() const = 0;
    virtual shell::URLGamePath& urlGamePath() = 0;
    virtual Profiles& profiles() = 0;
    virtual ui::Pages& pages() = 0;             // over all screens
    virtual ui::CompoNotify& compoNotify() = 0; // in front of everything
    virtual std::string text(std::string_view key) const = 0;

    // Shows a message of the club, if there is one.
    void say(const std::string& message);
    // Makes a request of the web API by its template's name. Whatever isn't an answer that can be read is an
    // error, and so is a template that the configuration lacks.
    shell::WebServiceControler ask(std::string_view name, std::vector<std::string> values,
                                   base::Call<const base::Json&> onAnswer, base::Call<> onError = {});

    // Covers the whole program until an answer has come; Root::endLoad() ends that.
    virtual void coverScreen() = 0;
    // Somebody tries to sign in: a configuration that never came is asked for again.
    virtual void prepareSignIn() = 0;
    virtual void loginOK() = 0; // he is signed in: the menu comes
    // The same with an account that was made for playing at once: it is greeted by the sign-in that follows.
    virtual void enterAtOnce() = 0;
    virtual void initializeOfflineGame() = 0;
    virtual void onNewName() = 0; // the player has one now

    // Each is made with its first use.
    virtual FaceBookController& faceBook() = 0;
    virtual GoogleSignInController& google() = 0;
};

} // namespace account
