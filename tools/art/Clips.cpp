/*
 * Takes SVG drawings apart into pictures, text fields, plain fills and nested clips, and describes
 * them in clips.json. readFolder() sets svg, sheet and sheetName for the methods that read a file;
 * clip() starts a clip, and addGroup() walks its groups, giving a child a part of its own or
 * adding it to a run drawn as one picture. Links to other clips are checked once all files are
 * read. A part first refers to its picture by folder and name; write() packs the pages, then
 * settle() fills in the places.
 */
#include "Clips.h"
#include <cmath>
#include <sstream>

namespace art {

namespace {

constexpr double largeFill = 10'000; // from here on a plain rectangle is no picture, but drawn as it is
// From the top of a line to its letters' feet, in sizes of the font: SVG places texts by their feet.
constexpr double ascent = 1.069;

double rounded(double value) { return std::round(value * 1000) / 1000; }

// Leaves out text and comments between elements, elements with a namespace prefix, and those that
// SVG doesn't draw by themselves.
bool isDrawn(pugi::xml_node node) {
    std::string_view name = node.name();
    return node.type() == pugi::node_element && name.find(':') == name.npos && name != "defs" &&
           name != "title" && name != "desc" && name != "metadata";
}

// An id counts only on a group or a text, so a path or rect with one stays part of its picture.
std::string nameOf(pugi::xml_node node) {
    std::string_view kind = node.name();
    return kind == "g" || kind == "text" ? node.attribute("id").value() : "";
}

int frameOf(pugi::xml_node node) {
    std::string name = nameOf(node);
    return name.starts_with("frame-") ? std::atoi(name.c_str() + 6) : 0;
}

// Whether something in it is more than a part of a picture.
bool hasNames(pugi::xml_node node) {
    if (!nameOf(node).empty() || node.attribute("data-clip")) return true;
    for (auto child : node.children()) {
        if (isDrawn(child) && hasNames(child)) return true;
    }
    return false;
}

// Takes the highest of data-frames and the frame numbers: frame-1 and frame-5 with data-frames 10
// make 10. Named groups other than frames are skipped, as they are clips that count their own.
int countFrames(pugi::xml_node group) {
    int count = group.attribute("data-frames").as_int(1);
    for (auto child : group.children()) {
        if (int frame = frameOf(child)) count = std::max(count, frame);
        if (frameOf(child) || nameOf(child).empty()) count = std::max(count, countFrames(child));
    }
    return count;
}

// Drawn in one go with all that is inside.
bool isBound(pugi::xml_node node) {
    for (const char* each : {"opacity", "filter", "clip-path", "mask"}) {
        if (node.attribute(each)) return true;
    }
    return false;
}

// In a clip of which the size can change.
bool isGrowing(pugi::xml_node node) { return !property(node, "data-stretch").empty(); }

// Has a picture of its own.
bool isApart(pugi::xml_node node) {
    return node.attribute("data-apart") || node.attribute("data-solid") || node.attribute("data-scale") ||
           node.attribute("data-repeats") || node.attribute("data-keep");
}

// What its inside inherits.
std::string opened(pugi::xml_node group) {
    // The transform is left out because the matrix in Place has it already; here it would count
    // twice. Colours, fonts and strokes stay, as the children may rely on them.
    std::string all = "<g";
    for (auto attribute : group.attributes()) {
        std::string name = attribute.name();
        bool ours = name == "id" || name == "transform" || name.starts_with("data-");
        bool ofFile = name == "xmlns" || name == "width" || name == "height" || name == "viewBox" ||
                      name == "version" || name.find(':') != name.npos;
        if (!ours && !ofFile) all += " " + name + "=\"" + attribute.value() + "\"";
    }
    return all + ">";
}

// Gives six digits without the #, so #FB7 becomes FFBB77. Colour names such as red are refused.
std::string colorOf(const Svg& svg, pugi::xml_node node, std::string color) {
    if (color.size() == 4) color = {'#', color[1], color[1], color[2], color[2], color[3], color[3]};
    if (color.size() != 7 || color[0] != '#') svg.refuse(node, "a text field needs a colour like #FBF7EE");
    return color.substr(1);
}

} // namespace

Clips::Clips(const Path& art, const Shared& shared, const Captions& captions)
    : art(art), shared(shared), captions(captions) {
    readFolder(art / "clips", "common");
    for (auto& file : entries(art / "clips")) {
        if (std::filesystem::is_directory(file)) readFolder(file, file.filename());
    }
    // Only now, as a clip may use one from a file read after it.
    for (auto& other : others) {
        auto refuse = [&](const std::string& why) { throw Fault(other.file, other.line, why); };
        if (!clips.contains(other.name)) refuse("there is no clip " + other.name);
        if (isMadeOf(clips[other.name], other.file.stem()))
            refuse(other.name + " is made of this clip itself");
    }
}

// Follows `is` and the clips inside the parts. More than 20 steps count as yes, which ends the
// search in a ring elsewhere: if c uses a, and a and b use each other, looking for c would never
// end.
bool Clips::isMadeOf(const Json& clip, const std::string& name, int depth) const {
    if (clip.value("is", "") == name || depth > 20) return true;
    if (clip.contains("is") && isMadeOf(clips[clip["is"].get<std::string>()], name, depth + 1)) return true;
    return std::ranges::any_of(clip["parts"], [&](auto& part) {
        return part.contains("clip") && isMadeOf(part["clip"], name, depth + 1);
    });
}

void Clips::readFolder(const Path& folder, const std::string& name) {
    for (auto& path : entries(folder)) {
        if (path.extension() != ".svg") continue;
        Svg file(path, &shared);
        // Points at a local, so svg is good only until the end of this pass.
        svg = &file;
        sheet = &sheets[name];
        sheetName = name;
        std::string clipName = path.stem();
        if (clips.contains(clipName)) file.refuse(file.root(), "there is another clip " + clipName);
        cairo_matrix_t same;
        cairo_matrix_init_identity(&same);
        Json read = clip(file.root(), {same});
        read["size"] = {file.number(file.root(), "width"), file.number(file.root(), "height")};
        clips[clipName] = std::move(read);
    }
}

Clips::Json Clips::clip(pugi::xml_node group, Place place) {
    // frameCount and sounds belong to the clip being read. As clips nest, the outer values are put
    // aside here and must return at the end, or the outer clip's later frames would end by the
    // inner count.
    int outerCount = std::exchange(frameCount, countFrames(group));
    Json outerSounds = std::exchange(sounds, Json::object());
    // Frames inside count anew; those of the outer clip go on the part that holds this one.
    place.frames = {};
    Json made = Json::object(), parts = Json::array();
    if (std::string other = group.attribute("data-clip").value(); !other.empty()) {
        made["is"] = other;
        others.push_back({svg->file, svg->lineOf(group), other});
        if (auto size = group.attribute("data-size")) made["fit"] = numbersOf(group, "data-size", 2);
    }
    addGroup(group, place, parts);
    if (frameCount > 1) made["frames"] = frameCount;
    if (std::string_view(group.attribute("data-once").value()) == "yes") made["once"] = true;
    if (!sounds.empty()) made["sounds"] = std::move(sounds);
    if (group.attribute("data-stretch")) made["stretch"] = numbersOf(group, "data-stretch", 4);
    made["parts"] = std::move(parts);
    frameCount = outerCount;
    sounds = std::move(outerSounds);
    return made;
}

std::vector<double> Clips::numbersOf(pugi::xml_node node, const char* attribute, std::size_t count) const {
    std::istringstream stream(node.attribute(attribute).value());
    // Reading stops at the first thing that is no number, so "10,20" gives one number and is
    // refused where two are needed.
    std::vector<double> numbers{std::istream_iterator<double>(stream), {}};
    if (numbers.size() != count) {
        svg->refuse(node, std::string(attribute) + " needs " + std::to_string(count) + " numbers");
    }
    return numbers;
}

// Parts are added in the order of drawing. Neighbours that need no part of their own gather in run
// and become one picture. flush() has to come before any other part, or what lies beneath it would
// end up on top.
void Clips::addGroup(pugi::xml_node group, Place place, Json& parts) {
    std::string run;
    pugi::xml_node first;
    auto flush = [&] {
        if (!run.empty()) addPicture(first, run, place, parts);
        run.clear();
    };
    // The styles of the groups around travel as text, so that each picture can be wrapped in them;
    // depth counts the tags to close.
    place.groups += opened(group);
    ++place.depth;
    for (auto child : group.children()) {
        if (!isDrawn(child)) continue;
        if (!splits(child) && !isPlain(child, place.matrix)) {
            if (run.empty()) first = child;
            run += print(child);
            continue;
        }
        // Cut into parts, each would be faded or masked alone, and overlaps would show through.
        if (isBound(group))
            svg->refuse(child, "this can't stand in a group with opacity, filter, clip-path or mask");
        flush();
        if (isPlain(child, place.matrix)) {
            parts.push_back(plainPart(child, place));
            continue;
        }
        // The colours are read before the fill turns white in the loaded document, since they
        // can't be found afterwards. The picture keeps the shape, and the part gets the two
        // colours.
        if (Json light = lightOf(child); !light.is_null() && isGrowing(child)) {
            child.attribute("fill") = "#fff";
            addPicture(child, print(child), place, parts);
            parts.back()["light"] = std::move(light);
            continue;
        }
        if (isApart(child) && !hasNames(child)) {
            addPicture(child, print(child), place, parts);
            continue;
        }
        if (std::string_view(child.name()) == "text") {
            parts.push_back(textField(child, place));
            continue;
        }
        Place inner = place;
        cairo_matrix_t own = transformOf(*svg, child);
        cairo_matrix_multiply(&inner.matrix, &own, &place.matrix);
        if (int frame = frameOf(child)) {
            inner.frames = {frame, lastOf(child)};
            noteSound(child);
        } else if (std::string name = nameOf(child); !name.empty() || child.attribute("data-clip")) {
            // The shift goes to the part and has to leave the matrix before clip() gets it, or the
            // inside would be shifted twice. In a group scaled by 2, a child moved by 30 12 stands
            // at 60 24, and its pictures are still drawn at double size.
            double x = std::exchange(inner.matrix.x0, 0), y = std::exchange(inner.matrix.y0, 0);
            Json part = {{"name", name}, {"at", {rounded(x), rounded(y)}}, {"clip", clip(child, inner)}};
            if (std::string mask = child.attribute("data-mask").value(); !mask.empty()) {
                if (!child.parent().find_child_by_attribute("id", mask.c_str())) {
                    svg->refuse(child, "there is no " + mask + " beside it");
                }
                part["mask"] = mask;
            }
            if (child.attribute("data-hidden")) part["hidden"] = true;
            if (place.frames.first) part["frames"] = {place.frames.first, place.frames.last};
            parts.push_back(std::move(part));
            continue;
        }
        addGroup(child, inner, parts);
    }
    flush();
}

// The groups around may only shift the rectangle, as a fill has just a place and a size. 100 by
// 100 is just large enough; a smaller one goes into a picture unless it is fully transparent.
bool Clips::isPlain(pugi::xml_node shape, const cairo_matrix_t& matrix) const {
    if (std::string_view(shape.name()) != "rect" || isBound(shape) || isApart(shape)) return false;
    for (const char* each : {"stroke", "transform", "style"}) {
        if (shape.attribute(each)) return false;
    }
    if (shape.attribute("rx").as_double() > 0) return false;
    bool upright = matrix.xx == 1 && matrix.yy == 1 && matrix.xy == 0 && matrix.yx == 0;
    double size = shape.attribute("width").as_double() * shape.attribute("height").as_double();
    bool plain = shape.attribute("fill").value()[0] == '#' || !lightOf(shape).is_null();
    bool unseen = shape.attribute("fill-opacity").as_double(1) == 0; // for the pointer alone
    return upright && plain && (size >= largeFill || unseen);
}

Clips::Json Clips::plainPart(pugi::xml_node shape, const Place& place) const {
    Json light = lightOf(shape);
    if (light.is_null()) {
        std::string color = colorOf(*svg, shape, shape.attribute("fill").value());
        // A single colour is a light with the same colour at both ends.
        light = {color, color};
    }
    Json part = {{"fill", {svg->number(shape, "width"), svg->number(shape, "height")}},
                 {"light", light},
                 {"at",
                  {rounded(shape.attribute("x").as_double() + place.matrix.x0),
                   rounded(shape.attribute("y").as_double() + place.matrix.y0)}}};
    if (auto alpha = shape.attribute("fill-opacity")) part["alpha"] = alpha.as_double();
    if (place.frames.first) part["frames"] = {place.frames.first, place.frames.last};
    return part;
}

// A group splits when something deep inside does, so that addGroup() opens it. For one drawn in
// one go, only names and links inside or a picture of its own count.
bool Clips::splits(pugi::xml_node node) const {
    if (isBound(node)) return hasNames(node) || isApart(node);
    return !nameOf(node).empty() || node.attribute("data-clip") || isApart(node) ||
           (isGrowing(node) && !lightOf(node).is_null()) ||
           std::ranges::any_of(node.children(), [&](auto child) { return isDrawn(child) && splits(child); });
}

// Gives the two colours of a vertical gradient, or null for other fills, which then stay in a
// picture.
Clips::Json Clips::lightOf(pugi::xml_node shape) const {
    std::string fill = shape.attribute("fill").value();
    if (std::string_view(shape.name()) != "rect" || !fill.starts_with("url(#") || shape.attribute("filter")) {
        return nullptr;
    }
    auto gradient = svg->definition(fill.substr(5, fill.size() - 6));
    auto first = gradient.child("stop"), last = first.next_sibling("stop");
    // Without x1 and x2 a gradient in SVG runs from left to right, so the defaults 0 and 1 have to
    // differ here.
    bool isVertical = std::string_view(gradient.name()) == "linearGradient" && last &&
                      !last.next_sibling("stop") &&
                      gradient.attribute("x1").as_double() == gradient.attribute("x2").as_double(1) &&
                      !gradient.attribute("gradientUnits") && !first.attribute("stop-opacity");
    if (!isVertical) return nullptr;
    return {colorOf(*svg, first, first.attribute("stop-color").value()),
            colorOf(*svg, last, last.attribute("stop-color").value())};
}

// A frame lasts until the next higher number beside it, whatever their order in the file, or until
// the clip ends. With frame-1 and frame-5 in 10 frames, the first lasts from 1 to 4 and the second
// from 5 to 10.
int Clips::lastOf(pugi::xml_node frame) const {
    int number = frameOf(frame), last = frameCount;
    for (auto other : frame.parent().children()) {
        int next = frameOf(other);
        if (next == number && other != frame) svg->refuse(other, "a second " + nameOf(other));
        if (next > number) last = std::min(last, next - 1);
    }
    return last;
}

void Clips::noteSound(pugi::xml_node frame) {
    std::string sound = frame.attribute("data-sound").value();
    if (sound.empty()) return;
    if (!std::filesystem::exists(art / "sounds" / (sound + ".wav")))
        svg->refuse(frame, "there is no sound " + sound);
    sounds[std::to_string(frameOf(frame))] = sound;
}

void Clips::addPicture(pugi::xml_node from, const std::string& body, const Place& place, Json& parts) {
    auto& m = place.matrix;
    std::ostringstream text;
    text << "<g transform=\"matrix(" << m.xx << ' ' << m.yx << ' ' << m.xy << ' ' << m.yy << ' ' << m.x0
         << ' ' << m.y0 << ")\">" << place.groups << body;
    // One for each group in place.groups and one for the matrix.
    for (int i = 0; i <= place.depth; ++i) text << "</g>";
    double scale = std::atof(property(from, "data-scale", "2").c_str());
    if (scale <= 0 || scale > 4) svg->refuse(from, "data-scale is a number up to 4");
    auto picture = std::make_unique<Picture>(*svg, from, text.str(), scale);
    picture->isSolid = scale < 1 || property(from, "data-solid") == "yes";
    Json part = {{"picture", {sheetName, picture->name}}};
    if (place.frames.first) part["frames"] = {place.frames.first, place.frames.last};
    if (property(from, "data-repeats") == "yes") part["repeats"] = true;
    // A direction without a side gets the middle: "right" alone gives 1 and 0.5.
    if (std::string keep = property(from, "data-keep"); !keep.empty()) {
        auto has = [&](const char* side) { return keep.find(side) != keep.npos; };
        // How much of the clip's growth it moves by.
        part["keep"] = {has("left") ? 0 : has("right") ? 1 : 0.5, has("top") ? 0 : has("bottom") ? 1 : 0.5};
    }
    // The part has to take the name before this, as the picture is given away. If the sheet has
    // the name already, its first picture stays.
    sheet->emplace(picture->name, std::move(picture));
    parts.push_back(std::move(part));
}

Clips::Json Clips::textField(pugi::xml_node text, const Place& place) {
    double x = svg->number(text, "x"), y = svg->number(text, "y");
    cairo_matrix_t own = transformOf(*svg, text), matrix;
    cairo_matrix_multiply(&matrix, &own, &place.matrix);
    cairo_matrix_transform_point(&matrix, &x, &y);
    // The root of how much the area grows: scale(2) gives 2, so a font of 20 becomes 40, and a
    // rotation leaves it at 1.
    double grown = std::sqrt(std::abs(matrix.xx * matrix.yy - matrix.xy * matrix.yx));
    double size = std::atof(property(text, "font-size", "20").c_str()) * grown;
    double width = text.attribute("data-width").as_double() * grown;
    std::string anchor = property(text, "text-anchor", "start"),
                weight = property(text, "font-weight", "600");
    // SVG gives the anchor, but the part wants the left edge: with x 100 and width 60, middle
    // gives 70 and end 40.
    if (anchor == "middle") x -= width / 2;
    if (anchor == "end") x -= width;
    // The place is the top of the line: feet at 50 with size 20 give 28.62.
    Json part = {{"text", nameOf(text)},
                 {"at", {rounded(x), rounded(y - ascent * size)}},
                 {"size", rounded(size)},
                 {"weight", weight == "bold"     ? 700
                            : weight == "normal" ? 400
                                                 : std::atoi(weight.c_str())},
                 {"color", colorOf(*svg, text, property(text, "fill", "#FBF7EE"))}};
    if (anchor != "start") part["align"] = anchor == "middle" ? "center" : "right";
    if (property(text, "font-style") == "italic") part["italic"] = true;
    if (width > 0) part["width"] = rounded(width);
    if (auto height = text.attribute("data-height")) part["height"] = rounded(height.as_double() * grown);
    if (auto overflow = text.attribute("data-overflow")) part["overflow"] = overflow.value();
    if (std::string line = property(text, "stroke", "none"); line != "none") {
        part["contourColor"] = colorOf(*svg, text, line);
        part["contour"] = rounded(std::atof(property(text, "stroke-width", "1").c_str()) * grown);
    }
    if (std::string key = text.attribute("data-caption").value(); !key.empty()) {
        if (!captions.has(key)) svg->refuse(text, "there is no caption " + key);
        part["caption"] = key;
    }
    if (place.frames.first) part["frames"] = {place.frames.first, place.frames.last};
    return part;
}

std::vector<Picture*> Clips::pictures() const {
    std::vector<Picture*> all;
    for (auto& [folder, pictures] : sheets) {
        for (auto& [name, picture] : pictures) all.push_back(picture.get());
    }
    return all;
}

void Clips::write(const Path& package) {
    Pages pages(package);
    for (auto& [folder, pictures] : sheets) {
        std::vector<Picture*> all;
        for (auto& [name, picture] : pictures) all.push_back(picture.get());
        pages.add(folder, all);
    }
    // Each folder has to be added before its parts ask for their places, and finish() comes after
    // both.
    for (auto& [name, each] : clips.items()) settle(each, pages);
    writeFile(package / "clips.json", Json{{"pages", pages.finish()}, {"clips", clips}}.dump());
}

// A clip inside a part is settled along with it; one that `is` names has its own entry in clips
// and gets its turn from write().
void Clips::settle(Json& clip, const Pages& pages) {
    for (auto& part : clip["parts"]) {
        if (part.contains("clip")) settle(part["clip"], pages);
        if (part.contains("picture")) part.update(pages.placeOf(part["picture"][0], part["picture"][1]));
    }
}

} // namespace art
