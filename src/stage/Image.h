#pragma once
#include "base/Ref.h"
#include "stage/Geometry.h"
#include <cstdint>
#include <string>
#include <vector>

namespace stage {

// Plain pixels in memory: red, green, blue, alpha, one byte each, colours multiplied with alpha.
struct Pixels {
    int width = 0, height = 0;
    std::vector<std::uint8_t> data;

    Pixels() = default;
    Pixels(int width, int height) : width(width), height(height), data(std::size_t(width) * height * 4) {}
    std::uint8_t* at(int x, int y) { return &data[(std::size_t(y) * width + x) * 4]; }
    const std::uint8_t* at(int x, int y) const { return &data[(std::size_t(y) * width + x) * 4]; }
    bool isEmpty() const { return data.empty(); }

    // Reads PNG, JPEG, GIF or WebP. Empty when that can't be read, or is larger than 16 MiB or 4096 x 4096.
    static Pixels decode(const void* bytes, std::size_t count);
    static Pixels load(const std::string& path);
    bool savePng(const std::string& path) const;
    // Half as wide and high: each pixel is the mean of four.
    Pixels halved() const;
    // What lies there, without what would lie outside.
    Pixels cut(int x, int y, int width, int height) const;
};

// One texture of the graphics card, with room for many images. What stands on one page is drawn in one go.
class Page;

// A picture to draw, once or many times: a part of a page. It never changes, and costs one upload.
class Image : public base::Object {
public:
    // `area` is in pixels of the page; `scale` tells how many of them make a unit.
    Image(base::Ref<Page> page, const Rect& area, float scale = 1);
    ~Image() override;

    // Small pictures are put together on shared pages; big ones get a page of their own. Null for no pixels.
    static base::Ref<Image> of(Pixels pixels, float scale = 1);
    // Null, and a line in the log, when the file can't be shown.
    static base::Ref<Image> load(const std::string& path, float scale = 1);
    // A part of this image, in units from its top left. It shares the page.
    base::Ref<Image> cut(const Rect& part) const;
    // Plain white, for fills.
    static Image& white();

    float width() const { return area.width / scale; }
    float height() const { return area.height / scale; }

    const base::Ref<Page> page;
    const Rect area;
    const float scale;
    // Tells it from all other images that stand or stood on its page.
    const std::uint32_t number;

private:
    Image(const Image& whole, const Rect& area);
    base::Ref<const Image> whole; // a cut keeps the place of the whole taken
    bool onShelf = false;
};

} // namespace stage
