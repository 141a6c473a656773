#pragma once
#include "stage/Image.h"
#include "stage/Text.h"
#include "ui/ZVSprite.h"

namespace betting {

using stage::Point;
using stage::Ref;

// Chips are worth 1, 5, 10, 50 and 100 bets.
struct Chips {
    int face;
    int count;
};
// The fewest chips for an amount, the largest first and no more than so many of each. What is less than a bet
// still gets one chip.
std::vector<Chips> chipsFor(double amount, double bet, int most);

// One chip, as it lies in a heap or flies alone.
Ref<stage::Node> chip(int face);

// Chips in small stacks, and what they are worth beside them or below. The foot of the stacks is its origin.
class ChipHeap : public ui::ZVSprite {
public:
    enum Label { below, left, right };
    explicit ChipHeap(Label side = below);

    void show(double coins, double bet); // nothing shows for 0
    double amount() const { return coins; }
    void setSide(Label value);
    void setNumber(int pot); // of a pot, before its amount; 0: none

private:
    void layAmount();

    Label side;
    double coins = 0;
    int number = 0;
    Ref<stage::Sprite> stacks = addNew<stage::Sprite>("stacks");
    Ref<stage::Sprite> pill = addNew<stage::Sprite>("pill");
    Ref<stage::Text> txt;
};

// A number on a red disc with a gold rim: that of a pot.
void drawPotNumber(stage::Sprite& disc, int pot);

} // namespace betting
