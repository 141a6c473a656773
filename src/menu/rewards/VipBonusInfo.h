#pragma once
#include "base/Json.h"
#include "stage/Text.h"
#include "ui/ZVSprite.h"

namespace menu {

using base::Json;
using stage::Ref;

// How much more the wheel gives to each VIP level. It unfolds from the VIP bonus, and a tap folds it again.
class VipBonusInfo : public ui::ZVSprite {
public:
    static constexpr float WIDTH = 213;

    VipBonusInfo();
    void bindingInfo(const std::string& title, const Json& vipBonus, int level);
    void swichShowHide() { visible = !visible; }
};

} // namespace menu
