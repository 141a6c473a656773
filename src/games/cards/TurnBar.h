#pragma once
#include "base/Loop.h"
#include "games/cards/ActionButton.h"
#include "stage/Clip.h"
#include "ui/ZVSprite.h"

namespace cards {

// What the player can do now: the sign of his turn, and the buttons of the moves that he could make. A game
// says which those are, after everything that happens. While a move waits for its answer they are off.
class TurnBar : public ui::ZVSprite {
public:
    explicit TurnBar(const Atlas& atlas) : atlas(atlas) { sign->place(523, 651); }

    // Textures of the game's atlas: the name with "Active", or what it has instead, and with "Disable".
    Ref<ActionButton> add(const std::string& name, const std::string& texture, Point place,
                          base::Call<> onClick, const std::string& active = "Active");
    void show(bool isMyTurn, std::initializer_list<ActionButton*> possible, bool isWaiting);
    // Shows on the sign what is left of so many seconds; asked with those that have passed.
    base::Call<float> countDown(int seconds);
    void hideSeconds();

    // Whether a tap on this button counts. Many moves follow each other in one place: a double tap isn't
    // meant for the button that comes up where another one has just been pressed.
    bool isMeant(const stage::Node& button);

private:
    const Atlas atlas;
    const Ref<stage::Clip> sign = addNew<stage::Clip>("yourTurn", "YourTurn");
    std::vector<Ref<ActionButton>> buttons;
    const stage::Node* pressed = nullptr;
    base::Time pressedAt{0};
};

} // namespace cards
