#include "stage/Scene.h"
#include "stage/Effects.h"
#include "stage/Layer.h"
#include "stage/Page.h"
#include <numbers>

namespace stage {

namespace {

std::uint8_t toByte(float part) {
    return static_cast<std::uint8_t>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f);
}

SDL_Color solid(Color color) {
    return {toByte(color.red() * color.alpha), toByte(color.green() * color.alpha),
            toByte(color.blue() * color.alpha), toByte(color.alpha)};
}

// The nearest whole number. Much faster than std::floor: a float of this size has no bits left for fractions.
float nearest(float value) {
    constexpr float large = 3 << 22;
    return value + large - large;
}

SDL_Rect pixelsOf(const Rect& area) {
    int left = static_cast<int>(std::floor(area.x + 0.5f)), top = static_cast<int>(std::floor(area.y + 0.5f));
    return {left, top, static_cast<int>(std::floor(area.right() + 0.5f)) - left,
            static_cast<int>(std::floor(area.bottom() + 0.5f)) - top};
}

constexpr Rect wholeStage{0, 0, screenWidth, screenHeight};

} // namespace

// Turns what a node paints into quads.
class Scene::Recorder : public Painter {
public:
    Recorder(Scene& scene, int firstCorner) : scene(scene), firstCorner(firstCorner) {}

    void image(const Image& image, const Rect& place, Color tint) override {
        Quad& quad = add(image, place, tint);
        quad.sharp = std::abs(place.width * scene.scale - image.area.width) < 0.01f &&
                     std::abs(place.height * scene.scale - image.area.height) < 0.01f;
        quad.textureFrom = textureAt(image, {0, 0});
        quad.textureTo = textureAt(image, {1, 1});
    }

    void fill(const Rect& place, Color color) override {
        const Image& white = Image::white();
        Quad& quad = add(white, place, color);
        quad.textureFrom = quad.textureTo = textureAt(white, {0.5f, 0.5f});
    }

    void triangles(const Image& image, std::span<const Vertex> vertices,
                   std::span<const std::uint16_t> corners, Blend blend) override {
        for (std::size_t i = 0; i + 2 < corners.size(); i += 3) {
            Quad& quad = add(image, {}, {});
            quad.blend = blend;
            quad.loose = static_cast<int>(scene.corners.size()) - firstCorner;
            for (std::size_t corner : {0, 1, 2, 2}) {
                const Vertex& vertex = vertices[corners[i + corner]];
                scene.corners.push_back({{vertex.place.x, vertex.place.y},
                                         solid(vertex.color),
                                         textureAt(image, vertex.texture)});
            }
        }
    }

    float pixelsPerUnit() const override { return scene.scale; }

private:
    static SDL_FPoint textureAt(const Image& image, Point share) {
        return {(image.area.x + share.x * image.area.width) / static_cast<float>(image.page->width),
                (image.area.y + share.y * image.area.height) / static_cast<float>(image.page->height)};
    }

    Quad& add(const Image& image, const Rect& place, Color color) {
        return scene.quads.emplace_back(Quad{{place.x, place.y},
                                             {place.right(), place.bottom()},
                                             {},
                                             {},
                                             solid(color),
                                             -1,
                                             image.number,
                                             image.page,
                                             Blend::normal,
                                             false});
    }

    Scene& scene;
    int firstCorner;
};

Scene::Scene(SDL_Renderer* renderer) : renderer(renderer) { counting.watch(); }
Scene::~Scene() = default;

void Scene::list(Stage& stage) {
    items.clear();
    insides.clear();
    quads.clear();
    corners.clear();
    masks.clear();
    waste = 0;
    list(&stage, -1);
    listEnd = static_cast<int>(items.size());
    // A mask is gathered apart from the tree; one without a parent isn't in the list yet.
    for (int i = 0; i < static_cast<int>(items.size()); ++i) {
        Node* mask = items[i].node->mask();
        if (!mask) continue;
        auto found = std::find_if(items.begin(), items.end(), [&](auto& each) { return each.node == mask; });
        masks[mask] = static_cast<int>(found - items.begin());
        if (found == items.end()) list(mask, -1);
    }
    worlds.resize(items.size());
    auto isGone = [&](auto& each) {
        return std::none_of(items.begin(), items.end(), [&](auto& item) { return item.node == each.first; });
    };
    std::erase_if(layers, isGone);
    std::erase_if(fadings, isGone);
    listed = stage.treeRevision();
}

