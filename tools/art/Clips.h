#pragma once
#include "Captions.h"
#include "Pages.h"
#include <nlohmann/json.hpp>

namespace art {

// Turns art/clips into package/clips.json and package/pages. README.md beside this file has both formats.
class Clips {
public:
    Clips(const Path& art, const Shared& shared, const Captions& captions);

    std::vector<Picture*> pictures() const;
    // Once the pictures are drawn.
    void write(const Path& package);

private:
    using Json = nlohmann::json;
    struct Frames {
        int first = 0, last = 0; // 0: in all
    };
    // Where in a clip something stands, and the groups that it inherits from.
    struct Place {
        cairo_matrix_t matrix;
        std::string groups;
        int depth = 0;
        Frames frames;
    };
    // A clip that another one is made of.
    struct Other {
        Path file;
        int line;
        std::string name;
    };

    bool isMadeOf(const Json& clip, const std::string& name, int depth = 0) const;
    void readFolder(const Path& folder, const std::string& sheet);
    Json clip(pugi::xml_node group, Place place);
    void addGroup(pugi::xml_node group, Place place, Json& parts);
    void addPicture(pugi::xml_node from, const std::string& body, const Place& place, Json& parts);
    // A large rectangle without anything to it needs no picture.
    bool isPlain(pugi::xml_node shape, const cairo_matrix_t& matrix) const;
    Json plainPart(pugi::xml_node shape, const Place& place) const;
    // Whether it is more than a part of one picture.
    bool splits(pugi::xml_node node) const;
    // The colours at the top and the bottom of a rectangle with such a gradient.
    Json lightOf(pugi::xml_node shape) const;
    std::vector<double> numbersOf(pugi::xml_node node, const char* attribute, std::size_t count) const;
    Json textField(pugi::xml_node text, const Place& place);
    // The frame before the next one that is drawn.
    int lastOf(pugi::xml_node frame) const;
    void noteSound(pugi::xml_node frame);
    // Puts places on pages where clip() left the names of pictures.
    static void settle(Json& clip, const Pages& pages);

    const Path art;
    const Shared& shared;
    const Captions& captions;
    std::map<std::string, std::map<std::string, std::unique_ptr<Picture>>> sheets; // by folder and name
    std::vector<Other> others;
    Json clips = Json::object();

    // While a file is read.
    const Svg* svg = nullptr;
    std::map<std::string, std::unique_ptr<Picture>>* sheet = nullptr;
    std::string sheetName;
    int frameCount = 1;
    Json sounds;
};

} // namespace art
