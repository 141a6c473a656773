#pragma once
#include "shell/Account.h"
#include "stage/Text.h"
#include "ui/AtlasPicture.h"

namespace menu {

using stage::Ref;

// The player's VIP level, with its badge.
class VipInfoPanel : public ui::ZVSprite {
public:
    VipInfoPanel();
    void updateDataUserVipInfo(const shell::Account& account);
    // Whether it leads to the table of all levels.
    void setOpens(bool opens);

private:
    Ref<stage::Sprite> background = addNew<stage::Sprite>("background");
    Ref<ui::VipIcon> icon = addNew<ui::VipIcon>("icon");
    Ref<stage::Text> txtName;
    Ref<stage::Sprite> arrow = addNew<stage::Sprite>("arrow");
};

} // namespace menu
