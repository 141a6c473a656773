#pragma once
#include "stage/Picture.h"
#include <optional>

namespace stage {

// A picture that takes any size without stretching its corners: only what lies inside `core` grows, or is
// repeated. It may have a light from above, which runs from its top to its bottom whatever the height.
class Slices : public Picture {
public:
    struct Light {
        Color top, bottom;
    };

    Slices(Ref<Image> image, bool repeats = false, std::optional<Light> light = {})
        : Picture(std::move(image)), repeats(repeats), light(light) {}

    // `core` is in units of the image.
    void grow(const Rect& newCore, Point newSize);

    void paint(Painter& painter) const override;

protected:
    Rect box() const override;

private:
    struct Piece {
        float from, length; // in the image
        float to, shown;
    };
    std::vector<Piece> cut(float length, float low, float high, float shown) const;
    Color colorAt(float share) const;

    bool repeats;
    std::optional<Light> light;
    Rect core;
    Point size;
};

} // namespace stage
