#pragma once
#include "base/Timer.h"
#include "games/doors/ClockTX.h"

namespace doors {

// Counts the seconds of whatever the table waits for, by the time that has really passed: the program may
// have been put aside meanwhile. It stays for a second at 0 and goes, or stays until it is hidden.
class CountDownTimer : public ClockTX {
public:
    explicit CountDownTimer(bool staysAtZero = false);
    void show(int seconds);
    void hide();
    base::Call<> onHide, onWarning; // each of the last five seconds

private:
    void onSecond();

    const bool staysAtZero;
    base::Time end{0};
    base::Timer timer{std::chrono::seconds(1), this, &CountDownTimer::onSecond};
};

} // namespace doors
