#include "Atlases.h"
#include "Lettering.h"
#include "Packing.h"
#include "stage/Fonts.h"
#include <cmath>
#include <cstring>
#include <future>
#include <sstream>

namespace art {

namespace {

constexpr int scale = 2, largestPage = 4096 / scale, border = 1;
constexpr double besideIcon = 54; // where the captions of a column of rows begin
// Around a surface, for its edge and its shadow.
constexpr int left = 4, top = 2, right = 4, bottom = 10;

std::string placed(double x, double y) {
    return "translate(" + std::to_string(x) + " " + std::to_string(y) + ")";
}

// Puts the captions where the drawing has a text that names one, smaller where they wouldn't fit.
void fillCaptions(const Svg& svg, pugi::xml_node node, const Captions& captions,
                  const std::string& language) {
    for (auto child : node.children()) fillCaptions(svg, child, captions, language);
    auto key = node.attribute("data-caption");
    if (!key) return;
    if (!captions.has(key.value())) svg.refuse(node, std::string("there is no caption ") + key.value());
    std::string text = captions.text(language, key.value()), anchor = property(node, "text-anchor", "start");
    double size = stage::fonts::sizeOf(text, std::stof(property(node, "font-size", "20")));
    int weight = std::atoi(property(node, "font-weight", "600").c_str());
    Lettering letters(text, size, weight);
    double room = node.attribute("data-width").as_double();
    if (room > 0 && letters.width > room) letters = Lettering(text, size * room / letters.width, weight);
    double x = svg.number(node, "x") - letters.width * (anchor == "middle" ? 0.5 : anchor == "end" ? 1 : 0);
    std::string place = node.attribute("transform").value() + placed(x, svg.number(node, "y"));
    for (const char* each : {"x", "y", "transform"}) node.remove_attribute(each);
    node.set_name("path");
    node.append_attribute("d") = letters.path.c_str();
    node.append_attribute("transform") = place.c_str();
}

// At the blank that is closest to its middle.
void breakInTwo(std::string& text) {
    std::size_t middle = text.size() / 2, before = text.rfind(' ', middle), after = text.find(' ', middle);
    bool isBefore = before != text.npos && (after == text.npos || middle - before <= after - middle);
    if (std::size_t place = isBefore ? before : after; place != text.npos) text[place] = '\n';
}

} // namespace

struct Atlases::Words {
    const Path& file;
    int line;
    std::string name, surface, size, caption, icon;

