#include "stage/Skeleton.h"
#include "stage/Stage.h"

namespace stage {

Skeleton::Skeleton(Ref<SkeletonData> data) : data(std::move(data)) { measure(); }

Skeleton::Skeleton(const std::string& json, const std::string& atlas, Ref<Image> picture)
    : data(SkeletonData::read(json, atlas, picture)) {
    if (!data) this->picture = std::move(picture);
    measure();
}

void Skeleton::play(const std::string& name, bool loop, float fade) {
    if (!data) return;
    for (auto& each : data->animations) {
        if (each.name == name) return play(each, loop, fade);
    }
}

void Skeleton::play(int index, bool loop, float fade) {
    if (!data || index < 0 || index >= static_cast<int>(data->animations.size())) return;
    play(data->animations[static_cast<std::size_t>(index)], loop, fade);
}

void Skeleton::play(const SkeletonData::Animation& animation, bool loop, float fade) {
    before.reset();
    if (fade > 0) before = pose();
    fadeTime = fade;
    faded = 0;
    playing = &animation;
    looping = loop;
    over = false;
    time = 0;
    repaint();
    run();
}

std::vector<std::string> Skeleton::animations() const {
    std::vector<std::string> names;
    if (data) {
        for (auto& each : data->animations) names.push_back(each.name);
    }
    return names;
}

void Skeleton::setTimeScale(float scale) {
    pace = std::max(0.0f, scale);
    run();
}

void Skeleton::setSkin(const std::string& name) {
    skin = name;
    before.reset();
    measure();
    repaint();
}

// It asks for frames only while it moves.
void Skeleton::run() {
    bool moves = stage() && playing && pace > 0 && !(over && !before);
    if (!moves) return tick.stop();
    if (tick.isRunning()) return;
    lastStep = base::Loop::current().now();
    tick.start();
}

void Skeleton::step() {
    // What goes round and round is an ornament, and 30 pictures a second are enough for it. All change in the
    // same frame, so that nothing is drawn in between.
    constexpr base::Time beat{33333};
    base::Time now = base::Loop::current().now();
    if (looping && now / beat == lastStep / beat) return;
    float passed = std::chrono::duration<float>(now - lastStep).count() * pace;
    lastStep = now;
    if (before && (faded += passed) >= fadeTime) before.reset();
    repaint();

    Ref<Skeleton> held = this; // whoever hears of it may drop it
    float from = time, length = playing->length;
    if (over) return run();
    time += passed;
    if (time < length) return pass(from, time);
    const auto* round = playing;
    over = !looping || length <= 0;
    time = over ? length : std::fmod(time, length);
    pass(from, length + 1);
    if (playing != round) return;
    run();
    raise(completed);
    // After a long pause the rounds in between are forgotten.
    if (playing == round && !over) pass(0, time);
}

// Raises what happens from one time on, and before another.
void Skeleton::pass(float from, float to) {
    const auto* round = playing;
    for (auto& each : round->happenings) {
        if (each.time >= from && each.time < to && playing == round) raise(SkeletonEvent(happened, each));
    }
}

SkeletonPose Skeleton::pose() const {
    SkeletonPose now(*data, skin);
    if (playing) now.apply(*playing, time);
    if (before) now.fadeTo(*before, 1 - faded / fadeTime);
    return now;
}

// The size is that of the skeleton as it was built, so that it stays while it moves.
void Skeleton::measure() {
    size = {};
    if (picture) size = {0, 0, picture->width(), picture->height()};
    if (!data) return;
    SkeletonPose built(*data, skin);
    built.settle();
    for (int slot : built.order()) {
        if (!built.attachment(slot)) continue;
        for (Point corner : built.corners(slot)) size = size.with({corner.x, corner.y, 0.001f, 0.001f});
    }
    if (size.isEmpty())
        size = {data->size.x, -data->size.y - data->size.height, data->size.width, data->size.height};
}

void Skeleton::paint(Painter& painter) const {
    if (picture) painter.image(*picture, size);
    if (!data) return;
    SkeletonPose now = pose();
    now.settle();
    std::vector<Vertex> vertices;
    for (int slot : now.order()) {
        const auto* shown = now.attachment(slot);
        if (!shown) continue;
        auto [red, green, blue, alpha] = now.tint(slot);
        if (alpha <= 0) continue;
        auto part = [](float value) {
            return static_cast<std::uint32_t>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f);
        };
        Color color{part(red) << 16 | part(green) << 8 | part(blue), alpha};
        vertices.clear();
        for (Point corner : now.corners(slot)) {
            vertices.push_back({corner, shown->texture[vertices.size()], color});
        }
        painter.triangles(*data->picture, vertices, shown->triangles,
                          data->slots[static_cast<std::size_t>(slot)].blend);
    }
}

} // namespace stage
