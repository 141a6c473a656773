#pragma once
#include "stage/Clip.h"
#include "ui/ZVSprite.h"

namespace table {

using stage::Ref;

// Whether the player collects stars for gifts, and how many he has. A tap asks the server for the other
// state; the star changes with the answer. At present it is hidden in every game.
class Star_mc : public ui::ZVSprite {
public:
    Star_mc();
    void reset() { setActive(false); }
    void setActive(bool on) { face->gotoAndStop(on ? 2 : 1); }
    void setCoinForToolTip(double stars);

    base::Call<bool> sendActiveStar; // with the wanted state

private:
    Ref<stage::Clip> face = addNew<stage::Clip>("face", "Star_mc");
};

} // namespace table
