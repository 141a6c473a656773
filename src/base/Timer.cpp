#include "base/Timer.h"

namespace base {

namespace {
constexpr Time longPause = 1s;
}

void Timer::start() {
    if (running || (count > 0 && done >= count)) return;
    running = true;
    next = Loop::current().after(period, this, &Timer::fire);
}

void Timer::stop() {
    if (!running) return;
    running = false;
    Loop::current().cancel(next);
}

void Timer::restart() {
    stop();
    done = 0;
    start();
}

void Timer::fire() {
    Loop& loop = Loop::current();
    ++done;
    bool last = count > 0 && done >= count;
    if (last) {
        running = false;
    } else {
        Time late = loop.now() - next.at;
        next = loop.after(late < longPause ? std::max(period, Time(1)) - late : period, this, &Timer::fire);
    }
    // The call may destroy this timer, or start it again.
    auto life = tie();
    call();
    if (last && !life.expired() && !running) onEnd();
}

} // namespace base
