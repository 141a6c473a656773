#include "table/bars/Star_mc.h"
#include "stage/Input.h"
#include "stage/Text.h"
#include "ui/Format.h"

namespace table {

Star_mc::Star_mc() {
    visible = false;
    hand = true;
    childrenTouchable = false;
    on(stage::Pointer::click, this, [this] { sendActiveStar(face->currentFrame() == 1); });
}

void Star_mc::setCoinForToolTip(double stars) {
    face->find<stage::Text>("txt")->setText(ui::Format::MobileCoinFormat(stars));
}

} // namespace table
