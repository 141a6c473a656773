#pragma once
#include "base/Json.h"
#include "ui/ZVSprite.h"

namespace ui {

// A player's picture: with round corners. Who has none of his own, or whose isn't there yet, has a
// packaged portrait.
class Portrait : public ZVSprite {
public:
    explicit Portrait(float side, float radius = 10) : Portrait(stage::Point{side, side}, radius) {}
    explicit Portrait(stage::Point size, float radius = 10);
    void show(base::Id user, const std::string& address);

private:
    const stage::Point size;
    Ref<stage::Sprite> holder = addNew<stage::Sprite>("avatar");
    std::pair<base::Id, std::string> shown{-1, ""};
};

} // namespace ui
