#pragma once
#include "base/Timer.h"
#include "table/Screens.h"
#include "ui/PopupRed.h"
#include "ui/TextureButton.h"

namespace table {

using stage::Ref;

// Shows an invitation to a board. Left unanswered, it fades away without a word.
class CompoReceiveInviteJoinBoard : public ui::PopupRed {
public:
    CompoReceiveInviteJoinBoard();
    void Show(const IGlobalComponents::Invitation& invitation, base::Call<> onAgree, base::Call<> onRefuse);

private:
    void answer(const base::Call<>& call);

    Ref<stage::Clip> art = container->addNew<stage::Clip>("art", "InviteMovie");
    Ref<ui::TextureButton> btnAgree, btnCancel;
    base::Call<> agree, refuse;
    base::Timer timer;
};

} // namespace table
