#include "games/doors/CountDownTimer.h"

namespace doors {

CountDownTimer::CountDownTimer(bool staysAtZero) : staysAtZero(staysAtZero) {
    warningTime = 5;
    visible = false;
}

void CountDownTimer::show(int seconds) {
    totalTime = std::max(seconds, 0);
    end = base::Loop::current().now() + std::chrono::seconds(totalTime);
    tick(totalTime);
    visible = true;
    timer.restart();
}

void CountDownTimer::hide() {
    timer.stop();
    visible = false;
    onHide();
}

void CountDownTimer::onSecond() {
    int left = base::secondsUntil(end);
    if (left < 0 && !staysAtZero) return hide();
    tick(std::max(left, 0));
    if (left > 0 && left <= warningTime) onWarning();
    if (left <= 0 && staysAtZero) timer.stop();
}

} // namespace doors
