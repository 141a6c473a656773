#pragma once
#include "app/ServerConfig.h"
#include "menu/MenuGame.h"
#include "menu/PopupController.h"
#include "shell/Account.h"

namespace app {

// What the program asks the web API about the signed-in player, and tells him after a sign-in. An answer that
// comes after he has signed out is dropped, also when somebody else has signed in.
class PlayerCalls : public base::Tied {
public:
    PlayerCalls(menu::MenuHost& host, ServerConfig& config, menu::PopupController& popups);

    // Signs the stored player in again while he is in the menu already.
    void CallWebLogin();
    base::Call<const std::string&> onFriends; // ids between commas

    // The coins and messages that come with a sign-in, then all that is asked after one. A new account is
    // told its name.
    void showPopupGiveGoldLogin(const std::string& messages, const std::string& nick = "",
                                bool isLoginWithOpenID = false);
    void updateUserBaseInfo();
    void updateVipUserInfo();
    void refeshGoldInLobby();

    // He has signed out.
    void forget() { ++session; }

    menu::MenuGame* menu = nullptr;

private:
    void ask(std::string_view name, std::vector<std::string> values, base::Call<const Json&> onAnswer);
    void onLogin(const Json& answer);
    std::string giftText(const std::string& nick) const;
    void onUserBaseInfo(const Json& answer);
    void checkDailyLoginBonus();
    void getServerPushNotification();
    void remind(int id, int days);
    void onCompleteCallUpdateCoinInfo(const Json& answer);

    menu::MenuHost& host;
    ServerConfig& config;
    menu::PopupController& popups;
    int session = 0; // counts those who have signed out
};

} // namespace app
