/*
 * Reads from an atlas's XML where each texture lies, and packs the picture whole or cut by those
 * regions. read() turns the picture's pixels into units to bound the regions, and pack() turns
 * units back into pixels to cut them.
 */
#include "stage/TextureList.h"
#include "stage/PixelFile.h"
#include <pugixml.hpp>

namespace stage {

std::optional<TextureList> TextureList::read(const std::string& xml, int width, int height) {
    pugi::xml_document document;
    if (!document.load_string(xml.c_str())) return std::nullopt;
    TextureList list;
    pugi::xml_node root = document.document_element();
    // Must stay above zero, as the size is divided by it: 1024 pixels at scale 2 are 512 units.
    list.scale = std::clamp(root.attribute("scale").as_float(1), 0.1f, 8.0f);
    Rect all{0, 0, static_cast<float>(width) / list.scale, static_cast<float>(height) / list.scale};
    for (pugi::xml_node each : root.children("SubTexture")) {
        Rect region{each.attribute("x").as_float(), each.attribute("y").as_float(),
                    std::trunc(each.attribute("width").as_float()),
                    std::trunc(each.attribute("height").as_float())};
        region = region.within(all);
        // Of two textures with one name the later stays.
        if (!region.isEmpty()) list.regions[each.attribute("name").as_string()] = region;
    }
    return list;
}

std::string TextureList::pack(const Pixels& picture, bool apart, int level) const {
    std::vector<Pixels> pieces;
    auto pixel = [this](float units) { return static_cast<int>(units * scale); };
    // The map sorts by name, so the pages follow that order, not the XML's.
    for (auto& [name, region] : regions) {
        if (!apart) break;
        pieces.push_back(picture.cut(pixel(region.x), pixel(region.y), std::max(1, pixel(region.width)),
                                     std::max(1, pixel(region.height))));
    }
    // Only art of two pixels a unit has a half that still looks right.
    return PixelFile::pack(apart ? std::span<const Pixels>(pieces) : std::span(&picture, 1),
                           {picture.width, picture.height}, scale == 2, level);
}

} // namespace stage
