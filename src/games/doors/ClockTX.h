#pragma once
#include "stage/Text.h"
#include "ui/ZVSprite.h"

namespace doors {

using stage::Ref;

// How long bets are taken: a number in a golden ring that empties clockwise.
class ClockTX : public ui::ZVSprite {
public:
    ClockTX();
    int totalTime = 0; // seconds
    void tick(int secondsLeft);

private:
    Ref<stage::Sprite> ring = addNew<stage::Sprite>("mcTimer");
    Ref<stage::Text> txtTimeText;
};

// What the player has won or lost in a match, in large figures that rise and stay.
class HieuUngThangThua : public ui::ZVSprite {
public:
    HieuUngThangThua();
    double CoinWinLose = 0;
    void start();
    void reset();

private:
    Ref<stage::Node> win, loss;
};

// The hash of a match's result, which is known before anybody bets, and later the key that goes with it.
class HashLines : public ui::ZVSprite {
public:
    HashLines();
    void show(const std::string& hash, const std::string& key = "");
    void showMatch(const std::string& text); // its number, below

private:
    Ref<stage::Text> lines, txtMatch;
};

} // namespace doors