void Scene::list(Node* node, int parent) {
    int index = static_cast<int>(items.size());
    items.push_back({.node = node, .parent = parent});
    if (auto* sprite = dynamic_cast<Sprite*>(node)) {
        int next = items[index].inside = static_cast<int>(insides.size());
        insides.resize(insides.size() + sprite->children().size());
        for (auto& each : sprite->children()) {
            insides[next++] = static_cast<int>(items.size());
            list(each, index);
        }
    }
    items[index].end = static_cast<int>(items.size());
}

void Scene::record(Item& item) {
    Item before = item;
    for (int i = 0; i < before.quadCount; ++i) quads[before.firstQuad + i].page = nullptr;
    item.revision = item.node->revision();
    item.firstQuad = static_cast<int>(quads.size());
    item.firstCorner = static_cast<int>(corners.size());
    Recorder recorder(*this, item.firstCorner);
    item.node->paint(recorder);
    item.quadCount = static_cast<int>(quads.size()) - item.firstQuad;
    item.cornerCount = static_cast<int>(corners.size()) - item.firstCorner;
    item.isSimple = item.quadCount == 1 && item.cornerCount == 0 && !dynamic_cast<Sprite*>(item.node);
    // What is painted anew in each frame takes its old place.
    if (item.quadCount <= before.quadCount && item.cornerCount <= before.cornerCount) {
        std::copy(quads.begin() + item.firstQuad, quads.end(), quads.begin() + before.firstQuad);
        std::copy(corners.begin() + item.firstCorner, corners.end(), corners.begin() + before.firstCorner);
        quads.resize(static_cast<std::size_t>(item.firstQuad));
        corners.resize(static_cast<std::size_t>(item.firstCorner));
        item.firstQuad = before.firstQuad;
        item.firstCorner = before.firstCorner;
        waste += before.quadCount - item.quadCount;
    } else {
        waste += before.quadCount;
    }
}

void Scene::enter(Item& item, const World& outside, World& world) {
    const Node& node = *item.node;
    const Matrix& m = outside.matrix;
    float tx = m.a * node.x + m.c * node.y + m.tx, ty = m.b * node.x + m.d * node.y + m.ty;
    if (node.rotation == 0) {
        world.matrix = {m.a * node.scaleX, m.b * node.scaleX, m.c * node.scaleY, m.d * node.scaleY, tx, ty};
    } else {
        if (node.rotation != item.rotation) {
            float angle = node.rotation * std::numbers::pi_v<float> / 180;
            item.rotation = node.rotation;
            item.cosine = std::cos(angle);
            item.sine = std::sin(angle);
        }
        float a = item.cosine * node.scaleX, b = item.sine * node.scaleX;
        float c = -item.sine * node.scaleY, d = item.cosine * node.scaleY;
        world.matrix = {m.a * a + m.c * b, m.b * a + m.d * b, m.a * c + m.c * d, m.b * c + m.d * d, tx, ty};
    }
    world.alpha = outside.alpha * std::min(node.alpha, 1.0f);
    std::copy_n(outside.tint, 3, world.tint);
    world.plain = outside.plain && node.alpha >= 1;
}

[[gnu::always_inline]] inline void Scene::emitUpright(const Quad& quad, float scaleX, float scaleY, float x,
                                                      float y, SDL_Color color, Batches& out) const {
    float x1 = scaleX * quad.least.x + x, y1 = scaleY * quad.least.y + y;
    float x2 = scaleX * quad.most.x + x, y2 = scaleY * quad.most.y + y;
    if (quad.sharp && scaleX == scale && scaleY == scale) {
        // Pixel on pixel: half a pixel aside would blur a text.
        float width = nearest(x2 - x1), height = nearest(y2 - y1);
        x1 = nearest(x1);
        y1 = nearest(y1);
        x2 = x1 + width;
        y2 = y1 + height;
    }
    if (!out.isSeen(std::min(x1, x2), std::max(x1, x2), std::min(y1, y2), std::max(y1, y2))) return;
    SDL_FPoint from = quad.textureFrom, to = quad.textureTo;
    SDL_Vertex* vertex = out.add(quad.page, quad.blend, quad.picture);
    vertex[0] = {{x1, y1}, color, from};
    vertex[1] = {{x2, y1}, color, {to.x, from.y}};
    vertex[2] = {{x2, y2}, color, to};
    vertex[3] = {{x1, y2}, color, {from.x, to.y}};
}

