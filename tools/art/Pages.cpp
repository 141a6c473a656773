/*
 * Gathers the pictures of each folder on shared pages, writes those as files and remembers where
 * each picture stands. add() drops duplicates, packs the rest and copies the pixels; it fills the
 * list of pages and the map of places. finish() removes the page files that the list doesn't name,
 * so it has to come after the last add().
 */
#include "Pages.h"
#include "Packing.h"
#include "stage/PixelFile.h"
#include <cmath>
#include <cstring>

namespace art {

namespace {

constexpr int largestPage = 2048;
// Transparent, so that neighbours don't shine through, also where a page is shown at half its size: for that,
// pictures stand at even places too.
constexpr int border = 2;

// With an even border and even page widths, even boxes keep each position even: a picture 31 wide
// gets a box of 32 + 4 = 36.
int evenly(int length) { return length + length % 2; }

// Copies a picture into its box, which has a border around it.
void put(const stage::Pixels& from, stage::Pixels& page, const Box& box, bool isSolid) {
    int beyond = isSolid ? border : 0;
    for (int y = -beyond; y < from.height + beyond; ++y) {
        // Clamping repeats the first and last rows in the border of a solid picture; for others, y
        // stays inside the picture.
        const auto* row = from.at(0, std::clamp(y, 0, from.height - 1));
        auto* to = page.at(box.x + border, box.y + border + y);
        std::memcpy(to, row, from.width * 4u);
        if (!isSolid) continue;
        for (int side = 0; side < border; ++side) {
            // Repeats the row's first pixel to the left and its last one to the right, at 4 bytes
            // a pixel.
            std::memcpy(to - 4 * (side + 1), row, 4);
            std::memcpy(to + (from.width + side) * 4, row + from.width * 4 - 4, 4);
        }
    }
}

// Height needs no mention, as the width and the amount of data settle it. Solid pictures are kept
// apart from others because their borders differ.
std::string lookOf(const Picture& picture) {
    auto& data = picture.pixels.data;
    std::string_view bytes(reinterpret_cast<const char*>(data.data()), data.size());
    return std::to_string(picture.pixels.width) + (picture.isSolid ? "+" : "-") +
           std::to_string(std::hash<std::string_view>()(bytes));
}

double rounded(double value) { return std::round(value * 1000) / 1000; }

} // namespace

void Pages::add(const std::string& folder, const std::vector<Picture*>& pictures) {
    std::map<std::string, std::size_t> looks;
    std::vector<std::size_t> boxOf;
    std::vector<Box> boxes;
    std::vector<Picture*> shown;
    for (auto picture : pictures) {
        // For a new look, the number of boxes so far is the index of the box that is added below.
        // For a known look, emplace() keeps the earlier index.
        auto [look, isNew] = looks.emplace(lookOf(*picture), boxes.size());
        boxOf.push_back(look->second);
        if (!isNew) continue;
        boxes.push_back(
            {evenly(picture->pixels.width) + 2 * border, evenly(picture->pixels.height) + 2 * border});
        shown.push_back(picture);
        if (std::max(boxes.back().width, boxes.back().height) > largestPage) {
            throw Fault(picture->file, picture->line,
                        "this picture doesn't fit on a page: give it a lower data-scale");
        }
    }
    // Boxes count pages from 0 for each folder, while the list goes on across folders.
    int firstPage = static_cast<int>(list.size());
    auto sizes = pack(boxes, largestPage);
    for (int page = 0; page < static_cast<int>(sizes.size()); ++page) {
        stage::Pixels pixels(sizes[page].width, sizes[page].height);
        std::string content = std::to_string(pixels.width);
        for (std::size_t i = 0; i < boxes.size(); ++i) {
            if (boxes[i].page != page) continue;
            put(shown[i]->pixels, pixels, boxes[i], shown[i]->isSolid);
            // Looks and positions go into the file's name, so a page with another arrangement gets
            // another file, and one that exists needn't be packed again.
            content +=
                lookOf(*shown[i]) + "," + std::to_string(boxes[i].x) + "," + std::to_string(boxes[i].y) + ";";
        }
        std::string file = "pages/" + folder + "-" + fingerprint(content) + ".pixels";
        if (!std::filesystem::exists(package / file)) {
            auto size = std::pair(pixels.width, pixels.height);
            writeFile(package / file, stage::PixelFile::pack({&pixels, 1}, size, true, 9));
        }
        list.push_back({{"file", file}, {"width", pixels.width}, {"height", pixels.height}});
    }
    // Goes over duplicates too: they share a box but have their own name, scale and offset. With
    // left -5 and scale 2, "at" gets -2.5 units.
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        auto& picture = *pictures[i];
        auto& box = boxes[boxOf[i]];
        places[folder + "/" + picture.name] = {
            {"picture",
             {firstPage + box.page, box.x + border, box.y + border, picture.pixels.width,
              picture.pixels.height}},
            {"scale", picture.scale},
            {"at", {rounded(picture.left / picture.scale), rounded(picture.top / picture.scale)}}};
    }
}

nlohmann::json Pages::finish() const {
    std::set<Path> files;
    for (auto& page : list) files.insert(package / page["file"]);
    for (auto& file : entries(package / "pages")) {
        if (!files.contains(file)) std::filesystem::remove(file);
    }
    return list;
}

} // namespace art
