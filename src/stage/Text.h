#pragma once
#include "stage/Image.h"
#include "stage/Node.h"

struct _PangoLayout;

namespace stage {

enum class Align : std::uint8_t { left, center, right };

struct TextStyle {
    float size = 20; // of the letters, in units
    Color color = {0xFBF7EE};
    int weight = 600; // 400 to 800
    Align align = Align::left;
    bool italic = false;
    std::string family = "Open Sans";
    float contour = 0; // width of the line around the letters
    Color contourColor = {0x070F1C};
    bool operator==(const TextStyle&) const = default;
};

// What becomes of a text that is wider than its field.
enum class Overflow : std::uint8_t { wrap, shrink, dots, cut };

// Shows a text. By itself it is one line that grows from its origin: to the right, to both sides or to the
// left, as it is aligned. Given a width it is a field of that width, with its top left at the origin. Its
// size is known as soon as the text is set. Texts are plain; setMarkup() takes tags, and is never for what
// other people wrote.
class Text : public Node {
public:
    explicit Text(std::string text = "", TextStyle style = {});
    ~Text() override;

    const std::string& text() const { return text_; }
    void setText(std::string text);
    // Knows <b>, <i>, <u>, <br>, <font color size face>, <p align> and entities, in any letter case; passes
    // over what it doesn't know, and never follows a link.
    void setMarkup(const std::string& markup);
    const TextStyle& style() const { return style_; }
    void setStyle(const TextStyle& style);
    void setColor(Color color);

    // 0 ends the field. Neither stretches the letters.
    void setField(float width, Overflow overflow = Overflow::wrap, float height = 0);
    void setWidth(float width) override { setField(width, overflow, fieldHeight); }
    void setHeight(float height) override { setField(fieldWidth, overflow, height); }

    int lines() const;
    // How many lines begin in the middle of a word, which was too long for the one before.
    int tornWords() const;
    // From the top of the text down to where its first line stands.
    float baseline() const;
    // Where the letter before which a UTF-16 unit stands begins, and the unit nearest to a place.
    Point placeOf(int unit) const;
    int unitAt(Point place) const;
    // What the letters take, also where the field is wider or the text longer than it.
    float textWidth() const { return inner.width; }
    float textHeight() const { return inner.height; }
    // Moves what a field of limited height shows.
    void scrollTo(float top);
    float scrollTop() const { return top; }

    void paint(Painter& painter) const override;

protected:
    Rect box() const override;

private:
    void lay();
    // Colours that can't be given to the finished letters.
    bool isColorful() const { return !attributes.empty() || style_.contour > 0; }
    void draw(float scale) const;
    // From where Pango has the letters to where they stand.
    float shift() const;

    std::string text_;
    std::string attributes; // Pango's own markup, when set by setMarkup()
    TextStyle style_;
    float fieldWidth = 0, fieldHeight = 0;
    Overflow overflow = Overflow::wrap;
    float top = 0;
    _PangoLayout* layout;
    Rect inner; // of the letters
    // Of the letters, in units. A text that is larger than a texture has several.
    struct Piece {
        Ref<Image> picture;
        Point place;
    };
    mutable std::vector<Piece> pieces;
    mutable float piecesScale = 0;
};

} // namespace stage
