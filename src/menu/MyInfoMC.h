#pragma once
#include "base/Json.h"
#include "stage/Clip.h"
#include "stage/Motion.h"
#include "stage/Text.h"
#include "ui/Marquee.h"

namespace menu {

using stage::Ref;

// The player's coins at the top of the menu.
class MyInfoMC : public ui::ZVSprite {
public:
    MyInfoMC();
    void setCoin(double coin);
    void setCoinEffect(double coin); // counts up to it

private:
    Ref<stage::Clip> well = addNew<stage::Clip>("well", "Well");
    Ref<stage::Clip> coinIcon = addNew<stage::Clip>("coin", "GoldIcon");
    Ref<stage::Text> txtCoin;
};

// The player's picture and name in the bar at the bottom.
class ProfilePanel : public ui::ZVSprite {
public:
    ProfilePanel();
    void showAvatar(base::Id user, const std::string& address);
    void setNickName(const std::string& name) { txtName->setText(name); }
    void reLoadGUI();

private:
    Ref<stage::Sprite> background = addNew<stage::Sprite>("background");
    Ref<stage::Sprite> avatar = addNew<stage::Sprite>("avatar");
    Ref<ui::MarqueeTextField> txtName;
    std::pair<base::Id, std::string> shown{-1, ""};
};

} // namespace menu
