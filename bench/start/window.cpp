// Opens a window with a renderer, shows one frame and ends: the least that any program with a window needs.
#include <SDL.h>
#include <unistd.h>

int main(int, char**) {
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl,opengles2");
    if (SDL_Init(SDL_INIT_VIDEO) != 0) return 1;
    SDL_Window* window = SDL_CreateWindow("window", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, 1280, 720,
                                          SDL_WINDOW_OPENGL);
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
    if (!renderer) return 1;
    SDL_RenderClear(renderer);
    SDL_RenderPresent(renderer);
    // Off screen, reading is what waits for the frame.
    Uint32 pixel = 0;
    SDL_Rect first{0, 0, 1, 1};
    SDL_RenderReadPixels(renderer, &first, SDL_PIXELFORMAT_ABGR8888, &pixel, 4);
    _exit(0);
}
