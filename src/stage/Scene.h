#pragma once
#include "stage/KeptFrame.h"
#include "stage/Stage.h"
#include "stage/Tick.h"
#include <unordered_map>

namespace stage {

class Layer;

// The tree as a flat list in drawing order, with what each node painted. The list is made anew only when the
// tree changes; each frame reads the nodes' fields and turns them into batches.
class Scene {
public:
    explicit Scene(SDL_Renderer* renderer);
    ~Scene();

    // Draws the stage for a window of that many pixels. False, and nothing done, when it would look as
    // before.
    bool draw(Stage& stage, int width, int height);
    // Puts what was drawn into the window.
    void show() { kept.show(now); }
    // Draws all anew, even when nothing has changed.
    void spoil() { kept.forget(); }
    // The same, when the graphics card has lost what was drawn on it.
    void lose();

    // The two halves of draw(), for measuring.
    void gather(Stage& stage, int width, int height);
    const Batches& batches() const { return now; }

private:
    struct Quad {
        Point least, most; // an upright rectangle in the node's units
        SDL_FPoint textureFrom, textureTo;
        SDL_Color color; // multiplied with alpha
        int loose;       // its first corner among the node's when it is something else, or -1
        std::uint32_t picture;
        Ref<Page> page; // stays alive as long as it shows
        Blend blend;
        bool sharp; // its pixels are those of the screen
    };
    struct Item {
        Node* node;
        int parent;        // -1: a root
        int end = 0;       // behind the last of those inside
        int revision = -1; // it is painted when it is first seen
        int firstQuad = 0, quadCount = 0;
        int firstCorner = 0, cornerCount = 0; // of its loose quads
        int inside = 0;                       // where `insides` tells the items of its children
        bool isSimple = false;                // one upright rectangle, and nothing inside
        float rotation = 0, cosine = 1, sine = 0;
    };
    struct World {
        Matrix matrix = {};
        float alpha = 1;
        float tint[3] = {1, 1, 1};
        bool plain = true; // no alpha, no tint
        bool isUpright() const { return matrix.b == 0 && matrix.c == 0; }
        SDL_Color seen(SDL_Color color) const;
    };
    // Of a node that fades in and out.
    struct Fading {
        bool isVisible = false;
        float from = 0, share = 0; // seen when that last changed, and now
        base::Time since{0};
        int frame = 0; // in which it was last looked at
    };
    class Recorder;

    void list(Stage& stage);
    void list(Node* node, int parent);
    void record(Item& item);
    float seenOf(const Node& node);
    static void enter(Item& item, const World& outside, World& world);
    // From `first` on, which stands in `outside` or, when that is known already, is `placed` there.
    void gather(int first, int end, const World& outside, bool placed, Batches& out, SDL_Rect clip);
    void gatherSpread(int index, const World& world, Batches& out);
    void gatherScreen(int index, World world, Batches& out);
    void emit(const Item& item, const World& world, Batches& out) const;
    int emitRow(int first, int end, const World& outside, Batches& out) const;
    void emitUpright(const Quad& quad, float scaleX, float scaleY, float x, float y, SDL_Color color,
                     Batches& out) const;
    void emitTurned(const Item& item, const Quad& quad, const World& world, Batches& out) const;
    void gatherLayer(int index, const World& world, Batches& out);

    SDL_Renderer* renderer;
    float scale = 1; // pixels in a unit
    int listed = -1;
    int listEnd = 0;
    SDL_Rect window{}, stageArea{}; // pixels
    int waste = 0;                  // quads of which the newer painting is further on
    std::vector<Item> items;
    std::vector<int> insides;
    std::vector<World> worlds;
    std::vector<Quad> quads;
    std::vector<SDL_Vertex> corners;            // of loose quads
    std::unordered_map<const Node*, int> masks; // where they stand in the list
    std::unordered_map<const Node*, std::unique_ptr<Layer>> layers;
    std::vector<Layer*> unfinished;
    std::unordered_map<const Node*, Fading> fadings;
    int frame = 0, gathered = -1; // the stage's, and the last one that was drawn
    bool isFollowing = false;     // whether the frame before was drawn too
    Tick counting{[this] { ++frame; }};
    Batches now, before;
    KeptFrame kept{renderer};
};

} // namespace stage
