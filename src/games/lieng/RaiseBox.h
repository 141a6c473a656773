#pragma once
#include "games/betting/BoxTo.h"
#include "ui/PlateButton.h"

namespace lieng {

using betting::Point;
using betting::Ref;

// The betting box of Liêng: chips with whole bets on them set a raise, between the least one and all that the
// player has at the table, and the red button puts it in.
class RaiseBox : public betting::BoxTo {
public:
    explicit RaiseBox(const betting::Atlas& atlas);
    void setWords(const std::string& call, const std::string& raise); // before the amounts

    // `toCall` is 0 when nobody has bet.
    void offer(double bet, double stack, double toCall);
    Point chipsOf(int face) const; // where the player's own chips come from
    base::Call<double> onAmount;   // he raises: the whole sum, with the call

private:
    struct Chip {
        const char* name;
        double bets; // that it adds
    };
    static const Chip chips[5];

    Ref<ui::PlateButton> plate(const std::string& name, const char* clip, stage::Rect place, float letters);
    void add(double bets);
    void showAmounts();
    void showToCall(double) override { showAmounts(); }

    std::string theo, to;
    double bet = 0, stack = 0, toCall = 0;
    double playedCoin = 0; // the raise, as it stands
};

} // namespace lieng
