#include "Bench.h"
#include "stage/Page.h"
#include "stage/Picture.h"
#include "stage/Window.h"

using namespace stage;

namespace {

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

} // namespace
