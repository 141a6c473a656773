#include "Atlases.h"
#include "Packing.h"
#include "stage/Text.h"
#include <cmath>
#include <cstring>
#include <future>
#include <sstream>

namespace art {

namespace {

constexpr int scale = 2, largestPage = 4096 / scale, border = 1;
// Around a surface, for its edge and its shadow.
constexpr int left = 4, top = 2, right = 4, bottom = 10;

double widthOf(const std::string& text, double size, int weight) {
    stage::TextStyle style;
    style.size = static_cast<float>(size);
    style.weight = weight;
    return stage::make<stage::Text>(text, style)->textWidth();
}

std::string escaped(const std::string& text) {
    std::string all;
    for (char letter : text) {
        if (letter == '&')
            all += "&amp;";
        else if (letter == '<')
            all += "&lt;";
        else
            all += letter;
    }
    return all;
}

// Puts captions into the text elements that name one, smaller where they wouldn't fit.
void fillCaptions(const Svg& svg, pugi::xml_node node, const Captions& captions,
                  const std::string& language) {
    if (auto key = node.attribute("data-caption")) {
        if (!captions.has(key.value())) svg.refuse(node, std::string("there is no caption ") + key.value());
        std::string text = captions.text(language, key.value());
        double size = std::atof(property(node, "font-size", "20").c_str());
        double room = node.attribute("data-width").as_double();
        double width = widthOf(text, size, std::atoi(property(node, "font-weight", "600").c_str()));
        if (room > 0 && width > room) {
            node.remove_attribute("font-size");
            node.append_attribute("font-size") = size * room / width;
        }
        while (node.first_child()) node.remove_child(node.first_child());
        node.append_child(pugi::node_pcdata).set_value(text.c_str());
    }
    for (auto child : node.children()) fillCaptions(svg, child, captions, language);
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
    for (auto& game : std::filesystem::directory_iterator(art / "atlas")) {
        for (auto& folder : std::filesystem::directory_iterator(game.path())) {
            auto& atlas = atlases.emplace_back(Atlas{game.path().filename(), folder.path().filename(), {}});
            readAtlas(folder.path(), atlas);
        }
    }
}

void Atlases::readAtlas(const Path& folder, Atlas& atlas) {
    for (auto& entry : std::filesystem::directory_iterator(folder)) {
        if (entry.path().extension() == ".list") readList(entry.path(), atlas);
        if (entry.path().extension() != ".svg") continue;
        addTexture(atlas, entry.path().stem(), entry.path(), 1,
                   [&](auto&) { return readFile(entry.path()); });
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

    double size = surface.attribute("data-size").as_double(20),
           padding = surface.attribute("data-padding").as_double();
    int weight = surface.attribute("data-weight").as_int(800);
    std::string caption = words.caption == "-" ? "" : captions.text(language, words.caption);
    double textWidth = caption.empty() ? 0 : widthOf(caption, size, weight);
    double iconWidth = icon ? icon.attribute("data-width").as_double(40) : 0;
    double gap = icon && !caption.empty() ? 10 : 0;

    auto cross = words.size.find('x');
    double height = cross == words.size.npos ? 0 : std::atof(words.size.c_str() + cross + 1);
    double width = words.size[0] == '*' ? std::ceil(textWidth + iconWidth + gap + 2 * padding)
                                        : std::atof(words.size.c_str());
    if (width <= 0 || height <= 0) words.refuse("can't read the size " + words.size);
    double room = width - 2 * padding - iconWidth - gap;
    if (textWidth > room) {
        size *= room / textWidth;
        textWidth = room;
    }
    double start = (width - iconWidth - gap - textWidth) / 2;
    std::ostringstream svg;
    svg << "<svg width=\"" << width + left + right << "\" height=\"" << height + top + bottom
        << "\"><g transform=\"translate(" << left << ' ' << top << ")\"><svg width=\"" << width
        << "\" height=\"" << height << "\" overflow=\"visible\">";
    for (auto part : surface.children()) svg << print(part);
    svg << "</svg>";
    if (icon) {
        svg << "<use href=\"#" << words.icon << "\" transform=\"translate(" << start + iconWidth / 2 << ' '
            << height / 2 << ")\"/>";
    }
    if (!caption.empty()) {
        svg << "<text x=\"" << start + iconWidth + gap << "\" y=\"" << height / 2 + size * 0.355
            << "\" font-size=\"" << size << "\" font-weight=\"" << weight << "\" fill=\""
            << surface.attribute("data-color").as_string("#FBF7EE") << "\">" << escaped(caption) << "</text>";
    }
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

void Atlases::write(const Path& package, const Path& cache) const {
    std::vector<std::future<void>> writing;
    for (auto& atlas : atlases) {
        for (std::string language : languages) {
            writing.push_back(
                std::async(std::launch::async, [&, language] { write(atlas, language, package, cache); }));
        }
    }
    for (auto& each : writing) each.get();
}

void Atlases::write(const Atlas& atlas, const std::string& language, const Path& package,
                    const Path& cache) const {
    std::vector<Box> boxes;
    std::string content;
    for (auto& texture : atlas.textures) {
        auto& picture = *texture.pictures.at(language);
        boxes.push_back(
            {picture.pixels.width / scale + 2 * border, picture.pixels.height / scale + 2 * border});
        content += texture.name + picture.name;
    }
    Path base = package / "atlas" / language / atlas.game / atlas.name;
    Path picture = base.string() + ".png", list = base.string() + ".xml";
    Path known = cache / ("atlas-" + language + "-" + atlas.game + "-" + atlas.name);
    std::string now = fingerprint(content);
    if (std::filesystem::exists(known) && readFile(known) == now && std::filesystem::exists(picture)) return;

    auto sizes = pack(boxes, largestPage);
    if (sizes.size() != 1) throw Fault(atlas.name, 1, "the textures don't fit into one picture");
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
    std::filesystem::create_directories(base.parent_path());
    if (!pixels.savePng(picture)) throw Fault(picture, 1, "can't be written");
    std::ostringstream text;
    document.save(text, "  ");
    writeFile(list, text.str());
    writeFile(known, now);
}

} // namespace art
