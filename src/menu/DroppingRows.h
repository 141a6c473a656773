#pragma once
#include "base/Timer.h"
#include "ui/ZVSprite.h"

namespace menu {

using stage::Ref;
using namespace std::chrono_literals;

// Shows one of its rows at a time: every five seconds the next one drops into the window, and pushes the last
// one out below.
class DroppingRows : public ui::ZVSprite {
public:
    DroppingRows(float width, float height);
    // From the first one on.
    void setRows(std::vector<Ref<stage::Sprite>> rows);
    // Whether they move. Time goes on meanwhile: a row that would have dropped does so at once.
    void enable();
    void disable();

private:
    void rotate();

    std::vector<Ref<stage::Sprite>> rows;
    std::size_t current = 0;
    bool isActive = false;
    base::Time lastDrop{0};
    base::Timer timer{5s, this, &DroppingRows::rotate};
};

} // namespace menu
