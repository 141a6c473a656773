#include "Bench.h"
#include "Screen.h"
#include "stage/Motion.h"
#include "stage/Picture.h"
#include "stage/Text.h"
#include "stage/Window.h"
#include <limits>

using namespace stage;
using bench::processorTime;

namespace {

// A stage that is drawn without a display, as the window would, with the processor time of each frame taken
// from its first motion to its last pixel.
class Theatre : public base::Tied {
public:
    Theatre() {
        root->draw = {this, &Theatre::draw};
        loop.onFrame({this, [this] {
                          started = processorTime(CLOCK_PROCESS_CPUTIME_ID);
                          root->runFrame();
                      }});
    }
    ~Theatre() { root->draw = {}; }

    // How much longer a frame takes than a bare call with the same rectangles: the shortest of each, which no
    // other program has disturbed.
    double frameAgainstBareCall() {
        loop.advance(500ms);
        frame = bareCall = std::numeric_limits<double>::max();
        loop.advance(6s);
        return frame / bareCall;
    }

    base::Loop loop;
    Ref<Stage> root = make<Stage>();

private:
    void draw() {
        if (!screen.scene->draw(*root, 1280, 720)) return;
        screen.present();
        frame = std::min(frame, processorTime(CLOCK_PROCESS_CPUTIME_ID) - started);
        vertices = screen.scene->batches().vertices;
        int count = screen.scene->batches().quads;
        for (int first = static_cast<int>(corners.size()) / 6; first < count; ++first)
            for (int corner : {0, 1, 2, 0, 2, 3}) corners.push_back(first * 4 + corner);

        SDL_Texture* texture = Image::white().page->texture(screen.renderer);
        double start = processorTime(CLOCK_PROCESS_CPUTIME_ID);
        SDL_RenderGeometry(screen.renderer, texture, vertices.data(), count * 4, corners.data(), count * 6);
        screen.endFrame();
        bareCall = std::min(bareCall, processorTime(CLOCK_PROCESS_CPUTIME_ID) - start);
    }

    bench::Screen screen{1280, 720};
    double started = 0;
    std::vector<SDL_Vertex> vertices;
    std::vector<int> corners;
    double frame = 0, bareCall = 0;
};

Ref<Image> plain(int width, int height, int light) {
    Pixels pixels(width, height);
    std::fill(pixels.data.begin(), pixels.data.end(), static_cast<std::uint8_t>(light));
    return Image::of(std::move(pixels));
}

// Six seats, 52 cards, forty texts.
void setTable(Stage& root) {
    auto plate = plain(180, 70, 90), face = plain(64, 64, 150), card = plain(77, 102, 250);
    root.addNew<Picture>("cloth", plain(1280, 720, 30));
    for (int i = 0; i < 6; ++i) {
        auto seat = root.addNew<Sprite>("seat");
        seat->place(60 + 400 * static_cast<float>(i % 3), i < 3 ? 40 : 560);
        seat->addNew<Picture>("plate", plate);
        seat->addNew<Picture>("face", face);
        for (int line = 0; line < 5; ++line) {
            auto text = seat->addNew<Text>("text", "seat " + std::to_string(i * 5 + line));
            text->place(70, 4 + 12 * static_cast<float>(line));
        }
    }
    for (int i = 0; i < 10; ++i) {
        root.addNew<Text>("pot", "pot " + std::to_string(i))->place(100 * static_cast<float>(i), 300);
    }
    for (int i = 0; i < 52; ++i) {
        auto each = root.addNew<Picture>("card", card);
        each->place(60 + 80 * static_cast<float>(i % 13), 160 + 90 * static_cast<float>(i / 13));
    }
}

bench::Measure table("stage-table", bench::atMost, 0.8, [] {
    Theatre theatre;
    setTable(*theatre.root);
    auto cards = theatre.root->children();
    for (int i = 1; i <= 10; ++i) {
        animate(cards[cards.size() - static_cast<std::size_t>(i)], 10s,
                {.x = 600, .y = 300, .rotation = i % 2 ? 360.0f : 0});
    }
    return theatre.frameAgainstBareCall();
});

bench::Measure chips("stage-chips", bench::atMost, 2, [] {
    Theatre theatre;
    auto chip = plain(24, 24, 200);
    for (int i = 0; i < 4200; ++i) {
        auto each = theatre.root->addNew<Picture>("chip", chip);
        each->place(static_cast<float>(theatre.loop.random.below(1250)),
                    static_cast<float>(theatre.loop.random.below(690)));
        animate(each, 10s, {.x = 600, .y = 300});
    }
    return theatre.frameAgainstBareCall();
});

// All chips on a table go to the winner, and back.
bench::Measure adoption("stage-chips-adopted", bench::atMost, 0.015, [] {
    base::Loop loop;
    auto root = make<Stage>();
    auto doors = root->addNew<Sprite>("doors"), winner = root->addNew<Sprite>("winner");
    winner->place(600, 300);
    auto chip = plain(24, 24, 200);
    for (int i = 0; i < 4200; ++i) doors->addNew<Picture>("chip", chip);
    return bench::laps([&] {
               winner->adopt(doors->children());
               doors->adopt(winner->children());
           }) /
           2;
});

// Percent of a core that a table takes when nothing happens on it. Nothing may be drawn.
bench::Measure still("stage-still", bench::atMost, 0.1, [] {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    base::Loop loop;
    auto root = make<Stage>();
    Window window(*root, "bench");
    setTable(*root);
    auto runFor = [&](base::Time time) {
        loop.after(time, [&] { loop.stop(); });
        loop.run();
    };
    runFor(500ms);
    int frames = window.framesDrawn();
    double before = processorTime(CLOCK_PROCESS_CPUTIME_ID);
    runFor(4s);
    double taken = processorTime(CLOCK_PROCESS_CPUTIME_ID) - before;
    return window.framesDrawn() == frames ? taken / 4 * 100 : 100;
});

} // namespace
