#pragma once
#include "stage/Painter.h"
#include <SDL.h>
#include <vector>

namespace stage {

class Layer;
class Page;

// What goes to the graphics card: runs of quads, each from one texture. A triangle is a quad with two equal
// corners.
struct Batches {
    struct Run {
        Page* page; // or, when null, `layer`
        Layer* layer;
        int version; // of the layer
        Blend blend;
        SDL_Rect clip;
        int first, count; // quads
        bool operator==(const Run& other) const {
            return looksLike(other) && first == other.first && count == other.count;
        }
        // Whether its quads are drawn in the same way.
        bool looksLike(const Run& other) const {
            return page == other.page && layer == other.layer && version == other.version &&
                   blend == other.blend && SDL_RectEquals(&clip, &other.clip);
        }
    };
    std::vector<Run> runs;
    std::vector<SDL_Vertex> vertices; // four a quad, and room for more
    // One a quad: which picture it shows. Another one may stand in the same place of a page since.
    std::vector<std::uint32_t> pictures;
    int quads = 0;

    void clear() {
        runs.clear();
        quads = 0;
        isOpen = false;
    }
    // What is added from now on is seen only there.
    void setClip(const SDL_Rect& area) {
        isOpen = isOpen && SDL_RectEquals(&clip, &area);
        clip = area;
        left = static_cast<float>(area.x);
        top = static_cast<float>(area.y);
        right = static_cast<float>(area.x + area.w);
        bottom = static_cast<float>(area.y + area.h);
    }
    bool isSeen(float fromX, float toX, float fromY, float toY) const {
        return fromX < right && toX > left && fromY < bottom && toY > top;
    }
    // The four vertices of a further quad, which shows the picture of that number. It belongs to the last run
    // when that goes on with it.
    SDL_Vertex* add(Page* page, Blend blend, std::uint32_t picture) {
        if (!isOpen || runs.back().page != page || runs.back().blend != blend) {
            runs.push_back({page, nullptr, 0, blend, clip, quads, 0});
            isOpen = true;
        }
        ++runs.back().count;
        return room(picture);
    }
    // The same for the one quad that shows a layer.
    SDL_Vertex* add(Layer* layer, int version) {
        runs.push_back({nullptr, layer, version, Blend::normal, clip, quads, 1});
        isOpen = false;
        return room(0);
    }
    bool operator==(const Batches& other) const;
    // Draws what lies in that part, of pixels.
    void send(SDL_Renderer* renderer, const SDL_Rect& part) const;
    // All pixels that a quad can touch.
    SDL_Rect place(int quad) const;

private:
    SDL_Vertex* room(std::uint32_t picture) {
        if (pictures.size() < std::size_t(quads + 1)) {
            pictures.resize(pictures.size() * 2 + 64);
            vertices.resize(pictures.size() * 4);
        }
        pictures[std::size_t(quads)] = picture;
        return &vertices[std::size_t(quads++) * 4];
    }

    SDL_Rect clip{};
    float left = 0, top = 0, right = 0, bottom = 0; // of the clip
    bool isOpen = false;                            // whether the last run may go on
};

inline SDL_Rect within(const SDL_Rect& a, const SDL_Rect& b) {
    SDL_Rect both{0, 0, 0, 0};
    SDL_IntersectRect(&a, &b, &both);
    return both;
}

} // namespace stage
