#include "games/tienlen/BoxCardsOwner.h"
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
    Hand::touched(card);
    if (mark && mark->parent() == getCardMC(card)) removeEffectCardFirstPlay();
}

} // namespace tienlen
