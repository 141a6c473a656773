#pragma once
#include "stage/Clip.h"
#include "ui/ClipButton.h"
#include "ui/ZVSprite.h"

namespace account {

using stage::Ref;

// Where a player starts who isn't signed in. For now it offers to play offline.
class LoginScreen : public ui::ZVSprite {
public:
    LoginScreen();

    base::Call<> onPlayOffline, onHidden;
    void show();
    void hide();                        // then onHidden
    bool handleBack() { return false; } // nothing of it can be closed

private:
    Ref<stage::Clip> picture; // while it shows
    Ref<stage::Sprite> containerQuickPlay = addNew<stage::Sprite>("containerQuickPlay");
};

} // namespace account
