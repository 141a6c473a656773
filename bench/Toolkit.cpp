#include "Drag.h"
#include "Screen.h"
#include "club/WebServer.h"
#include "stage/Page.h"
#include "stage/Photo.h"
#include "stage/Picture.h"
#include "stage/TextInput.h"
#include "stage/Window.h"
#include "ui/IOSScrollArea.h"
#include "ui/ImageLoader.h"
#include <fstream>
#include <malloc.h>
#include <unistd.h>

using namespace stage;

namespace {

// Processor seconds that a finger takes which drags a list up and down and lets it slide. Ten rows are seen.
double scrolling(int count) {
    base::Loop loop;
    auto root = make<Stage>();
    bench::Screen screen(1280, 720);
    double presenting = 0;
    loop.onFrame([&] {
        root->runFrame();
        screen.scene->draw(*root, 1280, 720);
        double start = bench::processorTime();
        screen.present();
        presenting += bench::processorTime() - start;
    });
    auto rows = root->addNew<Sprite>("rows");
    for (int i = 0; i < count; ++i) {
        auto row = rows->addNew<Sprite>("row");
        row->drawing().round({0, 0, 500, 56}, 8, {0x1A3858});
        row->y = static_cast<float>(i) * 64;
        row->addNew<Text>("name", "row " + std::to_string(i % 20));
        row->addNew<Text>("coins", "5,000")->x = 400;
    }
    auto area = root->addNew<ui::IOSScrollArea>("area", 500.0f, 640.0f);
    area->Initialize(ui::IOSScrollArea::VERTICAL, rows);
    loop.advance(100ms);
    return bench::dragging(loop, *root, presenting);
}

// A long list costs what shows of it: as much as a short one.
bench::Measure list("toolkit-long-list", bench::atMost, 1.5, [] { return scrolling(1000) / scrolling(30); });

// Pixels sent to the graphics card for a picture that stands on the stage twice, against one that is there
// once.
bench::Measure uploads("toolkit-uploads", bench::atMost, 1, [] {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    base::Loop loop;
    auto root = make<Stage>();
    Window window(*root, "bench");
    auto uploaded = [&](int times) {
        loop.advance(100ms);
        std::int64_t before = Page::uploaded;
        auto image = Image::of(Pixels(800, 600));
        for (int i = 0; i < times; ++i)
            root->addNew<Picture>("picture", image)->x = 10 * static_cast<float>(i);
        loop.wantFrame();
        loop.advance(100ms);
        return static_cast<double>(Page::uploaded - before);
    };
    return uploaded(2) / uploaded(1);
});

double heldMemory() {
    malloc_trim(0); // what is free doesn't count
    std::size_t all = 0, pages = 0;
    std::ifstream("/proc/self/statm") >> all >> pages;
    return static_cast<double>(pages) * static_cast<double>(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

// MiB that 500 letters cost, typed into a large field.
bench::Measure typing("typing-memory-mib", bench::atMost, 20, [] {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    base::Loop loop;
    auto root = make<Stage>();
    Window window(*root, "bench");
    auto field = root->addNew<TextInput>("field", 900.0f, 400.0f);
    field->setWrapping(true);
    field->focus();
    auto type = [&](int count) {
        for (int i = 0; i < count; ++i) {
            root->typeText(i % 6 ? "a" : " ");
            loop.wantFrame();
            loop.advance(20ms);
        }
    };
    type(20);
    double before = heldMemory();
    type(500);
    return heldMemory() - before;
});

// MiB that stay behind when lists with a soft end are opened, dragged and closed, each of another height.
bench::Measure softEnds("soft-ends-memory-mib", bench::atMost, 8, [] {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    base::Loop loop;
    auto root = make<Stage>();
    Window window(*root, "bench");
    auto open = [&](int height) {
        auto list = root->addNew<Sprite>("list"), light = root->addNew<Sprite>("light");
        light->drawing().rect({0, 0, 1000, static_cast<float>(height)},
                              Fill::linear({0, 0}, {0, 1}, {{0.7f, {0xFFFFFF}}, {1, {0xFFFFFF, 0}}}));
        list->setMask(light);
        auto rows = list->addNew<Sprite>("rows");
        rows->drawing().rect({0, 0, 1000, 300}, {0x1A3858});
        for (int y = 0; y < 300; y += 10) {
            rows->y = static_cast<float>(y);
            loop.wantFrame();
            loop.advance(20ms);
        }
        list->removeFromParent();
        light->removeFromParent();
    };
    open(300);
    double before = heldMemory();
    for (int height = 301; height < 340; ++height) open(height);
    return heldMemory() - before;
});

// MiB that the pictures of a hundred people cost, beyond those of twenty.
bench::Measure people("people-memory-mib", bench::atMost, 30, [] {
    base::Loop loop;
    device::Http http;
    ui::ImageLoader images;
    club::WebServer server;
    Pixels noise(1000, 1000);
    for (std::size_t i = 0; i < noise.data.size(); ++i)
        noise.data[i] = static_cast<std::uint8_t>((i * 2654435761u) >> 24);
    server.put("/person.jpg", club::Answer{photo::jpeg(noise, 60), 200, "image/jpeg"});
    int there = 0;
    auto see = [&](int count) {
        for (int end = there + count; there < end;) {
            int before = there;
            images.loadImagePath(server.address("/person.jpg?" + std::to_string(there)),
                                 {.onComplete = [&] { ++there; }});
            loop.until([&] { return there > before; });
        }
    };
    see(20);
    double before = heldMemory();
    see(80);
    return heldMemory() - before;
});

} // namespace
