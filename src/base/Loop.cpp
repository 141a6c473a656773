#include "base/Loop.h"
#include <asio/executor_work_guard.hpp>
#include <asio/io_context.hpp>
#include <asio/post.hpp>
#include <asio/thread_pool.hpp>

namespace base {

namespace {
Loop* theLoop = nullptr;
constexpr Time never = Time::max();

// Frames lie on a fixed grid of 60 a second.
Time frameAfter(Time time) { return Time((time.count() * 60 / 1000000 + 1) * 1000000 / 60 + 1); }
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

Time Loop::wallTime() const {
    return std::chrono::duration_cast<Time>(std::chrono::steady_clock::now() - start);
}

// What wakes the loop runs before run() can set the clock.
Time Loop::now() const {
    if (std::exchange(hasSlept, false)) clock = std::max(clock, wallTime());
    return clock;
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
        auto call = std::move(next->second);
        appointments.erase(next);
        call();
        frameWanted = true;
        next = appointments.begin();
    }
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
    constexpr Time longest = 1h;
    start = std::chrono::steady_clock::now() - clock;
    stopping = false;
    while (!stopping) {
        Time due = nextDue();
        if (!fast) {
            Time left = due == never ? longest : due - wallTime();
            hasSlept = true;
            receive(std::clamp(left, Time(0), longest));
            hasSlept = false;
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
