#include "stage/Page.h"
#include "base/Log.h"
#include <SDL.h>
#include <set>

namespace stage {

namespace {
Pixels halved(const Pixels& whole) {
    Pixels half(whole.width / 2, whole.height / 2);
    for (int y = 0; y < half.height; ++y) {
        const std::uint8_t *upper = whole.at(0, 2 * y), *lower = whole.at(0, 2 * y + 1);
        std::uint8_t* to = half.at(0, y);
        for (int x = 0; x < half.width * 4; ++x) {
            int from = x / 4 * 8 + x % 4;
            to[x] = static_cast<std::uint8_t>(
                (upper[from] + upper[from + 4] + lower[from] + lower[from + 4] + 2) / 4);
        }
    }
    return half;
}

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
        if (each->shrink == 2) {
            SDL_DestroyTexture(std::exchange(each->made, nullptr));
            each->shrink = 1;
            each->write(each->source());
            continue;
        }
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

void Page::write(Pixels pixels, int x, int y) {
    waiting.push_back({std::move(pixels), x, y});
    if (source) halve();
}

void Page::halve() {
    if (!isCoarse || width % 2 != 0 || height % 2 != 0) return;
    for (auto& each : waiting) each.pixels = halved(each.pixels);
    shrink = 2;
}

SDL_Texture* Page::texture(SDL_Renderer* renderer) {
    if (source && shrink == 2 && !isCoarse) {
        Pixels pixels = source();
        if (pixels.width == width && pixels.height == height) {
            if (made) SDL_DestroyTexture(std::exchange(made, nullptr));
            waiting.clear();
            shrink = 1;
            write(std::move(pixels));
        }
    }
    if (source && shrink == 1 && !made) halve(); // written before there was a window
    if (!made) {
        made = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_STATIC, width / shrink,
                                 height / shrink);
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
