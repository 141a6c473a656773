#pragma once
#include "ui/PopupRed.h"
#include "ui/TextureButton.h"

namespace table {

using stage::Ref;

// Asks a player in a running match whether to leave now or after it.
class StandUpPopUpMC : public ui::PopupRed {
public:
    StandUpPopUpMC();
    // Hears true for now. Closed otherwise, nothing happens.
    void Show(base::Call<bool> onAgree);
    bool isDungDayLien() const; // now

private:
    void select(bool now);

    Ref<stage::Clip> art = container->addNew<stage::Clip>("art", "BackGroundMC");
    Ref<ui::TextureButton> dongY_btn;
    base::Call<bool> onAgree;
};

} // namespace table
