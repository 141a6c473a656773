#pragma once
#include "Captions.h"
#include "Picture.h"
#include <optional>

namespace art {

// Turns art/atlas/GAME/ATLAS into a picture and a list of its textures for each language, as the asset server
// has them. A texture is a drawing of that name, or a line in textures.list:
//
//     NAME  SURFACE  WIDTHxHEIGHT  CAPTION  ICON
//
// SURFACE is a symbol of shared/textures.svg, which grows to the size and says how its caption looks; a width
// of * follows the caption. CAPTION is a key, or - for none; ICON is a shared symbol before it.
class Atlases {
public:
    Atlases(const Path& art, const Shared& shared, const Captions& captions);

    std::vector<Picture*> pictures() const;
    // Once the pictures are drawn.
    void write(const Path& package, const Path& served, const Path& cache) const;

private:
    struct Texture {
        std::string name;
        std::map<std::string, Picture*> pictures; // by language
    };
    struct Atlas {
        std::string game, name; // no game: pictures of their own
        std::vector<Texture> textures;
    };
    struct Words; // of a line in the list

    void readAtlas(const Path& folder, Atlas& atlas);
    void readList(const Path& file, Atlas& atlas);
    std::string drawingOf(const Words& words, const std::string& language) const;
    void addTexture(Atlas& atlas, const std::string& name, const Path& file, int line,
                    const std::function<std::string(const std::string& language)>& drawing);
    void write(const Atlas& atlas, const std::string& language, const Path& package, const Path& served,
               const Path& cache) const;
    void writePage(const Atlas& atlas, const std::string& language, const Path& package, const Path& served,
                   const Path& name) const;

    const Shared& shared;
    const Captions& captions;
    std::vector<Atlas> atlases;
    std::map<std::string, std::unique_ptr<Picture>> drawn;
};

} // namespace art
