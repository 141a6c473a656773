#pragma once
#include "stage/Motion.h"

namespace stage {

// What tweens do while nothing else happens to them: they lead numbers along. Kept apart from the tweens
// themselves, thousands of these fit into the processor's cache.
struct Glides {
    struct Glide {
        Time start;
        float pace; // shares of the way a microsecond
        int fields; // how many of `fields` it leads
        Ease ease;
    };
    struct Field {
        float* place;
        float from, way;
    };
    std::vector<Glide> all;
    std::vector<Field> fields;
    Time end = Time::max(); // of the first that ends

    void clear();
    void move(Time time) const;
};

// All motions that play on a stage. Each frame moves them on, in the order in which they began.
class Motions {
public:
    void add(Motion* motion);
    void step();
    void finishUnder(const Sprite* parent);

private:
    void stepAll(Time time);
    void settle();

    std::vector<Ref<Motion>> list;
    // While no motion starts, ends or is steered, the glides stand for most of the list and `others` for the
    // rest.
    Glides glides;
    std::vector<Motion*> others;
    int seen = 0, settled = -1; // Motion::changes then
};

} // namespace stage
