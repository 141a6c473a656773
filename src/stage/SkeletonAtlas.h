#pragma once
#include "stage/Geometry.h"
#include <array>
#include <map>
#include <string>

namespace stage {

// The text that tells where the pieces of a skeletal animation lie in its picture.
class SkeletonAtlas {
public:
    struct Region {
        Rect page;           // as it lies in the picture, as shares of that
        bool turned = false; // it lies there turned by 90 degrees counter-clockwise
        Point original;      // the size before its empty edges were cut off
        Rect kept;           // what is left of that, in it, from its top left

        // Where a point of the whole piece, in shares of it from its top left, is in the picture.
        Point texture(Point share) const;
    };

    SkeletonAtlas(const std::string& text, Point picture);
    // Null for a name that it lacks.
    const Region* region(const std::string& name) const;

private:
    std::map<std::string, Region> regions;
};

} // namespace stage
