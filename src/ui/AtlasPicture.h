#pragma once
#include "ui/ZVSprite.h"

namespace ui {

// The badge of a VIP level: 1 is bronze, 6 diamond.
class VipIcon : public ZVSprite {
public:
    explicit VipIcon(int level = 1) { show(level); }
    void show(int level);
    // "gold", in any letter case; another name changes nothing.
    void drawIconWithName(const std::string& name);
    int currentFrame = 1;
};

// A popup's title, drawn in the program's language. The numbers are the menu's actions; some have no title.
class TitlePopup : public ZVSprite {
public:
    explicit TitlePopup(int action = 1) { show(action); }
    void show(int action);
    int currentFrame = 1;
};

} // namespace ui
