#include "menu/rewards/StatusButton.h"
#include "ui/AssetsLoader.h"

namespace menu {

StatusButton::StatusButton(const std::string& active, const std::string& disabled) : TextureButton(active) {
    auto face = stage::make<stage::Sprite>();
    ui::AssetsLoader::drawTextureOfAtlas(disabled, *face, "0", ui::AssetsLoader::general);
    setLook(off, face);
}

} // namespace menu
