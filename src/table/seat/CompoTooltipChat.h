#pragma once
#include "base/Timer.h"
#include "stage/Clip.h"
#include "stage/Text.h"
#include "ui/ZVSprite.h"

namespace table {

using stage::Ref;

// The balloon with what somebody says: up to four lines, which go one by one, the oldest first. It stands
// above or below its origin and grows to the right or to the left.
class CompoTooltipChat : public ui::ZVSprite {
public:
    static constexpr int TOP_RIGHT = 1, TOP_LEFT = 2, BOTTOM_LEFT = 3, BOTTOM_RIGHT = 4;

    CompoTooltipChat();
    // A fifth line is lost. `time` is how long the first of the lines stays, and then each.
    void AppendText(const std::string& text, base::Time time = std::chrono::milliseconds(1500));
    void setOrient(int value);

private:
    void draw();
    void dropOldest();

    std::vector<std::string> lines; // the oldest first
    int orient = TOP_LEFT;
    Ref<stage::Sprite> theTip = addNew<stage::Sprite>("theTip");
    Ref<stage::Text> theText;
    base::Timer timer{std::chrono::milliseconds(1500), this, &CompoTooltipChat::dropOldest};
};

} // namespace table
