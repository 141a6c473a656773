#include "stage/Layer.h"
#include "stage/Page.h"
#include "stage/Target.h"

namespace stage {

namespace {

// Three runs of a box over one channel come close to a soft lens.
void blurChannel(std::vector<float>& values, int width, int height, float radius) {
    int reach = std::max(1, static_cast<int>(std::lround(radius / 2)));
    std::vector<float> line(static_cast<std::size_t>(std::max(width, height)));
    auto run = [&](float* first, int count, int step) {
        float sum = 0, size = static_cast<float>(2 * reach + 1);
        auto at = [&](int i) {
            return i < 0 || i >= count ? 0 : first[static_cast<std::ptrdiff_t>(i) * step];
        };
        for (int i = -reach; i <= reach; ++i) sum += at(i);
        for (int i = 0; i < count; ++i) {
            line[i] = sum / size;
            sum += at(i + reach + 1) - at(i - reach);
        }
        for (int i = 0; i < count; ++i) first[static_cast<std::ptrdiff_t>(i) * step] = line[i];
    };
    for (int round = 0; round < 3; ++round) {
        for (int y = 0; y < height; ++y) run(&values[std::size_t(y) * width], width, 1);
        for (int x = 0; x < width; ++x) run(&values[x], height, width);
    }
}

std::vector<float> channel(const Pixels& pixels, int part) {
    std::vector<float> values(pixels.data.size() / 4);
    for (std::size_t i = 0; i < values.size(); ++i) values[i] = pixels.data[i * 4 + part];
    return values;
}

// Puts an outline of light or dark behind the pixels.
void putBehind(Pixels& pixels, const std::vector<float>& light, Color color, float strength, int down) {
    float parts[] = {color.red(), color.green(), color.blue(), 1};
    for (int y = 0; y < pixels.height; ++y) {
        int from = y - down;
        if (from < 0 || from >= pixels.height) continue;
        for (int x = 0; x < pixels.width; ++x) {
            std::uint8_t* pixel = pixels.at(x, y);
            float behind =
                std::min(255.0f, light[std::size_t(from) * pixels.width + x] * strength) * color.alpha;
            float seen = behind * static_cast<float>(255 - pixel[3]) / 255;
            for (int part = 0; part < 4; ++part) {
                pixel[part] =
                    static_cast<std::uint8_t>(std::min(255.0f, pixel[part] + seen * parts[part] + 0.5f));
            }
        }
    }
}

} // namespace

void applyEffects(Pixels& pixels, const Effects& effects, float detail) {
    std::vector<float> outline = channel(pixels, 3);
    if (effects.blur > 0) {
        for (int part = 0; part < 4; ++part) {
            auto values = channel(pixels, part);
            blurChannel(values, pixels.width, pixels.height, effects.blur * detail);
            for (std::size_t i = 0; i < values.size(); ++i) {
                pixels.data[i * 4 + part] = static_cast<std::uint8_t>(values[i] + 0.5f);
            }
        }
    }
    if (effects.glow > 0) {
        auto light = outline;
        blurChannel(light, pixels.width, pixels.height, effects.glow * detail);
        putBehind(pixels, light, effects.glowColor, 1.5f * effects.glowStrength, 0);
    }
    if (effects.shadowColor.alpha > 0) {
        if (effects.shadow > 0) blurChannel(outline, pixels.width, pixels.height, effects.shadow * detail);
        putBehind(pixels, outline, effects.shadowColor, 1,
                  static_cast<int>(std::lround(effects.shadowDown * detail)));
    }
}

Layer::~Layer() { destroyTarget(renderer, drawn); }

bool Layer::update(bool isMasked, int newWidth, int newHeight, const Effects* newEffects, float newDetail) {
    Effects wanted = newEffects ? *newEffects : Effects();
    wanted.tint = {};
    bool same = version_ > 0 && content == drawnContent && shape == drawnShape && masked == isMasked &&
                width == newWidth && height == newHeight && effects == wanted && detail == newDetail;
    if (same) return false;
    std::swap(content, drawnContent);
    std::swap(shape, drawnShape);
    masked = isMasked;
    width = newWidth;
    height = newHeight;
    effects = wanted;
    detail = newDetail;
    version_ = ++versions;
    return true;
}

// Draws them into the texture that was there before, if it has the right size.
SDL_Texture* Layer::target(const Batches& batches, SDL_Texture* before) const {
    int wide = 0, high = 0;
    if (before) SDL_QueryTexture(before, nullptr, nullptr, &wide, &high);
    SDL_Texture* made = before;
    if (wide != width || high != height) {
        destroyTarget(renderer, before);
        made = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_TARGET, width, height);
        SDL_SetTextureScaleMode(made, SDL_ScaleModeLinear);
    }
    SDL_SetRenderTarget(renderer, made);
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 0);
    SDL_RenderClear(renderer);
    batches.send(renderer, {0, 0, width, height});
    return made;
}

void Layer::draw() {
    drawn = target(drawnContent, drawn);
    if (masked) {
        SDL_Texture* stencil = target(drawnShape);
        SDL_SetRenderTarget(renderer, drawn);
        // What is there stays as far as the stencil is solid.
        SDL_SetTextureBlendMode(
            stencil, SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_SRC_ALPHA,
                                                SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ZERO,
                                                SDL_BLENDFACTOR_SRC_ALPHA, SDL_BLENDOPERATION_ADD));
        SDL_RenderCopy(renderer, stencil, nullptr, nullptr);
        SDL_DestroyTexture(stencil);
    }
    finished = nullptr;
    if (effects.needLayer()) {
        Pixels pixels(width, height);
        SDL_SetRenderTarget(renderer, drawn);
        SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_ABGR8888, pixels.data.data(), width * 4);
        applyEffects(pixels, effects, detail);
        finished = make<Page>(width, height);
        finished->write(std::move(pixels));
    }
    SDL_SetRenderTarget(renderer, nullptr);
}

SDL_Texture* Layer::texture() { return finished ? finished->texture(renderer) : drawn; }

} // namespace stage
