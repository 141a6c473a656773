#pragma once
#include "games/cards/Number.h"
#include "games/tienlen/Effects.h"
#include "ui/ZVSprite.h"

namespace tienlen {

// What happens to a player, shown at his seat panel: how he has finished, that he is out of the round or
// inherits the lead, and how many cards he has left. Places are counted from the player: 1 at the bottom,
// then right, top, left.
class UserSeat_mc : public ui::ZVSprite {
public:
    UserSeat_mc();
    void alignUI(int place, bool isMe);

    // The banner for a finish; an ordinary one has none.
    void playEffectUserFinish(int finishType);
    void showEffectNotInRound(bool isShown) { effectNotInRound->visible = isShown; }
    void showTextHuongSoai(bool isShown) { effectHuongSoai->visible = isShown; }
    void showNumRemainCard(int count) { numCardRemainDemLa->show(count); }
    void reset();

private:
    Ref<stage::Sprite> effectNotInRound = addNew<stage::Sprite>("effectNotInRound");
    Ref<stage::Sprite> effectHuongSoai = addNew<stage::Sprite>("effectHuongSoai");
    Ref<cards::NumCardRemain> numCardRemainDemLa = addNew<cards::NumCardRemain>("numCardRemainDemLa");
    Ref<ThangThuaEffect> hieuUngThangThua_mc = addNew<ThangThuaEffect>("HieuUngThangThua_mc");
};

} // namespace tienlen
