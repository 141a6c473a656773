// window [FRAMES WIDTH]: opens a window with a renderer, shows one frame with a picture that is blended over
// it, and ends: the least that any program with something to see needs. After a number of frames it prints
// the memory that it then holds, in KiB.
#include <SDL.h>
#include <cstdlib>
#include <fstream>
#include <iostream>
#include <unistd.h>

namespace {

void drawPicture(SDL_Renderer* renderer) {
    static SDL_Texture* texture = [&] {
        auto made = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_STATIC, 64, 64);
        SDL_SetTextureScaleMode(made, SDL_ScaleModeLinear);
        SDL_SetTextureBlendMode(made, SDL_BLENDMODE_BLEND);
        return made;
    }();
    SDL_Color white{255, 255, 255, 255};
    SDL_Vertex corners[]{{{0, 0}, white, {0, 0}}, {{900, 0}, white, {1, 0}}, {{900, 700}, white, {1, 1}}};
    SDL_RenderGeometry(renderer, texture, corners, 3, nullptr, 0);
}

} // namespace

int main(int count, char** words) {
    bool isMeasured = count > 2;
    int width = isMeasured ? std::atoi(words[2]) : 1280;
    if (SDL_Init(SDL_INIT_VIDEO) != 0) return 1;
    SDL_Window* window = SDL_CreateWindow("window", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width,
                                          width * 9 / 16, SDL_WINDOW_OPENGL);
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
    if (!renderer) return 1;
    for (int frames = isMeasured ? std::atoi(words[1]) : 1; frames > 0; --frames) {
        SDL_RenderClear(renderer);
        drawPicture(renderer);
        SDL_RenderPresent(renderer);
        // Off screen, reading is what waits for the frame.
        Uint32 pixel = 0;
        SDL_Rect first{0, 0, 1, 1};
        SDL_RenderReadPixels(renderer, &first, SDL_PIXELFORMAT_ABGR8888, &pixel, 4);
    }
    if (!isMeasured) _exit(0);
    std::size_t all = 0, held = 0;
    std::ifstream("/proc/self/statm") >> all >> held;
    std::cout << held * static_cast<std::size_t>(sysconf(_SC_PAGESIZE)) / 1024 << std::endl;
    _exit(0);
}
