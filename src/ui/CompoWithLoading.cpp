#include "ui/CompoWithLoading.h"
#include "stage/Input.h"

namespace ui {

void CompoWithLoading::startLoad(const stage::Rect& area, int index, base::Time timeOut, float dimness) {
    if (!cover) {
        cover = addNew<stage::Sprite>("loading");
        cover->spread();
        cover->on(stage::Pointer::press, this, [](stage::Event& event) { event.stopAll(); });
        if (index >= 0) ++index; // the caller counted the children without the cover
    }
    if (!spinner) spinner = cover->addNew<stage::Clip>("spinner", "Loading4_mc");
    spinner->gotoAndPlay(1);
    spinner->place(std::floor((area.width - spinner->width()) / 2),
                   std::floor((area.height - spinner->height()) / 2));
    cover->visible = true;
    cover->place(area.x, area.y);
    add(cover, index < 0 ? count() : index);
    cover->drawing().clear();
    cover->drawing().rect({0, 0, area.width, area.height}, {0x000000, dimness});
    // So that the sign shows on pictures, too.
    cover->drawing().circle({area.width / 2, area.height / 2}, 48, {0x06101D, 0.8f});
    if (timeOut > 0s) timer.restart(timeOut);
    isLoading = true;
    leave();
}

void CompoWithLoading::endLoad() {
    leave();
    uncover();
}

void CompoWithLoading::leave() {
    ++waits;
    onGivenUp = {};
    std::exchange(onLeft, {})();
}

void CompoWithLoading::uncover() {
    timer.stop();
    isLoading = false;
    if (!spinner) return;
    cover->visible = false;
    spinner->removeFromParent();
    spinner = nullptr;
}

void CompoWithLoading::waitAtMost(base::Time time) {
    if (isLoading) timer.restart(time);
}

void CompoWithLoading::giveUp() {
    if (!isLoading) return;
    uncover();
    onGivenUp();
    raise(LOADING_TIME_OUT, true); // who hears it may cover it anew
}

} // namespace ui
