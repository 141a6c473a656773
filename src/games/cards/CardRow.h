#pragma once
#include "games/cards/Card.h"
#include "ui/ZVSprite.h"

namespace cards {

// Cards side by side, which nobody plays from: hands that open, melds, discards, the cards of a betting game.
// Each lies open or with its back up, and can be raised, marked with a gold edge, or dimmed.
class CardRow : public ui::ZVSprite {
public:
    struct Form {
        float width, height;
        Point step;       // from card to card
        float raise = 10; // how far
    };
    CardRow(Face face, Form form) : face(face), form(form) { touchable = childrenTouchable = false; }

    // These, in this order, from the row's own place on. 52 is a back.
    void show(const std::vector<int>& ids);
    const std::vector<int>& Cards() const { return ids; }
    Card* at(std::size_t number) const; // null behind the end
    // Where the next card would lie.
    Point end() const;
    float length() const; // of the whole row

    // Of those that lie here.
    void raise(const std::vector<int>& raised);
    void mark(const std::vector<int>& marked);
    void cover(const std::vector<int>& covered);
    void coverAll() { cover(ids); }

private:
    template <class F> void each(const std::vector<int>& of, F act);

    const Face face;
    const Form form;
    std::vector<int> ids;
};

} // namespace cards
