#pragma once
#include "games/phom/BoxCardsPhom.h"
#include "games/phom/rules/U9LaBoard.h"

namespace phom {

// The cards of one player on the cloth: what is left of his hand, his discards and his melds. They stay when
// he leaves. Places are counted from the player at this device: 1 at the bottom, then right, top, left.
class UserSeat_mc : public ui::ZVSprite {
public:
    explicit UserSeat_mc(int place);

    struct View {
        Cards hand;           // backs are a pile, anything else lies open
        bool hasLost = false; // to a U: his open hand is dimmed
        Cards listCardsDown;  // discards
        int newest = U9LaRule::noCard;
        bool areCovered = false; // the match is over
        BoxCardsPhom::View melds;
        bool operator==(const View&) const = default;
    };
    void show(const View& view);
    Point footOfHand() const; // the middle of its lower edge, where it opens

private:
    void showHand();
    void showDiscards();

    const int place;
    View shown;
    Ref<cards::CardRow> pile, open, boxCardsDown;
    Ref<BoxCardsPhom> boxCardsPhom;
};

} // namespace phom
