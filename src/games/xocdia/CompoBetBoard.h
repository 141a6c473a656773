#pragma once
#include "base/Json.h"
#include "games/xocdia/BtnMuaCua.h"

namespace xocdia {

// The table with its six doors: even, odd, and four of which each stands for a result. A sold door can be
// bought into.
class CompoBetBoard : public ui::ZVSprite {
public:
    CompoBetBoard();
    // Writes the names anew, in the player's language.
    void initialize();
    // Only tables with the rule "1" have all six doors. The others have even and odd, which are larger there.
    void setRule(const std::string& rules);
    bool hasAll() const { return isWhole; }

    base::Call<int> onBet; // a door was tapped
    base::Call<int> onBuy; // a sold door

    // Null when the board has no such door.
    BtnBet* getBtnBetByBetID(int id) const;
    BtnMuaCua* buyButton(int soldDoor) const;
    doors::BetPlace* place(int id) const; // either of them, where the rules have it

    void reset();
    void showHighLine(int result);
    void showLosers(int result);

private:
    void lay();
    void laySmall(int id, float x);
    void layLarge(int id);
    BtnBet* add(int id, doors::Door::Look look);

    bool isWhole = true;

    std::map<int, Ref<BtnBet>> all;
    std::map<int, Ref<BtnMuaCua>> buying; // by the sold door
};

// Coins as they lie in a door, in the history or on the plate: "token", "bead" or "flat".
Ref<stage::Picture> coin(stage::Sprite& on, const std::string& kind, bool isRed, float size,
                         stage::Point middle);

} // namespace xocdia
