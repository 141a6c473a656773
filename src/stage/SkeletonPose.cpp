/*
 * Turns a skeleton's built state into bone matrices and corners ready for drawing. The constructor
 * copies bones, slots and constraints, apply() lays an animation's keys over the copies, fadeTo()
 * mixes in another pose, and settle() derives `world` from the result. corners() and bone() read
 * `world`, so settle() has to come first, and again after a further change. Bone keys add to or
 * multiply what is there, so each new moment needs a pose in its built state, or the motion piles
 * up.
 */
#include "stage/SkeletonPose.h"
#include <numbers>
#include <numeric>

namespace stage {

namespace {

constexpr float half = 180, whole = 360;

float radians(float degrees) { return degrees * std::numbers::pi_v<float> / half; }
float degrees(float radians) { return radians * half / std::numbers::pi_v<float>; }
// The same turn by the short way.
float shortWay(float angle) { return std::remainder(angle, whole); }
float mix(float from, float to, float share) { return from + (to - from) * share; }

// A transform that turns by the angle, in degrees.
Matrix turn(float angle) {
    float cosine = std::cos(radians(angle)), sine = std::sin(radians(angle));
    return {cosine, sine, -sine, cosine, 0, 0};
}

// The place of the last key that is due, or -1.
template <class Times> int lastDue(const Times& times, float time) {
    // The times must rise. With keys at 0, 1 and 2, a time of 1 gives 1, as a key is due at its
    // own moment, and a time below 0 gives -1.
    return static_cast<int>(std::upper_bound(times.begin(), times.end(), time) - times.begin()) - 1;
}

} // namespace

// Only a pointer to `data` is kept, so the data must outlive the pose.
SkeletonPose::SkeletonPose(const SkeletonData& data, std::string skin)
    : data(&data), skin(std::move(skin)), bones(data.bones), iks(data.iks) {
    for (std::size_t i = 0; i < data.slots.size(); ++i) {
        auto& slot = data.slots[i];
        // The parameter `skin` has been moved from by now, so the member has to be named.
        slots.push_back({slot.tint, data.attachment(this->skin, static_cast<int>(i), slot.attachment)});
    }
    order_.resize(slots.size());
    std::iota(order_.begin(), order_.end(), 0);
}

// Attachments change before the timelines run, because deform keys bend only the slots that show
// their mesh at that moment.
void SkeletonPose::apply(const Data::Animation& animation, float time) {
    for (auto& change : animation.changes) {
        // The list goes slot by slot and its times start anew with each, so a late change must not
        // end the loop. Of a slot's due changes the last in the list wins.
        if (change.time > time) continue;
        slots[change.slot].attachment = data->attachment(skin, change.slot, change.attachment);
    }
    for (auto& each : animation.timelines) apply(each, time);
    for (auto& each : animation.orders) {
        if (each.time <= time) order_ = each.slots;
    }
}

// Before the first key nothing changes. After the last one `to` stays equal to `from`, which holds
// that key's values.
void SkeletonPose::apply(const Data::Timeline& timeline, float time) {
    int key = lastDue(timeline.times, time);
    if (key < 0) return;
    auto width = static_cast<std::size_t>(timeline.width);
    auto next = static_cast<std::size_t>(key) + 1;
    const float* from = &timeline.values[(next - 1) * width];
    const float* to = from;
    float share = 0;
    if (next < timeline.times.size()) {
        to = from + width;
        float start = timeline.times[next - 1];
        // lastDue() leaves the next key strictly later than `time`, so the divisor is above zero
        // even where keys share a time. Between keys at 1 and 3, a time of 1.5 gives 0.25 to the
        // curve.
        share = timeline.curves[next - 1].at((time - start) / (timeline.times[next] - start));
    }
    auto value = [&](std::size_t i) { return mix(from[i], to[i], share); };

    using enum Data::Timeline::Kind;
    switch (timeline.kind) {
    // From 170 to -170 the difference of -340 becomes 20, so halfway the bone turns by 180 and not
    // by 0.
    case rotate: bones[timeline.target].rotation += from[0] + shortWay(to[0] - from[0]) * share; break;
    case translate:
        bones[timeline.target].x += value(0);
        bones[timeline.target].y += value(1);
        break;
    case scale:
        bones[timeline.target].scaleX *= value(0);
        bones[timeline.target].scaleY *= value(1);
        break;
    case shear:
        bones[timeline.target].shearX += value(0);
        bones[timeline.target].shearY += value(1);
        break;
    case tint: slots[timeline.target].tint = {value(0), value(1), value(2), value(3)}; break;
    case ik:
        iks[timeline.target].mix = value(0);
        // A direction can't be mixed, so it holds until the next key is due.
        iks[timeline.target].bendPositive = from[1] > 0;
        break;
    case deform:
        for (auto& slot : slots) {
            // `bends` may name another attachment, so one timeline can bend several slots.
            if (!slot.attachment || slot.attachment->bends != timeline.mesh) continue;
            slot.bent.resize(width);
            for (std::size_t i = 0; i < width; ++i) slot.bent[i] = value(i);
        }
        break;
    }
}

// Both poses must come from the same skeleton, as their parts are matched by index. Attachments,
// drawing order and bend directions stay this pose's own.
void SkeletonPose::fadeTo(const SkeletonPose& other, float share) {
    for (std::size_t i = 0; i < bones.size(); ++i) {
        Data::Bone& bone = bones[i];
        const Data::Bone& to = other.bones[i];
        bone.rotation += shortWay(to.rotation - bone.rotation) * share;
        for (auto part : {&Data::Bone::x, &Data::Bone::y, &Data::Bone::scaleX, &Data::Bone::scaleY,
                          &Data::Bone::shearX, &Data::Bone::shearY}) {
            bone.*part = mix(bone.*part, to.*part, share);
        }
    }
    for (std::size_t i = 0; i < slots.size(); ++i) {
        Slot& slot = slots[i];
        const Slot& to = other.slots[i];
        for (auto part : {&Data::Tint::red, &Data::Tint::green, &Data::Tint::blue, &Data::Tint::alpha}) {
            slot.tint.*part = mix(slot.tint.*part, to.tint.*part, share);
        }
        // Offsets belong to the corners of one attachment and mean nothing for another.
        if (slot.attachment != to.attachment) continue;
        slot.bent.resize(std::max(slot.bent.size(), to.bent.size()));
        for (std::size_t k = 0; k < slot.bent.size(); ++k) {
            // A pose without offsets counts as having zeros, so a bend fades in or out smoothly.
            slot.bent[k] = mix(slot.bent[k], k < to.bent.size() ? to.bent[k] : 0, share);
        }
    }
    for (std::size_t i = 0; i < iks.size(); ++i) iks[i].mix = mix(iks[i].mix, other.iks[i].mix, share);
}

// A constraint reads `world` but changes only rotations in `bones`, so the places are worked out
// again after each, and the next one sees what the last one moved.
void SkeletonPose::settle() {
    place();
    for (auto& ik : iks) {
        if (ik.mix == 0) continue;
        reach(ik);
        place();
    }
}

// One pass is enough only if parents stand before their children in `bones`, since a child reads
// its parent's finished matrix.
void SkeletonPose::place() {
    world.resize(bones.size());
    for (std::size_t i = 0; i < bones.size(); ++i) {
        const Data::Bone& bone = bones[i];
        // The two axes turn separately: shearX tilts the x axis and shearY the y axis. With equal
        // shears the bone merely rotates.
        Matrix along = turn(bone.rotation + bone.shearX), across = turn(bone.rotation + bone.shearY);
        Matrix own{along.a * bone.scaleX,
                   along.b * bone.scaleX,
                   across.c * bone.scaleY,
                   across.d * bone.scaleY,
                   bone.x,
                   bone.y};
        if (bone.parent < 0) {
            world[i] = own;
            continue;
        }
        const Matrix& parent = world[static_cast<std::size_t>(bone.parent)];
        // The origin follows the whole parent matrix, whatever the bone inherits. `inherit`
        // affects only its axes.
        Point origin = parent.apply(Point{bone.x, bone.y});
        float angle = degrees(std::atan2(parent.b, parent.a));
        bool mirrored = parent.a * parent.d - parent.b * parent.c < 0;
        Matrix inherited = parent;
        using enum Data::Inherit;
        switch (bone.inherit) {
        case normal: break;
        case onlyTranslation: inherited = {}; break;
        case noRotationOrReflection:
            // Turning back by the angle of the parent's x axis leaves its scale. A mirrored parent
            // then has a negative `d`, which is flipped.
            inherited = turn(-angle) * parent;
            if (mirrored) inherited.d = -inherited.d;
            break;
        case noScale:
            inherited = turn(angle);
            if (mirrored) inherited = inherited * Matrix{1, 0, 0, -1, 0, 0};
            break;
        case noScaleOrReflection: inherited = turn(angle); break;
        }
        world[i] = inherited * own;
        world[i].tx = origin.x;
        world[i].ty = origin.y;
    }
}

// Brings the target into the space in which the first bone's own rotation is measured, so the
// solvers can compare angles directly.
void SkeletonPose::reach(const Data::Ik& ik) {
    const Data::Bone& first = bones[ik.bones[0]];
    Point target{world[ik.target].tx, world[ik.target].ty};
    if (first.parent >= 0) target = world[first.parent].inverse().apply(target);
    target = target - Point{first.x, first.y};
    ik.bones.size() == 1 ? reachWithOne(ik, target) : reachWithTwo(ik, target);
}

// `target` is seen from the bone's origin, in its parent's units.
void SkeletonPose::reachWithOne(const Data::Ik& ik, Point target) {
    Data::Bone& bone = bones[ik.bones[0]];
    // The bone's x axis stands at rotation plus shearX, so the shear is taken off. A negative
    // scale points that axis backwards, which costs half a turn.
    float wanted = degrees(std::atan2(target.y, target.x)) - bone.shearX;
    if (bone.scaleX < 0) wanted += half;
    bone.rotation += shortWay(wanted - bone.rotation) * ik.mix;
}

// A triangle of both bones and the line to the target. Both are taken as scaled alike in x and y.
void SkeletonPose::reachWithTwo(const Data::Ik& ik, Point target) {
    Data::Bone& upper = bones[ik.bones[0]];
    Data::Bone& lower = bones[ik.bones[1]];
    Point joint{lower.x * upper.scaleX, lower.y * upper.scaleY};
    float aside = std::atan2(joint.y, joint.x); // of the joint from the upper bone's own line
    float first = std::hypot(joint.x, joint.y), second = std::abs(lower.length * lower.scaleX * upper.scaleX);
    // Without two real lengths there is no triangle, and the division below would fail.
    if (first < 0.0001f || second < 0.0001f) return reachWithOne(ik, target);

    float away = std::hypot(target.x, target.y);
    // The law of cosines, with `bend` as the turn away from a straight line. Lengths 3 and 4 with
    // a target 5 away give 0, so 90 degrees. The clamp stretches the chain straight when the
    // target is too far and folds it when it is too near.
    float cosine = (away * away - first * first - second * second) / (2 * first * second);
    float bend = std::acos(std::clamp(cosine, -1.0f, 1.0f)) * (ik.bendPositive ? 1.0f : -1.0f);
    // The target's direction less the angle that the bent chain makes with its first part: about
    // 53 degrees for 3 and 4 at a right angle.
    float start =
        std::atan2(target.y, target.x) - std::atan2(second * std::sin(bend), first + second * std::cos(bend));
    upper.rotation += shortWay(degrees(start - aside) - upper.rotation) * ik.mix;
    // `bend` counts from the line to the joint, but the rotation counts from the upper bone's x
    // axis, so `aside` is added here and taken off above.
    lower.rotation += shortWay(degrees(bend + aside) - lower.rotation) * ik.mix;
}

// The slot must show something here and in corners(): the attachment is used without a check.
SkeletonData::Tint SkeletonPose::tint(int slot) const {
    const Data::Tint& own = slots[slot].tint;
    const Data::Tint& shown = slots[slot].attachment->tint;
    return {own.red * shown.red, own.green * shown.green, own.blue * shown.blue, own.alpha * shown.alpha};
}

std::vector<Point> SkeletonPose::corners(int slot) const {
    const Data::Attachment& shown = *slots[slot].attachment;
    const std::vector<float>& bent = slots[slot].bent;
    std::vector<Point> result;
    std::size_t next = 0;
    for (int count : shown.holds) {
        Point place;
        for (; count > 0; --count, ++next) {
            auto& hold = shown.all[next];
            Point own = hold.place;
            // Deform values are an x and a y for each hold, not for each corner. Any other number
            // of them is ignored.
            if (bent.size() == shown.all.size() * 2) own = own + Point{bent[next * 2], bent[next * 2 + 1]};
            Point there = world[hold.bone < 0 ? data->slots[slot].bone : hold.bone].apply(own);
            place = place + Point{there.x * hold.weight, there.y * hold.weight};
        }
        // Bones work with y up, the caller draws with y down.
        result.push_back({place.x, -place.y});
    }
    return result;
}

} // namespace stage
