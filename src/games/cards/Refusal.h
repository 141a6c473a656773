#pragma once
#include "base/Timer.h"
#include "stage/Text.h"
#include "ui/ZVSprite.h"

namespace cards {

using stage::Ref;

// Says right above the hand why its cards can't be played, for a moment.
class Refusal : public ui::ZVSprite {
public:
    Refusal();
    void say(const std::string& reason);

private:
    Ref<stage::Text> txt;
    base::Timer moment{std::chrono::seconds(3), base::Call<>(this, [this] { visible = false; }), 1};
};

} // namespace cards
