#pragma once
#include "stage/BitmapFont.h"
#include "stage/Text.h"

namespace stage {

// A line in a bitmap font. By itself it grows from its origin as it is aligned; with a width it is a field
// with its top left at the origin, at least that wide, which grows with its text. A text with letters that
// the font lacks, such as Khmer ones, is written in the program's ordinary font.
class BitmapText : public Node {
public:
    explicit BitmapText(Ref<BitmapFont> font, std::string text = "", Align align = Align::left,
                        float width = 0);

    const std::string& text() const { return text_; }
    void setText(std::string text);
    // Doesn't stretch the letters.
    void setWidth(float width) override;
    float textWidth() const { return plain ? plain->textWidth() : length; } // without the field around it
    // The font's own colours are multiplied with it.
    void setColor(Color color);

    void paint(Painter& painter) const override;

protected:
    Rect box() const override;

private:
    struct Glyph {
        Ref<Image> image;
        Rect place;
    };
    void lay();
    float start() const;

    Ref<BitmapFont> font;
    std::string text_;
    Align align;
    float fieldWidth;
    Color color;
    std::vector<Glyph> glyphs;
    float length = 0;
    Ref<Text> plain; // instead of the glyphs
};

} // namespace stage
