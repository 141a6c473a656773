#pragma once
#include "games/cards/ActionButton.h"
#include "ui/AssetsLoader.h"

namespace maubinh {

inline const cards::Atlas atlasBinh{"34", "atlasBinh"};

// Adds one of the table's own textures to what the target draws.
inline void draw(const std::string& texture, stage::Sprite& target, float x = 0, float y = 0) {
    ui::AssetsLoader::drawTextureOfAtlas(texture, target, atlasBinh.gameId, atlasBinh.name, x, y);
}

} // namespace maubinh
