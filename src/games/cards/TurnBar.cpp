#include "games/cards/TurnBar.h"
#include "base/Text.h"
#include "stage/Input.h"
#include "stage/Text.h"

namespace cards {

Ref<ActionButton> TurnBar::add(const std::string& childName, const std::string& texture, Point place,
                               base::Call<> onClick, const std::string& active) {
    auto button = addNew<ActionButton>(childName, atlas, texture + active, texture + "Disable");
    button->place(place.x, place.y);
    button->visible = false;
    button->on(stage::Pointer::click, this, [this, made = button.get(), onClick = std::move(onClick)] {
        if (isMeant(*made)) onClick();
    });
    buttons.push_back(button);
    return button;
}

bool TurnBar::isMeant(const stage::Node& button) {
    auto now = base::Loop::current().now();
    bool isSecondTap = pressed && pressed != &button && pressed->x == button.x && pressed->y == button.y &&
                       now - pressedAt < std::chrono::milliseconds(500);
    if (isSecondTap) return false;
    pressed = &button;
    pressedAt = now;
    return true;
}

void TurnBar::show(bool isMyTurn, std::initializer_list<ActionButton*> possible, bool isWaiting) {
    sign->visible = isMyTurn;
    for (auto& button : buttons) {
        button->visible = std::ranges::count(possible, button.get()) > 0;
        if (button->isEnabled() != isWaiting) continue;
        button->setEnabled(!isWaiting);
        if (!isWaiting) pressedAt = base::Loop::current().now(); // the next button comes up only now
    }
}

void TurnBar::hideSeconds() { sign->find("disc")->visible = false; }

base::Call<float> TurnBar::countDown(int seconds) {
    return {this, [this, seconds](float passed) {
                int left = base::whole(std::ceil(static_cast<float>(seconds) - passed));
                sign->find("disc")->visible = true;
                sign->find<stage::Text>("seconds")->setText(std::to_string(left));
            }};
}

} // namespace cards
