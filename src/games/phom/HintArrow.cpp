#include "games/phom/HintArrow.h"
#include "stage/Motion.h"

namespace phom {

using namespace std::chrono_literals;

HintArrow::HintArrow() { touchable = childrenTouchable = visible = false; }

void HintArrow::show(bool isShown) {
    if (std::exchange(visible, isShown) == isShown) return;
    stage::stopMotions(arrow);
    arrow->y = 0;
    if (isShown) {
        stage::sequence({stage::tween(arrow, 400ms, {.y = 10}), stage::tween(arrow, 400ms, {.y = 0})},
                        {.repeat = -1})
            ->play();
    }
}

} // namespace phom
