#pragma once
#include "stage/Clip.h"
#include "stage/Page.h"
#include "stage/Scene.h"
#include <SDL.h>
#include <thread>

namespace bench {

// The graphics of a window, without a display and without the window's other work.
class Screen {
public:
    Screen(int width, int height) {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
        SDL_InitSubSystem(SDL_INIT_VIDEO);
        window = SDL_CreateWindow("bench", 0, 0, width, height, SDL_WINDOW_OPENGL);
        renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_TARGETTEXTURE);
        scene = std::make_unique<stage::Scene>(renderer);
    }
    ~Screen() {
        scene = nullptr;
        stage::Page::takeBack(renderer);
        SDL_DestroyRenderer(renderer);
        SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
    Screen(const Screen&) = delete;
    Screen& operator=(const Screen&) = delete;

    // What the program reads while its player looks around: all art of these folders is on the graphics card.
    void bring(std::initializer_list<const char*> folders) {
        for (auto folder : folders) stage::Clip::prepare(folder);
        while (stage::Page::bringOne(renderer)) std::this_thread::yield();
    }
    // Until then, what is drawn is only put down.
    void present() {
        scene->show();
        endFrame();
    }
    // Reading a pixel does that.
    void endFrame() {
        SDL_RenderPresent(renderer);
        std::uint32_t pixel = 0;
        SDL_Rect first{0, 0, 1, 1};
        SDL_RenderReadPixels(renderer, &first, SDL_PIXELFORMAT_ABGR8888, &pixel, 4);
    }

    SDL_Window* window;
    SDL_Renderer* renderer;
    std::unique_ptr<stage::Scene> scene;
};

} // namespace bench
