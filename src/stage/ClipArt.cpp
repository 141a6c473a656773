/*
 * Holds the one shared store of clip descriptions, pages of pictures and captions, and makes
 * images out of it. The constructor reads the descriptions and sets up a page for each file, with
 * a function to read its pixels. Caption tables are read one by one, when a caption in that
 * language is first asked for.
 */
#include "stage/ClipArt.h"
#include "base/File.h"
#include "base/Log.h"
#include "base/Package.h"
#include "stage/Page.h"
#include "stage/PixelFile.h"
#include <nlohmann/json.hpp>

namespace stage {

using base::Json;

namespace {

std::string readFile(const std::string& name) {
    auto bytes = base::readFile(base::packaged(name));
    if (!bytes) base::logOnce("no file " + base::packaged(name));
    return bytes.value_or("");
}

// A file that is missing or can't be parsed counts as an empty object, so callers go on with
// nothing in it.
Json readJson(const std::string& name) { return base::parseJson(readFile(name)).value_or(Json::object()); }

} // namespace

ClipArt& ClipArt::shared() {
    static ClipArt art;
    return art;
}

ClipArt::ClipArt() {
    Json all = readJson("clips.json");
    for (auto& page : base::listOf(all, "pages")) {
        std::string file = base::text(page, "file");
        auto source = [path = base::packaged(file)](bool half) {
            auto pixels = PixelFile::open(path);
            if (!pixels) base::logOnce("no pictures in " + path);
            return pixels ? pixels->read(0, half) : Pixels();
        };
        sheets.push_back({file, base::make<Page>(base::integer(page, "width"), base::integer(page, "height"),
                                                 std::move(source))});
    }
    clips = std::make_unique<Json>(std::move(all["clips"]));
}

const Json& ClipArt::clip(const std::string& name) const { return base::member(*clips, name); }

void ClipArt::prepare(const std::string& folder) {
    for (auto& sheet : sheets) {
        // The dash ends the folder's name: ui takes pages/ui-1 but not pages/uikit-1.
        if (sheet.file.starts_with("pages/" + folder + "-")) sheet.page->prepare();
    }
}

base::Ref<Image> ClipArt::picture(const Json& part) {
    auto& place = part["picture"];
    // The first number picks the page and the rest are the rectangle; at() throws for a page that
    // doesn't exist.
    return base::make<Image>(sheets.at(place[0]).page, Rect{place[1], place[2], place[3], place[4]},
                             part["scale"]);
}

std::string ClipArt::caption(const std::string& key) {
    auto& table = captions[language];
    // An empty table is kept too, so a missing file isn't tried again.
    if (!table) table = std::make_unique<Json>(readJson("captions/" + language + ".json"));
    std::string text = base::text(*table, key);
    if (text.empty()) base::logOnce("no caption " + key);
    return text;
}

} // namespace stage