// A row of upright pictures on the same parent, which need no matrix of their own. Returns what follows it.
int Scene::emitRow(int first, int end, const World& outside, Batches& out) const {
    const Matrix& m = outside.matrix;
    constexpr int ahead = 8; // nodes whose memory is asked for in advance
    int i = first;
    for (; i < end; ++i) {
        const Item& item = items[i];
        const Node& node = *item.node;
        if (!item.isSimple || item.parent != items[first].parent || node.revision() != item.revision ||
            node.rotation != 0 || node.isCovered()) {
            break;
        }
        if (i + ahead < end) __builtin_prefetch(&items[i + ahead].node->alpha);
        if (!node.visible || node.alpha <= 0 || node.isMasking()) continue;
        const Quad& quad = quads[item.firstQuad];
        SDL_Color color = quad.color;
        if (!outside.plain || node.alpha < 1) {
            World world = outside;
            world.alpha *= std::min(node.alpha, 1.0f);
            world.plain = false;
            color = world.seen(color);
        }
        emitUpright(quad, m.a * node.scaleX, m.d * node.scaleY, m.a * node.x + m.tx, m.d * node.y + m.ty,
                    color, out);
    }
    return i;
}

// The share of a node that shows: it changes over a moment when the node fades in and out, but only while
// frames are drawn one after the other, with its parents in them.
float Scene::seenOf(const Node& node) {
    if (!node.effects() || !node.effects()->fadesInAndOut) return node.visible ? 1 : 0;
    constexpr base::Time moment = 120ms;
    auto [found, isNew] = fadings.try_emplace(&node);
    Fading& fading = found->second;
    base::Time now = base::Loop::current().now();
    float whole = node.visible ? 1 : 0;
    if (fading.isVisible != node.visible) {
        fading.isVisible = node.visible;
        fading.from = isFollowing && (isNew || fading.frame >= frame - 1) ? fading.share : whole;
        fading.since = now;
    }
    fading.frame = frame;
    float way = static_cast<float>((now - fading.since).count()) / static_cast<float>(moment.count());
    fading.share =
        fading.from < whole ? std::min(fading.from + way, whole) : std::max(fading.from - way, whole);
    if (fading.share != whole) base::Loop::current().wantFrame();
    return fading.share;
}

void Scene::gather(int first, int end, const World& outside, bool placed, Batches& out, SDL_Rect clip) {
    struct Outer {
        int end;
        SDL_Rect clip;
    };
    std::vector<Outer> outer;
    out.setClip(clip);
    for (int i = first; i < end;) {
        while (!outer.empty() && i >= outer.back().end) {
            clip = outer.back().clip;
            out.setClip(clip);
            outer.pop_back();
        }
        Item& item = items[i];
        bool given = placed && i == first;
        if (item.isSimple && !given) {
            const World& parent = item.parent < 0 ? outside : worlds[item.parent];
            int next = parent.isUpright() ? emitRow(i, end, parent, out) : i;
            if (next > i) {
                i = next;
                continue;
            }
        }
        Node& node = *item.node;
        float seen = given ? 1 : seenOf(node);
        if (!given &&
            (seen <= 0 || node.alpha <= 0 || node.scaleX == 0 || node.scaleY == 0 || node.isMasking())) {
            i = item.end;
            continue;
        }
        if (node.revision() != item.revision) record(item);
        World& world = worlds[i];
        if (given) {
            world = outside;
        } else {
            enter(item, item.parent < 0 ? outside : worlds[item.parent], world);
            world.alpha *= seen;
            world.plain = world.plain && seen == 1;
        }
        if (node.isCovered()) {
            const Effects* effects = node.effects();
            if (!given && effects && effects->tint != Color{}) {
                world.tint[0] *= effects->tint.red();
                world.tint[1] *= effects->tint.green();
                world.tint[2] *= effects->tint.blue();
                world.alpha *= effects->tint.alpha;
                world.plain = false;
            }
            Node* mask = given ? nullptr : node.mask();
            bool isWindow = mask && mask->isPlainRect() && world.isUpright();
            if (!given && ((mask && !isWindow) || (effects && effects->needLayer()))) {
                gatherLayer(i, World(world), out);
                i = items[i].end;
                continue;
            }
            if (!given && node.isSpread() && SDL_RectEquals(&clip, &stageArea)) {
                gatherSpread(i, World(world), out);
                out.setClip(clip);
                i = item.end;
                continue;
            }
            if (!given && node.clip() == wholeStage && SDL_RectEquals(&clip, &stageArea)) {
                gatherScreen(i, World(world), out);
                out.setClip(clip);
                i = item.end;
                continue;
            }
            if (node.clip() || isWindow) {
                SDL_Rect inner = clip;
                if (node.clip()) inner = within(inner, pixelsOf(world.matrix.apply(*node.clip())));
                if (isWindow) {
                    inner =
                        within(inner, pixelsOf((world.matrix * node.maskMatrix()).apply(mask->ownBounds())));
                }
                if (SDL_RectEmpty(&inner)) {
                    i = item.end;
                    continue;
                }
                outer.push_back({item.end, clip});
                clip = inner;
                out.setClip(clip);
            }
        }
        emit(item, world, out);
        ++i;
        if (node.isPartial()) {
            for (int place : static_cast<const Sprite&>(node).shown()) {
                int child = insides[item.inside + place];
                gather(child, items[child].end, outside, false, out, clip);
            }
            out.setClip(clip);
            i = item.end;
        }
    }
}

