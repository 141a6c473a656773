#pragma once
#include "games/cards/Hand.h"
#include "games/tienlen/rules/TienLenMNRule.h"

namespace tienlen {

// The player's own hand, on which the card can be marked that the first play must hold.
class BoxCardsOwner : public cards::Hand {
public:
    BoxCardsOwner() : Hand(&TienLenMNRule::getCard) {}

    // Until the card is touched.
    void effectCardFirstPlay(int card);
    void removeEffectCardFirstPlay();

    bool isPassPlay = false;  // the player has passed in this round
    bool isGiet3Bich = false; // his hand stays on the table after the match

protected:
    void touched(int card) override;

private:
    stage::Ref<stage::Node> mark; // CardMustDown_mc
};

} // namespace tienlen
