#pragma once
#include "base/Timer.h"
#include "stage/Clip.h"
#include "ui/ZVSprite.h"

namespace ui {

using namespace std::chrono_literals;

// A screen that can cover a part of itself while it waits: dimmed, with a spinner, and deaf to presses. A
// cover that nobody ends gives up after a time, and raises LOADING_TIME_OUT.
class CompoWithLoading : public ZVSprite {
public:
    static constexpr std::string_view LOADING_TIME_OUT = "LOADING_TIME_OUT"; // bubbles

    // `index`: the place among the children, -1 for the top. With no time-out it waits for ever.
    void startLoad(const stage::Rect& area, int index = -1, base::Time timeOut = 15s, float dimness = 0.2f);
    void endLoad();
    void waitAtMost(base::Time time); // from now on, if it waits
    void giveUp();                    // what is waited for can't be had
    bool isLoading = false;
    int waits = 0;       // changes when it waits for something else, or for nothing any more
    base::Call<> onLeft; // that change, once: what it has waited for can be forgotten
    base::Call<> onGivenUp; // before that change: nothing has come

private:
    void leave();
    void uncover();

    Ref<stage::Sprite> cover;
    Ref<stage::Clip> spinner;
    base::Timer timer{15s, this, &CompoWithLoading::giveUp, 1};
};

} // namespace ui
