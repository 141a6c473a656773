#include "menu/ProfilePanel.h"
#include "stage/Clip.h"
#include "ui/AssetsLoader.h"

namespace menu {

ProfilePanel::ProfilePanel() {
    childrenTouchable = false;
    avatar->place(30, 13);
    addNew<stage::Clip>("rim", "ProfileRim")->place(27, 10);
    txtName =
        addNew<ui::MarqueeTextField>("txtName", stage::TextStyle{.size = 16, .weight = 800}, 124.0f, 26.0f);
    txtName->place(12, 124 - txtName->textField->baseline());
    ui::AssetsLoader::drawTextureOfAtlas("BgBottomProFile", *background, "0", "atlasGeneral");
}

} // namespace menu
