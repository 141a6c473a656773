#include "games/cards/ActionButton.h"
#include "ui/AssetsLoader.h"

namespace cards {

namespace {

Ref<stage::Sprite> picture(const Atlas& atlas, const std::string& texture, Point place = {}) {
    auto made = stage::make<stage::Sprite>();
    ui::AssetsLoader::drawTextureOfAtlas(texture, *made, atlas.gameId, atlas.name, place.x, place.y);
    return made;
}

} // namespace

ActionButton::ActionButton(const Atlas& atlas, const std::string& active, const std::string& disabled)
    : TextureButton(active, atlas.gameId, atlas.name) {
    setLook(off, picture(atlas, disabled));
}

void ActionButton::showBtn() {
    if (!isEnabled()) setEnabled(true);
    visible = true;
}

void BtnPosition::show(PositionState state) {
    constexpr const char* textures[] = {"BtnSitdown", "BtnInvite", "BtnLock"};
    current = state;
    setLook(up, picture(atlas, textures[state - 1], state == LOCK ? Point{0, 0} : Point{-13, 10}));
}

} // namespace cards
