#pragma once
#include "base/Timer.h"
#include "session/Events.h"
#include "stage/Speaker.h"
#include "ui/ZVSprite.h"

namespace table {

using stage::Ref;

// The clock on a seat: a ring around the panel that closes while a turn runs, and turns red for its last five
// seconds.
class CompoClock : public ui::ZVSprite {
public:
    CompoClock(float width, float height);

    // Starts over with TimeCount seconds. With `dispatch`, raises TimeOverEvent::LAST_SECONDS when five are
    // left, and TIME_OUT when they are over.
    void Start(bool dispatch = true);
    void Stop();
    // Nobody knows how much is left: until the next start the ring is whole, and tells only whose turn it is.
    void hideSeconds();
    // Out of sight it runs on, and its time-out comes all the same.
    void setHidden(bool hidden);

    int TimeCount = 15;
    bool isMine = false;                // then the last five seconds of a turn are heard, and its end
    int playerNo = 0;                   // whose turn it is, for the event
    base::Call<float> callBackFunction; // the seconds that have passed, from the start on

private:
    void step();
    void showShare(float left);

    // The ring is seen through four windows, one a side; only their sizes change.
    Ref<stage::Sprite> sides[2][4]; // usual and late
    float width, height;
    bool dispatch = true, isHidden = false;
    bool isLate = false; // the last seconds have begun
    bool hasSeconds = true;
    std::optional<stage::Speaker::Playing> lastSeconds; // their sound
    base::Time startedAt{0};
    base::Timer timer{std::chrono::milliseconds(50), this, &CompoClock::step};
};

} // namespace table
