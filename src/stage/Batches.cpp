#include "stage/Batches.h"
#include "stage/Layer.h"
#include "stage/Page.h"
#include <cstring>

namespace stage {

namespace {

SDL_BlendMode modeOf(Blend blend) {
    auto compose = [](SDL_BlendFactor source, SDL_BlendFactor target) {
        return SDL_ComposeCustomBlendMode(source, target, SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE,
                                          SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
    };
    static const SDL_BlendMode modes[] = {
        compose(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA),
        compose(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE),
        compose(SDL_BLENDFACTOR_DST_COLOR, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA),
        compose(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_COLOR),
    };
    return modes[static_cast<int>(blend)];
}

// The corners of any number of quads: two triangles each.
const int* cornersOf(int quads) {
    static std::vector<int> all;
    for (int next = static_cast<int>(all.size()) / 6; next < quads; ++next) {
        for (int corner : {0, 1, 2, 0, 2, 3}) all.push_back(next * 4 + corner);
    }
    return all.data();
}

} // namespace

bool Batches::operator==(const Batches& other) const {
    auto same = [this](auto& mine, auto& others, int each) {
        return std::memcmp(mine.data(), others.data(), std::size_t(quads) * each * sizeof(mine[0])) == 0;
    };
    return runs == other.runs && quads == other.quads &&
           (quads == 0 || (same(pictures, other.pictures, 1) && same(vertices, other.vertices, 4)));
}

SDL_Rect Batches::place(int quad) const {
    const SDL_Vertex* corner = &vertices[std::size_t(quad) * 4];
    auto [left, right] =
        std::minmax({corner[0].position.x, corner[1].position.x, corner[2].position.x, corner[3].position.x});
    auto [top, bottom] =
        std::minmax({corner[0].position.y, corner[1].position.y, corner[2].position.y, corner[3].position.y});
    int x = static_cast<int>(std::floor(left)), y = static_cast<int>(std::floor(top));
    return {x, y, static_cast<int>(std::ceil(right)) - x, static_cast<int>(std::ceil(bottom)) - y};
}

void Batches::send(SDL_Renderer* renderer, const SDL_Rect& part) const {
    static std::vector<SDL_Vertex> chosen;
    for (auto& run : runs) {
        // Also where nothing of it lies in that part: it shows, and mustn't be put away.
        SDL_Texture* texture = run.page ? run.page->texture(renderer) : run.layer->texture();
        SDL_Rect seen = within(run.clip, part);
        if (!texture || SDL_RectEmpty(&seen)) continue;
        const SDL_Vertex* from = &vertices[std::size_t(run.first) * 4];
        int count = run.count;
        if (!SDL_RectEquals(&seen, &run.clip)) {
            chosen.clear();
            for (int i = run.first; i < run.first + run.count; ++i) {
                SDL_Rect covered = place(i);
                if (SDL_HasIntersection(&covered, &seen))
                    chosen.insert(chosen.end(), &vertices[std::size_t(i) * 4],
                                  &vertices[std::size_t(i) * 4] + 4);
            }
            if (chosen.empty()) continue;
            from = chosen.data();
            count = static_cast<int>(chosen.size()) / 4;
        }
        SDL_RenderSetClipRect(renderer, &seen);
        SDL_SetTextureBlendMode(texture, modeOf(run.blend));
        SDL_RenderGeometry(renderer, texture, from, count * 4, cornersOf(count), count * 6);
    }
    SDL_RenderSetClipRect(renderer, nullptr);
}

} // namespace stage
