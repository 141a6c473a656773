#pragma once
#include "base/Loop.h"
#include "device/Http.h"
#include "stage/Window.h"
#include "ui/ImageLoader.h"

namespace app {

// What may be said at the start: --size WxH, --home DIR, --settings FILE, --lang vi|en|km, --seed N.
struct Options {
    int width = 1280, height = 720;
    std::string home, settings, language;
    std::optional<std::uint64_t> seed;
    bool fillsPhone = true; // whose screen is otherwise taken for a window of that size

    // Takes what it knows out of the words. Throws std::runtime_error for a wrong value.
    static Options take(std::vector<std::string>& words);
};

// The machine that the program runs on: its loop, its window, its ways to the network. What shows on the
// stage is put there by whoever makes it.
class Program {
public:
    explicit Program(const Options& options);
    ~Program(); // when all that was to be kept is on the disk
    // Puts the club on the stage.
    void start();

    base::Loop loop;
    device::Http http;
    stage::Ref<stage::Stage> stage = stage::make<stage::Stage>();
    ui::ImageLoader images;
    stage::Window window;
};

} // namespace app
