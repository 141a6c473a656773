#pragma once
#include "base/Timer.h"
#include "stage/Text.h"
#include "ui/ZVSprite.h"

namespace xocdia {

using stage::Ref;

// What the dealer says, above the plate: one line at a time, dots that grow behind it while the table waits
// for him, and a balloon when he has sold a door or takes all bets.
class HieuUngChu : public ui::ZVSprite {
public:
    HieuUngChu();

    // A caption by its key.
    void say(const std::string& line);
    void sayAndWait(const std::string& line); // with dots
    // Once in a match. `stays`: until the dots start over, else a shorter time.
    void toolTipChatBanCua(const std::string& text, bool stays);
    void hideWithEndFrame();
    void reset(); // for a new match

private:
    void makeRoom(bool hasDots);
    void endFrame();
    void onDot();

    Ref<stage::Text> line, dots, words;
    Ref<stage::Sprite> balloon;
    bool call = false; // the balloon has shown
    base::Timer waiting{std::chrono::milliseconds(750), this, &HieuUngChu::onDot};
    base::Timer closing{std::chrono::milliseconds(1667), this, &HieuUngChu::endFrame, 1};
};

} // namespace xocdia
