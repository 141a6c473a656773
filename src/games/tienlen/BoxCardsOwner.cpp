#include "games/tienlen/BoxCardsOwner.h"
#include "games/tienlen/rules/SmartSelection.h"
#include "stage/Clip.h"

namespace tienlen {

void BoxCardsOwner::effectCardFirstPlay(int card) {
    removeEffectCardFirstPlay();
    auto clip = getCardMC(card);
    if (!clip) return;
    mark = clip->addNew<stage::Clip>("CardMustDown_mc", "CardMustDown_mc");
    mark->scaleX = mark->scaleY = 1.3f;
}

void BoxCardsOwner::removeEffectCardFirstPlay() {
    if (mark) mark->removeFromParent();
    mark = nullptr;
}

void BoxCardsOwner::touched(int card) {
    onTouch();
    if (mark && mark->parent() == getCardMC(card)) removeEffectCardFirstPlay();
}

void BoxCardsOwner::picked() {
    if (isAlreadySelectedAutomatically || !situation) return;
    auto now = situation();
    if (!now) return;
    std::vector<int> chosen = selectedCards(), found;
    if (!now->toBeat.empty()) {
        found = SmartSelection::selectCardAutomatically(chosen, now->toBeat, Cards(), now->isInRound);
        isAlreadySelectedAutomatically = !found.empty();
    } else if (chosen.size() == 2 && Cards().size() > 2) {
        found =
            SmartSelection::arrangeRaiseCardWhenDontHaveCurrentCardAndHaveTwoSelectedCards(chosen, Cards());
        isAlreadySelectedAutomatically = true;
    }
    if (!found.empty()) select(found);
}

} // namespace tienlen
