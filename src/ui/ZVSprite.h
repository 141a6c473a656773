#pragma once
#include "stage/Sprite.h"

namespace ui {

using stage::Ref;

// A sprite that can be put out of use while somebody still holds it.
class ZVSprite : public stage::Sprite {
public:
    // Ends at once all that it and everything inside listens to, waits for and moves.
    virtual void dispose();
    // Takes out the children and does the same for them.
    void removeAllChild();
};

} // namespace ui
