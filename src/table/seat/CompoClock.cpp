#include "table/seat/CompoClock.h"
#include "stage/Stage.h"

namespace table {

CompoClock::CompoClock(float width, float height) : width(width), height(height) {
    touchable = childrenTouchable = false;
    for (int late = 0; late < 2; ++late) {
        stage::Color color = late ? stage::Color{0xDE5242} : stage::Color{0xEFC36A};
        for (auto& side : sides[late]) {
            side = addNew<stage::Sprite>("side");
            side->drawing().round({0, 0, width, height}, 14, {0, 0.0f}, {5, color});
        }
    }
    visible = false;
}

void CompoClock::Start(bool raises) {
    Stop();
    dispatch = raises;
    isLate = false;
    hasSeconds = true;
    startedAt = base::Loop::current().now();
    timer.restart();
    visible = !isHidden;
    showShare(1);
    callBackFunction(0);
}

void CompoClock::Stop() {
    timer.stop();
    visible = false;
    if (lastSeconds) stage::Stage::current().speaker.stop(*lastSeconds);
    lastSeconds.reset();
}

void CompoClock::hideSeconds() {
    hasSeconds = false;
    showShare(1);
}

void CompoClock::setHidden(bool hidden) {
    isHidden = hidden;
    visible = !hidden && timer.isRunning();
}

// The time that has really passed counts, so that a slow moment doesn't lengthen a turn.
void CompoClock::step() {
    float passed = std::chrono::duration<float>(base::Loop::current().now() - startedAt).count();
    float whole = static_cast<float>(TimeCount);
    if (hasSeconds) {
        showShare(std::max(0.0f, 1 - passed / whole));
        callBackFunction(std::min(passed, whole));
    }
    if (!timer.isRunning()) return;
    bool isHeard = isMine && dispatch && hasSeconds;
    auto& speaker = stage::Stage::current().speaker;
    if (dispatch && whole - passed <= 5 && !std::exchange(isLate, true)) {
        if (isHeard) lastSeconds = speaker.play("last");
        raise(session::TimeOverEvent(session::TimeOverEvent::LAST_SECONDS, {playerNo}));
        if (!timer.isRunning()) return;
    }
    if (passed < whole) return;
    Stop();
    if (isHeard) speaker.play("timeup");
    if (dispatch) raise(session::TimeOverEvent(session::TimeOverEvent::TIME_OUT, {playerNo}));
}

void CompoClock::showShare(float left) {
    constexpr float edge = 8; // half the line, and some room
    bool isLate = left * static_cast<float>(TimeCount) <= 5;
    float way = left * 2 * (width + height);
    // Clockwise from the top left corner; what has run off is missing at the beginning.
    float lengths[]{width, height, width, height}, gone = 2 * (width + height) - way;
    for (int i = 0; i < 4; ++i) {
        float missing = std::clamp(gone, 0.0f, lengths[i]), rest = lengths[i] - missing;
        gone -= missing;
        stage::Rect window = i == 0   ? stage::Rect{missing, -edge, rest, 2 * edge}
                             : i == 1 ? stage::Rect{width - edge, missing, 2 * edge, rest}
                             : i == 2 ? stage::Rect{0, height - edge, rest, 2 * edge}
                                      : stage::Rect{-edge, 0, 2 * edge, rest};
        for (int late = 0; late < 2; ++late) {
            sides[late][i]->visible = rest > 0 && isLate == (late == 1);
            sides[late][i]->setClip(window);
        }
    }
}

} // namespace table
