#pragma once
#include "account/AccountHost.h"
#include "account/SocialNetworks.h"
#include "shell/InfoStoredOnClientManager.h"
#include "shell/WebServiceControler.h"

namespace account {

using base::Json;

// The ways into the club. Each ends in the menu, or says why not. One is under way at a time.
class SignIn : public base::Tied {
public:
    explicit SignIn(AccountHost& host) : host(host) {}

    void byName(const std::string& name, const std::string& password);
    struct NewAccount {
        std::string name, password, displayName, digits;
    };
    // `onFailed`: he isn't signed in. Where the club's answer is missing the account may be there all the
    // same.
    void byRegistration(const NewAccount& wanted, base::Call<> onFailed);
    // As whom a social network knows him. The club makes an account for whoever comes so for the first time.
    void byNetwork(const SocialPlayer& player);
    // With an account that the club makes up; once it has, always with that one.
    void playNow();
    void stop(); // an answer that is still to come changes nothing

private:
    using Known = shell::InfoStoredOnClientManager::Known;
    void begin();
    void ask(std::string_view name, std::vector<std::string> values, base::Call<const Json&> onAnswer,
             base::Call<> onLost = {});
    void onNoAnswer(const std::string& error);
    void login(const Known& known, base::Call<const Json&, const Known&> onAnswer);
    void tryEach(const Known& known, std::vector<Known> ways, base::Call<const Json&, const Known&> onAnswer);
    void getAutoRandomAccount();
    void enterAtOnce(const Known& account);
    void registerPlayer(const SocialPlayer& player);
    void offerSignIn(const std::string& name, const std::string& password);
    void refuse(const std::string& message);
    bool take(const Json& answer, const std::string& password, const SocialPlayer& player = {});

    AccountHost& host;
    std::optional<shell::WebServiceControler> call;
    base::Timer patience{std::chrono::seconds(25), {}, 1}; // for a new account: after it the cover goes
};

} // namespace account
