#include "ui/PopupItemSprite.h"

namespace ui {

void PopupItemSprite::setVisible(bool shown) {
    visible = shown;
    if (!shown) CallBackOpenNextPopup();
}

void PopupItemSprite::left() {
    if (!std::exchange(hasLeft, true)) CallBackOpenNextPopup();
}

} // namespace ui
