#pragma once
#include "stage/Clip.h"
#include "ui/ZVSprite.h"

namespace ui {

// The panel behind notices and popups, in any size. Its inside begins at 0, 0; the border lies around it.
class Frame : public ZVSprite {
public:
    void resize(float width, float height);

private:
    Ref<stage::Clip> panel = addNew<stage::Clip>("panel", "PopupFrame");
};

} // namespace ui
