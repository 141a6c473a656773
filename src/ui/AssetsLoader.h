#pragma once
#include "stage/BitmapFont.h"
#include "stage/Sprite.h"
#include "ui/TextureAtlas.h"

namespace ui {

// Draws the textures of the atlases that are loaded. Game "0" has the shared art. A texture, an atlas or a
// game that isn't there draws nothing.
struct AssetsLoader {
    static constexpr const char* general = "atlasGeneral"; // most buttons and frames

    // Adds the texture to what the target draws itself. Call `target.drawing().clear()` to draw anew.
    static void drawTextureOfAtlas(const std::string& texture, stage::Sprite& target,
                                   const std::string& gameId, const std::string& atlas, float x = 0,
                                   float y = 0);
    // From the first atlas of that game whose name holds the given one.
    static Ref<Image> getBitmapDataTextureOfAtlas(const std::string& texture, const std::string& gameId,
                                                  const std::string& atlas);
    // A new one from the atlas of exactly that name, such as "fontBinh" of game 34; null when it isn't there.
    static Ref<stage::BitmapFont> getBitmapFont(const std::string& gameId, const std::string& atlas);
};

// The deck: aces first, each rank as spades, clubs, diamonds and hearts, and the back at 52.
struct Assets {
    static Ref<Image> getCardResource(int index);
};

} // namespace ui
