#pragma once
#include "games/cards/CardRow.h"
#include "games/cards/Seats.h"

namespace cards {

// The hands that open at the end of a match, a row beside each seat, where the table's Layout has it.
class OpenHands : public ui::ZVSprite {
public:
    OpenHands(Face face, const Seats& seats) : face(face), seats(seats) {
        touchable = childrenTouchable = false;
    }
    // Beside that panel, in this order.
    CardRow& open(const CompoUserInfoPlay& panel, const std::vector<int>& ids);

private:
    const Face face;
    const Seats& seats;
};

} // namespace cards
