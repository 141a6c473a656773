#include "table/dialogs/CompoReceiveInviteJoinBoard.h"
#include "session/Global.h"
#include "stage/Input.h"
#include "stage/Motion.h"
#include "stage/Text.h"
#include "ui/Root.h"

namespace table {

using Invitation = CompoReceiveInviteJoinBoard;

Invitation::CompoReceiveInviteJoinBoard() : PopupRed(600, 450) {
    visible = false;
    btnAgree = container->addNew<ui::TextureButton>("btnAgree", "BtnAgree", "0", "atlasGameLoader");
    btnAgree->place(55, 365);
    btnCancel = container->addNew<ui::TextureButton>("btnCancel", "BtnCancel", "0", "atlasGameLoader");
    btnCancel->place(325, 365);
    btnAgree->on(stage::Pointer::click, this, [this] { answer(agree); });
    btnCancel->on(stage::Pointer::click, this, [this] { answer(refuse); });
    timer.count = 1;
    timer.call = {this, [this] {
                      stage::animate(this, std::chrono::milliseconds(240), {.alpha = 0},
                                     {.onEnd = {this, [this] { visible = false; }}});
                  }};
    reLoadGUI();
}

void Invitation::reLoadGUI() {
    auto& global = session::Global::getInstance();
    art->find<stage::Text>("lbTitle")->setText(global.configured("lbTitleInvite"));
    art->find<stage::Text>("loiMoiTxt")->setText(global.configured("mgsInviteInfo"));
    btnAgree->reLoadGUI();
    btnCancel->reLoadGUI();
}

void Invitation::Show(const std::string& nick, const std::string& message, base::Time timeOut,
                      base::Call<> onAgree, base::Call<> onRefuse) {
    art->find<stage::Text>("NicKNameTxt")->setText(nick);
    art->find<stage::Text>("txt_Notify")->setMarkup(message);
    agree = std::move(onAgree);
    refuse = std::move(onRefuse);
    stage::stopMotions(this);
    alpha = 1;
    appear();
    timer.restart(timeOut);
}

void Invitation::answer(const base::Call<>& call) {
    ui::Root::current().playSoundClick();
    timer.stop();
    visible = false;
    call();
}

} // namespace table
