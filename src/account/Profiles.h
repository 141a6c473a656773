#pragma once
#include "account/AccountHost.h"
#include "session/UserInfo.h"
#include "ui/CompoWithLoading.h"

namespace account {

// Who is who: the pages about players, which open over the menu and the tables:
//
//     host.profiles().showPopupUserInfo(id);   // from a page of the menu: the friends, a ranking, a winner
//     raise(IconUserFullEvent(IconUserFullEvent::USER_INFO, {.UserId = id}));   // at a table
//     host.profiles().showMyProfile();
class Profiles : public base::Tied {
public:
    Profiles(ui::CompoWithLoading& root, AccountHost& host) : root(root), host(host) {}

    // Asks the club about a player, and shows him when it has answered.
    void showPopupUserInfo(base::Id user);
    // The same for somebody at the player's own table, which knows him. Offline there is nobody to know.
    void showPopupUserInfoInGame(const session::UserInfo& user, base::Call<> addFriend);
    // A message that waits for him where he isn't there.
    void showPopUpSendMessageByWS(base::Id user, const std::string& nick);
    void sendAddFriend(base::Id user);
    void sendInviteAss(base::Id user); // into the player's guild
    void showMyProfile();
    void refreshMyProfile(); // if it is open: more is known of the player
    // Where he completes his account: by name and password, as whom a social network knows, or on a page of
    // the club. `onDone` runs when he has finished there.
    void showPopupUpdateProfile(base::Call<> onDone);
    void showPopupUpdateProfileOpenID(base::Call<> onDone);
    void showPopupUpdateProfileWithOTP(const std::string& address, base::Call<> onDone);

private:
    base::Call<> lost(); // says so

    ui::CompoWithLoading& root;
    AccountHost& host;
};

} // namespace account
