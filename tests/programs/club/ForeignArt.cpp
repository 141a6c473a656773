#include "club/ForeignPortal.h"
#include <cairo/cairo.h>
#include <cstring>

namespace club::foreign {

namespace {

using Surface = std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)>;
using Context = std::unique_ptr<cairo_t, decltype(&cairo_destroy)>;

cairo_status_t read(void* from, unsigned char* to, unsigned count) {
    auto& rest = *static_cast<std::string_view*>(from);
    if (count > rest.size()) return CAIRO_STATUS_READ_ERROR;
    std::memcpy(to, rest.data(), count);
    rest.remove_prefix(count);
    return CAIRO_STATUS_SUCCESS;
}

cairo_status_t write(void* to, const unsigned char* from, unsigned count) {
    static_cast<std::string*>(to)->append(reinterpret_cast<const char*>(from), count);
    return CAIRO_STATUS_SUCCESS;
}

// Gold turns to blue, and red to violet.
void recolour(cairo_surface_t* picture) {
    cairo_surface_flush(picture);
    unsigned char* row = cairo_image_surface_get_data(picture);
    for (int y = 0; y < cairo_image_surface_get_height(picture); ++y) {
        for (int x = 0; x < cairo_image_surface_get_width(picture); ++x)
            std::swap(row[4 * x], row[4 * x + 2]);
        row += cairo_image_surface_get_stride(picture);
    }
    cairo_surface_mark_dirty(picture);
}

} // namespace

std::string repainted(const std::string& png) {
    constexpr int density = 2; // of the drawings at home
    std::string_view rest = png;
    Surface picture(cairo_image_surface_create_from_png_stream(read, &rest), cairo_surface_destroy);
    Surface small(cairo_image_surface_create(CAIRO_FORMAT_ARGB32,
                                             cairo_image_surface_get_width(picture.get()) / density,
                                             cairo_image_surface_get_height(picture.get()) / density),
                  cairo_surface_destroy);
    Context canvas(cairo_create(small.get()), cairo_destroy);
    cairo_scale(canvas.get(), 1.0 / density, 1.0 / density);
    cairo_set_source_surface(canvas.get(), picture.get(), 0, 0);
    cairo_paint(canvas.get());
    recolour(small.get());
    std::string result;
    cairo_surface_write_to_png_stream(small.get(), write, &result);
    return result;
}

} // namespace club::foreign
