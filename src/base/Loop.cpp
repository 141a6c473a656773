#include "base/Loop.h"
#include <algorithm>
#include <asio/executor_work_guard.hpp>
#include <asio/io_context.hpp>
#include <asio/post.hpp>
#include <asio/thread_pool.hpp>
#include <ctime>

namespace base {

namespace {
Loop* theLoop = nullptr;
constexpr Time never = Time::max();

// Frames lie on a fixed grid of 60 a second.
Time frameAfter(Time time) { return Time((time.count() * 60 / 1000000 + 1) * 1000000 / 60 + 1); }

// Goes on while the machine sleeps, as others do who wait for the player. A steady clock doesn't everywhere.
Time sinceBoot() {
#ifdef CLOCK_BOOTTIME
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return std::chrono::seconds(time.tv_sec) + Time(time.tv_nsec / 1000);
#else
    return std::chrono::duration_cast<Time>(std::chrono::steady_clock::now().time_since_epoch());
#endif
}
} // namespace

Loop::Loop() : context(std::make_unique<asio::io_context>(1)) {
    assert(!theLoop);
    theLoop = this;
}

Loop::~Loop() {
    if (workers) workers->join();
    appointments.clear();
    context.reset();
    theLoop = nullptr;
}

Loop& Loop::current() {
    assert(theLoop);
    return *theLoop;
}

Time Loop::wallTime() const { return sinceBoot() - start; }

// What wakes the loop runs before run() can set the clock.
Time Loop::now() const {
    if (hasSlept) wake();
    return clock;
}

void Loop::wake() const {
    constexpr Time longPause = 3s; // what is shorter is a slow moment
    hasSlept = false;
    clock = std::max(clock, wallTime());
    if (clock > awakeAt + longPause) stoodStillUntil = clock;
}

bool Loop::hasJustStoodStill() const {
    constexpr Time catchesUp = 2s; // until everything has been read, and cards that were dealt have landed
    return stoodStillUntil && now() - *stoodStillUntil < catchesUp;
}

int secondsUntil(Time end) {
    return static_cast<int>(std::chrono::round<std::chrono::seconds>(end - Loop::current().now()).count());
}

Loop::Appointment Loop::after(Time delay, Call<> call) {
    Appointment appointment{now() + delay, ++turns};
    appointments.emplace(appointment, std::move(call));
    return appointment;
}

void Loop::cancel(Appointment& appointment) {
    appointments.erase(appointment);
    appointment = {};
}

void Loop::post(std::function<void()> call) { asio::post(*context, std::move(call)); }

void Loop::work(std::function<void()> job, Call<> done) {
    if (!workers) workers = std::make_unique<asio::thread_pool>(4);
    asio::post(*workers, [this, job = std::move(job), done = std::move(done), held = pending()]() mutable {
        job();
        post([done = std::move(done), held = std::move(held)] { done(); });
    });
}

Time Loop::nextDue() const {
    Time due = appointments.empty() ? never : appointments.begin()->first.at;
    return frameWanted && frame ? std::min(due, frameAfter(lastFrame)) : due;
}

void Loop::runDue() {
    // Calls made on the way with no delay wait for the next turn, so that frames and sockets get theirs.
    auto latest = turns;
    for (auto next = appointments.begin(); next != appointments.end() && next->first.at <= clock;) {
        if (next->first.turn > latest && next->first.at == clock) {
            ++next;
            continue;
        }
        keep(next);
        frameWanted = true;
        next = appointments.begin();
    }
}

void Loop::keep(std::map<Appointment, Call<>>::iterator appointment) {
    Call<> call = std::move(appointment->second);
    appointments.erase(appointment);
    call();
}

void Loop::runFrame() {
    if (!frameWanted || !frame || clock < frameAfter(lastFrame)) return;
    frameWanted = false;
    lastFrame = clock;
    frame();
}

void Loop::receive(std::chrono::microseconds wait) {
    context->restart();
    auto guard = asio::make_work_guard(*context);
    auto delivered = wait.count() > 0 ? context->run_one_for(wait) : context->poll_one();
    while (delivered > 0 && !stopping) { // a connection that has ended never falls silent
        frameWanted = true;
        delivered = context->poll_one();
    }
}

void Loop::run(bool fast) {
    constexpr Time longest = 1s; // so that a standstill is noticed even where nothing is due
    start = sinceBoot() - clock;
    stopping = false;
    while (!stopping) {
        Time due = nextDue();
        if (!fast) {
            awakeAt = std::clamp(due, clock, clock + longest);
            hasSlept = true;
            receive(std::max(awakeAt - wallTime(), Time(0)));
            if (hasSlept) wake();
            clock = std::max(clock, wallTime());
        } else if (isPending()) {
            receive(10ms);
        } else {
            receive(due == never ? longest : Time(0));
            if (!isPending() && due != never) clock = std::max(clock, nextDue());
        }
        runDue();
        runFrame();
    }
    stopping = false;
}

void Loop::advance(Time time) {
    Time end = clock + time;
    receive(0us);
    for (Time due = nextDue(); due <= end; due = nextDue()) {
        clock = std::max(clock, due);
        runDue();
        runFrame();
        receive(0us);
    }
    clock = end;
}

void Loop::standStill(Time time, const std::function<bool(const Appointment&)>& goesOn) {
    Time end = clock + time;
    while (true) {
        receive(0us);
        auto next = std::ranges::find_if(appointments, [&](auto& each) { return goesOn(each.first); });
        if (next == appointments.end() || next->first.at > end) break;
        clock = std::max(clock, next->first.at);
        keep(next);
    }
    stoodStillUntil = clock = end;
}

bool Loop::until(const std::function<bool()>& condition, std::chrono::milliseconds limit) {
    auto end = std::chrono::steady_clock::now() + limit;
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end) return false;
        receive(10ms);
        runDue();
    }
    return true;
}

} // namespace base
