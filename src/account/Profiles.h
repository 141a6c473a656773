#pragma once
#include "account/CompoMyProfile.h"
#include "account/CompoSendMessageByWebService.h"
#include "account/CompoUpdateProfile.h"
#include "account/CompoUpdateProfileOpenID.h"
#include "account/CompoUpdateProfileWithOTP.h"
#include "account/PopupUserInfo.h"

namespace account {

// Who is who: the pages about players, which lie over the menu and the tables. Each is made when it first
// shows. How to open them:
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
    // Where he completes his account: by name and password, as whom a social network knows, or on a page of
    // the club. `onDone` runs when he has finished there.
    void showPopupUpdateProfile(base::Call<> onDone);
    void showPopupUpdateProfileOpenID(base::Call<> onDone);
    void showPopupUpdateProfileWithOTP(const std::string& address, base::Call<> onDone);

    // The back key closes what lies on top. The own profile is apart: other pages go before it.
    bool closeOne();
    bool closeMyProfile() { return close(compoMyProfile); }
    void putAway(); // at once, with what is still to come: another screen takes the place of this one
    void reLoadGUI();

private:
    base::Call<> lost(); // says so
    template <class Page> Page& made(Ref<Page>& page, const char* name) {
        if (!page) page = root.addNew<Page>(name, host);
        return *page;
    }
    static bool isUp(const ui::Popup& page) { return page.isOpen(); } // not one that slides out
    static bool isUp(const UpdateProfilePanel& panel) { return panel.visible; }
    template <class Page> static bool close(const Ref<Page>& page) {
        bool isOpen = page && isUp(*page);
        if (isOpen) page->hide();
        return isOpen;
    }
    std::vector<Ref<ui::Popup>> pages() const {
        return {popUpSendMessageByWS, popupUserInfo, compoMyProfile};
    }
    std::vector<Ref<UpdateProfilePanel>> panels() const {
        return {compoUpdateProfile, compoUpdateProfileOpenID, compoUpdateProfileWithOTP};
    }

    ui::CompoWithLoading& root;
    AccountHost& host;
    Ref<CompoSendMessageByWebService> popUpSendMessageByWS;
    Ref<PopupUserInfo> popupUserInfo;
    Ref<CompoMyProfile> compoMyProfile;
    Ref<CompoUpdateProfile> compoUpdateProfile;
    Ref<CompoUpdateProfileOpenID> compoUpdateProfileOpenID;
    Ref<CompoUpdateProfileWithOTP> compoUpdateProfileWithOTP;
};

} // namespace account
