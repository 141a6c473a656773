#pragma once
#include "ui/Marquee.h"
#include "ui/Portrait.h"

namespace menu {

using stage::Ref;

// The player's picture and name in the bar at the bottom.
class ProfilePanel : public ui::ZVSprite {
public:
    ProfilePanel();
    void showAvatar(base::Id user, const std::string& address) { avatar->show(user, address); }
    void setNickName(const std::string& name) { txtName->setText(name); }
    void enable() { txtName->enable(); }
    void disable() { txtName->disable(); }

private:
    Ref<stage::Sprite> background = addNew<stage::Sprite>("background");
    Ref<ui::Portrait> avatar = addNew<ui::Portrait>("avatar", 88.0f);
    Ref<ui::MarqueeTextField> txtName;
};

} // namespace menu
