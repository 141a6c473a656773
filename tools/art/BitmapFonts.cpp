/*
 * Turns lists of letters into one picture and one XML description for each font. The constructor
 * reads the JSON files, and read() sets the letters in rows, giving the same boxes to the drawing
 * and the description. Both count in units, with `scale` telling the pixels in each. pictures()
 * hands the pictures out for drawing; write() comes after that, since it passes on their pixels.
 */
#include "BitmapFonts.h"
#include "Captions.h"
#include "Lettering.h"
#include <cmath>
#include <nlohmann/json.hpp>
#include <sstream>

namespace art {

namespace {

// In units: a letter that would end beyond this starts a new row.
constexpr int widest = 1024;
constexpr int scale = 2;           // pixels a unit, as in the atlases
constexpr double contourWidth = 5; // more would cover the letter before

// One letter, however many bytes it has.
std::vector<std::string> lettersOf(const std::string& text) {
    // In UTF-8 the later bytes of a letter look like 10xxxxxx, so any other byte starts a new one.
    // The text has to begin with such a first byte, or back() would have nothing to add to.
    std::vector<std::string> letters;
    for (char byte : text) {
        if ((byte & 0xC0) != 0x80) letters.emplace_back();
        letters.back() += byte;
    }
    return letters;
}

// The first byte gives up its length bits, and each later one adds six bits. For the bytes E1 BA
// BF, 0x7F >> 3 leaves 1 of E1, then come 0x7A and 0x1EBF.
int codeOf(const std::string& letter) {
    int code = static_cast<unsigned char>(letter[0]);
    if (letter.size() > 1) code &= 0x7F >> letter.size();
    for (std::size_t i = 1; i < letter.size(); ++i) code = code << 6 | (letter[i] & 0x3F);
    return code;
}

} // namespace

BitmapFonts::BitmapFonts(const Path& art, const Shared& shared) {
    for (auto& file : entries(art / "letters")) {
        if (!std::filesystem::is_directory(file)) {
            fonts.push_back(read(file, shared));
            continue;
        }
        for (auto& inner : entries(file)) {
            fonts.push_back(read(inner, shared));
            fonts.back().game = file.filename();
        }
    }
}

BitmapFonts::Font BitmapFonts::read(const Path& file, const Shared& shared) const {
    std::string text = readFile(file);
    nlohmann::json wanted;
    try {
        wanted = nlohmann::json::parse(text);
        // at() throws for a missing key, which ends in the second catch. That one has to stay
        // below parse_error, which derives from the same exception.
        for (auto key : {"size", "weight", "color", "letters"}) wanted.at(key);
    } catch (const nlohmann::json::parse_error& error) {
        throw Fault(file, lineOf(text, error.byte), error.what());
    } catch (const nlohmann::json::exception& error) {
        throw Fault(file, 1, error.what());
    }
    std::string letters = wanted["letters"], color = wanted["color"], contour = wanted.value("contour", "");
    if (countMissing(letters) > 0) throw Fault(file, 1, "no font has all of these letters");
    // Half the contour lies outside the letter, so the box needs that and a unit more on each
    // side. At size 20 with a contour the margin is 3.5, the height 35 and the base 26.
    double size = wanted["size"], margin = contour.empty() ? 1 : contourWidth / 2 + 1;
    int height = static_cast<int>(std::ceil(size * 1.4 + 2 * margin)),
        base = static_cast<int>(std::ceil(size * 1.1 + margin));

    pugi::xml_document document;
    auto root = document.append_child("font");
    root.append_attribute("scale") = scale;
    auto add = [](pugi::xml_node node, std::initializer_list<std::pair<const char*, double>> numbers) {
        for (auto [name, value] : numbers) node.append_attribute(name) = static_cast<int>(std::lround(value));
    };
    auto info = root.append_child("info");
    info.append_attribute("face") = file.stem().c_str();
    add(info, {{"size", size}});
    // Added here to stand before pages and chars in the XML, though its numbers are known only
    // after the last letter.
    auto common = root.append_child("common");
    auto page = root.append_child("pages").append_child("page");
    add(page, {{"id", 0}});
    page.append_attribute("file") = (file.stem().string() + ".png").c_str();
    auto chars = root.append_child("chars");

    std::ostringstream body;
    int x = 1, y = 1, right = 0;
    for (auto& letter : lettersOf(letters)) {
        Lettering outline(letter, size, wanted["weight"]);
        int width = static_cast<int>(std::ceil(outline.width + 2 * margin));
        if (x + width + 1 > widest) {
            x = 1;
            y += height + 1;
        }
        body << "<path d=\"" << outline.path << "\" transform=\"translate(" << x + margin << ' ' << y + base
             << ")\"/>";
        // xoffset takes back the margin inside the box. Each box is as high as the line, so
        // yoffset is 0.
        add(chars.append_child("char"), {{"id", codeOf(letter)},
                                         {"x", x},
                                         {"y", y},
                                         {"width", width},
                                         {"height", height},
                                         {"xoffset", -margin},
                                         {"yoffset", 0},
                                         {"xadvance", outline.width + (contour.empty() ? 0 : 1)},
                                         {"page", 0}});
        x += width + 1;
        right = std::max(right, x);
    }
    int bottom = y + height + 1;
    add(common,
        {{"lineHeight", height}, {"base", base}, {"scaleW", right}, {"scaleH", bottom}, {"pages", 1}});

    std::string drawing = "<g fill=\"" + color + "\">" + body.str() + "</g>";
    // The contour goes beneath: its stroke is centred on the edge, and the fill on top covers the
    // inner half.
    if (!contour.empty()) {
        drawing = "<g fill=\"" + contour + "\" stroke=\"" + contour + "\" stroke-width=\"" +
                  std::to_string(contourWidth) + "\" stroke-linejoin=\"round\">" + body.str() + "</g>" +
                  drawing;
    }
    Svg svg(file, "<svg>" + drawing + "</svg>", &shared);
    std::ostringstream description;
    document.save(description, "  ");
    stage::Rect area{0, 0, static_cast<float>(right), static_cast<float>(bottom)};
    return {"", file.stem(), description.str(),
            std::make_unique<Picture>(svg, svg.root(), drawing, scale, area)};
}

std::vector<Picture*> BitmapFonts::pictures() const {
    std::vector<Picture*> all;
    for (auto& font : fonts) all.push_back(font.picture.get());
    return all;
}

void BitmapFonts::write(const Path& package, const Path& served) const {
    for (auto& font : fonts) {
        // A game's font goes into that game's folder for each language, the same each time.
        std::vector<Path> folders;
        if (font.game.empty())
            folders.push_back("letters");
        else
            for (auto language : languages) folders.push_back(Path("atlas") / language / font.game);
        for (auto& folder : folders) {
            writeFile(package / folder / (font.name + ".fnt"), font.description);
            writeReady(package, served, folder / font.name, font.picture->pixels, font.description, false);
        }
    }
}

} // namespace art
