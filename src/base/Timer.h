#pragma once
#include "base/Loop.h"

namespace base {

// Calls once every period while it runs: for ever, or `count` times. It is made standing still. Periods
// missed in a slow moment are caught up; after a longer pause it goes on from there.
//
//     Timer tick{100ms, this, &CompoClock::showRemaining};
class Timer : public Tied {
public:
    Timer() = default;
    Timer(Time period, Call<> call, int count = 0) : period(period), count(count), call(std::move(call)) {}
    template <class T, class M> Timer(Time period, T* owner, M method, int count = 0)
        : Timer(period, Call<>(owner, method), count) {}
    ~Timer() { stop(); }
    Timer(const Timer&) = delete;
    Timer& operator=(const Timer&) = delete;

    // Goes on from where it stopped; with all its rounds done, it stays still until restart().
    void start();
    void stop();
    // Begins anew: the whole period, no rounds done.
    void restart();
    void restart(Time newPeriod) {
        period = newPeriod;
        restart();
    }
    bool isRunning() const { return running; }
    int rounds() const { return done; }

    Time period{0};
    int count = 0; // 0: no end
    Call<> call;
    Call<> onEnd; // after the last round

private:
    void fire();

    int done = 0;
    bool running = false;
    Loop::Appointment next;
};

} // namespace base
