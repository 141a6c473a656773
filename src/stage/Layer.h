#pragma once
#include "stage/Batches.h"
#include "stage/Effects.h"
#include "stage/Image.h"
#include "stage/Node.h"

namespace stage {

// A part of the scene drawn by itself, then masked, blurred or lit, and kept until it would look different.
class Layer {
public:
    explicit Layer(SDL_Renderer* renderer) : renderer(renderer) {}
    ~Layer();
    Layer(const Layer&) = delete;
    Layer& operator=(const Layer&) = delete;

    // What is to be drawn, and the shape of its mask; kept from frame to frame for its memory.
    Batches content, shape;
    // Takes them; true when they are new.
    bool update(bool masked, int width, int height, const Effects* effects, float detail);
    void draw();
    SDL_Texture* texture();
    // Tells this drawing from all others, also of layers that are gone.
    int version() const { return version_; }

private:
    SDL_Texture* target(const Batches& batches, SDL_Texture* before = nullptr) const;

    SDL_Renderer* renderer;
    Batches drawnContent, drawnShape;
    bool masked = false;
    int width = 0, height = 0;
    float detail = 1;
    Effects effects;
    int version_ = 0;
    static inline int versions = 0;
    SDL_Texture* drawn = nullptr;
    Ref<Page> finished; // with effects
};

// Blur, glow and shadow of finished pixels; `detail` is pixels a unit.
void applyEffects(Pixels& pixels, const Effects& effects, float detail);

} // namespace stage
