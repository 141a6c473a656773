#include "stage/Page.h"
#include "base/Log.h"
#include <SDL.h>
#include <set>

namespace stage {

namespace {
// Pages with a texture: they outlive a renderer, and its textures don't.
std::set<Page*>& textured() {
    static std::set<Page*> all;
    return all;
}
} // namespace

std::int64_t Page::uploaded = 0;

Page::~Page() {
    if (!made) return;
    SDL_DestroyTexture(made);
    textured().erase(this);
}

void Page::takeBack(SDL_Renderer* renderer) {
    for (Page* each : textured()) {
        Pixels pixels(each->width, each->height);
        SDL_Texture* copy = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_TARGET,
                                              each->width, each->height);
        SDL_SetRenderTarget(renderer, copy);
        SDL_SetTextureBlendMode(each->made, SDL_BLENDMODE_NONE);
        SDL_RenderCopy(renderer, each->made, nullptr, nullptr);
        SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_ABGR8888, pixels.data.data(),
                             each->width * 4);
        SDL_SetRenderTarget(renderer, nullptr);
        SDL_DestroyTexture(copy);
        SDL_DestroyTexture(each->made);
        each->made = nullptr;
        each->waiting.insert(each->waiting.begin(), {std::move(pixels), 0, 0});
    }
    textured().clear();
}

void Page::drop(int x, int y, int width) {
    std::erase_if(waiting,
                  [&](auto& each) { return each.x == x && each.y == y && each.pixels.width == width; });
}

SDL_Texture* Page::texture(SDL_Renderer* renderer) {
    if (!made) {
        made = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_STATIC, width, height);
        if (!made) {
            base::logOnce(std::string("no texture: ") + SDL_GetError());
            return nullptr;
        }
        SDL_SetTextureScaleMode(made, SDL_ScaleModeLinear);
        textured().insert(this);
    }
    for (auto& each : waiting) {
        SDL_Rect place{each.x, each.y, each.pixels.width, each.pixels.height};
        SDL_UpdateTexture(made, &place, each.pixels.data.data(), each.pixels.width * 4);
        uploaded += std::int64_t(place.w) * place.h;
    }
    waiting.clear();
    return made;
}

} // namespace stage
