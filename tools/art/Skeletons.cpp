/*
 * Reads skeleton files, draws the pieces that they show and writes for each skeleton a page, an
 * atlas and its JSON. Reading collects the names of the pieces per slot and makes one picture for
 * each name, shared by all skeletons. The pictures from pictures() must be drawn before write(),
 * which takes sizes and offsets from their pixels.
 */
#include "Skeletons.h"
#include "Packing.h"
#include <cstring>
#include <sstream>

namespace art {

namespace {

constexpr int border = 2, largestPage = 2048;

} // namespace

Skeletons::Skeletons(const Path& art, const Shared& shared) {
    for (auto& folder : entries(art / "animation")) {
        for (auto& file : entries(folder)) read(file, folder.filename(), shared);
    }
}

// A piece counts as shown if a slot starts with it or an animation switches to it. Faults in the
// JSON, such as a missing "slots" or "animations", are passed on with the file's name.
void Skeletons::read(const Path& file, const std::string& group, const Shared& shared) {
    Skeleton made{group, file.stem(), {}, {}};
    try {
        made.json = nlohmann::json::parse(readFile(file));
        auto show = [&](const std::string& slot, const nlohmann::json& piece) {
            // A slot without an attachment, or a key that hides it, has null here and needs no
            // picture.
            if (piece.is_string()) made.slots[slot].insert(piece);
        };
        for (auto& slot : made.json.at("slots"))
            show(slot.at("name"), slot.value("attachment", nlohmann::json()));
        for (auto& animation : made.json.at("animations")) {
            auto slots = animation.value("slots", nlohmann::json::object());
            for (auto& [slot, lines] : slots.items()) {
                for (auto& key : lines.value("attachment", nlohmann::json::array())) show(slot, key["name"]);
            }
        }
    } catch (const nlohmann::json::exception& fault) {
        throw Fault(file, 1, fault.what());
    }
    for (auto& [slot, names] : made.slots) {
        for (auto& name : names) {
            // The first file that names a piece makes its picture, and faults in drawing it are
            // reported for that file.
            if (pieces.contains(name)) continue;
            std::string id = "animation-" + name, body = "<use href=\"#" + id + "\"/>";
            Svg svg(file, "<svg>" + body + "</svg>", &shared);
            // Two pixels a unit unless the shared drawing says otherwise.
            double scale = svg.definition(id).attribute("data-scale").as_double(2);
            pieces[name] = std::make_unique<Picture>(svg, svg.root(), body, scale);
        }
    }
    // Comes last because it empties made, whose slots are used above.
    skeletons.push_back(std::move(made));
}

std::vector<Picture*> Skeletons::pictures() const {
    std::vector<Picture*> all;
    for (auto& [name, picture] : pieces) all.push_back(picture.get());
    return all;
}

void Skeletons::write(const Path& package) const {
    for (auto& each : skeletons) {
        Path folder = package / "animation" / each.group / each.name;
        std::filesystem::create_directories(folder);
        write(each, folder);
    }
}

// Works on a copy of the JSON and adds the attachments with their places to its default skin. A
// piece that several slots show gets an entry in each, but stands on the page once.
void Skeletons::write(const Skeleton& skeleton, const Path& folder) const {
    nlohmann::json json = skeleton.json;
    std::set<std::string> used;
    for (auto& [slot, names] : skeleton.slots) {
        for (auto& name : names) {
            const Picture& piece = *pieces.at(name);
            // An attachment is placed by its middle, in units. With left -20, a width of 60 pixels
            // and a scale of 2, x is -10 + 15 = 5; with top -10 and a height of 40, y is -(-5 +
            // 10) = -5.
            double width = piece.pixels.width / piece.scale, height = piece.pixels.height / piece.scale;
            // In skeletons y points up.
            json["skins"]["default"][slot][name] = {{"x", piece.left / piece.scale + width / 2},
                                                    {"y", -(piece.top / piece.scale + height / 2)},
                                                    {"width", width},
                                                    {"height", height}};
            used.insert(name);
        }
    }
    std::vector<Box> boxes;
    for (auto& name : used) {
        auto& pixels = pieces.at(name)->pixels;
        boxes.push_back({pixels.width + 2 * border, pixels.height + 2 * border});
    }
    auto sizes = pack(boxes, largestPage);
    Path picture = folder / (skeleton.name + ".png");
    // pack() gives no page if a piece is too large or there are no pieces, and several if they
    // need more room; each of these ends here.
    if (sizes.size() != 1) throw Fault(picture, 1, "the pieces don't fit into one picture");
    stage::Pixels page(sizes[0].width, sizes[0].height);
    std::ostringstream text;
    text << skeleton.name << ".png\nsize: " << page.width << ',' << page.height
         << "\nformat: RGBA8888\nfilter: Linear,Linear\nrepeat: none\n";
    // Boxes were added in the order of the set and pack() leaves them in it, so both can be walked
    // side by side.
    auto box = boxes.begin();
    for (auto& name : used) {
        auto& from = pieces.at(name)->pixels;
        int x = box->x + border, y = box->y + border;
        for (int row = 0; row < from.height; ++row)
            std::memcpy(page.at(x, y + row), from.at(0, row), from.width * 4u);
        // The position leaves out the border. Original size and offset say that nothing was
        // trimmed, because the attachment in the JSON already accounts for it.
        text << name << "\n  rotate: false\n  xy: " << x << ", " << y << "\n  size: " << from.width << ", "
             << from.height << "\n  orig: " << from.width << ", " << from.height
             << "\n  offset: 0, 0\n  index: -1\n";
        ++box;
    }
    if (!page.savePng(picture)) throw Fault(picture, 1, "can't be written");
    writeFile(folder / (skeleton.name + ".atlas"), text.str());
    writeFile(folder / (skeleton.name + ".json"), json.dump());
}

} // namespace art
