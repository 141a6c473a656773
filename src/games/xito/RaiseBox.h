#pragma once
#include "games/betting/BoxTo.h"

namespace xito {

using betting::Point;
using betting::Ref;

// The betting box of Xì tố: a raise is chosen from a row of five sizes, each of which says what it puts in.
class RaiseBox : public betting::BoxTo {
public:
    explicit RaiseBox(const betting::Atlas& atlas);

    // A raise is at most what the player has at the table.
    void offer(double bet, double stack);
    void closeMenu() { openMenu(false); }
    Point middle() const;        // where the player's chips come from
    base::Call<double> onAmount; // he has chosen

private:
    void showToCall(double toCall) override { setSum(*btnTheo, toCall); }
    static void setSum(stage::Button& button, double coins); // in its lower half
    void openMenu(bool isOpen);
    void onRelease(base::Event& event);

    struct Size {
        const char *name, *texture;
        double bets;
    };
    static const Size sizes[5]; // from small to large; the last one is all that he has
    double amountOf(const Size& size) const;

    double bet = 0, stack = 0;
    const Ref<stage::Sprite> menu = addNew<stage::Sprite>("BoxToThem");
    Ref<stage::Sprite> arrow;
};

} // namespace xito
