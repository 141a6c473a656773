#include "stage/Fonts.h"
#include "base/Log.h"
#include "base/Package.h"
#include <fontconfig/fontconfig.h>
#include <pango/pangocairo.h>
#include <pango/pangofc-fontmap.h>

namespace stage::fonts {

namespace {

// Must be current before Pango looks for its first font: the system's own fonts would cost up to half a
// second, and change with the system's language.
void useOwnFonts() {
    FcConfig* config = FcConfigCreate();
    std::string folder = base::packaged("fonts");
    // The folder's name may hold an "&".
    char* settings = g_markup_printf_escaped(
        "<fontconfig><dir>%s</dir><cachedir prefix=\"xdg\">veskploven/fonts</cachedir>"
        "<match target=\"font\"><edit name=\"hinting\"><bool>false</bool></edit></match>"
        // By this name Pango asks for emoji. Those of several signs, like keycaps, need one font for all.
        "<match target=\"pattern\"><test name=\"family\"><string>emoji</string></test>"
        "<edit name=\"family\" mode=\"assign\" binding=\"strong\"><string>Noto Emoji</string></edit></match>"
        "</fontconfig>",
        folder.c_str());
    auto* bytes = reinterpret_cast<const FcChar8*>(settings);
    if (!FcConfigParseAndLoadFromMemory(config, bytes, FcTrue) || !FcConfigBuildFonts(config)) {
        base::log("the fonts in " + folder + " can't be read");
    }
    g_free(settings);
    FcConfigSetCurrent(config);
    FcConfigDestroy(config);
}

} // namespace

PangoContext* context() {
    static PangoContext* made = [] {
        useOwnFonts();
        PangoContext* fresh = pango_font_map_create_context(pango_cairo_font_map_get_default());
        cairo_font_options_t* options = cairo_font_options_create();
        cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
        cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
        cairo_font_options_set_antialias(options, CAIRO_ANTIALIAS_GRAY);
        pango_cairo_context_set_font_options(fresh, options);
        cairo_font_options_destroy(options);
        pango_context_set_round_glyph_positions(fresh, FALSE);
        pango_cairo_context_set_resolution(fresh, 72); // a point is a unit
        return fresh;
    }();
    return made;
}

std::string chain(const std::string& family) {
    return family +
           ",Open Sans,Noto Sans Khmer,Noto Sans Myanmar,Noto Sans Thai,Droid Sans Fallback,Noto Emoji,Signs";
}

float sizeOf(const std::string& text, float size) {
    // The letters from U+1780 to U+17FF begin with these bytes in UTF-8.
    bool isKhmer = text.find("\xE1\x9E") != text.npos || text.find("\xE1\x9F") != text.npos;
    return isKhmer ? std::max(size * 1.15f, 20.0f) : size;
}

} // namespace stage::fonts
