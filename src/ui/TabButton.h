#pragma once
#include "stage/Skeleton.h"
#include "ui/ZVSprite.h"

namespace ui {

// A tab in the header of a page: a caption of the shared atlas on a plate that moves. The chosen one takes no
// taps.
class TabButton : public ZVSprite {
public:
    static constexpr float WIDTH = 220, HEIGHT = 60;
    enum Frame { IDLE = 1, SELECTED };

    explicit TabButton(std::string texture);
    void gotoAndStop(int frame);
    void pauseAnimation() { plate->setTimeScale(0); }
    void resumeAnimation() { plate->setTimeScale(1); }
    int currentFrame = IDLE;

private:
    std::string texture;
    Ref<stage::Skeleton> plate;
    Ref<stage::Sprite> caption;
};

} // namespace ui
