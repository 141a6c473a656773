#include "account/UpdateProfilePanel.h"
#include "stage/Motion.h"
#include "stage/Stage.h"
#include "ui/AssetsLoader.h"
#include "ui/ClipButton.h"
#include "ui/Root.h"

namespace account {

using namespace std::chrono_literals;
using stage::Ease;

UpdateProfilePanel::UpdateProfilePanel(float width) : width(width) {
    visible = false;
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
    ui::AssetsLoader::drawTextureOfAtlas("TitleUpdateProfile", *title, "0", ui::AssetsLoader::general);
    title->place((width - title->width()) / 2, 36);
}

void UpdateProfilePanel::putAway() {
    stage::stopMotions(panel);
    open = false;
    if (std::exchange(visible, false)) raise(CLOSED, true);
}

float UpdateProfilePanel::warn(const std::string& markup) {
    lbWarning->setMarkup(markup);
    return lbWarning->y + (markup.empty() ? 8 : lbWarning->textHeight() + 20);
}

void UpdateProfilePanel::slideIn(float high, base::Call<> onDone) {
    stage::stopMotions(panel); // it may be on its way out
    height = high;
    frame->fit(width, height);
    open = visible = true;
    parent()->bringToFront(this);
    raise(OPENED, true);
    panel->place((stage::screenWidth - width) / 2, -height);
    panel->alpha = 0;
    stage::animate(panel, 500ms, {.y = (stage::screenHeight - height) / 2, .alpha = 1},
                   {.ease = Ease::backOut(1.7f), .onEnd = std::move(onDone)});
}

void UpdateProfilePanel::hide() {
    if (std::exchange(open, false)) raise(CLOSING, true);
    stage::stopMotions(panel);
    stage::animate(panel, 1s, {.y = -height, .alpha = 0},
                   {.ease = Ease::backIn(1.7f), .onEnd = {this, &UpdateProfilePanel::putAway}});
}

} // namespace account
