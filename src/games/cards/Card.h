#pragma once
#include "base/Loop.h"
#include "stage/Sprite.h"

namespace cards {

using stage::Point;
using stage::Ref;

// Leads a card's id to its place in the deck: aces first, each rank as spades, clubs, diamonds and hearts,
// and the back at 52. Each game counts its cards in its own way.
using Face = int (*)(int id);

// A card that lies on the table or in a hand, in the units of its art. It casts a shadow, shows an edge while
// it is chosen, gold unless another drawing is named, and can be dimmed as an older play. Its name is "card_"
// and its id.
class Card : public stage::Sprite {
public:
    static constexpr float WIDTH = 154, HEIGHT = 205;

    Card(int id, Face face);
    static std::string nameOf(int id) { return "card_" + std::to_string(id); }

    void fit(float width, float height);
    void choose(bool chosen, const std::string& edge = "ChosenCard") { draw(chosen ? edge : ""); }
    void cover();
    void uncover();
    bool covers(Point point) const override;

    const int id;
    base::Time lockedUntil{0}; // it moves, and takes no press
    float foot = 0;            // so far below it a press is still meant for it

private:
    void draw(const std::string& edge);
    const Ref<stage::Image> face;
};

} // namespace cards
