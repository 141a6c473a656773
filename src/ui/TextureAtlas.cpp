#include "ui/TextureAtlas.h"
#include "base/Log.h"
#include "base/Loop.h"
#include "base/Text.h"
#include "device/Files.h"
#include <pugixml.hpp>

namespace ui {

void TextureAtlas::load(const std::string& path, base::Call<Ref<TextureAtlas>> done) {
    struct Files {
        stage::Pixels pixels;
        std::optional<std::string> text;
    };
    auto files = std::make_shared<Files>();
    bool isFont = base::lower(path.substr(path.rfind('/') + 1)).find("font") != std::string::npos;
    base::Loop::current().work(
        [files, path, isFont] {
            files->pixels = stage::Pixels::load(path + ".png");
            files->text = device::readFile(path + (isFont ? ".fnt" : ".xml"), 4 << 20);
        },
        [files, path, isFont, done] {
            auto atlas = base::make<TextureAtlas>();
            bool sound = !files->pixels.isEmpty() && files->text && !files->text->empty();
            if (sound && isFont) atlas->description = *files->text;
            if (sound && !isFont) sound = atlas->parse(*files->text);
            if (!sound) {
                base::logOnce("no atlas " + path);
                return done(nullptr);
            }
            atlas->whole = Image::of(std::move(files->pixels), atlas->scale);
            done(atlas);
        });
}

bool TextureAtlas::parse(const std::string& xml) {
    pugi::xml_document document;
    if (!document.load_string(xml.c_str())) return false;
    pugi::xml_node root = document.document_element();
    scale = std::clamp(root.attribute("scale").as_float(1), 0.1f, 8.0f);
    for (pugi::xml_node each : root.children("SubTexture")) {
        regions[each.attribute("name").as_string()] = {
            each.attribute("x").as_float(), each.attribute("y").as_float(),
            std::trunc(each.attribute("width").as_float()), std::trunc(each.attribute("height").as_float())};
    }
    return true;
}

Ref<Image> TextureAtlas::getTexture(const std::string& name) {
    auto known = textures.find(name);
    if (known != textures.end()) return known->second;
    auto region = regions.find(name);
    if (region == regions.end()) return nullptr;
    return textures[name] = whole->cut(region->second);
}

} // namespace ui
