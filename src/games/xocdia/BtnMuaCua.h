#pragma once
#include "games/xocdia/BtnBet.h"
#include "ui/ClipButton.h"

namespace xocdia {

// Over a door that the dealer has sold: how much of it is left to buy. A tap buys. It slides up into the
// door.
class BtnMuaCua : public stage::Sprite, public doors::BetPlace {
public:
    // MUA_CHAN or MUA_LE. The button begins `top` below the upper edge of its door, and chips lie above it.
    BtnMuaCua(int door, stage::Rect doorArea, float top, doors::PhinhAnimationHandler::Place chips);

    const int id;
    void showForSale(double coins, bool slides);
    void hide();
    double coinRemainForBuy = 0; // without what still flies here
    doors::PhinhAnimationHandler::Place chips() const override { return heap; }
    void addTotal(double coins) override;
    double total() const override { return totalBet; }
    void addMine(double coins) override;
    double mine() const override { return userBet; }
    void setCaption(const std::string& text) { caption->setText(text); }
    base::Call<int> onBuy; // the sold door

private:
    const doors::PhinhAnimationHandler::Place heap;
    double forSale = 0, totalBet = 0, userBet = 0;
    Ref<stage::Sprite> window = addNew<stage::Sprite>("window"); // nothing shows below the door
    Ref<ui::ClipButton> button;
    Ref<stage::Text> caption, lblRateBet;
    Ref<StakeTag> tag;
};

} // namespace xocdia
