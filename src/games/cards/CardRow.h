#pragma once
#include "games/cards/Card.h"
#include "ui/ZVSprite.h"

namespace cards {

// Cards side by side, which nobody plays from: hands that open, melds, discards, the cards of a betting game.
// Each lies open or with its back up, and can be raised, marked with an edge, dimmed or turned over.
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
    void add(int id);                      // at the end
    void turn(std::size_t number, int id); // that card turns over, and is this one from now on
    std::vector<int> Cards() const;
    Card* at(std::size_t number) const { return number < cards.size() ? cards[number].get() : nullptr; }
    Point placeOf(std::size_t number) const;
    float length() const; // of the whole row

    // Of those that lie here.
    void raise(const std::vector<int>& raised);
    void mark(const std::vector<int>& marked, const std::string& edge = "ChosenCard");
    void cover(const std::vector<int>& covered);
    void coverAll(bool areCovered = true);

private:
    Ref<Card> put(std::size_t number, int id);
    template <class F> void each(const std::vector<int>& of, F act);

    const Face face;
    const Form form;
    std::vector<Ref<Card>> cards;
};

} // namespace cards
