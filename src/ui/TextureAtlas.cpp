#include "ui/TextureAtlas.h"
#include "base/Log.h"
#include "base/Loop.h"
#include "base/Text.h"
#include "device/Files.h"
#include "stage/Page.h"

namespace ui {

using stage::PixelFile;
using stage::TextureList;

void TextureAtlas::load(const std::string& path, base::Call<Ref<TextureAtlas>> done, bool many,
                        const std::string& behind) {
    struct Files {
        Ref<TextureAtlas> atlas = base::make<TextureAtlas>(); // nobody else knows it yet
        bool isSound = false;
    };
    auto files = std::make_shared<Files>();
    base::Loop::current().work(
        [files, path, many, behind] {
            TextureAtlas& atlas = *files->atlas;
            files->isSound = atlas.read(path, many);
            if (behind.empty() || atlas.isBitMapFont()) return;
            atlas.behind = base::make<TextureAtlas>();
            if (!atlas.behind->read(behind, many)) atlas.behind = nullptr;
        },
        [files, path, done] {
            auto atlas = std::exchange(files->atlas, nullptr);
            if (!files->isSound) {
                base::logOnce("no atlas " + path);
                return done(nullptr);
            }
            done(atlas);
        });
}

Ref<TextureAtlas> TextureAtlas::packaged(const std::string& path) {
    auto atlas = base::make<TextureAtlas>();
    return atlas->read(path, true) ? atlas : nullptr;
}

bool TextureAtlas::isFont(const std::string& path) {
    return base::lower(path.substr(path.rfind('/') + 1)).find("font") != std::string::npos;
}

bool TextureAtlas::read(const std::string& path, bool many) {
    auto text = device::readFile(path + descriptionOf(path), 4 << 20);
    if (!text || text->empty()) return false;
    if (isFont(path)) description = *text;
    bool isApart = many && !isFont(path);
    if (!open(path, *text, isApart) && !make(path, *text, isApart)) return false;
    if (!isApart) whole = pixels->image(0, list.scale);
    return true;
}

bool TextureAtlas::open(const std::string& path, const std::string& text, bool apart) {
    pixels = PixelFile::open(path + ".pixels");
    if (!pixels) return false;
    auto [width, height] = pixels->wholeSize();
    if (auto read = TextureList::read(text, width, height)) list = std::move(*read);
    return pixels->count() == (apart ? list.regions.size() : 1);
}

bool TextureAtlas::make(const std::string& path, const std::string& text, bool apart) {
    auto picture = stage::Pixels::load(path + ".png");
    auto read = TextureList::read(text, picture.width, picture.height);
    if (picture.isEmpty() || (!read && !isBitMapFont())) return false; // a font's may be no XML
    list = read.value_or(TextureList());
    std::string bytes = list.pack(picture, apart, 1);
    device::changeFile(
        path + ".pixels", [bytes](auto&) { return bytes; }, true);
    pixels = PixelFile::of(std::move(bytes));
    return pixels != nullptr;
}

void TextureAtlas::prepare() {
    if (whole) whole->page->prepare();
}

Ref<Image> TextureAtlas::getTexture(const std::string& name) {
    auto known = textures.find(name);
    if (known != textures.end()) return known->second;
    auto region = list.regions.find(name);
    if (region == list.regions.end() && behind) {
        behind->prepare();
        return textures[name] = behind->getTexture(name);
    }
    if (region == list.regions.end()) {
        base::logOnce("no texture " + name);
        return nullptr;
    }
    auto number = static_cast<std::size_t>(std::distance(list.regions.begin(), region));
    return textures[name] = whole ? whole->cut(region->second) : pixels->image(number, list.scale);
}

} // namespace ui
