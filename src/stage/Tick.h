#pragma once
#include "base/Call.h"

namespace stage {

// Calls 60 times a second while it runs, after the tweens and before the drawing. One that only watches is
// called in the frames that come anyway, and lets a still screen rest.
//
//     Tick glide{this, &Scroller::step};
class Tick : public base::Tied {
public:
    Tick() = default;
    explicit Tick(base::Call<> call) : call(std::move(call)) {}
    template <class T, class M> Tick(T* owner, M method) : call(owner, method) {}
    ~Tick() { stop(); }
    Tick(const Tick&) = delete;
    Tick& operator=(const Tick&) = delete;

    void start();
    void watch();
    void stop();
    bool isRunning() const { return running; }

    base::Call<> call;

private:
    friend class Stage;
    bool running = false, watching = false;
};

} // namespace stage
