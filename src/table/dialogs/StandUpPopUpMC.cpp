#include "table/dialogs/StandUpPopUpMC.h"
#include "session/Global.h"
#include "stage/Input.h"
#include "stage/Text.h"
#include "ui/Root.h"

namespace table {

StandUpPopUpMC::StandUpPopUpMC() : PopupRed(565, 377) {
    visible = false;
    dongY_btn = container->addNew<ui::TextureButton>("dongY_btn", "BtnAgree", "0", "atlasGameLoader");
    dongY_btn->place(std::floor((565 - dongY_btn->width()) / 2), 303);
    for (auto row : {"standUp_mc", "standAfter_mc"}) {
        auto choice = art->find<stage::Sprite>(row);
        choice->childrenTouchable = false;
        choice->hand = true;
        choice->on(stage::Pointer::click, this, [this, now = row == std::string_view("standUp_mc")] {
            ui::Root::current().playSoundClick();
            select(now);
        });
    }
    dongY_btn->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        Hide();
        onAgree(isDungDayLien());
    });
    auto& global = session::Global::getInstance();
    art->find<stage::Text>("standUp_mc/lbMsg")->setText(global.configured("lbQuitImmediately"));
    art->find<stage::Text>("standAfter_mc/lbMsg")->setText(global.configured("lbQuitAfterEndGame"));
}

void StandUpPopUpMC::Show(base::Call<bool> agree) {
    onAgree = std::move(agree);
    select(false);
    appear();
}

void StandUpPopUpMC::select(bool now) {
    art->find<stage::Clip>("standUp_mc")->gotoAndStop(now ? 2 : 1);
    art->find<stage::Clip>("standAfter_mc")->gotoAndStop(now ? 1 : 2);
}

bool StandUpPopUpMC::isDungDayLien() const {
    return art->find<stage::Clip>("standUp_mc")->currentFrame() == 2;
}

} // namespace table
