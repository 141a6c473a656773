#pragma once
#include "stage/Geometry.h"
#include <cstdint>
#include <span>

namespace stage {

class Image;

enum class Blend : std::uint8_t { normal, additive, multiply, screen };

struct Vertex {
    Point place;   // in the object's units
    Point texture; // in the image: 0, 0 is its top left, 1, 1 its bottom right
    Color color;
};

// Takes down what an object shows, in the object's own units. That is kept until the object calls repaint()
// or the tree changes, so moving, turning or fading an object paints nothing anew. What is dear to make, such
// as a picture of a text, the object keeps itself.
class Painter {
public:
    virtual ~Painter() = default;

    virtual void image(const Image& image, const Rect& place, Color tint = {}) = 0;
    virtual void fill(const Rect& place, Color color) = 0;
    // Three corners a triangle.
    virtual void triangles(const Image& image, std::span<const Vertex> vertices,
                           std::span<const std::uint16_t> corners, Blend blend = Blend::normal) = 0;

    // An image under a light from above, which changes from one colour to the other on the way down.
    void lit(const Image& image, const Rect& place, Color top, Color bottom) {
        const Vertex vertices[] = {{{place.x, place.y}, {0, 0}, top},
                                   {{place.right(), place.y}, {1, 0}, top},
                                   {{place.right(), place.bottom()}, {1, 1}, bottom},
                                   {{place.x, place.bottom()}, {0, 1}, bottom}};
        constexpr std::uint16_t corners[] = {0, 1, 2, 0, 2, 3};
        triangles(image, vertices, corners);
    }

    // Real pixels in a unit: what is rasterised while painting is sharp at this scale.
    virtual float pixelsPerUnit() const = 0;
};

} // namespace stage
