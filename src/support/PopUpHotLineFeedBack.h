#pragma once
#include "support/HotLineScreen.h"
#include "ui/Overlay.h"
#include "ui/Veil.h"

namespace support {

// The column of help that comes out beside the support button, with the list of numbers at its side: whom to
// call, how the games are played and, for whoever is signed in, his password and a letter to the club.
class PopUpHotLineFeedBack : public ui::ZVSprite, public ui::Overlay {
public:
    explicit PopUpHotLineFeedBack(account::AccountHost& host);

    base::Call<> onGuide, onChangePass, onFeedback;
    // Below the button of the menu, or above that of the login screen.
    void show(bool isSignedIn);
    void hide() override;
    void putAway() override;
    bool isOpen() const override { return open; }
    void showHotline(); // or hides it

    Ref<HotLineScreen> hotLineScreen;

private:
    void build();
    void leave();
    void addRow(const char* name, Ref<stage::Sprite> face, base::Call<> act);
    void markHotline();

    bool open = false, isSignedIn = false;
    Ref<ui::Veil> veil = addNew<ui::Veil>("veil", 0.5f);
    Ref<stage::Clip> button;                                     // stays in the light
    Ref<stage::Sprite> window = addNew<stage::Sprite>("window"); // out of whose edge it comes
    Ref<stage::Sprite> column = window->addNew<stage::Sprite>("column");
    Ref<stage::Sprite> hotlineOpen; // the first row, while the numbers show
    float high = 0;
    float hiddenY() const;
};

} // namespace support
