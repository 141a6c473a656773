#pragma once
#include "base/Json.h"
#include "menu/rewards/StatusButton.h"
#include "stage/Clip.h"
#include "stage/Text.h"
#include "ui/ZVSprite.h"

namespace menu {

using base::Json;
using stage::Ref;

// One mission: how far it has come, what its present stage brings, and the button that receives it.
class MissionItem : public ui::ZVSprite {
public:
    static constexpr float HIGH = 97;

    MissionItem(Json mission, bool isStriped);
    // The stage after the one that has been received.
    void update(const Json& updated);

    Json missionInfo;
    Ref<StatusButton> btnReceive;

private:
    enum Status { PROGRESS, READY, RECEIVED };
    void fill();
    void showName();
    void showRatio();

    Ref<stage::Sprite> face, avatarMC, ratio;
    Ref<stage::Text> lbTitle, lbStar, lbProgress, lbCoin;
};

} // namespace menu
