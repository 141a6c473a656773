#pragma once
#include "games/cards/ActionButton.h"
#include "games/cards/Number.h"
#include "games/samloc/rules/SamLocConstants.h"

namespace samloc {

using stage::Ref;

inline const cards::Atlas atlasSam{"201", "atlasSam"};

// What happens to a player, shown at his seat panel: that he has called Sâm or is down to his last card, how
// the match has ended for him, and how many cards he had left. Places are counted from the player: 1 at the
// bottom, then right, top, left.
class UserSeat_mc : public ui::ZVSprite {
public:
    UserSeat_mc();
    void alignUI(int place) { numCardRemain->alignUI(place); }

    // SamLocConstants::SAM, BAO or CONG.
    void playEffectSam_Bao_Cong(int kind, bool isMe);
    // SamLocConstants::SAM_THANH_CONG or SAM_THAT_BAI.
    void playEffectResultSam(int result);
    void playEffectDen() { show("Den"); }
    // The kind of hand; its colour and whether it is poor or rich tell two forms of some kinds apart.
    void playEffectAutoWin(int kind, int color, int samVariant);
    void showNumRemainCard(int count) { numCardRemain->show(count); }
    void reset();

private:
    void show(const std::string& texture, bool isInBar = false);

    Ref<stage::Sprite> mark = addNew<stage::Sprite>("mark");
    Ref<cards::NumCardRemain> numCardRemain = addNew<cards::NumCardRemain>("numCardRemain");
};

} // namespace samloc
