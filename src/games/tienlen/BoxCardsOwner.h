#pragma once
#include "games/cards/Hand.h"
#include "games/tienlen/rules/TienLenMNRule.h"
#include <functional>

namespace tienlen {

// The player's own hand. When he picks a card, it completes the selection to a whole combination, once until
// he has played or passed.
class BoxCardsOwner : public cards::Hand {
public:
    BoxCardsOwner() : Hand(&TienLenMNRule::getCard) {}

    // What the smart selection has to know; nothing when the player has switched it off.
    struct Situation {
        std::vector<int> toBeat;
        bool isInRound = true;
    };
    std::function<std::optional<Situation>()> situation;
    base::Call<> onTouch;

    // Marks the card that the first play must hold, until it is touched.
    void effectCardFirstPlay(int card);
    void removeEffectCardFirstPlay();

    bool isAlreadySelectedAutomatically = false;
    bool isPassPlay = false;  // the player has passed in this round
    bool isGiet3Bich = false; // his hand stays on the table after the match

protected:
    void touched(int card) override;
    void picked() override;

private:
    stage::Ref<stage::Node> mark; // CardMustDown_mc
};

} // namespace tienlen
