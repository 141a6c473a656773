/*
 * Moves fields of a node from the values they have at begin() to given ends. Each tween hangs in a
 * list at its target, through which a beginning tween takes fields from those under way and a node
 * can let go of all of them. While it runs, moveTo() writes the values, or glide() hands simple
 * cases over as numbers and pointers.
 */
#include "stage/Tween.h"
#include "stage/Motions.h"
#include "stage/Sprite.h"
#include <limits>

namespace stage {

namespace {

// The fields that are plain numbers, in the order of Tween's kinds.
constexpr float Node::*plain[] = {&Node::x,      &Node::y,        &Node::scaleX,
                                  &Node::scaleY, &Node::rotation, &Node::alpha};

// Stands for an end that isn't known before begin() reads the start. NaN equals nothing, itself
// included, so it has to be tested with isnan().
constexpr float whereItBegan = std::numeric_limits<float>::quiet_NaN();

} // namespace

Tween::Tween(Node* target, Time duration, const To& to, How how)
    : Motion(duration, std::move(how)), target(target), bends(!to.through.empty()), way(to.through),
      next(target->tweens) {
    target->tweens = this;
    // A path needs both axes even if only one end is given; the other then returns to where it
    // began.
    lead(Kind::x, bends ? to.x.value_or(whereItBegan) : to.x);
    lead(Kind::y, bends ? to.y.value_or(whereItBegan) : to.y);
    lead(Kind::scaleX, to.scaleX);
    lead(Kind::scaleY, to.scaleY);
    lead(Kind::rotation, to.rotation);
    lead(Kind::alpha, to.alpha);
    lead(Kind::width, to.width);
    lead(Kind::height, to.height);
}

Tween::~Tween() {
    if (!target) return;
    Tween** link = &target->tweens;
    while (*link != this) link = &(*link)->next;
    *link = next;
}

// Without a target, a tween neither writes to the node nor unlinks itself in its destructor.
void Tween::letGo(Node* target) {
    if (target->tweens) ++changes;
    for (Tween* each = std::exchange(target->tweens, nullptr); each; each = each->next)
        each->target = nullptr;
}

void Tween::stopAll(Node* target) {
    for (Tween* each = target->tweens; each; each = each->next) {
        each->abandon();
        each->isStopped = true;
    }
}

void Tween::lead(Kind kind, std::optional<float> to) {
    if (to) fields[fieldCount++] = {kind, false, 0, *to};
}

float Tween::read(Kind kind) const {
    if (kind == Kind::width) return target->width();
    if (kind == Kind::height) return target->height();
    return target->*plain[static_cast<int>(kind)];
}

void Tween::write(Kind kind, float value) const {
    if (kind == Kind::width) return target->setWidth(value);
    if (kind == Kind::height) return target->setHeight(value);
    target->*plain[static_cast<int>(kind)] = value;
}

void Tween::giveUp(Kind kind) {
    for (int i = 0; i < fieldCount; ++i) {
        // A field already taken is passed over, so `left` goes down once for each.
        if (fields[i].kind != kind || fields[i].taken) continue;
        fields[i].taken = true;
        ++changes;
        --left;
    }
}

void Tween::forget() {
    for (int i = 0; i < fieldCount; ++i) fields[i].taken = false;
}

void Tween::begin() {
    if (!target) return abandon();
    for (Tween* other = target->tweens; other; other = other->next) {
        // Tweens that haven't begun keep their fields, and take them in turn when they begin: the
        // last to begin wins.
        if (other == this || !other->isUnderWay()) continue;
        for (int i = 0; i < fieldCount; ++i) other->giveUp(fields[i].kind);
    }
    left = fieldCount;
    for (int i = 0; i < fieldCount; ++i) {
        Field& field = fields[i];
        field.from = read(field.kind);
        if (std::isnan(field.to)) field.to = field.from;
    }
}

// A smooth curve through all points (Catmull-Rom); each piece takes the same time.
float Tween::along(float Point::*axis, const Field& field, float share) const {
    // Two points on the way make three pieces: a share of 0.5 is place 1.5, the middle of the
    // second piece, between those two points. Beyond either end at() repeats the end point.
    int pieces = static_cast<int>(way.size()) + 1;
    float place = share * static_cast<float>(pieces);
    int piece = std::clamp(static_cast<int>(place), 0, pieces - 1);
    float t = place - static_cast<float>(piece);
    auto at = [&](int i) { return i <= 0 ? field.from : i >= pieces ? field.to : way[i - 1].*axis; };
    float a = at(piece - 1), b = at(piece), c = at(piece + 1), d = at(piece + 2);
    return 0.5f *
           (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
}

bool Tween::moveTo(float share) {
    // Ends once others have taken all its fields. One that never had a field goes on.
    if (!target || (left == 0 && fieldCount > 0)) return false;
    float eased = share >= 1 ? 1 : how.ease(share);
    for (int i = 0; i < fieldCount; ++i) {
        const Field& field = fields[i];
        if (field.taken) continue;
        // At the end the exact value is written, free of rounding.
        float value = eased == 1 ? field.to : field.from + (field.to - field.from) * eased;
        if (bends && eased != 1 && field.kind <= Kind::y)
            value = along(field.kind == Kind::x ? &Point::x : &Point::y, field, eased);
        write(field.kind, value);
    }
    return true;
}

bool Tween::glide(Glides& glides) const {
    auto end = fields.begin() + fieldCount;
    bool isPlain = std::all_of(fields.begin(), end, [](auto& each) { return each.kind < Kind::width; });
    // Width and height need their setters, a path its curve and onStep a call, so these stay with
    // moveTo().
    if (!isUnderWay() || !target || !isPlain || bends || how.onStep) return false;
    Time start = roundStart();
    glides.all.push_back({start, 1 / static_cast<float>(duration.count()), left, how.ease});
    glides.end = std::min(glides.end, start + duration);
    for (auto each = fields.begin(); each != end; ++each) {
        if (each->taken) continue;
        // Points into the node itself, so it holds only while the node lives.
        float* place = &(target->*plain[static_cast<int>(each->kind)]);
        glides.fields.push_back({place, each->from, each->to - each->from});
    }
    return true;
}

bool Tween::moves(const Sprite* parent) const { return target && parent->contains(target); }

} // namespace stage
