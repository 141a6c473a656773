#pragma once
#include "base/Json.h"
#include "base/Timer.h"
#include "stage/Clip.h"
#include "stage/Text.h"
#include "ui/IOSScrollArea.h"

namespace menu {

using base::Json;
using stage::Ref;

// When something was written. The club tells it in 14 digits: day, month, year, hour, minute and second.
struct WrittenAt {
    // Anything else gives an empty text.
    static std::string date(const std::string& digits);
    // How long before `now` that was, in the words for hours and minutes and those for minutes alone; from
    // half a day on, the date and the time of day.
    static std::string age(const std::string& digits, std::time_t now, const std::string& hoursAndMinutes,
                           const std::string& minutes);
};

// A message that has been opened. Held for three seconds it is copied; of a prize card, its numbers.
class ItemMessageDetaiNew : public ui::ZVSprite {
public:
    ItemMessageDetaiNew();
    void show(const Json& detail, const std::string& title, const std::string& age,
              const std::string& avatar);
    base::Call<> onCopied;

private:
    void press();
    void letGo();
    void copy();

    std::string text, Serial, Pin;
    stage::Point pressedAt;
    Ref<stage::Clip> sheet = addNew<stage::Clip>("sheet", "ItemMessageDetaiNew");
    Ref<stage::Sprite> page = addNew<stage::Sprite>("page"); // scrolls when it is long
    Ref<stage::Text> lbContent;
    Ref<ui::IOSScrollArea> scroll;
    Ref<stage::Sprite> shade = addNew<stage::Sprite>("shade");
    base::Timer holding{std::chrono::seconds(3), this, &ItemMessageDetaiNew::copy, 1};
};

} // namespace menu
