#pragma once
#include "stage/Painter.h"
#include "stage/Stage.h"
#include <SDL.h>
#include <unordered_map>

namespace stage {

class Layer;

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
        bool operator==(const Run& other) const;
    };
    std::vector<Run> runs;
    std::vector<SDL_Vertex> vertices; // four a quad, and room for more
    int quads = 0;

    void clear() {
        runs.clear();
        quads = 0;
    }
    // The four vertices of a further quad. It belongs to the last run when that goes on with it.
    SDL_Vertex* add(Page* page, Blend blend, const SDL_Rect& clip) {
        if (runs.empty() || runs.back().page != page || runs.back().blend != blend ||
            !SDL_RectEquals(&runs.back().clip, &clip)) {
            runs.push_back({page, nullptr, 0, blend, clip, quads, 0});
        }
        ++runs.back().count;
        return room();
    }
    SDL_Vertex* room() {
        if (vertices.size() < std::size_t(quads + 1) * 4) vertices.resize(vertices.size() * 2 + 256);
        return &vertices[std::size_t(quads++) * 4];
    }
    bool operator==(const Batches& other) const;
    void send(SDL_Renderer* renderer) const;
};

// The tree as a flat list in drawing order, with what each node painted. The list is made anew only when the
// tree changes; each frame reads the nodes' fields and turns them into batches.
class Scene {
public:
    explicit Scene(SDL_Renderer* renderer);
    ~Scene();

    // Draws the stage into a window of that many pixels. False, and nothing done, when it would look as
    // before.
    bool draw(Stage& stage, int width, int height);
    // Draws even when nothing has changed.
    void spoil() { spoilt = true; }

    // The two halves of draw(), for measuring.
    void gather(Stage& stage, int width, int height);
    const Batches& batches() const { return now; }

private:
    struct Quad {
        Point least, most; // an upright rectangle in the node's units
        SDL_FPoint textureFrom, textureTo;
        SDL_Color color; // multiplied with alpha
        int loose;       // its first corner among the node's when it is something else, or -1
        Page* page;
        Blend blend;
        bool sharp; // its pixels are those of the screen
    };
    struct Item {
        Node* node;
        int parent;  // -1: a root
        int end = 0; // behind the last of those inside
        int revision = 0;
        int firstQuad = 0, quadCount = 0;
        int firstCorner = 0, cornerCount = 0; // of its loose quads
        float rotation = 0, cosine = 1, sine = 0;
    };
    struct World {
        Matrix matrix = {};
        float alpha = 1;
        float tint[3] = {1, 1, 1};
        bool plain = true; // no alpha, no tint
    };
    class Recorder;

    void list(Stage& stage);
    void list(Node* node, int parent);
    void record(Item& item);
    static void enter(Item& item, const World& outside, World& world);
    void gather(int first, int end, const World* start, Batches& out, SDL_Rect clip);
    void emit(const Item& item, const World& world, Batches& out, const SDL_Rect& clip) const;
    void gatherLayer(int index, const World& world, Batches& out, const SDL_Rect& clip);

    SDL_Renderer* renderer;
    float scale = 1; // pixels in a unit
    int listed = -1;
    int stageItem = 0, listEnd = 0;
    Ref<Node> backdrop;
    int waste = 0; // quads of which the newer painting is further on
    bool spoilt = true;
    std::vector<Item> items;
    std::vector<World> worlds;
    std::vector<Quad> quads;
    std::vector<SDL_Vertex> corners;            // of loose quads
    std::vector<Ref<Page>> pages;               // those that the quads name stay alive
    std::unordered_map<const Node*, int> masks; // where they stand in the list
    std::unordered_map<const Node*, std::unique_ptr<Layer>> layers;
    std::vector<Layer*> unfinished;
    Batches now, before;
};

} // namespace stage
