/*
 * Lays out a text with Pango and shows it as pictures. A change of text, style or field goes
 * through lay(), which sets up the layout, measures the letters into inner and top, and drops the
 * pictures. paint() has draw() make them anew when there are none, the scale has changed or their
 * page is lost. Places in the text pass between Pango's bytes and the callers' UTF-16 units, and
 * between the layout's origin and the field's by way of shift() and top.
 */
#include "stage/Text.h"
#include "base/Text.h"
#include "stage/Canvas.h"
#include "stage/Fonts.h"
#include "stage/Markup.h"
#include "stage/Page.h"
#include "stage/Painter.h"
#include <pango/pangocairo.h>

namespace stage {

namespace {

float units(int pango) { return static_cast<float>(pango) / PANGO_SCALE; }

// Pango counts in bytes of UTF-8: in "né!" unit 2 is byte 3, as the é takes two.
int byteOf(std::string_view text, int unit) { return static_cast<int>(base::part(text, 0, unit).size()); }

// Attributes beside those that a layout has.
class Attributes {
public:
    // Works on a copy of the list, which goes to the layout in the destructor: nothing added
    // counts before this object ends.
    explicit Attributes(PangoLayout* layout) : layout(layout) {
        PangoAttrList* given = pango_layout_get_attributes(layout);
        all = given ? pango_attr_list_copy(given) : pango_attr_list_new();
    }
    ~Attributes() {
        pango_layout_set_attributes(layout, all);
        pango_attr_list_unref(all);
    }
    // A second owner would release the list twice.
    Attributes(const Attributes&) = delete;
    Attributes& operator=(const Attributes&) = delete;

    // The range is in bytes, without its end. The list takes over the attribute, so the caller
    // mustn't free it.
    void add(PangoAttribute* attribute, std::size_t from, std::size_t to) {
        attribute->start_index = static_cast<guint>(from);
        attribute->end_index = static_cast<guint>(to);
        pango_attr_list_insert(all, attribute);
    }

private:
    PangoLayout* layout;
    PangoAttrList* all;
};

// Khmer has no blanks between words: what is too long for a line is torn anywhere. But no line begins with a
// sign that belongs to the word before it.
void keepSigns(PangoLayout* layout) {
    std::string_view text = pango_layout_get_text(layout);
    constexpr std::string_view letters = "\xE1\x9E"; // how those of Khmer begin
    if (text.find(letters) == text.npos) return;
    Attributes attributes(layout);
    for (std::string_view sign : {"។", "៕", "៖", "ៗ", "?", "!", ",", ")", "%"}) {
        // Begins at 1, as a sign at the very start has no letter before it to be kept with.
        for (auto at = text.find(sign, 1); at != text.npos; at = text.find(sign, at + 1)) {
            const char* before = g_utf8_prev_char(text.data() + at);
            // The range covers the letter before and the sign. With a letter of three bytes at 6
            // and "?" at 9 it runs from 6 to 10, and no line can break between them.
            attributes.add(pango_attr_allow_breaks_new(false), static_cast<std::size_t>(before - text.data()),
                           at + sign.size());
        }
    }
}

// Pango writes a space in the font of what stands before it, and that of the emoji has very wide ones.
void keepSpaces(PangoLayout* layout) {
    std::string_view text = pango_layout_get_text(layout);
    bool hasSymbols = false;
    for (const char* at = text.data(); *at && !hasSymbols; at = g_utf8_next_char(at)) {
        gunichar letter = g_utf8_get_char(at);
        hasSymbols = (letter >= 0x2190 && letter < 0x3000) || letter >= 0x1F000;
    }
    if (!hasSymbols) return;
    Attributes attributes(layout);
    for (auto at = text.find(' '); at != text.npos; at = text.find(' ', at + 1)) {
        // Without fallback the space comes from the font of the style, not from that of the
        // symbol.
        attributes.add(pango_attr_fallback_new(false), at, at + 1);
    }
}

struct Letters {
    PangoLayout* layout;
    Point origin; // in units
    float scale;
    TextStyle style;

