#pragma once
#include "kit/SharedLoop.h"
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <source_location>

using namespace std::chrono_literals;

// A test with a loop of its own, whose clock only the test moves.
class LoopTest : public testing::Test {
protected:
    LoopTest(); // without a sound card
    using Place = std::source_location;
    SharedLoop loop;

    void advance(base::Time time) { loop.advance(time); }
    // Waits for sockets, answers, files and threads; the test ends when that takes longer than a minute.
    void until(const std::function<bool()>& condition, Place place = Place::current());
    // What a test waits for there hasn't come: it fails, and ends.
    [[noreturn]] static void endInVain(Place place);
};
