#include "ui/Portrait.h"
#include "ui/ImageLoader.h"

namespace ui {

Portrait::Portrait(stage::Point size, float radius) : size(size) {
    touchable = childrenTouchable = false;
    holder->setRoundClip({0, 0, size.x, size.y}, radius);
}

void Portrait::show(base::Id user, const std::string& address) {
    if (std::exchange(shown, {user, address}) == std::pair{user, address}) return;
    showPortrait(*holder, size, user, address);
}

} // namespace ui
