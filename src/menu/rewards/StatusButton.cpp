#include "menu/rewards/StatusButton.h"
#include "ui/AssetsLoader.h"

namespace menu {

StatusButton::StatusButton(const std::string& active, std::string disabled)
    : TextureButton(active), disabled(std::move(disabled)) {
    reLoadGUI();
}

void StatusButton::reLoadGUI() {
    TextureButton::reLoadGUI();
    auto face = stage::make<stage::Sprite>();
    ui::AssetsLoader::drawTextureOfAtlas(disabled, *face, "0", ui::AssetsLoader::general);
    setLook(off, face);
}

} // namespace menu
