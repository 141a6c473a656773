#pragma once
#include "shell/LoginInfo.h"
#include "shell/SignInChange.h"
#include "shell/WebApi.h"
#include "shell/WebserviceInfo.h"

namespace shell {

// Who is signed in: the record, the token of the web API, and whether only offline play is open. Calls that
// need a token wait here for the first one.
class Account : public ApiUser, public base::Tied {
public:
    explicit Account(const WebserviceInfo& configuration) : configuration(configuration) {}

    std::optional<LoginInfo> loginInfo;        // set before the token: what has waited for that reads it
    bool isLoginLocalGame = false;             // the account for playing offline
    static constexpr int localUserId = 111111; // of that account, and of the player at a local board
    // An account that was made for playing at once has this in its name.
    static constexpr const char* prefixRandomAcount = "5VOR_";

    const std::string& loginToken() const { return token; }
    void setLoginToken(const std::string& newToken);
    std::optional<ApiRequest> takeRenewal(const std::string& newToken, const Json& answer) override;
    base::Call<const Json&> onRenewal; // the whole answer, which is that to a sign-in
    bool getIsLoginLocal() const;      // offline play only, for whatever reason

    // What waits for a token.
    enum class Later { requestMessageUnread, requestBroadcastMessage, callWSOpenPopupKhuyenMai };
    // Whether a call may go out. Without a token it is noted, once, and made when there is one.
    bool checkValidCallWS(Later what);
    bool checkValidCallWS2(Later what); // also for those who may only play offline
    base::Call<Later> onToken;

    // The one for the game servers, if there is a new one: it comes with another name or password, and may
    // come with each sign-in.
    void takeIssuedPass(const std::string& issued);
    base::Call<const std::string&> onIssuedPass;

    // The account for playing offline, of which nothing is stored.
    void initializeUserAcountOffline();
    // Ends the sign-in, here and on the device; after offline play only here. The name and the password that
    // the player knows stay for the form, until he signs out himself.
    void endSignIn();
    void logOut();

    Device getDeviceInfo() const override;
    std::string languageID() const override;
    std::string getUserLoginID() const override;
    bool checkIsUserLocal() const override { return isLoginLocalGame; }
    std::optional<ApiRequest> getInfoReToken() override;
    static std::string getUniqueId();
    // "A_1.0.0" on Android, "I_1.0.0" on iOS: what the game server hears of the device.
    static std::string getOSAndVersionInfo();

    Json listVipInfo = Json::array(); // the levels of VIP players: Vip, VipName, VipPoint, Bonus
    std::string pushToken;            // the device's address for messages

private:
    ApiRequest signInBy(const SignInChange::Known& way) const;
    void takeNames(const Json& signIn);

    const WebserviceInfo& configuration;
    std::string token;
    std::vector<Later> listWSCallAfterLogin;
    std::vector<SignInChange::Known> ways; // to renew the token, the first of which is being tried

public:
    SignInChange change{*this, configuration};
};

} // namespace shell
