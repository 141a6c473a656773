/*
 * Turns text into SVG path data: Pango lays it out in the "Open Sans" font chain, cairo takes the
 * letters as a path, and that path is written out as commands. The outline and the count of
 * missing glyphs share one layout function, so both see the same fonts.
 */
#include "Lettering.h"
#include "stage/Canvas.h"
#include "stage/Fonts.h"
#include <memory>
#include <pango/pangocairo.h>
#include <sstream>

namespace art {

namespace {

using Layout = std::unique_ptr<PangoLayout, decltype(&g_object_unref)>;
using Iterator = std::unique_ptr<PangoLayoutIter, decltype(&pango_layout_iter_free)>;

Layout lay(const std::string& text, double size, int weight) {
    Layout layout(pango_layout_new(stage::fonts::context()), g_object_unref);
    PangoFontDescription* font = pango_font_description_from_string(stage::fonts::chain("Open Sans").c_str());
    pango_font_description_set_absolute_size(font, size * PANGO_SCALE);
    pango_font_description_set_weight(font, static_cast<PangoWeight>(weight));
    pango_layout_set_font_description(layout.get(), font);
    pango_font_description_free(font);
    pango_layout_set_alignment(layout.get(), PANGO_ALIGN_CENTER);
    // Line distance is a factor of the font's own height, here 0.8.
    pango_layout_set_line_spacing(layout.get(), 0.8f);
    pango_layout_set_text(layout.get(), text.c_str(), static_cast<int>(text.size()));
    return layout;
}

} // namespace

Lettering::Lettering(const std::string& text, double size, int weight) {
    Layout layout = lay(text, size, weight);
    PangoRectangle logical;
    pango_layout_get_extents(layout.get(), nullptr, &logical);
    width = static_cast<double>(logical.width) / PANGO_SCALE;
    int first = pango_layout_get_baseline(layout.get());
    Iterator lines(pango_layout_get_iter(layout.get()), pango_layout_iter_free);
    // Leaves the iterator on the last line, so that rise is the distance between the first and
    // last baselines, and 0 for a single line.
    while (pango_layout_iter_next_line(lines.get())) {
    }
    rise = static_cast<double>(pango_layout_iter_get_baseline(lines.get()) - first) / PANGO_SCALE;

    // Letters far outside the canvas would be left out.
    stage::Canvas canvas(static_cast<int>(std::ceil(width)) + 1, static_cast<int>(std::ceil(rise)) + 1);
    cairo_set_tolerance(canvas, 0.01);
    // Puts the first baseline at y = 0; later lines get positive y.
    cairo_translate(canvas, 0, -static_cast<double>(first) / PANGO_SCALE);
    pango_cairo_layout_path(canvas, layout.get());
    // Cairo gives a copied path in current user units, so with the translation still set the shift
    // would be undone again.
    cairo_identity_matrix(canvas);
    cairo_path_t* outline = cairo_copy_path(canvas);
    std::ostringstream data;
    data.precision(5);
    for (int i = 0; i < outline->num_data; i += outline->data[i].header.length) {
        const cairo_path_data_t* step = &outline->data[i];
        // Cairo numbers its steps move, line, curve, close from 0, which picks the letter. The
        // length counts the header too: a curve has 4 entries and so 3 points, a close has 1 and
        // none.
        data << "MLCZ"[step->header.type];
        for (int point = 1; point < step->header.length; ++point) {
            data << step[point].point.x << ' ' << step[point].point.y << ' ';
        }
    }
    cairo_path_destroy(outline);
    path = std::move(data).str();
}

int countMissing(const std::string& text) {
    return pango_layout_get_unknown_glyphs_count(lay(text, 20, 600).get());
}

} // namespace art
