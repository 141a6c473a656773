#pragma once
#include "ui/TextureButton.h"

namespace cards {

using stage::Point;
using stage::Ref;

// The atlas with a game's own textures.
struct Atlas {
    std::string gameId, name;
};

// What a player can do now: a button with a second texture for the time in which nothing more can be pressed.
class ActionButton : public ui::TextureButton {
public:
    ActionButton(const Atlas& atlas, const std::string& active, const std::string& disabled);

    void showBtn(); // and it can be pressed
};

// The place of an empty seat.
class BtnPosition : public stage::Button {
public:
    enum PositionState { SIT = 1, INVITE, LOCK };

    explicit BtnPosition(const Atlas& atlas) : atlas(atlas) { show(SIT); }
    void show(PositionState state);
    PositionState shown() const { return current; }

private:
    Atlas atlas;
    PositionState current = SIT;
};

} // namespace cards
