#pragma once
#include "account/AccountHost.h"
#include "account/AvatarPanel.h"
#include "session/UserInfo.h"
#include "ui/Popup.h"
#include "ui/TextureButton.h"

namespace account {

// Another player's profile, from which he can be asked for his friendship and written to. Profiles has the
// only one, and says how it is opened.
class PopupUserInfo : public ui::Popup {
public:
    explicit PopupUserInfo(AccountHost& host);

    // As the web API describes him.
    void show(const base::Json& data);
    // As the table knows him. The friendship is asked for there.
    void showInGame(const session::UserInfo& user, base::Call<> addFriend);

private:
    struct Player {
        base::Id userId = 0;
        std::string nickName, avatar, id;
        double gold = 0;
        int level = 0;
    };
    void fill(Player player);
    bool isMe() const;
    void onAddFriend();

    AccountHost& host;
    Player player;
    base::Call<> addFriendInGame;
    Ref<stage::Clip> _userInfoMC = content->addNew<stage::Clip>("_userInfoMC", "UserKhacInfo");
    Ref<AvatarPanel> avatarPanel = content->addNew<AvatarPanel>("avatarPanel");
    Ref<ui::TextureButton> btnSendMessage =
        content->addNew<ui::TextureButton>("btnSendMessage", "BtnSendMessage");
    Ref<ui::TextureButton> btnAddFriend =
        content->addNew<ui::TextureButton>("btnAddFriend", "BtnAddFriendGreen");
    Ref<ui::TextureButton> btnInviteAss =
        content->addNew<ui::TextureButton>("btnInviteAss", "BtnInviteJoinAss"); // for members of a guild
};

} // namespace account
