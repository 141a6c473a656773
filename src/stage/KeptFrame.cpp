#include "stage/KeptFrame.h"
#include "stage/Target.h"
#include <cstring>
#include <limits>

namespace stage {

namespace {

// Where more quads than that have come or gone, or so many in a row, much changes: then all is drawn.
constexpr int most = 200, mostInARow = 64;
// Each area goes through all quads again, which is worth that many pixels.
constexpr int worthAPass = 16384, mostAreas = 8;

int pixelsIn(const SDL_Rect& area) { return area.w * area.h; }

// Whether a window's buffer still holds the last frame after it was shown. So it is without a graphics card:
// there is one buffer, and what shows is a copy of it.
bool staysInWindow(SDL_Renderer* renderer) {
    SDL_RendererInfo info;
    if (SDL_GetRendererInfo(renderer, &info) != 0) return false;
    if (info.flags & SDL_RENDERER_SOFTWARE) return true;
    using GetString = const char* (*)(unsigned);
    auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
    constexpr unsigned drawnBy = 0x1F01;
    const char* name = getString ? getString(drawnBy) : nullptr;
    return name && std::string_view(name).starts_with("llvmpipe");
}

} // namespace

std::int64_t KeptFrame::drawn = 0;

KeptFrame::KeptFrame(SDL_Renderer* renderer) : renderer(renderer), isInWindow(staysInWindow(renderer)) {}

void KeptFrame::forget() {
    isDrawn = false;
    destroyTarget(renderer, std::exchange(texture, nullptr));
}

void KeptFrame::draw(const Batches& before, const Batches& now, const SDL_Rect& window) {
    areas.clear();
    if (SDL_RectEmpty(&size)) {
        size = window; // the first one
    } else if (!texture || !SDL_RectEquals(&size, &window)) {
        begin(window);
    } else if (!compare(before, now)) {
        areas = {size};
    }
    isDrawn = true;
    if (!texture) return; // show() draws it
    SDL_SetRenderTarget(renderer, texture);
    for (auto& area : areas) paint(now, area);
}

void KeptFrame::paint(const Batches& frame, const SDL_Rect& area) {
    SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_NONE);
    SDL_SetRenderDrawColor(renderer, 0x07, 0x0F, 0x1C, 255);
    SDL_RectEquals(&area, &size) ? SDL_RenderClear(renderer) : SDL_RenderFillRect(renderer, &area);
    frame.send(renderer, area);
    drawn += pixelsIn(area);
}

void KeptFrame::begin(const SDL_Rect& window) {
    forget();
    size = window;
    areas = {size};
    texture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_TARGET, size.w, size.h);
    SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_NONE);
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeNearest);
}

void KeptFrame::show(const Batches& now) {
    SDL_SetRenderTarget(renderer, nullptr);
    if (!texture) return paint(now, size);
    if (!isInWindow) areas = {size};
    for (auto& area : areas) SDL_RenderCopy(renderer, texture, &area, &area);
}

void KeptFrame::Quads::list(const Batches& frame) {
    batches = &frame;
    runs.resize(static_cast<std::size_t>(frame.quads));
    for (int i = 0; i < static_cast<int>(frame.runs.size()); ++i)
        std::fill_n(runs.begin() + frame.runs[i].first, frame.runs[i].count, i);
}

SDL_Rect KeptFrame::Quads::place(int quad) const {
    return within(batches->place(quad), batches->runs[runs[quad]].clip);
}

// Finds the quads that have come and gone. The others stand in the same order as before, so that nothing has
// changed where none of the first lie. False when these are many.
bool KeptFrame::compare(const Batches& before, const Batches& now) {
    old.list(before);
    fresh.list(now);
    int changed = 0;
    for (int i = 0, j = 0; i < old.count() || j < fresh.count(); ++i, ++j) {
        if (isSame(i, j)) continue;
        Skip skip = nextSame(i, j);
        changed += skip.old + skip.fresh;
        if (changed > most) return false;
        for (int end = i + skip.old; i < end; ++i) add(old.place(i));
        for (int end = j + skip.fresh; j < end; ++j) add(fresh.place(j));
    }
    return true;
}

// Behind the last quads both are the same too.
bool KeptFrame::isSame(int i, int j) const {
    if (i >= old.count() || j >= fresh.count()) return i == old.count() && j == fresh.count();
    const Batches &a = *old.batches, &b = *fresh.batches;
    return a.pictures[i] == b.pictures[j] && a.runs[old.runs[i]].looksLike(b.runs[fresh.runs[j]]) &&
           std::memcmp(&a.vertices[std::size_t(i) * 4], &b.vertices[std::size_t(j) * 4],
                       4 * sizeof(SDL_Vertex)) == 0;
}

// How many quads to pass over on each side until they are the same again.
KeptFrame::Skip KeptFrame::nextSame(int i, int j) const {
    for (int far = 1; far <= mostInARow; ++far) {
        if (isSame(i + far, j + far)) return {far, far};
        for (int near = 0; near < far; ++near) {
            if (isSame(i + near, j + far)) return {near, far};
            if (isSame(i + far, j + near)) return {far, near};
        }
    }
    return {old.count() - i, fresh.count() - j};
}

// Takes it together with others as long as that costs less than a pass of its own.
void KeptFrame::add(SDL_Rect area) {
    area = within(area, size); // what lies beside the window costs nothing
    while (!SDL_RectEmpty(&area)) {
        auto best = areas.end();
        int least = std::numeric_limits<int>::max();
        for (auto each = areas.begin(); each != areas.end(); ++each) {
            SDL_Rect both;
            SDL_UnionRect(&area, &*each, &both);
            int more = pixelsIn(both) - pixelsIn(area) - pixelsIn(*each);
            if (more < least) {
                least = more;
                best = each;
            }
        }
        if (best == areas.end() || (least > worthAPass && areas.size() < mostAreas)) break;
        SDL_UnionRect(&area, &*best, &area);
        areas.erase(best);
    }
    if (!SDL_RectEmpty(&area)) areas.push_back(area);
}

} // namespace stage
