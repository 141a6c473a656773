#pragma once
#include "Svg.h"
#include "stage/Image.h"

namespace art {

// A piece of a drawing that becomes one picture. Its pixels are kept in a cache folder under the fingerprint
// of everything that went into them, so that only what has changed is drawn again.
struct Picture {
    // `body` is SVG in the units of `svg`. Without an area, the picture is as large as what is drawn.
    Picture(const Svg& svg, pugi::xml_node from, const std::string& body, double scale,
            stage::Rect area = {});

    void draw(const Path& cache);

    Path file;
    int line;
    std::string text;
    double scale; // pixels a unit
    stage::Rect area;
    std::string name; // the fingerprint
    // Its edges go on behind it instead of fading, because it meets others there or has very few pixels.
    bool isSolid = false;

    int left = 0, top = 0; // of the pixels, in pixels from the drawing's origin
    stage::Pixels pixels;

private:
    void render();
    void trim();
};

// Draws them all, on all processors. Throws the first fault, in the order of the pictures.
void drawAll(const std::vector<Picture*>& pictures, const Path& cache);

// NAME.pixels in the package, ready to show, and NAME.png among what a club's servers have. `list` is the
// description that goes with it.
void writeReady(const Path& package, const Path& served, const Path& name, const stage::Pixels& pixels,
                const std::string& list, bool apart);

std::string compress(const void* bytes, std::size_t count, int level);
std::string decompress(const std::string& bytes);

} // namespace art
