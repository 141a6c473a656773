#pragma once
#include "base/Call.h"
#include "stage/Image.h"
#include <map>

namespace ui {

using base::Ref;
using stage::Image;

// One picture with many named textures in it, as the asset server and the package have them: NAME.png with
// NAME.xml. A bitmap font has "font" in its name and NAME.fnt beside it.
class TextureAtlas : public base::Object {
public:
    // Reads and decodes on another thread; null when anything is missing or broken. The textures of a game
    // show together and share one page. Of `many` that are rarely seen, each takes room on the graphics card
    // when it is first wanted.
    static void load(const std::string& pathWithoutEnding, base::Call<Ref<TextureAtlas>> done,
                     bool many = false);

    // Null for a name that it lacks.
    Ref<Image> getTexture(const std::string& name);
    Image* texture() const { return whole; }
    bool isBitMapFont() const { return !description.empty(); }
    const std::string& fontDescription() const { return description; }

private:
    bool parse(const std::string& xml, const stage::Pixels& pixels);
    void takeApart(const stage::Pixels& pixels);
    Ref<Image> image(stage::Pixels pixels, std::function<stage::Pixels()> source) const;

    Ref<Image> whole;                                 // null with many
    std::map<std::string, stage::PackedPixels> apart; // of many
    std::string description;                          // of a bitmap font
    std::map<std::string, stage::Rect> regions;       // in pixels
    std::map<std::string, Ref<Image>> textures;       // cut out so far
    float scale = 1; // pixels in a unit: our own art is drawn finer than a server's
};

} // namespace ui
