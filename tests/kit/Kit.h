#pragma once
#include "base/Loop.h"
#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace std::chrono_literals;

// A test with a loop of its own, whose clock only the test moves.
class LoopTest : public testing::Test {
protected:
    LoopTest(); // without a sound card
    base::Loop loop;

    void advance(base::Time time) { loop.advance(time); }
    // Waits for sockets, answers, files and threads; the test fails when it takes longer than 10 s.
    void until(const std::function<bool()>& condition);
};
