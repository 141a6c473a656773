#include "Bench.h"
#include "games/tienlen/tests/LocalTable.h"
#include "stage/Page.h"
#include "stage/Scene.h"
#include <SDL.h>
#include <ctime>

namespace {

using namespace std::chrono_literals;

double processorTime() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

// Draws a stage without a display, and takes down how long the graphics driver works at that.
class Screen : public base::Tied {
public:
    explicit Screen(stage::Stage& root) : root(root) {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl,opengles2");
        SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
        SDL_InitSubSystem(SDL_INIT_VIDEO);
        window = SDL_CreateWindow("bench", 0, 0, 64, 36, SDL_WINDOW_OPENGL);
        renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_TARGETTEXTURE);
        scene = std::make_unique<stage::Scene>(renderer);
        root.draw = {this, &Screen::draw};
    }
    ~Screen() {
        root.draw = {};
        scene = nullptr;
        stage::Page::takeBack(renderer);
        SDL_DestroyRenderer(renderer);
        SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
    double driverTime = 0;

private:
    // What is drawn is only put down until the frame is presented.
    void draw() {
        if (!scene->draw(root, 1280, 720)) return;
        double start = processorTime();
        SDL_RenderPresent(renderer);
        std::uint32_t pixel = 0;
        SDL_Rect first{0, 0, 1, 1};
        SDL_RenderReadPixels(renderer, &first, SDL_PIXELFORMAT_ABGR8888, &pixel, 4);
        driverTime += processorTime() - start;
    }

    stage::Stage& root;
    SDL_Window* window;
    SDL_Renderer* renderer;
    std::unique_ptr<stage::Scene> scene;
};

// Seconds that the slowest frame of a whole match takes, with all that happens before it: messages, bots,
// motions, texts.
double worstFrame() {
    base::Loop loop;
    loop.random.seed(3);
    auto root = stage::make<stage::Stage>();
    Screen screen(*root);
    LocalTable table(*root);
    table.enter();
    for (int i = 0; i < 120; ++i) loop.advance(16667us); // the table comes up
    auto& deal = *table.game->dealCards_btn;
    double worst = 0;
    for (int i = 0; i < 60 || !deal.visible; ++i) {
        double start = processorTime() - screen.driverTime;
        if (i == 0) LocalTable::click(&deal);
        if (i % 20 == 19) table.play();
        loop.advance(16667us);
        worst = std::max(worst, processorTime() - screen.driverTime - start);
    }
    return worst;
}

// It has 4 ms. The best of several matches, since the machine has other things to do as well.
bench::Measure tableFrame("tienlen-worst-frame", bench::atMost, 0.4, [] {
    double best = worstFrame();
    for (int i = 0; i < 2; ++i) best = std::min(best, worstFrame());
    return bench::inLaps(best);
});

} // namespace
