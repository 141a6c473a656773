/*
 * Finds textures and fonts by name in the atlases loaded for a game; drawing goes through the
 * texture lookup, while card pictures come from the stage clips instead.
 */
#include "ui/AssetsLoader.h"
#include "base/Log.h"
#include "stage/Clip.h"
#include "ui/DynamicAssetsManager.h"

namespace ui {

Ref<Image> AssetsLoader::getBitmapDataTextureOfAtlas(const std::string& texture, const std::string& gameId,
                                                     const std::string& atlas) {
    for (auto& [name, loaded] : DynamicAssetsManager::atlases(gameId)) {
        // A substring test: "atlasGeneral" also matches a key like "atlasGeneral2". The first
        // match ends the search, whatever its getTexture returns.
        if (name.find(atlas) != std::string::npos) return loaded->getTexture(texture);
    }
    base::logOnce("no atlas " + atlas + " for " + texture);
    return nullptr;
}

Ref<stage::BitmapFont> AssetsLoader::getBitmapFont(const std::string& gameId, const std::string& atlas) {
    auto& atlases = DynamicAssetsManager::atlases(gameId);
    // Needs the full key, unlike the texture lookup, and a miss isn't logged.
    auto found = atlases.find(atlas);
    if (found == atlases.end()) return nullptr;
    return stage::BitmapFont::read(found->second->fontDescription(), found->second->texture());
}

void AssetsLoader::drawTextureOfAtlas(const std::string& texture, stage::Sprite& target,
                                      const std::string& gameId, const std::string& atlas, float x, float y) {
    // When no atlas matches, image() receives null.
    target.drawing().image(getBitmapDataTextureOfAtlas(texture, gameId, atlas), stage::Point{x, y});
}

Ref<Image> Assets::getCardResource(int index) {
    // Any index outside 0 to 51 gives the back, so -1 and 60 both become "Card_52".
    return stage::Clip::picture("Card_" + std::to_string(index >= 0 && index < 52 ? index : 52));
}

} // namespace ui
