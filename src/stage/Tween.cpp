#include "stage/Tween.h"
#include "stage/Sprite.h"

namespace stage {

namespace {

// A smooth curve through all points (Catmull-Rom); each piece takes the same time.
Point along(const std::vector<Point>& way, float share) {
    int pieces = static_cast<int>(way.size()) - 1;
    float place = share * static_cast<float>(pieces);
    int piece = std::clamp(static_cast<int>(place), 0, pieces - 1);
    float t = place - static_cast<float>(piece);
    auto at = [&](int index) { return way[std::clamp(index, 0, pieces)]; };
    Point a = at(piece - 1), b = at(piece), c = at(piece + 1), d = at(piece + 2);
    auto mix = [t](float p, float q, float r, float s) {
        return 0.5f * (2 * q + (r - p) * t + (2 * p - 5 * q + 4 * r - s) * t * t +
                       (3 * q - p - 3 * r + s) * t * t * t);
    };
    return {mix(a.x, b.x, c.x, d.x), mix(a.y, b.y, c.y, d.y)};
}

} // namespace

Tween::Tween(Node* target, Time duration, const To& to, How how)
    : Motion(duration, std::move(how)), target(target), way(to.through), next(target->tweens) {
    target->tweens = this;
    lead(Kind::x, to.x);
    lead(Kind::y, to.y);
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

void Tween::letGo(Node* target) {
    for (Tween* each = std::exchange(target->tweens, nullptr); each; each = each->next)
        each->target = nullptr;
}

void Tween::stopAll(Node* target) {
    for (Tween* each = target->tweens; each; each = each->next) each->abandon();
}

void Tween::lead(Kind kind, std::optional<float> to) {
    if (to) fields[fieldCount++] = {kind, 0, *to};
}

float Tween::read(Kind kind) const {
    switch (kind) {
    case Kind::x: return target->x;
    case Kind::y: return target->y;
    case Kind::scaleX: return target->scaleX;
    case Kind::scaleY: return target->scaleY;
    case Kind::rotation: return target->rotation;
    case Kind::alpha: return target->alpha;
    case Kind::width: return target->width();
    case Kind::height: return target->height();
    }
    return 0;
}

void Tween::write(Kind kind, float value) {
    switch (kind) {
    case Kind::x: target->x = value; break;
    case Kind::y: target->y = value; break;
    case Kind::scaleX: target->scaleX = value; break;
    case Kind::scaleY: target->scaleY = value; break;
    case Kind::rotation: target->rotation = value; break;
    case Kind::alpha: target->alpha = value; break;
    case Kind::width: target->setWidth(value); break;
    case Kind::height: target->setHeight(value); break;
    }
}

void Tween::drop(Kind kind) {
    auto end = fields.begin() + fieldCount;
    fieldCount = static_cast<int>(
        std::remove_if(fields.begin(), end, [kind](auto& each) { return each.kind == kind; }) -
        fields.begin());
}

void Tween::begin() {
    for (Tween* other = target->tweens; other; other = other->next) {
        if (other == this || !other->begun || !other->isPlaying()) continue;
        for (int i = 0; i < fieldCount; ++i) other->drop(fields[i].kind);
    }
    begun = true;
    for (int i = 0; i < fieldCount; ++i) fields[i].from = read(fields[i].kind);
    if (!way.empty()) {
        way.insert(way.begin(), {target->x, target->y});
        Point end = way.front();
        for (int i = 0; i < fieldCount; ++i) {
            if (fields[i].kind == Kind::x) end.x = fields[i].to;
            if (fields[i].kind == Kind::y) end.y = fields[i].to;
        }
        way.push_back(end);
    }
}

void Tween::moveTo(float share) {
    float eased = share >= 1 ? 1 : how.ease(share);
    if (!way.empty()) {
        Point place = along(way, eased);
        target->place(place.x, place.y);
    }
    for (int i = 0; i < fieldCount; ++i) {
        auto [kind, from, to] = fields[i];
        if (way.empty() || (kind != Kind::x && kind != Kind::y))
            write(kind, eased == 1 ? to : from + (to - from) * eased);
    }
}

bool Tween::moves(const Sprite* parent) const { return target && parent->contains(target); }

} // namespace stage
