#pragma once
#include "games/doors/Door.h"

namespace taixiu {

using base::Json;
using net::Id;
using stage::Ref;

// The table's 52 doors, and what lies on them.
class BetGroup : public ui::ZVSprite {
public:
    BetGroup();
    // Draws all doors anew, with the game's texts.
    void initialize(const Json& gameConfig);

    bool EnableBetGroup = true; // taps count
    base::Call<int> onBet;      // a door was tapped

    doors::Door* door(int id) const; // null for a number that the table doesn't have
    void reset();
    // What the dice have hit.
    void turnOnHighLightDiceCuoc(const std::set<int>& doors);

private:
    doors::Door* add(int id, doors::Door::Look look);
    void heading(float x, float baseline, const std::string& text, int rate);

    std::map<int, Ref<doors::Door>> all;
};

} // namespace taixiu
