#pragma once
#include "Picture.h"
#include <nlohmann/json.hpp>

namespace art {

// Puts the pictures of drawn clips together on pages, in package/pages.
class Pages {
public:
    explicit Pages(const Path& package) : package(package) {}

    // The pictures of one folder share pages; those that look the same share their place.
    void add(const std::string& folder, const std::vector<Picture*>& pictures);
    // What the description of a clip says about a picture.
    const nlohmann::json& placeOf(const std::string& folder, const std::string& picture) const {
        return places.at(folder + "/" + picture);
    }
    // Takes away the pages of earlier times, and gives the list of those that stand.
    nlohmann::json finish() const;

private:
    const Path package;
    nlohmann::json list = nlohmann::json::array();
    std::map<std::string, nlohmann::json> places;
};

} // namespace art
