#include "ui/TextureButton.h"
#include "ui/AssetsLoader.h"

namespace ui {

TextureButton::TextureButton(std::string texture, std::string gameId, std::string atlas)
    : texture(std::move(texture)), gameId(std::move(gameId)), atlas(std::move(atlas)) {
    reLoadGUI();
}

void TextureButton::reLoadGUI() {
    constexpr float growth = 0.05f;
    auto image = AssetsLoader::getBitmapDataTextureOfAtlas(texture, gameId, atlas);
    auto usual = stage::make<stage::Sprite>(), large = stage::make<stage::Sprite>();
    usual->drawing().image(image);
    large->drawing().image(image);
    large->scaleX = large->scaleY = 1 + growth;
    large->place(-usual->width() * growth / 2, -usual->height() * growth / 2);
    setLook(up, usual);
    setLook(pressed, large);
}

} // namespace ui
