#pragma once
#include "games/cards/Card.h"
#include "games/phom/HintArrow.h"
#include "games/phom/SeatMarks.h"

namespace phom {

// The deck in the middle of the table, with the number of its cards. When the player can draw, an arrow and
// its name point to it; a tap draws.
class CardRemain : public stage::Button {
public:
    CardRemain();
    void updateRemainCard(int count);
    void offer(bool mayDraw);

    const Ref<cards::Card> top;

private:
    Ref<stage::Clip> number = addNew<stage::Clip>("number", "RemainCount");
    Ref<HintArrow> arrow_mc = addNew<HintArrow>("arrow_mc");
    Ref<stage::Sprite> label = addNew<stage::Sprite>("RutBai");
};

} // namespace phom