SDL_Color Scene::World::seen(SDL_Color color) const {
    if (plain) return color;
    auto faded = [&](std::uint8_t part, float light) {
        return static_cast<std::uint8_t>(static_cast<float>(part) * alpha * light + 0.5f);
    };
    return {faded(color.r, tint[0]), faded(color.g, tint[1]), faded(color.b, tint[2]), faded(color.a, 1)};
}

void Scene::emit(const Item& item, const World& world, Batches& out) const {
    const Matrix& m = world.matrix;
    for (int i = item.firstQuad; i < item.firstQuad + item.quadCount; ++i) {
        const Quad& quad = quads[i];
        if (world.isUpright() && quad.loose < 0) {
            emitUpright(quad, m.a, m.d, m.tx, m.ty, world.plain ? quad.color : world.seen(quad.color), out);
        } else {
            emitTurned(item, quad, world, out);
        }
    }
}

void Scene::emitTurned(const Item& item, const Quad& quad, const World& world, Batches& out) const {
    SDL_FPoint from = quad.textureFrom, to = quad.textureTo;
    const SDL_Vertex upright[] = {{{quad.least.x, quad.least.y}, quad.color, from},
                                  {{quad.most.x, quad.least.y}, quad.color, {to.x, from.y}},
                                  {{quad.most.x, quad.most.y}, quad.color, to},
                                  {{quad.least.x, quad.most.y}, quad.color, {from.x, to.y}}};
    const SDL_Vertex* corner = quad.loose >= 0 ? &corners[item.firstCorner + quad.loose] : upright;
    Point places[4];
    for (int i = 0; i < 4; ++i)
        places[i] = world.matrix.apply(Point{corner[i].position.x, corner[i].position.y});
    auto [left, right] = std::minmax({places[0].x, places[1].x, places[2].x, places[3].x});
    auto [top, bottom] = std::minmax({places[0].y, places[1].y, places[2].y, places[3].y});
    if (!out.isSeen(left, right, top, bottom)) return;
    SDL_Vertex* vertex = out.add(quad.page, quad.blend, quad.picture);
    for (int i = 0; i < 4; ++i)
        vertex[i] = {{places[i].x, places[i].y}, world.seen(corner[i].color), corner[i].tex_coord};
}

