#include "stage/ClipArt.h"
#include "base/File.h"
#include "base/Log.h"
#include "base/Package.h"
#include "stage/Page.h"
#include <nlohmann/json.hpp>
#include <zstd.h>

namespace stage {

using base::Json;

namespace {

std::string readFile(const std::string& name) {
    auto bytes = base::readFile(base::packaged(name));
    if (!bytes) base::logOnce("no file " + base::packaged(name));
    return bytes.value_or("");
}

Json readJson(const std::string& name) { return base::parseJson(readFile(name)).value_or(Json::object()); }

} // namespace

ClipArt& ClipArt::shared() {
    static ClipArt art;
    return art;
}

ClipArt::ClipArt() {
    Json all = readJson("clips.json");
    for (auto& page : base::listOf(all, "pages")) {
        sheets.push_back(
            {base::text(page, "file"), base::integer(page, "width"), base::integer(page, "height"), {}, {}});
    }
    clips = std::make_unique<Json>(std::move(all["clips"]));
}

const Json& ClipArt::clip(const std::string& name) const { return base::member(*clips, name); }

Pixels ClipArt::read(const std::string& file, int width, int height) {
    std::string bytes = readFile(file);
    Pixels pixels(width, height);
    std::size_t size = ZSTD_decompress(pixels.data.data(), pixels.data.size(), bytes.data(), bytes.size());
    if (size != pixels.data.size()) base::logOnce("can't read the pictures in " + file);
    return pixels;
}

void ClipArt::prepare(const std::string& folder) {
    for (auto& sheet : sheets) {
        if (sheet.page || sheet.coming.valid() || !sheet.file.starts_with("pages/" + folder + "-")) continue;
        sheet.coming = std::async(std::launch::async, read, sheet.file, sheet.width, sheet.height);
    }
}

base::Ref<Page> ClipArt::page(int number) {
    auto& sheet = sheets.at(number);
    if (sheet.page) return sheet.page;
    auto page = base::make<Page>(sheet.width, sheet.height);
    page->source = [file = sheet.file, width = sheet.width, height = sheet.height] {
        return read(file, width, height);
    };
    page->write(sheet.coming.valid() ? sheet.coming.get() : read(sheet.file, sheet.width, sheet.height));
    sheet.page = page;
    return page;
}

base::Ref<Image> ClipArt::picture(const Json& part) {
    auto& place = part["picture"];
    return base::make<Image>(page(place[0]), Rect{place[1], place[2], place[3], place[4]}, part["scale"]);
}

std::string ClipArt::caption(const std::string& key) {
    auto& table = captions[language];
    if (!table) table = std::make_unique<Json>(readJson("captions/" + language + ".json"));
    std::string text = base::text(*table, key);
    if (text.empty()) base::logOnce("no caption " + key);
    return text;
}

} // namespace stage
