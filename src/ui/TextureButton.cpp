#include "ui/TextureButton.h"
#include "ui/AssetsLoader.h"

namespace ui {

TextureButton::TextureButton(const std::string& texture, const std::string& gameId,
                             const std::string& atlas) {
    face->drawing().image(AssetsLoader::getBitmapDataTextureOfAtlas(texture, gameId, atlas));
    setLook(up, face);
}

void TextureButton::showState() {
    Button::showState();
    float growth = state() == pressed ? 0.05f : 0;
    face->scaleX = face->scaleY = 1 + growth;
    stage::Rect size = face->ownBounds();
    face->place(-size.width * growth / 2, -size.height * growth / 2);
}

} // namespace ui
