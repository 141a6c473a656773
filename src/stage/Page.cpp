/*
 * Brings pixels to textures as late as possible and takes them away again. Writes queue up in
 * `waiting` until texture() creates the texture and uploads them in order; a page with a source
 * fills that queue itself through fetch(), from a read that prepare() began or by reading on the
 * spot. Pages enter used() when a read starts or a texture is made, and the static methods walk
 * that list to upload, put away or rescue them.
 */
#include "stage/Page.h"
#include "base/Log.h"
#include "stage/PixelFile.h"
#include "stage/Shelves.h"
#include <SDL.h>
#include <set>

namespace stage {

namespace {
// Pages with a texture, or with pixels that are being read: they outlive a renderer, and its textures don't.
// The list outlives them all.
std::set<Page*>& used() {
    static auto* all = new std::set<Page*>;
    return *all;
}
} // namespace

std::int64_t Page::uploaded = 0;

Page::~Page() { forget(); }

void Page::forget() {
    if (!made && !coming.valid()) return;
    if (made) SDL_DestroyTexture(std::exchange(made, nullptr));
    // Dropping a future from std::async waits for its thread, so this blocks while the source is
    // still being read.
    coming = {};
    used().erase(this);
}

bool Page::bringOne(SDL_Renderer* renderer) {
    auto isComing = [](Page* each) { return each->coming.valid(); };
    auto isThere = [](Page* each) {
        // A wait of zero only asks whether the read is done, so an idle moment isn't spent
        // blocking on it.
        return each->coming.valid() &&
               each->coming.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    };
    auto next = std::ranges::find_if(used(), isThere);
    if (next != used().end()) (*next)->texture(renderer);
    return std::ranges::any_of(used(), isComing);
}

void Page::putAway() {
    // Without a newer frame each page would look unused, even those on show.
    if (frame == marked) return; // nobody has drawn since
    // Walks a copy, because forget() erases from the list. With a mark at frame 40, a page last
    // seen at 40 goes and one seen at 41 stays; a page prepared but not drawn since goes too.
    for (Page* each : std::set(used())) {
        if (each->source && each->seen <= marked) each->forget();
    }
}

void Page::lose() {
    for (Page* each : std::set(used())) {
        each->forget();
        each->lost = !each->source;
    }
    Shelves::shared().leaveLost();
}

void Page::takeBack(SDL_Renderer* renderer) {
    for (Page* each : std::set(used())) {
        if (each->source) {
            each->forget();
            continue;
        }
        Pixels pixels(each->width, each->height);
        // SDL reads pixels back from a render target, not from a static texture, so the page is
        // first drawn into one.
        SDL_Texture* copy = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_TARGET,
                                              each->width, each->height);
        SDL_SetRenderTarget(renderer, copy);
        // Without blending, colours and alpha arrive unchanged.
        SDL_SetTextureBlendMode(each->made, SDL_BLENDMODE_NONE);
        SDL_RenderCopy(renderer, each->made, nullptr, nullptr);
        SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_ABGR8888, pixels.data.data(),
                             each->width * 4);
        SDL_SetRenderTarget(renderer, nullptr);
        SDL_DestroyTexture(copy);
        each->forget();
        // Goes to the front, so that writes still waiting land on top of the older content.
        each->waiting.insert(each->waiting.begin(), {std::move(pixels), 0, 0});
    }
}

void Page::drop(int x, int y, int width) {
    std::erase_if(waiting,
                  [&](auto& each) { return each.x == x && each.y == y && each.pixels.width == width; });
}

void Page::write(Pixels pixels, int x, int y) { waiting.push_back({std::move(pixels), x, y}); }

void Page::prepare() {
    if (!source || made || coming.valid()) return;
    // The size is chosen now; fetch() checks it again when the pixels are used.
    coming = std::async(std::launch::async, source, isCoarse);
    used().insert(this);
}

void Page::fetch() {
    // get() waits for a read under way and leaves `coming` invalid, so the next fetch reads anew.
    Pixels pixels = coming.valid() ? coming.get() : source(isCoarse);
    if (!isCoarse && pixels.width < width) pixels = source(false); // the window has grown meanwhile
    if (pixels.isEmpty()) pixels = Pixels(1, 1);
    // A page 1024 wide that got pixels 512 wide is half; texture() fetches it again once the
    // window is no longer coarse.
    isHalf = pixels.width * 2 == width;
    if (made) SDL_DestroyTexture(std::exchange(made, nullptr));
    // texture() takes the size of a new texture from waiting[0], so the pixels just read must
    // stand alone there.
    waiting.clear();
    write(std::move(pixels));
}

SDL_Texture* Page::texture(SDL_Renderer* renderer) {
    seen = frame;
    if (source && (!made || (isHalf && !isCoarse))) fetch();
    if (!made) {
        made = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_STATIC,
                                 source ? waiting[0].pixels.width : width,
                                 source ? waiting[0].pixels.height : height);
        if (!made) {
            base::logOnce(std::string("no texture: ") + SDL_GetError());
            return nullptr;
        }
        SDL_SetTextureScaleMode(made, SDL_ScaleModeLinear);
        used().insert(this);
    }
    for (auto& each : waiting) {
        SDL_Rect place{each.x, each.y, each.pixels.width, each.pixels.height};
        SDL_UpdateTexture(made, &place, each.pixels.data.data(), each.pixels.width * 4);
        uploaded += std::int64_t(place.w) * place.h;
    }
    waiting.clear();
    return made;
}

base::Ref<Image> lasting(const Pixels& pixels, float scale) {
    if (pixels.isEmpty()) return nullptr;
    // Packs the picture as the only one of a PixelFile, hence the image at index 0 below.
    auto file = PixelFile::of(PixelFile::pack({&pixels, 1}, {pixels.width, pixels.height}, false, 1));
    return file->image(0, scale);
}

} // namespace stage
