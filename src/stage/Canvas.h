/*
 * Wraps a Cairo image surface and its context, which live and die together, for drawing shapes and
 * copying the result out with red first.
 */
#pragma once
#include "stage/Image.h"
#include <cairo.h>

namespace stage {

// A sheet to draw on with Cairo, in pixels.
class Canvas {
public:
    Canvas(int width, int height)
        : surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height)),
          context(cairo_create(surface)) {}
    ~Canvas() {
        cairo_destroy(context);
        cairo_surface_destroy(surface);
    }
    Canvas(const Canvas&) = delete;
    Canvas& operator=(const Canvas&) = delete;

    operator cairo_t*() const { return context; }

    void setColor(Color color) const {
        cairo_set_source_rgba(context, color.red(), color.green(), color.blue(), color.alpha);
    }

    Pixels pixels() const {
        // Cairo may still hold back drawing, so it must flush before the bytes are read.
        cairo_surface_flush(surface);
        Pixels result(cairo_image_surface_get_width(surface), cairo_image_surface_get_height(surface));
        for (int y = 0; y < result.height; ++y) {
            // Rows are a stride apart, which may be more than four bytes a pixel times the width.
            auto* from = cairo_image_surface_get_data(surface) + y * cairo_image_surface_get_stride(surface);
            std::uint8_t* to = result.at(0, y);
            // Cairo has blue first.
            for (int x = 0; x < result.width; ++x, from += 4, to += 4) {
                to[0] = from[2];
                to[1] = from[1];
                to[2] = from[0];
                to[3] = from[3];
            }
        }
        return result;
    }

private:
    // Must stay before context: members are initialised in this order, and the context is made
    // from the surface.
    cairo_surface_t* surface;
    cairo_t* context;
};

} // namespace stage
