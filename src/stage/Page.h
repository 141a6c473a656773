#pragma once
#include "stage/Image.h"
#include <functional>

struct SDL_Renderer;
struct SDL_Texture;

namespace stage {

// The pixels are kept here only until they are on the graphics card.
class Page : public base::Object {
public:
    Page(int width, int height) : width(width), height(height) {}
    ~Page() override;

    const int width, height;

    void write(Pixels pixels, int x = 0, int y = 0);
    // Forgets what still waits to be written at that place.
    void drop(int x, int y, int width);
    // Reads the pixels of the whole page again. One that has this takes half its size where the window shows
    // no more.
    std::function<Pixels()> source;
    static inline bool isCoarse = false; // the window has no more than one pixel a unit
    // The texture with everything written so far.
    SDL_Texture* texture(SDL_Renderer* renderer);

    // Textures end with their renderer: takes the pixels of all pages back into memory, for the next one.
    static void takeBack(SDL_Renderer* renderer);
    // Pixels sent to the card so far, for tests.
    static std::int64_t uploaded;

private:
    void halve();

    struct Writing {
        Pixels pixels;
        int x, y;
    };
    std::vector<Writing> waiting;
    SDL_Texture* made = nullptr;
    int shrink = 1; // pixels of the page in one of the texture, in each direction
};

} // namespace stage
