#pragma once
#include "app/ServerConfig.h"
#include "menu/MenuGame.h"
#include "shell/Account.h"

namespace app {

// What the program asks the web API about the signed-in player, and tells him after a sign-in.
class PlayerCalls : public base::Tied {
public:
    PlayerCalls(menu::MenuHost& host, ServerConfig& config) : host(host), config(config) {}

    // Signs the stored player in again while he is in the menu already. What he asks for there waits for it.
    void CallWebLogin();
    base::Call<const std::string&> onRefused; // with what the club says of it
    base::Call<const std::string&> onFriends; // ids between commas
    base::Call<> onSignIn;
    // A token that was renewed makes up for a sign-in whose answer got lost. A refusal is one at any time.
    void onRenewal(const Json& answer);
    void forgetPlayer();
    // Whether another name or password holds, though the club's answer to it got lost.
    void tellChange(shell::SignInChange::News news);

    // The coins and messages that come with a sign-in, then all that is asked after one. A new account is
    // told its name.
    void showPopupGiveGoldLogin(const std::string& messages, const std::string& nick = "",
                                bool isLoginWithOpenID = false);
    void updateUserBaseInfo();
    void updateVipUserInfo();
    // What the club opens or closes to this player alone goes over a new configuration, too.
    void applyOwnSwitches();
    bool isBonusAsked = false;           // nobody knows yet whether there is a wheel to turn
    void greet(const std::string& text); // in a notice, after those that wait already
    void refeshGoldInLobby();            // without a token, signing in comes first and brings them
    // Coins have come, or gone at a table. The balance is as a server tells it, if it does.
    void credit(const Json& balance);
    // Some may be on their way: a board pays for the bets that somebody has left there when its match is
    // over, and banks and phone companies tell the club minutes later that he has paid. So it is asked now
    // and then.
    void awaitCoins() { lateCoins.restart(); }
    shell::WebServiceControler askForCoins(std::string_view name, std::vector<std::string> values,
                                           base::Call<const Json&> onAnswer, base::Call<> onError);

    menu::MenuGame* menu = nullptr;

private:
    void onLogin(const Json& answer);
    void askForFriends(); // when the sign-in hasn't told them
    std::string giftText(const std::string& nick) const;
    void onUserBaseInfo(const Json& answer, int question);
    void updateNews();
    void showPopupEventLobbyAward(); // new VIP points, if there are any
    void checkDailyLoginBonus();
    void offerWheel(const Json& offer);
    void awaitWheel();
    void getServerPushNotification();
    void remind(int id, int days);
    void onCompleteCallUpdateCoinInfo(const Json& answer, int question);
    void updateCoin(const Json& balance, int question);
    void takeReward(const Json& balance, int question);
    bool keepCoin(const Json& balance);

    menu::MenuHost& host;
    ServerConfig& config;
    bool isSignInDue = false; // he is in the menu, and has not been greeted
    // Nobody has to ask for something before he is signed in after all.
    base::Timer lostSignIn{std::chrono::seconds(15), this, &PlayerCalls::CallWebLogin, 1};
    base::Timer lateCoins{std::chrono::seconds(20), {this, [this] { host.checkRefeshGoldInfo(); }}, 15};
    // Each day has a wheel, however long the program stays open. A club that has none for him is asked again
    // an hour later: its day may begin after his.
    base::Timer nextWheel{std::chrono::hours(1), this, &PlayerCalls::awaitWheel, 1};
    // For this player alone, if the club has said so.
    struct Switches {
        bool isOpenExchange, isCloseNapGold;
    };
    std::optional<Switches> own;
    // For his balance, counted. The last one answered makes the answers to those before it old, and so do
    // coins that have come.
    int questions = 0, answered = 0;
};

} // namespace app
