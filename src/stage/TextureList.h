#pragma once
#include "stage/Image.h"
#include <map>

namespace stage {

// What the description of an atlas says: where in its picture each texture lies, in units. A bitmap font's
// has none, and only tells its scale.
struct TextureList {
    // `width` and `height` are the picture's. Nothing when it is no XML.
    static std::optional<TextureList> read(const std::string& xml, int width, int height);

    // The picture as a PixelFile: as one page or, `apart`, with a page for each texture.
    std::string pack(const Pixels& picture, bool apart, int level) const;

    float scale = 1; // pixels in a unit: our own art is drawn finer than a server's
    std::map<std::string, Rect> regions;
};

} // namespace stage
