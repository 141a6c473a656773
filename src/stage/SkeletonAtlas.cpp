#include "stage/SkeletonAtlas.h"
#include "base/Text.h"

namespace stage {

Point SkeletonAtlas::Region::texture(Point share) const {
    float x = (share.x * original.x - kept.x) / kept.width;
    float y = (share.y * original.y - kept.y) / kept.height;
    if (turned) return {page.x + y * page.width, page.y + (1 - x) * page.height};
    return {page.x + x * page.width, page.y + y * page.height};
}

SkeletonAtlas::SkeletonAtlas(const std::string& text, Point picture) {
    struct Entry {
        std::string name;
        bool turned = false;
        Point at, size, original, offset; // offset from the bottom left
    };
    std::vector<Entry> entries;
    Point page = picture;
    bool inPage = false; // behind its file name, before its first region
    int pages = 0;
    for (auto& line : base::split(text, "\n")) {
        std::string_view trimmed = base::trim(line);
        auto colon = trimmed.find(':');
        if (trimmed.empty()) {
            inPage = false;
        } else if (colon == trimmed.npos) {
            // The first name of a block is that of a picture. There is only one.
            if (!inPage) {
                inPage = true;
                if (++pages > 1) break;
            } else {
                entries.push_back({std::string(trimmed)});
            }
        } else {
            auto key = trimmed.substr(0, colon);
            auto values = base::split(trimmed.substr(colon + 1), ",");
            auto number = [&](std::size_t i) {
                return i < values.size() ? std::strtof(values[i].c_str(), nullptr) : 0.0f;
            };
            Point pair{number(0), number(1)};
            if (entries.empty()) {
                if (key == "size" && pair.x > 0 && pair.y > 0) page = pair;
                continue;
            }
            Entry& entry = entries.back();
            if (key == "rotate") entry.turned = base::trim(values[0]) == "true";
            if (key == "xy") entry.at = pair;
            if (key == "size") entry.size = pair;
            if (key == "orig") entry.original = pair;
            if (key == "offset") entry.offset = pair;
        }
    }
    for (Entry& entry : entries) {
        if (!(entry.size.x > 0 && entry.size.y > 0)) continue;
        if (!(entry.original.x > 0 && entry.original.y > 0)) entry.original = entry.size;
        Point lies = entry.turned ? Point{entry.size.y, entry.size.x} : entry.size;
        regions.try_emplace(
            entry.name, Region{{entry.at.x / page.x, entry.at.y / page.y, lies.x / page.x, lies.y / page.y},
                               entry.turned,
                               entry.original,
                               {entry.offset.x, entry.original.y - entry.offset.y - entry.size.y,
                                entry.size.x, entry.size.y}});
    }
}

const SkeletonAtlas::Region* SkeletonAtlas::region(const std::string& name) const {
    auto found = regions.find(name);
    return found == regions.end() ? nullptr : &found->second;
}

} // namespace stage
