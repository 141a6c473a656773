#pragma once
#include "base/Timer.h"
#include "games/cards/ActionButton.h"
#include "stage/Text.h"
#include "ui/ZVSprite.h"

namespace betting {

using cards::Atlas;
using stage::Point;
using stage::Ref;

// The betting box ("tố": to raise): the buttons with which a player answers his turn. It slides in from below
// with one of two offers, and off again, and takes taps while it is there. How a raise is chosen is up to the
// game.
class BoxTo : public ui::ZVSprite {
public:
    explicit BoxTo(const Atlas& atlas);

    void showTo();                // raise or check
    void showTheo(double toCall); // call, raise or fold
    void MoveOut();
    bool isIn() const { return isShow; }

    base::Call<> onFold, onCall, onCheck;

protected:
    // A texture of the game's atlas that can be pressed.
    Ref<ui::TextureButton> button(stage::Sprite* to, const std::string& name, const std::string& texture,
                                  Point place, base::Call<> onClick);
    virtual void showToCall(double toCall) = 0; // on its button

    const Atlas atlas;
    Ref<stage::Button> btnUpBo, btnTheo, btnNhuongTo, btnTo; // each game makes its own

private:
    void MoveIn();
    bool isShow = false;
    base::Timer justGone{std::chrono::milliseconds(500), {this, [this] { childrenTouchable = isShow; }}, 1};
};

} // namespace betting
