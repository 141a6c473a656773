#include "account/SignIn.h"
#include "base/Text.h"
#include "shell/Answer.h"
#include "shell/LanguageManager.h"
#include "shell/Settings.h"
#include "shell/UserOfflineInfoManager.h"
#include "stage/Clip.h"
#include "ui/Format.h"
#include "ui/Root.h"

namespace account {

using shell::InfoStoredOnClientManager;
using ui::StringUtils;

namespace {

std::string tokenOf(const Json& answer) {
    return base::text(base::element(base::member(answer, "data"), 0), "token");
}

// What neither refuses nor brings a token is none.
bool isAnswer(const Json& answer) {
    auto status = shell::verdictOf(answer);
    return status && (status != 1 || !tokenOf(answer).empty());
}

} // namespace

void SignIn::stop() {
    patience.stop();
    if (call) call->destroy();
    call.reset();
}

void SignIn::ask(std::string_view name, std::vector<std::string> values, base::Call<const Json&> onAnswer,
                 base::Call<> onLost) {
    stop();
    host.coverScreen();
    host.account().setLoginToken(""); // nobody's: the request is signed without one
    call.emplace(host.webserviceInfo().wsPath());
    call->isAppendUID = false;
    call->callWebService({host.webserviceInfo().templateOf(name), std::move(values)},
                         {this,
                          [this, onAnswer](const std::string& answer) {
                              ui::Root::current().endLoad();
                              onAnswer(base::parseJson(answer).value_or(Json()));
                          }},
                         {this, [this, onLost](const std::string&, const std::string& error) {
                              onLost ? onLost() : onNoAnswer(error);
                          }});
}

// Some clubs refuse a wrong password by the status of a page.
void SignIn::onNoAnswer(const std::string& error) {
    refuse(error.starts_with("HTTP 4") ? "" : shell::TextContentConstants::CANNOT_LOAD_WS);
}

void SignIn::login(const Known& known, base::Call<const Json&, const Known&> onAnswer) {
    tryEach(known, host.account().change.ways(known), std::move(onAnswer));
}

// The answer is that to the way by which he is in, or to the last one.
void SignIn::tryEach(const Known& known, std::vector<Known> ways,
                     base::Call<const Json&, const Known&> onAnswer) {
    const Known way = ways.front();
    ways.erase(ways.begin());
    ask("LOGINOPENID_2",
        {way.name, StringUtils::encodeToByteString(way.password), "0", "", host.account().pushToken},
        {this, [=, this](const Json& answer) {
             bool isRefused = host.account().change.isRefused(known, way, answer);
             isRefused && !ways.empty() ? tryEach(known, ways, onAnswer) : onAnswer(answer, way);
         }});
}

void SignIn::begin() { host.prepareSignIn(); }

void SignIn::byName(const std::string& name, const std::string& password) {
    begin();
    login({name, password}, {this, [this](const Json& answer, const Known& way) {
                                 if (!take(answer, way.password)) return;
                                 host.account().change.settle(way);
                                 host.loginOK();
                             }});
}

void SignIn::byRegistration(const NewAccount& wanted, base::Call<> onFailed) {
    using shell::Settings;
    base::Call<> offer{this,
                       [this, wanted, onFailed] {
                           patience.stop();
                           onFailed();
                           offerSignIn(wanted.name, wanted.password);
                       }},
        onLost{this, [this, offer] {
                   if (patience.isRunning()) offer(); // else he has read it
               }};
    begin();
    ask("REGISTER_V3",
        {"", StringUtils::encodeToByteString(wanted.name), StringUtils::encodeToByteString(wanted.password),
         "0", "", "" /* no campaign */, Settings::text("channelid"), Settings::text("subchannelid"),
         wanted.digits, wanted.displayName, host.account().pushToken},
        {this,
         [this, password = wanted.password, onFailed, onLost](const Json& answer) {
             if (!isAnswer(answer)) return onLost();
             patience.stop();
             if (!take(answer, password)) return onFailed();
             host.compoNotify().Hide(); // he may have been waiting for so long that it offers to sign in
             host.loginOK();
         }},
        onLost);
    patience.call = offer;
    patience.restart();
}

// If he tried to sign up again he would read that his name is taken: by himself.
void SignIn::offerSignIn(const std::string& name, const std::string& password) {
    ui::Root::current().endLoad();
    host.compoNotify().ShowWithAgree(ui::captioned("sign-up-open", {StringUtils::plainText(name)}),
                                     {this, [=, this] { byName(name, password); }},
                                     {.captions = {stage::Clip::caption("sign-in")}});
}

void SignIn::byNetwork(const SocialPlayer& player) {
    if (player.email.empty()) return refuse("");
    begin();
    ask("LOGINOPENID_2",
        {StringUtils::encodeToByteString(player.email), StringUtils::encodeToByteString(player.token), "1",
         player.domain, host.account().pushToken},
        {this, [this, player](const Json& answer) {
             bool mayBeNew = player.domain == shell::OpenIDDomain::FaceBookDomain &&
                             shell::verdictOf(answer).value_or(1) != 1;
             if (mayBeNew) return registerPlayer(player);
             if (take(answer, "", player)) host.loginOK();
         }});
}

void SignIn::registerPlayer(const SocialPlayer& player) {
    ask("CHECK_NICK_OPENID",
        {"", base::escape(player.email), player.token, "", base::escape(player.domain),
         host.account().pushToken, StringUtils::encodeToByteString(player.fullName),
         StringUtils::encodeToByteString(player.avatar)},
        {this, [this, player](const Json& answer) {
             if (take(answer, "", player)) host.loginOK();
         }});
}

void SignIn::playNow() {
    begin();
    auto known = InfoStoredOnClientManager::getInstantAccount();
    known ? enterAtOnce(*known) : getAutoRandomAccount();
}

void SignIn::getAutoRandomAccount() {
    ask("GET_AUTO_RANDOM_ACCOUNT", {},
        {this, [this](const Json& answer) {
             const Json& data = base::member(answer, "Data");
             Known made{base::text(data, "username"), base::text(data, "pass")};
             if (base::integer(answer, "Result") != 1 || made.name.empty())
                 return refuse(base::text(answer, "Message"));
             InfoStoredOnClientManager::saveInstantAccount(made);
             enterAtOnce(made);
         }});
}

// One that the club doesn't take any more gives way to a new one, but only if the player says so: his coins
// lie there, and the club may just be busy.
void SignIn::enterAtOnce(const Known& account) {
    login(account, {this, [this, account](const Json& answer, const Known& way) {
                        if (shell::verdictOf(answer).value_or(1) == 1) {
                            if (!take(answer, way.password)) return;
                            host.account().change.settle(way);
                            return host.enterAtOnce();
                        }
                        std::string reason = base::text(answer, "message");
                        if (!reason.empty()) reason += "<br/><br/>";
                        host.compoNotify().ShowWithArgreeAndNoAgree(
                            reason + ui::captioned("play-anew", {StringUtils::plainText(account.name)}),
                            {this, &SignIn::getAutoRandomAccount}, {});
                    }});
}

// Whether somebody is signed in now.
bool SignIn::take(const Json& answer, const std::string& password, const SocialPlayer& player) {
    const Json& data = base::element(base::member(answer, "data"), 0);
    std::string token = tokenOf(answer);
    if (base::integer(answer, "status") != 1 || token.empty()) {
        refuse(base::text(answer, "message"));
        return false;
    }
    shell::UserOfflineInfoManager::unlockLocalGame(shell::isZero(data, "islocalgame"));
    auto& account = host.account();
    bool isSocial = !player.domain.empty();
    account.loginInfo = shell::LoginInfo::parse(data, isSocial, player.domain);
    if (isSocial) {
        account.loginInfo->email = player.email;
    } else {
        account.loginInfo->rawPass = password;
    }
    InfoStoredOnClientManager::saveInfoLoginByEmailAndPass(*account.loginInfo);
    account.setLoginToken(token); // which belongs to that record
    return true;
}

void SignIn::refuse(const std::string& message) {
    ui::Root::current().endLoad();
    host.compoNotify().Show(message.empty() ? host.text("LoginFailedMessage") : message);
}

} // namespace account