// What has a mask or a glow is drawn by itself first, without its own place, turn and alpha: those may change
// without drawing it anew.
void Scene::gatherLayer(int index, const World& world, Batches& out) {
    Node& node = *items[index].node;
    Node* mask = node.mask();
    const Effects* effects = node.effects();
    Rect area = node.isPartial() ? static_cast<Sprite&>(node).shownBounds() : node.ownBounds();
    Matrix maskPlace;
    if (mask) {
        maskPlace = node.maskMatrix();
        Rect opening = maskPlace.apply(mask->ownBounds());
        if (area.within(opening).isEmpty()) return;
        area = opening; // also where nothing moves through it just then, so that its texture stays
    }
    if (node.clip()) area = area.within(*node.clip());
    if (area.isEmpty()) return;
    float reach = effects ? effects->reach() : 0;
    area = {area.x - reach, area.y - reach, area.width + 2 * reach, area.height + 2 * reach};

    // Sharp at its present size, in steps, so that growing doesn't draw it anew in each frame.
    float size = std::hypot(world.matrix.a, world.matrix.b) / scale;
    float detail = scale * std::clamp(std::ceil(size * 2 - 0.01f) / 2, 0.5f, 3.0f);
    // No larger than the window, which shows no more, nor than any graphics card has room for.
    float most = static_cast<float>(std::max({window.w, window.h, 2048}));
    detail = std::min({detail, most / area.width, most / area.height});
    SDL_Rect whole{0, 0, static_cast<int>(std::ceil(area.width * detail)),
                   static_cast<int>(std::ceil(area.height * detail))};
    World inside{{detail, 0, 0, detail, -area.x * detail, -area.y * detail}, 1, {1, 1, 1}, true};

    auto& kept = layers[&node];
    if (!kept) kept = std::make_unique<Layer>(renderer);
    Layer& layer = *kept;
    layer.content.clear();
    layer.shape.clear();
    float outerScale = std::exchange(scale, detail);
    gather(index, items[index].end, inside, true, layer.content, whole);
    if (mask) {
        World placed = inside;
        placed.matrix = inside.matrix * maskPlace;
        int at = masks.at(mask);
        gather(at, items[at].end, placed, true, layer.shape, whole);
    }
    scale = outerScale;
    if (layer.update(mask, whole.w, whole.h, effects, detail)) {
        unfinished.push_back(&layer);
    }

    Rect covered{area.x, area.y, static_cast<float>(whole.w) / detail, static_cast<float>(whole.h) / detail};
    Point corners[] = {{covered.x, covered.y},
                       {covered.right(), covered.y},
                       {covered.right(), covered.bottom()},
                       {covered.x, covered.bottom()}};
    std::uint8_t light = toByte(world.alpha);
    SDL_Color color{toByte(world.alpha * world.tint[0]), toByte(world.alpha * world.tint[1]),
                    toByte(world.alpha * world.tint[2]), light};
    SDL_Vertex* vertex = out.add(&layer, layer.version());
    constexpr SDL_FPoint ends[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    for (int corner = 0; corner < 4; ++corner) {
        Point place = world.matrix.apply(corners[corner]);
        vertex[corner] = {{place.x, place.y}, color, ends[corner]};
    }
}

void Scene::gatherSpread(int index, const World& world, Batches& out) {
    int first = out.quads;
    gather(index, items[index].end, world, true, out, window);
    auto move = [](float& place, int from, int length, int to, int whole) {
        constexpr float near = 0.6f; // the edge may lie between two pixels
        if (std::abs(place - static_cast<float>(from)) < near) place = static_cast<float>(to);
        if (std::abs(place - static_cast<float>(from + length)) < near)
            place = static_cast<float>(to + whole);
    };
    for (int i = first * 4; i < out.quads * 4; ++i) {
        SDL_FPoint& place = out.vertices[i].position;
        move(place.x, stageArea.x, stageArea.w, window.x, window.w);
        move(place.y, stageArea.y, stageArea.h, window.y, window.h);
    }
}

// A screen that lies aside is moved on by its margins, so that it joins the one that slides away.
void Scene::gatherScreen(int index, World world, Batches& out) {
    SDL_Rect windowAtRest = window, stageAtRest = stageArea;
    float left = static_cast<float>(stageArea.x), wide = static_cast<float>(stageArea.w);
    float aside = std::round((world.matrix.tx - left) / wide * static_cast<float>(window.w));
    world.matrix.tx = left + aside;
    window.x += static_cast<int>(aside);
    stageArea = pixelsOf(world.matrix.apply(wholeStage));
    gather(index, items[index].end, world, true, out, stageArea);
    window = windowAtRest;
    stageArea = stageAtRest;
}

void Scene::gather(Stage& stage, int width, int height) {
    float wide = static_cast<float>(width), high = static_cast<float>(height);
    float fits = std::min(wide / screenWidth, high / screenHeight);
    if (listed != stage.treeRevision() || fits != scale || waste > 5000) {
        scale = fits;
        list(stage);
    }
    isFollowing = gathered >= frame - 1;
    gathered = frame;
    std::swap(now, before);
    now.clear();
    unfinished.clear();
    window = {0, 0, width, height};
    World fitted{{fits, 0, 0, fits, std::floor((wide - fits * screenWidth) / 2),
                  std::floor((high - fits * screenHeight) / 2)}};
    stageArea = within(window, pixelsOf(fitted.matrix.apply(wholeStage)));
    gather(0, listEnd, fitted, false, now, stageArea);
}

void Scene::lose() {
    layers.clear();
    kept.forget();
}

bool Scene::draw(Stage& stage, int width, int height) {
    gather(stage, width, height);
    if (kept.isThere() && unfinished.empty() && now == before) return false;

    Page::beginFrame();
    for (Layer* each : unfinished) each->draw();
    kept.draw(before, now, window);
    return true;
}

} // namespace stage
