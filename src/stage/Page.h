#pragma once
#include "stage/Image.h"
#include <functional>
#include <future>

struct SDL_Renderer;
struct SDL_Texture;

namespace stage {

// One texture of the graphics card, with room for many images. What stands on one page is drawn in one go.
// Pixels are kept here only until they are on the card.
class Page : public base::Object {
public:
    // Reads all pixels of a page, on any thread: in half its size where the window shows no more and there is
    // such a one. Empty when they can't be had; the page then shows nothing.
    using Source = std::function<Pixels(bool half)>;

    // What is written to it shows.
    Page(int width, int height) : width(width), height(height) {}
    // Takes no memory before it is drawn, and can be put away again.
    Page(int width, int height, Source source) : width(width), height(height), source(std::move(source)) {}
    ~Page() override;

    const int width, height;

    void write(Pixels pixels, int x = 0, int y = 0);
    // Forgets what still waits to be written at that place.
    void drop(int x, int y, int width);
    // Begins to read the source, so that the pixels are there when they are to be drawn.
    void prepare();
    // The texture with everything written so far.
    SDL_Texture* texture(SDL_Renderer* renderer);

    static inline bool isCoarse = false; // the window has no more than one pixel a unit
    static void beginFrame() { ++frame; }
    // In a moment with nothing to draw: brings one page that was prepared to the card, before it shows. False
    // when none is left.
    static bool bringOne(SDL_Renderer* renderer);
    // Puts away what can be read again and hasn't shown since mark().
    static void putAway();
    static void mark() { marked = frame; }
    // Textures end with their renderer: takes the pixels of all pages back into memory, for the next one.
    static void takeBack(SDL_Renderer* renderer);
    // The card has lost all textures. What has a source is read again; whoever painted the rest asks
    // isLost(), and paints it anew.
    static void lose();
    bool isLost() const { return lost; }
    // Pixels sent to the card so far, for tests.
    static std::int64_t uploaded;

private:
    void fetch();
    void forget();

    struct Writing {
        Pixels pixels;
        int x, y;
    };
    std::vector<Writing> waiting;
    const Source source;
    std::future<Pixels> coming; // from the source
    SDL_Texture* made = nullptr;
    bool isHalf = false; // the texture has half the size
    bool lost = false;
    int seen = 0; // the last frame with it
    static inline int frame = 0, marked = 0;
};

// A picture that nobody can paint or read again, as one from a server: its pixels also stay here, pressed
// together. Null for no pixels.
base::Ref<Image> lasting(const Pixels& pixels, float scale = 1);

} // namespace stage
