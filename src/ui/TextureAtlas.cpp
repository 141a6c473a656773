#include "ui/TextureAtlas.h"
#include "base/Log.h"
#include "base/Loop.h"
#include "base/Text.h"
#include "device/Files.h"
#include "stage/Page.h"
#include <pugixml.hpp>

namespace ui {

void TextureAtlas::load(const std::string& path, base::Call<Ref<TextureAtlas>> done, bool many) {
    struct Files {
        Ref<TextureAtlas> atlas = base::make<TextureAtlas>(); // nobody else knows it yet
        stage::Pixels pixels;
        bool isSound = false;
    };
    auto files = std::make_shared<Files>();
    base::Loop::current().work(
        [files, path, many] {
            bool isFont = base::lower(path.substr(path.rfind('/') + 1)).find("font") != std::string::npos;
            files->pixels = stage::Pixels::load(path + ".png");
            auto text = device::readFile(path + (isFont ? ".fnt" : ".xml"), 4 << 20);
            files->isSound = !files->pixels.isEmpty() && text && !text->empty();
            if (!files->isSound) return;
            if (isFont) {
                files->atlas->description = *text;
                return;
            }
            files->isSound = files->atlas->parse(*text, files->pixels);
            if (many && files->isSound) files->atlas->takeApart(std::exchange(files->pixels, {}));
        },
        [files, path, done] {
            if (!files->isSound) {
                base::logOnce("no atlas " + path);
                return done(nullptr);
            }
            auto atlas = std::exchange(files->atlas, nullptr);
            if (!files->pixels.isEmpty()) {
                atlas->whole = atlas->image(std::move(files->pixels),
                                            [path] { return stage::Pixels::load(path + ".png"); });
            }
            done(atlas);
        });
}

void TextureAtlas::takeApart(const stage::Pixels& pixels) {
    auto pixel = [this](float units) { return static_cast<int>(units * scale); };
    for (auto& [name, region] : regions) {
        apart[name] = {pixels, pixel(region.x), pixel(region.y), pixel(region.width), pixel(region.height)};
    }
}

bool TextureAtlas::parse(const std::string& xml, const stage::Pixels& pixels) {
    pugi::xml_document document;
    if (!document.load_string(xml.c_str())) return false;
    pugi::xml_node root = document.document_element();
    scale = std::clamp(root.attribute("scale").as_float(1), 0.1f, 8.0f);
    stage::Rect all{0, 0, static_cast<float>(pixels.width) / scale,
                    static_cast<float>(pixels.height) / scale};
    for (pugi::xml_node each : root.children("SubTexture")) {
        stage::Rect region{each.attribute("x").as_float(), each.attribute("y").as_float(),
                           std::trunc(each.attribute("width").as_float()),
                           std::trunc(each.attribute("height").as_float())};
        region = region.within(all);
        if (!region.isEmpty()) regions[each.attribute("name").as_string()] = region;
    }
    return true;
}

Ref<Image> TextureAtlas::getTexture(const std::string& name) {
    auto known = textures.find(name);
    if (known != textures.end()) return known->second;
    auto region = regions.find(name);
    if (region == regions.end()) return nullptr;
    auto packed = apart.find(name);
    if (packed == apart.end()) return textures[name] = whole->cut(region->second);
    return textures[name] =
               image(packed->second.unpack(), [pixels = packed->second] { return pixels.unpack(); });
}

// On a page of its own, which takes no more room than the window shows.
Ref<Image> TextureAtlas::image(stage::Pixels pixels, std::function<stage::Pixels()> source) const {
    stage::Rect area{0, 0, static_cast<float>(pixels.width), static_cast<float>(pixels.height)};
    auto page = base::make<stage::Page>(pixels.width, pixels.height);
    if (scale == 2) page->source = std::move(source);
    page->write(std::move(pixels));
    return base::make<Image>(page, area, scale);
}

} // namespace ui
