#pragma once
#include "Picture.h"

namespace art {

// Turns art/letters/NAME.json into a bitmap font in AngelCode's XML form, package/letters/NAME.pixels and .fnt.
// A font in a folder named after a game belongs to that game's atlases. The file has `size`, `weight`,
// `color`, perhaps `contour`, and the `letters`.
class BitmapFonts {
public:
    BitmapFonts(const Path& art, const Shared& shared);

    std::vector<Picture*> pictures() const;
    void write(const Path& package, const Path& served) const;

private:
    struct Font {
        std::string game, name, description;
        std::unique_ptr<Picture> picture;
    };
    Font read(const Path& file, const Shared& shared) const;

    std::vector<Font> fonts;
};

} // namespace art
