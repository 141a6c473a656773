#pragma once
#include "games/cards/ActionButton.h"
#include "stage/Text.h"
#include "ui/ZVSprite.h"

namespace betting {

using cards::Atlas;
using stage::Point;
using stage::Ref;

// The betting box ("tố": to raise): the buttons with which a player answers his turn. It slides in from below
// with one of two offers, and off again. How a raise is chosen is up to the game.
class BoxTo : public ui::ZVSprite {
public:
    explicit BoxTo(const Atlas& atlas);

    void showTo();                // raise or check
    void showTheo(double toCall); // call, raise or fold
    void MoveOut();
    bool isIn() const { return isShow; }

    base::Call<> onFold, onCall, onCheck, onRaise;

protected:
    // A texture of the game's atlas that can be pressed.
    Ref<ui::TextureButton> button(stage::Sprite* to, const std::string& name, const std::string& texture,
                                  Point place, base::Call<> onClick);
    // A sum in the lower half of a button.
    static void setSum(ui::TextureButton& button, double coins);

    const Atlas atlas;
    Ref<ui::TextureButton> btnUpBo, btnTheo, btnNhuongTo, btnTo;

private:
    void MoveIn();
    bool isShow = false;
};

} // namespace betting
