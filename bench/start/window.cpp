// window [FRAMES]: opens a window with a renderer, shows one frame and ends: the least that any program with
// a window needs. After a number of frames it prints the memory that it then holds, in KiB.
#include <SDL.h>
#include <cstdlib>
#include <fstream>
#include <iostream>
#include <unistd.h>

int main(int count, char** words) {
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl,opengles2");
    if (SDL_Init(SDL_INIT_VIDEO) != 0) return 1;
    SDL_Window* window = SDL_CreateWindow("window", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, 1280, 720,
                                          SDL_WINDOW_OPENGL);
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
    if (!renderer) return 1;
    for (int frames = count > 1 ? std::atoi(words[1]) : 1; frames > 0; --frames) {
        SDL_RenderClear(renderer);
        SDL_RenderPresent(renderer);
        // Off screen, reading is what waits for the frame.
        Uint32 pixel = 0;
        SDL_Rect first{0, 0, 1, 1};
        SDL_RenderReadPixels(renderer, &first, SDL_PIXELFORMAT_ABGR8888, &pixel, 4);
    }
    if (count == 1) _exit(0);
    std::size_t all = 0, held = 0;
    std::ifstream("/proc/self/statm") >> all >> held;
    std::cout << held * static_cast<std::size_t>(sysconf(_SC_PAGESIZE)) / 1024 << std::endl;
    _exit(0);
}
