#pragma once
#include "stage/Text.h"
#include "ui/ZVSprite.h"

namespace xito {

// The nine kinds of hands side by side, from the weakest; the one that the player holds stands out.
class HandValues : public ui::ZVSprite {
public:
    HandValues();
    void showStatusBai(int type);        // of XiToRule; 0 hides it
    static std::string nameOf(int type); // 1 to 9

private:
    void lay();
    int shown = 0;
};

} // namespace xito
