#pragma once
#include "account/AccountHost.h"
#include "account/AvatarPanel.h"
#include "account/PickImageHelper.h"
#include "ui/Popup.h"
#include "ui/TextureButton.h"

namespace account {

// The player's own profile. While the club misses something about him, a button leads to the form for that.
// Profiles has the only one, and says how it is opened.
class CompoMyProfile : public ui::Popup {
public:
    explicit CompoMyProfile(AccountHost& host);
    void show();
    void showVip(); // as it is known by now

private:
    void load();
    void take(const base::Json& answer);
    void showAccount();
    void showAvatar(const std::string& path);
    void showNickName(const std::string& name);
    void showProfile();
    std::string updatePage() const; // the club's own, if it has one
    void onUpdate();
    void uploadUserAvatar(const PickImageHelper::Picture& picture);
    void showNewAvatar(const std::string& path);

    AccountHost& host;
    PickImageHelper picker{host};
    base::Json profileData; // the club's last answer
    int uploads = 0;
    Ref<stage::Clip> panel = content->addNew<stage::Clip>("panel", "PanelMyProfile");
    Ref<AvatarPanel> avatarPanel = content->addNew<AvatarPanel>("avatarPanel");
    Ref<ui::TextureButton> btnUpdateProfile =
        content->addNew<ui::TextureButton>("btnUpdateProfile", "BtnUpdateProfile");
};

} // namespace account
