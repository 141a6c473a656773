#pragma once
#include "games/cards/Card.h"
#include "ui/ZVSprite.h"

namespace cards {

// The cards in the middle of the table: the last play, and beside it the one that it has beaten, small,
// turned and dimmed. Places are counted from the player: 1 at the bottom, then right, top, left.
class ThrownPile : public ui::ZVSprite {
public:
    explicit ThrownPile(Face face) : face(face) { touchable = childrenTouchable = false; }

    // Where a card comes from, and how large it is there.
    struct Start {
        int id;
        Point from;
        float width = 106, height = 140;
    };
    // A play flies to the table, from left to right in this order, and the one before it is put aside.
    void addDownCards(const std::vector<Start>& cards, int place);

    void coverAllCard();
    void removeCardsThrew();
    void removeCurrentCards();
    void removeAllCards();

private:
    using Play = std::vector<Ref<Card>>;
    Ref<Card> fly(const Start& card, int place, int number, float x);
    void addThrowCards(int place, float left, float right);
    void takeAway(Play& play);

    const Face face;
    Play current, aside;
    int currentPlace = 1; // who has played it
};

} // namespace cards
