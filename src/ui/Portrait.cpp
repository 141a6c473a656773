#include "ui/Portrait.h"
#include "ui/ImageLoader.h"

namespace ui {

Portrait::Portrait(float side, float radius) : side(side) {
    touchable = childrenTouchable = false;
    auto corners = stage::make<stage::Sprite>();
    corners->drawing().round({0, 0, side, side}, radius, {0xFFFFFF});
    holder->setMask(corners);
}

void Portrait::show(base::Id user, const std::string& address) {
    if (std::exchange(shown, {user, address}) == std::pair{user, address}) return;
    showPortrait(*holder, {side, side}, user, address);
}

} // namespace ui