    // What lies in an area, in pixels.
    Pixels draw(const Rect& area) const {
        Canvas canvas(static_cast<int>(area.width), static_cast<int>(area.height));
        // Cairo applies the last of these first: a point is moved by the origin in units, then
        // scaled, then moved by the area in pixels. With a scale of 2, origin 0 and area.x = -4,
        // unit 3 comes to pixel 6 and lands at 10 on the canvas.
        cairo_translate(canvas, -area.x, -area.y);
        cairo_scale(canvas, scale, scale);
        cairo_translate(canvas, origin.x, origin.y);
        // The line is drawn first and the letters over it, so only its outer half remains: a
        // contour of 4 adds 2 units on each side.
        if (style.contour > 0) {
            pango_cairo_layout_path(canvas, layout);
            canvas.setColor(style.contourColor);
            cairo_set_line_width(canvas, style.contour);
            cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
            cairo_stroke(canvas);
            // The layout is shown from the current point, which the outline has used up.
            cairo_move_to(canvas, 0, 0);
        }
        canvas.setColor(style.color);
        pango_cairo_show_layout(canvas, layout);
        return canvas.pixels();
    }
};

} // namespace

Text::Text(std::string text, TextStyle style)
    : text_(base::mended(std::move(text))), style_(std::move(style)),
      layout(pango_layout_new(fonts::context())) {
    lay();
}

Text::~Text() { g_object_unref(layout); }

void Text::setText(std::string text) {
    text = base::mended(std::move(text));
    // The same words still have to be laid out anew if they had markup, whose attributes must go.
    if (text == text_ && attributes.empty()) return;
    text_ = std::move(text);
    attributes.clear();
    lay();
}

void Text::setMarkup(const std::string& markup) {
    std::string plain, wanted = toPangoMarkup(base::mended(markup), plain);
    if (wanted == attributes && plain == text_) return;
    attributes = std::move(wanted);
    text_ = std::move(plain);
    lay();
}

void Text::setStyle(const TextStyle& style) {
    if (style == style_) return;
    style_ = style;
    lay();
}

void Text::setColor(Color color) {
    if (color == style_.color) return;
    style_.color = color;
    // Plain letters are kept white and tinted in paint(), so their pictures serve any colour.
    // Otherwise the colour is part of the pixels. The measures stay the same either way, so lay()
    // isn't needed.
    if (isColorful()) pieces.clear();
    repaint();
}

void Text::setField(float width, Overflow how, float height) {
    if (width == fieldWidth && how == overflow && height == fieldHeight) return;
    fieldWidth = width;
    fieldHeight = height;
    overflow = how;
    lay();
}

// The order matters: the text comes first, replacing the attributes of the last run, then the two
// keepers read it and add theirs, and only then is it measured. The scroll position is kept as far
// as the new height allows.
void Text::lay() {
    bool bounded = fieldWidth > 0 && (overflow == Overflow::wrap || overflow == Overflow::dots);
    // Pango takes -1 as no limit. Shrunk and cut texts are laid out in full width, and dealt with
    // further down and in draw().
    pango_layout_set_width(layout, bounded ? static_cast<int>(fieldWidth * PANGO_SCALE) : -1);
    pango_layout_set_wrap(layout, PANGO_WRAP_WORD_CHAR);
    pango_layout_set_ellipsize(layout, overflow == Overflow::dots && bounded ? PANGO_ELLIPSIZE_END
                                                                             : PANGO_ELLIPSIZE_NONE);
    pango_layout_set_alignment(layout, style_.align == Align::left     ? PANGO_ALIGN_LEFT
                                       : style_.align == Align::center ? PANGO_ALIGN_CENTER
                                                                       : PANGO_ALIGN_RIGHT);
    if (attributes.empty()) {
        pango_layout_set_attributes(layout, nullptr);
        pango_layout_set_text(layout, text_.c_str(), static_cast<int>(text_.size()));
    } else {
        pango_layout_set_markup(layout, attributes.c_str(), static_cast<int>(attributes.size()));
    }
    if (bounded && overflow == Overflow::wrap) keepSigns(layout);
    keepSpaces(layout);
    auto measure = [&](float size) {
        PangoFontDescription* font = pango_font_description_from_string(fonts::chain(style_.family).c_str());
        pango_font_description_set_absolute_size(font, size * PANGO_SCALE);
        pango_font_description_set_weight(font, static_cast<PangoWeight>(style_.weight));
        if (style_.italic) pango_font_description_set_style(font, PANGO_STYLE_ITALIC);
        pango_layout_set_font_description(layout, font);
        pango_font_description_free(font);
        PangoRectangle logical;
        pango_layout_get_extents(layout, nullptr, &logical);
        inner = {units(logical.x), units(logical.y), units(logical.width), units(logical.height)};
    };
    float size = fonts::sizeOf(text_, style_.size);
    measure(size);
    // How much lower the first line stands because the letters are larger than the style asks. At
    // 25 instead of 20, with a baseline at 30, it is 30 * (1 - 0.8) = 6.
    float raise = units(pango_layout_get_baseline(layout)) * (1 - style_.size / size);
    float line = inner.height;
    bool isShrunk = fieldWidth > 0 && overflow == Overflow::shrink && inner.width > fieldWidth;
    // Letters of size 20 that take 400 units in a field of 300 are measured again at 15. The
    // height of the line was noted before this.
    if (isShrunk) measure(size * fieldWidth / inner.width);
    // Without a bound Pango aligns only the lines among themselves.
    if (!bounded) {
        float room = fieldWidth - inner.width;
        // Without a field the room is negative, which puts the origin where the alignment wants
        // it: a text 80 wide starts at -40 if centred and at -80 if aligned right.
        inner.x = style_.align == Align::left ? 0 : style_.align == Align::center ? room / 2 : room;
    }
    top = std::clamp(top, 0.0f, std::max(0.0f, inner.height - fieldHeight));
    if (isShrunk) {
        // Smaller letters stand in the middle of their line, which stays as high as it was.
        top = (inner.height - line) / 2;
        inner.height = line;
    }
    // Letters that are written larger stand on the line of the others.
    if (fieldHeight == 0) {
        // Without a height nothing can be scrolled, so what is left of an earlier top is dropped.
        // That of a shrunk text was set just above and has to stay.
        if (!isShrunk) top = 0;
        top += raise;
        inner.height -= raise;
    }
    pieces.clear();
    repaint();
}

// Given a width, Pango aligns the lines within it itself, and its positions already include that.
float Text::shift() const { return pango_layout_get_width(layout) >= 0 ? 0 : inner.x; }

int Text::lines() const { return pango_layout_get_line_count(layout); }

int Text::tornWords() const {
    const char* text = pango_layout_get_text(layout);
    int count = 0, torn = 0;
    const PangoLogAttr* places = pango_layout_get_log_attrs_readonly(layout, &count);
    for (GSList* each = pango_layout_get_lines_readonly(layout); each; each = each->next) {
        int start = static_cast<PangoLayoutLine*>(each->data)->start_index;
        // Pango's marks go by character and the start of a line by byte, hence the conversion. A
        // line that starts where no break is allowed was torn.
        if (start > 0 && !places[g_utf8_pointer_to_offset(text, text + start)].is_line_break) ++torn;
    }
    return torn;
}

float Text::baseline() const { return units(pango_layout_get_baseline(layout)) - top; }

Point Text::placeOf(int unit) const {
    PangoRectangle place;
    pango_layout_index_to_pos(layout, byteOf(pango_layout_get_text(layout), unit), &place);
    return {units(place.x) + shift(), units(place.y) - top};
}

int Text::unitAt(Point place) const {
    int byte = 0, trailing = 0;
    pango_layout_xy_to_index(layout, static_cast<int>((place.x - shift()) * PANGO_SCALE),
                             static_cast<int>((place.y + top) * PANGO_SCALE), &byte, &trailing);
    std::string_view all = pango_layout_get_text(layout);
    const char* end = all.data() + byte;
    // A place in the rear half of a letter gives the byte where it begins and a count of
    // characters to go on from there, so that the nearer edge is returned.
    for (; trailing > 0 && end < all.data() + all.size(); --trailing) end = g_utf8_next_char(end);
    return base::length(all.substr(0, static_cast<std::size_t>(end - all.data())));
}

void Text::scrollTo(float wanted) {
    // A text 300 high in a field of 100 scrolls from 0 to 200; one that fits stays at 0.
    wanted = std::clamp(wanted, 0.0f, std::max(0.0f, inner.height - fieldHeight));
    if (wanted == top) return;
    top = wanted;
    pieces.clear();
    repaint();
}

Rect Text::box() const {
    // A field takes its whole width, however little of it the letters fill.
    if (fieldWidth > 0) return {0, 0, fieldWidth, fieldHeight > 0 ? fieldHeight : inner.height};
    return {inner.x, 0, inner.width, fieldHeight > 0 ? fieldHeight : inner.height};
}

void Text::paint(Painter& painter) const {
    float scale = painter.pixelsPerUnit();
    // The pictures have the pixels of one scale, and would blur or coarsen at another.
    if (pieces.empty() || piecesScale != scale || pieces[0].picture->page->isLost()) draw(scale);
    for (auto& [picture, place] : pieces) {
        painter.image(*picture, {place.x, place.y, picture->width(), picture->height()},
                      isColorful() ? Color() : style_.color);
    }
}

void Text::draw(float scale) const {
    pieces.clear();
    piecesScale = scale;
    PangoRectangle ink;
    pango_layout_get_extents(layout, &ink, nullptr);
    // An empty text, or one of blanks alone, has no ink and gets no pictures.
    if (ink.width <= 0 || ink.height <= 0) return;
    // Half of the contour lies outside the letters, and a unit more leaves room for soft edges.
    float edge = style_.contour / 2 + 1;
    Rect seen{units(ink.x) + shift() - edge, units(ink.y) - top - edge, units(ink.width) + 2 * edge,
              units(ink.height) + 2 * edge};
    if (fieldHeight > 0) seen = seen.within({seen.x, 0, seen.width, fieldHeight});
    if (fieldWidth > 0 && overflow == Overflow::cut) seen = seen.within({0, seen.y, fieldWidth, seen.height});
    if (seen.isEmpty()) return;
    Letters letters{layout, {shift(), -top}, scale, style_};
    if (!isColorful()) letters.style.color = {}; // white, and tinted as they are shown
    // Widened to whole pixels: from 1 to 11 units at a scale of 1.5 is 1.5 to 16.5, so 1 to 17.
    // The place is divided by the scale again, which keeps the pixels of the picture on those of
    // the screen.
    float left = std::floor(seen.x * scale), right = std::ceil(seen.right() * scale);
    float upper = std::floor(seen.y * scale), lower = std::ceil(seen.bottom() * scale);
    constexpr float most = 2048; // pixels, for which every graphics card has room
    if (right - left <= most && lower - upper <= most) {
        auto whole = Image::of(letters.draw({left, upper, right - left, lower - upper}), scale);
        if (whole) pieces.push_back({whole, {left / scale, upper / scale}});
        return;
    }
    // Each piece is drawn when it first shows: by then this may be another text.
    std::shared_ptr<PangoLayout> copy(pango_layout_copy(layout), g_object_unref);
    letters.layout = copy.get();
    for (float y = upper; y < lower; y += most) {
        for (float x = left; x < right; x += most) {
            // The last piece of a row or column takes what is left: 5000 pixels make 2048, 2048
            // and 904.
            Rect part{x, y, std::min(most, right - x), std::min(most, lower - y)};
            auto page = make<Page>(static_cast<int>(part.width), static_cast<int>(part.height),
                                   [copy, letters, part](bool) { return letters.draw(part); });
            pieces.push_back(
                {make<Image>(page, Rect{0, 0, part.width, part.height}, scale), {x / scale, y / scale}});
        }
    }
}

} // namespace stage
