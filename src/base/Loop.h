#pragma once
#include "base/Call.h"
#include "base/Random.h"
#include <chrono>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <utility>

namespace asio {
class io_context;
class thread_pool;
} // namespace asio

namespace base {

using namespace std::chrono_literals;
using Time = std::chrono::microseconds;

// The one loop of the program. On one thread it delivers input, sockets and answers, then the timers that are
// due, then 60 times a second a frame. Everything reads its clock, never the wall's. There is one at a time,
// reached through current().
class Loop : public Tied {
public:
    Loop();
    virtual ~Loop();
    Loop(const Loop&) = delete;
    Loop& operator=(const Loop&) = delete;

    static Loop& current();

    // Time since the loop was made. It stands still while a call runs.
    Time now() const;

    // The program was put aside, as phones do it, or the machine slept: nothing has run for a while, and all
    // that others have sent meanwhile is read only now. How old it is, nobody knows.
    bool hasJustStoodStill() const;

    struct Appointment {
        Time at{};
        std::uint64_t turn = 0;
        auto operator<=>(const Appointment&) const = default;
    };
    // Calls once, `delay` from now, unless cancelled. Calls of the same time run in the order they were made.
    // For what repeats or may have to be stopped, a Timer is handier.
    virtual Appointment after(Time delay, Call<> call);
    template <class T, class M> Appointment after(Time delay, T* owner, M method) {
        return after(delay, Call<>(owner, method));
    }
    void cancel(Appointment& appointment);

    // Calls as soon as what runs now has ended. The only member that other threads may call.
    void post(std::function<void()> call);
    // Runs `job` on another thread, then `done` in the loop. The job must not touch a Ref or anything Tied.
    void work(std::function<void()> job, Call<> done);

    // The stage's frame: called 60 times a second, but only after something else ran or wantFrame() was
    // called.
    void onFrame(Call<> call) { frame = std::move(call); }
    void wantFrame() { frameWanted = true; }
    bool wantsFrame() const { return frameWanted; }

    // While a Pending lives, the fast clock and the tests wait for the world outside instead of moving on:
    // hold one for each request, file or thread that is under way.
    using Pending = std::shared_ptr<const void>;
    Pending pending() const { return waiting; }
    bool isPending() const { return waiting.use_count() > 1; }

    // Runs until stop(). The clock follows the wall's or, with `fast`, jumps from one due call to the next.
    void run(bool fast = false);
    void stop() { stopping = true; }

    // For tests: moves the clock by `time` and runs all that falls due on the way.
    void advance(Time time);
    // For tests: puts the program aside for that time. Nothing of it runs but the calls that `goesOn` names.
    void standStill(Time time, const std::function<bool(const Appointment&)>& goesOn);
    // For tests: delivers what comes from outside, with the clock standing still, until the condition holds.
    // False when it doesn't within `limit` on the wall's clock.
    bool until(const std::function<bool()>& condition, std::chrono::milliseconds limit = 10s);

    // For sockets and descriptors: include <asio.hpp> to use it.
    asio::io_context& io() { return *context; }

    Random random;

private:
    Time nextDue() const;
    void runDue();
    void runFrame();
    // Delivers what has come from outside, waiting up to `wait` for the first.
    void receive(std::chrono::microseconds wait);

    std::unique_ptr<asio::io_context> context;
    std::unique_ptr<asio::thread_pool> workers;
    mutable Time clock{0};
    mutable bool hasSlept = false; // since the clock was set
    Time start{0};                 // of this clock, on that of the machine
    Time wallTime() const;
    void wake() const; // sets the clock
    Time awakeAt{0};   // when it should run again at the latest
    mutable std::optional<Time> stoodStillUntil;
    std::map<Appointment, Call<>> appointments;
    void keep(std::map<Appointment, Call<>>::iterator appointment);
    std::uint64_t turns = 0;
    Call<> frame;
    bool frameWanted = false;
    Time lastFrame{-1'000'000}; // the first frame comes at once
    bool stopping = false;
    Pending waiting = std::make_shared<char>();
};

// In whole seconds, below 0 when it has passed.
int secondsUntil(Time end);

} // namespace base
