#pragma once
#include "base/Call.h"
#include "stage/PixelFile.h"
#include "stage/TextureList.h"

namespace ui {

using base::Ref;
using stage::Image;

// One picture with many named textures in it, which NAME.xml lists. A bitmap font has "font" in its name and
// NAME.fnt instead. What is shown comes from NAME.pixels: the package has it, and of the asset server's
// NAME.png the first load makes it.
class TextureAtlas : public base::Object {
public:
    // Reads what there is on another thread; null when anything is missing or broken. The textures of a game
    // show together and share one page. Of `many` that are rarely seen, each takes room on the graphics card
    // when it is first wanted. Textures that it lacks come from the one `behind` it, if that is there.
    static void load(const std::string& pathWithoutEnding, base::Call<Ref<TextureAtlas>> done,
                     bool many = false, const std::string& behind = "");
    // The same at once, for one that ships and has many: only their list is read.
    static Ref<TextureAtlas> packaged(const std::string& pathWithoutEnding);
    // By its name, with or without the path to it.
    static bool isFont(const std::string& path);
    static const char* descriptionOf(const std::string& path) { return isFont(path) ? ".fnt" : ".xml"; }
    // Begins to read the shared page, so that it is there when it is to be drawn.
    void prepare();

    // Null for a name that is in neither.
    Ref<Image> getTexture(const std::string& name);
    Image* texture() const { return whole; }
    bool isBitMapFont() const { return !description.empty(); }
    const std::string& fontDescription() const { return description; }

private:
    bool read(const std::string& path, bool many);
    bool open(const std::string& path, const std::string& text, bool apart);
    bool make(const std::string& path, const std::string& text, bool apart);

    std::string description; // of a bitmap font
    stage::TextureList list;
    std::shared_ptr<const stage::PixelFile> pixels;
    Ref<Image> whole;                           // null with many
    std::map<std::string, Ref<Image>> textures; // cut out so far
    Ref<TextureAtlas> behind;
};

} // namespace ui
