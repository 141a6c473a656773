#pragma once
#include "stage/Image.h"
#include <map>

namespace stage {

// Letters that are pieces of one picture, as AngelCode's descriptions have them, in text or XML. For numbers
// and words in a look that no ordinary font has; BitmapText writes with it.
class BitmapFont : public base::Object {
public:
    // Null, and a line in the log, when there is no picture or the description has no letters.
    static base::Ref<BitmapFont> read(const std::string& description, base::Ref<Image> picture);
    // One that ships with the program, by its name: "fontTime".
    static base::Ref<BitmapFont> packaged(const std::string& name);

    struct Letter {
        base::Ref<Image> image; // null for a blank
        Rect place;             // from where the pen stands, at the top of the line
        float advance = 0;
    };
    // Null for a letter that it lacks.
    const Letter* letter(char32_t code) const;
    // How much further the second of two neighbours stands.
    float kerning(char32_t first, char32_t second) const;
    float size() const { return size_; }
    float lineHeight() const { return lineHeight_; }

private:
    using Numbers = std::map<std::string, float, std::less<>>;
    void readText(const std::string& description, const Image& picture);
    void readXml(const std::string& description, const Image& picture);
    void take(std::string_view element, const Numbers& numbers, const Image& picture);

    std::map<char32_t, Letter> letters;
    std::map<std::pair<char32_t, char32_t>, float> kernings;
    float size_ = 0, lineHeight_ = 0;
    float scale = 1; // pixels of the picture in a unit of the description
};

} // namespace stage
