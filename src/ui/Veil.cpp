#include "ui/Veil.h"
#include "stage/Stage.h"

namespace ui {

Veil::Veil(float dimness) {
    drawing().rect({0, 0, stage::screenWidth, stage::screenHeight}, {0x000000, dimness});
    spread();
}

} // namespace ui
