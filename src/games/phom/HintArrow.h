#pragma once
#include "stage/Clip.h"

namespace phom {

using stage::Ref;

// An arrow that bobs above what can be tapped now. Its place is its upper left corner at rest.
class HintArrow : public stage::Sprite {
public:
    HintArrow();
    void show(bool isShown);

private:
    const Ref<stage::Clip> arrow = addNew<stage::Clip>("arrow", "DrawArrow");
};

} // namespace phom
