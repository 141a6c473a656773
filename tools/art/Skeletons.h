#pragma once
#include "Picture.h"
#include <nlohmann/json.hpp>

namespace art {

// Packs the skeletal animations of art/animation/GROUP/NAME.json as the program reads them: a page of pieces,
// a text that names them, and the skeleton. A piece NAME is the shared drawing animation-NAME, and its origin
// comes to lie on its bone.
class Skeletons {
public:
    Skeletons(const Path& art, const Shared& shared);

    std::vector<Picture*> pictures() const;
    // Once the pictures are drawn.
    void write(const Path& package) const;

private:
    struct Skeleton {
        std::string group, name;
        nlohmann::json json;
        std::map<std::string, std::set<std::string>> slots; // which pieces each one shows
    };
    void read(const Path& file, const std::string& group, const Shared& shared);
    void write(const Skeleton& skeleton, const Path& folder) const;

    std::vector<Skeleton> skeletons;
    std::map<std::string, std::unique_ptr<Picture>> pieces;
};

} // namespace art
