#pragma once
#include "base/Loop.h"
#include "stage/Node.h"
#include "stage/SkeletonPose.h"
#include "stage/Tick.h"

namespace stage {

// Something that happens in an animation at a certain time, as its author set it.
class SkeletonEvent : public Event {
public:
    SkeletonEvent(std::string_view type, const SkeletonData::Happening& what) : Event(type), what(what) {}
    const SkeletonData::Happening& what;
};

// Plays a skeletal animation. Its origin is that of the drawing, which often lies in the middle or at the
// feet: ownBounds() tells where the picture is. Files that can't be read show their picture, still.
class Skeleton : public Node {
public:
    static constexpr std::string_view completed = "completed"; // a round of the animation is over
    static constexpr std::string_view happened = "happened";   // a SkeletonEvent

    explicit Skeleton(Ref<SkeletonData> data);
    Skeleton(const std::string& json, const std::string& atlas, Ref<Image> picture);

    // From its start, once or over and over; `fade` seconds long the old pose turns into the new one. An
    // unknown animation changes nothing.
    void play(const std::string& name, bool loop = true, float fade = 0);
    void play(int index, bool loop = true, float fade = 0);
    // The animation that plays, or last played; empty: none yet.
    std::string animation() const { return playing ? playing->name : ""; }
    std::vector<std::string> animations() const;
    // 1 is the usual pace, 0 stands still.
    void setTimeScale(float scale);
    void setSkin(const std::string& name);

    void paint(Painter& painter) const override;

protected:
    Rect box() const override { return size; }
    void reached() override { run(); }
    void left() override { run(); }

private:
    void play(const SkeletonData::Animation& animation, bool loop, float fade);
    SkeletonPose pose() const;
    void measure();
    void run();
    void step();
    void pass(float from, float to);

    Ref<SkeletonData> data;
    Ref<Image> picture; // of files that can't be read
    std::string skin = "default";
    const SkeletonData::Animation* playing = nullptr;
    bool looping = false, over = false;
    float pace = 1, time = 0; // seconds
    std::optional<SkeletonPose> before;
    float fadeTime = 0, faded = 0;
    Rect size;
    base::Time lastStep{};
    Tick tick{this, &Skeleton::step};
};

} // namespace stage