    [[noreturn]] void refuse(const std::string& why) const { throw Fault(file, line, why); }
};

Atlases::Atlases(const Path& art, const Shared& shared, const Captions& captions)
    : shared(shared), captions(captions) {
    for (auto& folder : entries(art / "pictures"))
        readAtlas(folder, atlases.emplace_back(Atlas{"", folder.filename(), {}}));
    for (auto& game : entries(art / "atlas")) {
        for (auto& folder : entries(game)) {
            readAtlas(folder, atlases.emplace_back(Atlas{game.filename(), folder.filename(), {}}));
        }
    }
}

void Atlases::readAtlas(const Path& folder, Atlas& atlas) {
    for (auto& file : entries(folder)) {
        if (file.extension() == ".list") readList(file, atlas);
        if (file.extension() != ".svg") continue;
        addTexture(atlas, file.stem(), file, 1, [&](auto&) { return readFile(file); });
    }
    std::ranges::sort(atlas.textures, {}, &Texture::name);
    auto twice = std::ranges::adjacent_find(atlas.textures, {}, &Texture::name);
    if (twice != atlas.textures.end()) throw Fault(folder, 1, "there are two textures " + twice->name);
}

void Atlases::readList(const Path& file, Atlas& atlas) {
    std::istringstream lines(readFile(file));
    std::string text;
    for (int line = 1; std::getline(lines, text); ++line) {
        std::istringstream stream(text.substr(0, text.find('#')));
        Words words{file, line, {}, {}, {}, "-", {}};
        if (!(stream >> words.name)) continue;
        if (!(stream >> words.surface >> words.size))
            words.refuse("a texture needs a name, a surface and a size");
        stream >> words.caption >> words.icon;
        addTexture(atlas, words.name, file, line, [&](auto& language) { return drawingOf(words, language); });
    }
}

std::string Atlases::drawingOf(const Words& words, const std::string& language) const {
    auto surface = shared.find(words.surface), icon = shared.find(words.icon);
    if (!surface) words.refuse("there is no surface " + words.surface);
    if (!words.icon.empty() && !icon) words.refuse("there is no icon " + words.icon);
    if (words.caption != "-" && !captions.has(words.caption))
        words.refuse("there is no caption " + words.caption);

    auto number = [&](const char* name, double otherwise = 0) {
        return surface.attribute(name).as_double(otherwise);
    };
    std::string layout = surface.attribute("data-layout").value();
    bool hasSurface = surface.first_child();
    auto cross = words.size.find('x');
    double height = cross == words.size.npos ? 0 : std::atof(words.size.c_str() + cross + 1);
    double size = std::min(number("data-size", 20), std::round(height * (hasSurface ? 0.42 : 0.7))),
           padding = number("data-padding");
    int weight = 800;
    std::string caption = words.caption == "-" ? "" : captions.text(language, words.caption);
    size = stage::fonts::sizeOf(caption, static_cast<float>(size));
    Lettering letters(caption, size, weight);
    double iconScale = icon ? std::clamp(height / 64, 0.7, 1.0) : 0;
    double iconWidth = icon && layout != "stack" ? icon.attribute("data-width").as_double(40) * iconScale : 0;
    double gap = iconWidth > 0 && !caption.empty() ? 10 : 0;
    double width = words.size[0] == '*' ? std::ceil(letters.width + iconWidth + gap + 2 * padding)
                                        : std::atof(words.size.c_str());
    if (width <= 0 || height <= 0) words.refuse("can't read the size " + words.size);
    double room = width - 2 * padding - (layout == "row" ? besideIcon : iconWidth + gap);
    if (letters.width > room * 1.1 && surface.attribute("data-lines").as_int() == 2) {
        breakInTwo(caption);
        size = std::min(size, height * 0.36);
        letters = Lettering(caption, size, weight);
    }
    if (letters.width > room) {
        size *= room / letters.width;
        letters = Lettering(caption, size, weight);
    }

    double start = layout == "row" ? padding : (width - iconWidth - gap - letters.width) / 2;
    double iconX = layout == "row" ? padding + 20 : layout == "stack" ? width / 2 : start + iconWidth / 2;
    double textX = layout == "row" && icon ? padding + besideIcon : start + iconWidth + gap;
    double middle = height / 2 + number("data-drop"), iconY = middle,
           textY = middle + size * 0.355 - letters.rise / 2;
    if (layout == "stack") {
        iconY = height * 0.38;
        textY = height - 12;
    }
    std::ostringstream svg;
    svg << "<svg width=\"" << width + (hasSurface ? left + right : 0) << "\" height=\""
        << height + (hasSurface ? top + bottom : 0) << "\"><g transform=\"translate("
        << (hasSurface ? left : 0) << ' ' << (hasSurface ? top : 0) << ")\"><svg width=\"" << width
        << "\" height=\"" << height << "\" overflow=\"visible\">";
    for (auto part : surface.children()) svg << print(part);
    svg << "</svg>";
    if (icon) {
        svg << "<use href=\"#" << words.icon << "\" transform=\"translate(" << iconX << ' ' << iconY
            << ") scale(" << iconScale << ")\"/>";
    }
    auto write = [&](const std::string& look) {
        svg << "<path d=\"" << letters.path << "\" transform=\"" << placed(textX, textY) << "\" " << look
            << "/>";
    };
    if (auto contour = surface.attribute("data-contour")) {
        std::string color = contour.value();
        write("fill=\"" + color + "\" stroke=\"" + color + "\" stroke-width=\"9\" stroke-linejoin=\"round\"");
    }
    if (!caption.empty())
        write(std::string("fill=\"") + surface.attribute("data-color").as_string("#FBF7EE") + "\"");
    svg << "</g></svg>";
    return std::move(svg).str();
}

void Atlases::addTexture(Atlas& atlas, const std::string& name, const Path& file, int line,
                         const std::function<std::string(const std::string&)>& drawing) {
    Texture texture{name, {}};
    for (std::string language : languages) {
        Svg svg(file, drawing(language), &shared);
        fillCaptions(svg, svg.root(), captions, language);
        std::string body;
        for (auto child : svg.root().children()) body += print(child);
        stage::Rect area{0, 0, static_cast<float>(std::ceil(svg.number(svg.root(), "width"))),
                         static_cast<float>(std::ceil(svg.number(svg.root(), "height")))};
        auto picture = std::make_unique<Picture>(svg, svg.root(), body, scale, area);
        picture->line = line;
        texture.pictures[language] = drawn.emplace(picture->name, std::move(picture)).first->second.get();
    }
    atlas.textures.push_back(std::move(texture));
}

std::vector<Picture*> Atlases::pictures() const {
    std::vector<Picture*> all;
    for (auto& [name, picture] : drawn) all.push_back(picture.get());
    return all;
}

void Atlases::write(const Path& package, const Path& served, const Path& cache) const {
    std::vector<std::future<void>> writing;
    for (auto& atlas : atlases) {
        if (atlas.textures.empty()) continue;
        for (std::string language : languages) {
            writing.push_back(std::async(std::launch::async,
                                         [&, language] { write(atlas, language, package, served, cache); }));
        }
    }
    for (auto& each : writing) each.get();
}

void Atlases::write(const Atlas& atlas, const std::string& language, const Path& package, const Path& served,
                    const Path& cache) const {
    std::string content;
    for (auto& texture : atlas.textures) content += texture.name + texture.pictures.at(language)->name;
    Path known = cache / ("atlas-" + language + "-" + atlas.game + "-" + atlas.name);
    std::string now = fingerprint(content);
    bool isPage = !atlas.game.empty();
    Path folder = isPage ? Path("atlas") / language / atlas.game : Path(atlas.name) / language;
    std::string last = folder / (isPage ? atlas.name : atlas.textures.back().name);
    bool isMade = std::filesystem::exists(package / (last + ".pixels")) &&
                  std::filesystem::exists(served / (last + ".png"));
    if (isMade && std::filesystem::exists(known) && readFile(known) == now) return;
    if (isPage) {
        writePage(atlas, language, package, served, folder / atlas.name);
    } else {
        std::string list = "<TextureAtlas scale=\"" + std::to_string(scale) + "\"/>";
        for (auto& texture : atlas.textures) {
            writeReady(package, served, folder / texture.name, texture.pictures.at(language)->pixels, list,
                       false);
        }
    }
    writeFile(known, now);
}

void Atlases::writePage(const Atlas& atlas, const std::string& language, const Path& package,
                        const Path& served, const Path& name) const {
    std::vector<Box> boxes;
    for (auto& texture : atlas.textures) {
        auto& pixels = texture.pictures.at(language)->pixels;
        boxes.push_back({pixels.width / scale + 2 * border, pixels.height / scale + 2 * border});
    }
    auto sizes = pack(boxes, largestPage);
    if (sizes.size() != 1)
        throw Fault(Path("art/atlas") / atlas.game / atlas.name, 1,
                    "the textures don't fit into one picture");
    stage::Pixels pixels(sizes[0].width * scale, sizes[0].height * scale);
    pugi::xml_document document;
    auto root = document.append_child("TextureAtlas");
    root.append_attribute("imagePath") = (atlas.name + ".png").c_str();
    root.append_attribute("scale") = scale;
    for (std::size_t i = 0; i < boxes.size(); ++i) {
        auto& from = atlas.textures[i].pictures.at(language)->pixels;
        int x = boxes[i].x + border, y = boxes[i].y + border;
        for (int row = 0; row < from.height; ++row) {
            std::memcpy(pixels.at(x * scale, y * scale + row), from.at(0, row), from.width * 4u);
        }
        auto region = root.append_child("SubTexture");
        region.append_attribute("name") = atlas.textures[i].name.c_str();
        region.append_attribute("x") = x;
        region.append_attribute("y") = y;
        region.append_attribute("width") = from.width / scale;
        region.append_attribute("height") = from.height / scale;
    }
    std::ostringstream text;
    document.save(text, "  ");
    writeFile(package / (name.string() + ".xml"), text.str());
    // Of the shared textures few show at a time: each has a page of its own.
    writeReady(package, served, name, pixels, text.str(), atlas.game == "0");
}

} // namespace art
