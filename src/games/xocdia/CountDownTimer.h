#pragma once
#include "base/Timer.h"
#include "games/doors/ClockTX.h"

namespace xocdia {

// Counts the seconds of whatever the table waits for. It stays for a second at 0 and goes.
class CountDownTimer : public doors::ClockTX {
public:
    CountDownTimer();
    void show(int seconds);
    void hide();
    base::Call<> onHide, onWarning; // each of the last five seconds

private:
    void onSecond();

    int countDown = 0;
    base::Timer timer{std::chrono::seconds(1), this, &CountDownTimer::onSecond};
};

} // namespace xocdia
