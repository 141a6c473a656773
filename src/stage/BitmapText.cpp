/*
 * Lays a line of text out as a row of pictures from a bitmap font and paints them. setText() and
 * setWidth() run lay(), which fills either glyphs or, if the font lacks a letter, plain; width,
 * box and painting go by whichever is there. The places of the glyphs leave out the alignment,
 * which start() adds when painting.
 */
#include "stage/BitmapText.h"
#include "base/Text.h"
#include "stage/Painter.h"
#include <glib.h>

namespace stage {

BitmapText::BitmapText(Ref<BitmapFont> font, std::string text, Align align, float width)
    : font(std::move(font)), align(align), fieldWidth(width) {
    setText(std::move(text));
}

void BitmapText::setText(std::string text) {
    // lay() walks the text with GLib calls that need valid UTF-8.
    text = base::mended(std::move(text));
    if (text == text_) return;
    text_ = std::move(text);
    lay();
}

void BitmapText::setWidth(float width) {
    fieldWidth = width;
    lay();
}

void BitmapText::setColor(Color wanted) {
    if (wanted == color) return;
    color = wanted;
    if (plain) plain->setColor(color);
    repaint();
}

void BitmapText::lay() {
    glyphs.clear();
    plain = nullptr;
    length = 0;
    repaint();
    char32_t before = 0;
    for (const char* at = text_.c_str(); font && *at; at = g_utf8_next_char(at)) {
        char32_t code = g_utf8_get_char(at);
        const BitmapFont::Letter* letter = font->letter(code);
        if (!letter) {
            // One missing letter is enough to give up the whole row, so the glyphs laid so far go.
            glyphs.clear();
            plain = make<Text>(text_, TextStyle{.size = font->size(),
                                                .color = color,
                                                .weight = 800,
                                                .align = align,
                                                .contour = font->size() / 6});
            if (fieldWidth > 0) plain->setWidth(std::max(fieldWidth, std::ceil(plain->textWidth())));
            return;
        }
        length += font->kerning(before, code);
        Rect place = letter->place;
        place.x += length;
        if (letter->image) glyphs.push_back({letter->image, place});
        length += letter->advance;
        before = code;
    }
}

float BitmapText::start() const {
    // With a field of 100 and a text of 60 the room is 40, so centred text starts at 20. Without a
    // field it is -60, and the start is -30.
    float room = fieldWidth > 0 ? std::max(fieldWidth, length) - length : -length;
    return align == Align::left ? 0 : align == Align::center ? room / 2 : room;
}

Rect BitmapText::box() const {
    if (plain) return plain->bounds();
    float height = font ? font->lineHeight() : 0;
    if (fieldWidth > 0) return {0, 0, std::max(fieldWidth, length), height};
    return {start(), 0, length, height};
}

void BitmapText::paint(Painter& painter) const {
    if (plain) plain->paint(painter);
    for (auto& glyph : glyphs) {
        Rect place = glyph.place;
        place.x += start();
        painter.image(*glyph.image, place, color);
    }
}

} // namespace stage
