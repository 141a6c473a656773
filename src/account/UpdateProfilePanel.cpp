#include "account/UpdateProfilePanel.h"
#include "stage/Clip.h"
#include "stage/Motion.h"
#include "stage/Stage.h"
#include "ui/AssetsLoader.h"
#include "ui/ClipButton.h"
#include "ui/Root.h"

namespace account {

using namespace std::chrono_literals;
using stage::Ease;

UpdateProfilePanel::UpdateProfilePanel(float width, float height) : size{width, height} {
    panel->addNew<stage::Clip>("frame", "PopupFrame")->fit(width, height);
    title = panel->addNew<stage::Sprite>("title");
    lbWarning = panel->addNew<stage::Text>("lbWarning", "",
                                           stage::TextStyle{.size = 18, .align = stage::Align::center});
    lbWarning->setField(width - 120);
    lbWarning->place(60, 94);
    auto close = panel->addNew<ui::ClipButton>("btnClose", stage::make<stage::Clip>("btnCloseRed"));
    close->place(width - 42, -18);
    close->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        hide();
    });
    reLoadGUI();
}

void UpdateProfilePanel::putAway() {
    stage::stopMotions(panel);
    visible = false;
}

void UpdateProfilePanel::reLoadGUI() {
    title->drawing().clear();
    ui::AssetsLoader::drawTextureOfAtlas("TitleUpdateProfile", *title, "0", ui::AssetsLoader::general);
    title->place((size.x - title->width()) / 2, 36);
}

void UpdateProfilePanel::slideIn(const std::string& warning, base::Call<> onDone) {
    visible = true;
    parent()->bringToFront(this);
    lbWarning->setText("");
    panel->place((stage::screenWidth - size.x) / 2, -size.y);
    panel->alpha = 0;
    stage::animate(panel, 500ms, {.y = (stage::screenHeight - size.y) / 2, .alpha = 1},
                   {.ease = Ease::backOut(1.7f), .onEnd = {this, [this, warning, onDone] {
                                                               lbWarning->setMarkup(warning);
                                                               onDone();
                                                           }}});
}

void UpdateProfilePanel::hide() {
    stage::stopMotions(panel);
    stage::animate(panel, 1s, {.y = -size.y, .alpha = 0},
                   {.ease = Ease::backIn(1.7f), .onEnd = {this, &UpdateProfilePanel::putAway}});
}

} // namespace account
