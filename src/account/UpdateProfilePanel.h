#pragma once
#include "stage/Clip.h"
#include "stage/Text.h"
#include "ui/Overlay.h"
#include "ui/Veil.h"
#include "ui/ZVSprite.h"

namespace account {

using stage::Ref;

// A dialog in which a player completes his account. It comes down over the dimmed screen and goes up again,
// has a title, a line from the configuration that says what it is for, and a close button.
class UpdateProfilePanel : public ui::ZVSprite, public ui::Overlay {
public:
    explicit UpdateProfilePanel(float width);
    bool isOpen() const override { return open; }
    void hide() override;
    void putAway() override;

protected:
    // Sets that line; tells where the room below it begins.
    float warn(const std::string& markup);
    // `onDone` runs when it rests.
    void slideIn(float height, base::Call<> onDone = {});

    Ref<ui::Veil> mask = addNew<ui::Veil>("mask", 0.5f);
    Ref<stage::Sprite> panel = addNew<stage::Sprite>("panel");

private:
    const float width;
    float height = 0;
    bool open = false;
    Ref<stage::Clip> frame = panel->addNew<stage::Clip>("frame", "PopupFrame");
    Ref<stage::Sprite> title;
    Ref<stage::Text> lbWarning;
};

} // namespace account
