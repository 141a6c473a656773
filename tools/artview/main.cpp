// Shows drawn clips as the program draws them: artview OUT.png WHAT... puts them side by side into a picture of
// 1920 x 1080. WHAT is a clip, with a frame and a size if wanted: Card_5, Button@3, Panel=400x120, or the path of
// any picture.
#include "stage/Clip.h"
#include "stage/Picture.h"
#include "stage/Window.h"
#include <iostream>

int main(int count, char** arguments) {
    if (count < 3) {
        std::cerr << "usage: artview OUT.png CLIP[@FRAME][=WIDTHxHEIGHT]...\n";
        return 2;
    }
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    if (const char* language = std::getenv("ART_LANGUAGE")) stage::Clip::setLanguage(language);
    base::Loop loop;
    auto root = stage::make<stage::Stage>();
    stage::Window window(*root, "art", 1920, 1080);
    root->drawing().rect({0, 0, 1280, 720}, 0x0B1829);
    float x = 20, y = 20, line = 0;
    for (int i = 2; i < count; ++i) {
        std::string what = arguments[i];
        int frame = 1, width = 0, height = 0;
        if (auto at = what.find('='); at != what.npos) {
            std::sscanf(what.c_str() + at, "=%dx%d", &width, &height);
            what.resize(at);
        }
        if (auto at = what.find('@'); at != what.npos) {
            frame = std::atoi(what.c_str() + at + 1);
            what.resize(at);
        }
        stage::Ref<stage::Node> node;
        if (what.find('.') != what.npos) {
            node = stage::make<stage::Picture>(stage::Image::load(what, 2));
        } else {
            auto clip = stage::make<stage::Clip>(what);
            clip->gotoAndStop(frame);
            if (width) clip->fit(static_cast<float>(width), static_cast<float>(height));
            node = clip;
        }
        root->add(node);
        auto box = node->bounds();
        if (x > 20 && x + box.width > 1270) {
            x = 20;
            y += line + 12;
            line = 0;
        }
        if (box.width < 1270) node->place(x - box.x, y - box.y);
        x += box.width + 12;
        line = std::max(line, box.height);
    }
    return window.picture().savePng(arguments[1]) ? 0 : 1;
}
