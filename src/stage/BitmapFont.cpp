/*
 * Builds a font from a description and a picture, and answers what a letter looks like and how two
 * letters stand together. read() picks the XML or the text reader by the look of the description;
 * both break it into elements with a table of numbers and hand these to take(), which fills the
 * font. Elements are taken in the order of the description, so a scale must come before the
 * letters it applies to. Letters and kernings are then looked up by character code.
 */
#include "stage/BitmapFont.h"
#include "base/File.h"
#include "base/Log.h"
#include "base/Package.h"
#include "stage/PixelFile.h"
#include <pugixml.hpp>
#include <sstream>

namespace stage {

base::Ref<BitmapFont> BitmapFont::read(const std::string& description, base::Ref<Image> picture) {
    if (!picture) return nullptr;
    auto font = base::make<BitmapFont>();
    // Markup has a < before the word info; in the text form info comes first. Where neither is
    // found both sides are npos, and the text reader gets it.
    if (description.find('<') < description.find("info ")) {
        font->readXml(description, *picture);
    } else {
        font->readText(description, *picture);
    }
    if (!font->letters.empty()) return font;
    base::logOnce("a bitmap font without letters");
    return nullptr;
}

base::Ref<BitmapFont> BitmapFont::packaged(const std::string& name) {
    // One that somebody still uses isn't read again.
    static std::map<std::string, base::Weak<BitmapFont>> known;
    if (BitmapFont* font = known[name]) return font;
    std::string path = base::packaged("letters/" + name);
    auto pixels = PixelFile::open(path + ".pixels");
    auto font =
        read(base::readFile(path + ".fnt").value_or(""), pixels ? pixels->image(0, 1, false) : nullptr);
    // Stored weakly, so the map itself keeps no font alive. A failed read stores null, and the
    // next call tries again.
    known[name] = font;
    return font;
}

void BitmapFont::readXml(const std::string& description, const Image& picture) {
    pugi::xml_document document;
    if (!document.load_buffer(description.data(), description.size())) return;
    struct Walker : pugi::xml_tree_walker {
        bool for_each(pugi::xml_node& node) override {
            Numbers numbers;
            for (auto each : node.attributes()) numbers[each.name()] = each.as_float();
            font->take(node.name(), numbers, *picture);
            return true;
        }
        BitmapFont* font;
        const Image* picture;
    } walker;
    walker.font = this;
    walker.picture = &picture;
    document.traverse(walker);
}

// Each line is an element with its numbers: char id=48 x=1 y=2. A name may hold blanks, but no number follows
// from it.
void BitmapFont::readText(const std::string& description, const Image& picture) {
    std::istringstream lines(description);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream pieces(line);
        std::string element;
        pieces >> element;
        Numbers numbers;
        for (std::string piece; pieces >> piece;) {
            auto sign = piece.find('=');
            if (sign != piece.npos) numbers[piece.substr(0, sign)] = std::strtof(&piece[sign + 1], nullptr);
        }
        take(element, numbers, picture);
    }
}

void BitmapFont::take(std::string_view element, const Numbers& numbers, const Image& picture) {
    auto number = [&](std::string_view name, float otherwise = 0) {
        auto found = numbers.find(name);
        // Words such as inf and nan can be read as numbers, so a value that isn't finite counts as
        // absent.
        return found == numbers.end() || !std::isfinite(found->second) ? otherwise : found->second;
    };
    // A negative code becomes 0, since turning a negative float into an unsigned type is
    // undefined.
    auto code = [&](std::string_view name) { return static_cast<char32_t>(std::max(0.0f, number(name))); };
    if (element == "font") {
        scale = std::max(0.1f, number("scale", 1));
    } else if (element == "info") {
        size_ = std::abs(number("size")); // negative where it measures the letters without their margins
    } else if (element == "common") {
        lineHeight_ = number("lineHeight");
    } else if (element == "char" && number("page") == 0) {
        Letter letter{nullptr,
                      {number("xoffset"), number("yoffset"), number("width"), number("height")},
                      number("xadvance")};
        // The numbers are in the description's units and cut() gets them times toUnits: with a
        // scale of 2 and a picture scale of 1, x=10 is cut at 20. The letter's place isn't
        // converted.
        float toUnits = scale / picture.scale;
        if (!letter.place.isEmpty()) {
            letter.image = picture.cut({number("x") * toUnits, number("y") * toUnits,
                                        letter.place.width * toUnits, letter.place.height * toUnits});
        }
        letters[code("id")] = std::move(letter);
    } else if (element == "kerning") {
        kernings[{code("first"), code("second")}] = number("amount");
    }
}

const BitmapFont::Letter* BitmapFont::letter(char32_t code) const {
    auto found = letters.find(code);
    return found == letters.end() ? nullptr : &found->second;
}

float BitmapFont::kerning(char32_t first, char32_t second) const {
    auto found = kernings.find({first, second});
    return found == kernings.end() ? 0 : found->second;
}

} // namespace stage
