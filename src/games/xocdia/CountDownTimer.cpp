#include "games/xocdia/CountDownTimer.h"

namespace xocdia {

CountDownTimer::CountDownTimer() {
    warningTime = 5;
    visible = false;
}

void CountDownTimer::show(int seconds) {
    countDown = totalTime = seconds;
    tick(std::max(seconds, 0));
    visible = true;
    timer.restart();
}

void CountDownTimer::hide() {
    timer.stop();
    visible = false;
    onHide();
}

void CountDownTimer::onSecond() {
    if (--countDown < 0) return hide();
    tick(countDown);
    if (countDown > 0 && countDown <= warningTime) onWarning();
}

} // namespace xocdia
