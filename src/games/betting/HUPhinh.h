#pragma once
#include "games/betting/ChipHeap.h"
#include "games/betting/rules/BettingBoard.h"
#include "stage/Motion.h"

namespace betting {

// Chips on their ways ("hiệu ứng phỉnh"), and the pots in the middle of the table that they fly to and from.
class HUPhinh : public ui::ZVSprite {
public:
    explicit HUPhinh(int mostPots);
    double betCoin = 100000; // what the smallest chip is worth

    struct Flight {
        Point from, to;
        double amount;
        std::function<Point(int face)> chips = {}; // where each kind starts, in place of `from`
    };
    // Chips for each amount fly from here to there. With a `length` they wait for half of it, and all have
    // landed when it is over, however many they are.
    void fly(const std::vector<Flight>& flights, base::Call<> onLanded, base::Time length = {});

    // Stakes into the open pot, which all pots then show, 700 ms later: a payout has to wait for that.
    // Without any the pots are drawn at once.
    void moveInBoard(const std::vector<Flight>& stakes, const Pots& pots, base::Call<> onEnd = {});
    void show(const Pots& pots);
    Point placeOf(int pot) const;
    double of(int pot) const { return pots[static_cast<std::size_t>(pot - 1)]->amount(); } // that shows
    // What somebody has won of a pot flies to him.
    void award(int pot, double amount, Point to, base::Call<> onEnd = {});
    void clear(); // nothing flies, and no pot shows

private:
    std::vector<Ref<ChipHeap>> pots;
    Ref<stage::Sprite> flying = addNew<stage::Sprite>("flying");
    std::vector<Ref<stage::Motion>> running;
};

} // namespace betting
