#pragma once
#include "stage/Batches.h"

namespace stage {

// The last frame, kept on the graphics card, so that only what has changed since is drawn again. It looks
// exactly as if all were drawn anew. The first frame of a window goes straight into it, where it shows
// sooner.
class KeptFrame {
public:
    explicit KeptFrame(SDL_Renderer* renderer);
    ~KeptFrame() { forget(); }
    KeptFrame(const KeptFrame&) = delete;
    KeptFrame& operator=(const KeptFrame&) = delete;

    // Makes it show `now`, when it has shown `before` until now.
    void draw(const Batches& before, const Batches& now, const SDL_Rect& window);
    // Puts it into the window.
    void show(const Batches& now);
    // The next one is drawn as a whole.
    void forget();
    bool isThere() const { return isDrawn; }

    // Pixels drawn so far, for tests.
    static std::int64_t drawn;

private:
    // A frame, with the run to which each quad belongs.
    struct Quads {
        const Batches* batches = nullptr;
        std::vector<int> runs;
        void list(const Batches& frame);
        int count() const { return batches->quads; }
        SDL_Rect place(int quad) const;
    };
    struct Skip {
        int old, fresh;
    };
    void begin(const SDL_Rect& window);
    void paint(const Batches& frame, const SDL_Rect& area);
    bool compare(const Batches& before, const Batches& now);
    bool isSame(int old, int fresh) const;
    Skip nextSame(int old, int fresh) const;
    void add(SDL_Rect area);

    SDL_Renderer* renderer;
    const bool isInWindow; // the last frame is still there, too
    SDL_Texture* texture = nullptr;
    bool isDrawn = false;
    SDL_Rect size{}; // empty before the first frame
    Quads old, fresh;
    std::vector<SDL_Rect> areas; // that the last frame has changed
};

} // namespace stage
