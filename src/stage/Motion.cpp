#include "stage/Motion.h"
#include "stage/Motions.h"
#include "stage/Stage.h"
#include "stage/Tween.h"
#include <limits>

namespace stage {

namespace {

Time now() { return base::Loop::current().now(); }

} // namespace

Motion* Motion::play() {
    ++changes;
    round = -1;
    over = paused = false;
    startedAt = now();
    revive();
    forget();
    if (length() == Time(0)) {
        Ref<Motion> held = this;
        advance(Time(0));
    } else {
        playing = true;
        Stage::current().motions.add(this);
    }
    return this;
}

void Motion::pause() {
    if (!playing || paused) return;
    ++changes;
    paused = true;
    startedAt = now() - startedAt;
}

void Motion::resume() {
    if (!paused) return;
    ++changes;
    paused = false;
    startedAt = now() - startedAt;
    base::Loop::current().wantFrame();
}

void Motion::stop() {
    ++changes;
    playing = false;
}

void Motion::abandon() {
    ++changes;
    playing = false;
    over = true;
}

void Motion::finish() {
    if (over) return;
    Ref<Motion> held = this;
    playing = false;
    end();
}

Time Motion::length() const { return how.delay + duration * (how.repeat < 0 ? 1 : how.repeat + 1); }

Motion* Motion::stretch(Time total) {
    if (length() > Time(0)) scale(static_cast<double>(total.count()) / static_cast<double>(length().count()));
    return this;
}

void Motion::scale(double factor) {
    ++changes;
    auto scaled = [factor](Time time) {
        return Time(std::llround(static_cast<double>(time.count()) * factor));
    };
    duration = scaled(duration);
    how.delay = scaled(how.delay);
}

void Motion::advance(Time time) {
    if (over || time < how.delay) return;
    Time inside = time - how.delay;
    int reached = 0;
    if (inside >= duration) {
        int rounds = how.repeat < 0 ? std::numeric_limits<int>::max() : how.repeat + 1;
        auto passed = duration > Time(0) ? inside / duration : rounds;
        if (passed >= rounds) return end();
        reached = static_cast<int>(passed);
        inside %= duration;
    }
    start();
    if (over) return;
    if (round != reached) {
        round = reached;
        rewind();
    }
    if (moveTo(static_cast<float>(inside.count()) / static_cast<float>(duration.count()))) {
        how.onStep();
    } else {
        abandon();
    }
}

void Motion::start() {
    if (round >= 0) return;
    ++changes;
    round = 0;
    begin();
    if (!over) how.onStart();
}

void Motion::end() {
    start();
    if (over) return;
    ++changes;
    over = true;
    if (!moveTo(1)) return;
    how.onStep();
    how.onEnd();
}

void Motions::add(Motion* motion) {
    if (!motion->listed) list.emplace_back(motion);
    motion->listed = true;
    base::Loop::current().wantFrame();
}

void Motions::step() {
    Time time = now();
    if (settled != Motion::changes || time >= glides.end) {
        stepAll(time);
        // Not in the middle of a busy moment: it would be for one frame.
        if (std::exchange(seen, Motion::changes) == Motion::changes) settle();
        return;
    }
    glides.move(time);
    for (Motion* each : others) {
        if (each->playing && !each->paused) each->advance(time - each->startedAt);
    }
    if (!glides.all.empty() || !others.empty()) base::Loop::current().wantFrame();
}

void Motions::stepAll(Time time) {
    bool moving = false;
    // Whatever a callback adds has its first step in the next frame.
    size_t count = list.size();
    for (size_t i = 0; i < count; ++i) {
        Motion* each = list[i];
        if (!each->playing || each->paused) continue;
        each->advance(time - each->startedAt);
        if (each->over) each->playing = false;
        moving = moving || each->playing;
    }
    std::erase_if(list, [](auto& each) { return !(each->listed = each->playing); });
    if (moving) base::Loop::current().wantFrame();
}

void Motions::settle() {
    glides.clear();
    others.clear();
    for (Motion* each : list) {
        if (!each->paused && !each->glide(glides)) others.push_back(each);
    }
    settled = Motion::changes;
}

void Glides::clear() {
    all.clear();
    fields.clear();
    end = Time::max();
}

void Glides::move(Time time) const {
    const Field* field = fields.data();
    for (auto& each : all) {
        float share = each.ease(static_cast<float>((time - each.start).count()) * each.pace);
        for (const Field* last = field + each.fields; field < last; ++field)
            *field->place = field->from + field->way * share;
    }
}

void Motions::finishUnder(const Sprite* parent) {
    auto all = list;
    for (auto& each : all) {
        if (each->playing && each->moves(parent)) each->finish();
    }
}

namespace {

// Leads a number that belongs to no node.
class Count : public Motion {
public:
    Count(float from, float to, Time duration, base::Call<float> change, How how)
        : Motion(duration, std::move(how)), from(from), to(to), change(std::move(change)) {}

protected:
    void begin() override {
        if (!change) abandon();
    }
    bool moveTo(float share) override {
        if (!change) return false;
        change(share >= 1 ? to : from + (to - from) * how.ease(share));
        return true;
    }
    bool isSpent() const override { return !change; }

private:
    float from, to;
    base::Call<float> change;
};

} // namespace

// Motions that play as one. Time runs evenly in it; only its parts have eases.
class Group : public Motion {
public:
    Group(std::vector<Ref<Motion>> members, bool inSequence, How how) : Motion(Time(0), std::move(how)) {
        for (auto& each : members) {
            parts.push_back({inSequence ? duration : Time(0), each});
            duration = std::max(duration, parts.back().offset + each->length());
        }
    }

protected:
    void forget() override {
        for (auto& part : parts) {
            if (part.motion->isStopped) continue;
            part.motion->forget();
            part.motion->round = -1;
            part.motion->over = false;
        }
    }
    void rewind() override { forget(); }
    void revive() override {
        for (auto& part : parts) part.motion->revive();
    }
    bool isSpent() const override {
        return std::all_of(parts.begin(), parts.end(), [](auto& part) { return part.motion->isSpent(); });
    }
    bool moveTo(float share) override {
        if (how.repeat != 0 && isSpent()) return false;
        Time time = share >= 1 ? duration : Time(std::llround(static_cast<double>(duration.count()) * share));
        bool wasPlaying = playing;
        for (auto& part : parts) {
            if (wasPlaying && !playing) return false; // a part has stopped it
            if (share >= 1 && !part.motion->over) {
                part.motion->end();
            } else if (time >= part.offset) {
                part.motion->advance(time - part.offset);
            }
        }
        return true;
    }
    void scale(double factor) override {
        Motion::scale(factor);
        for (auto& part : parts) {
            part.offset = Time(std::llround(static_cast<double>(part.offset.count()) * factor));
            part.motion->scale(factor);
        }
    }
    bool moves(const Sprite* parent) const override {
        return std::any_of(parts.begin(), parts.end(),
                           [&](auto& part) { return part.motion->moves(parent); });
    }

private:
    struct Part {
        Time offset;
        Ref<Motion> motion;
    };
    std::vector<Part> parts;
};

Ref<Motion> tween(Node* target, Time duration, To to, How how) {
    return make<Tween>(target, duration, to, std::move(how));
}
Ref<Motion> tween(float from, float to, Time duration, base::Call<float> change, How how) {
    return make<Count>(from, to, duration, std::move(change), std::move(how));
}
Ref<Motion> step(Time wait, base::Call<> call) {
    return tween(0, 1, Time(0), [](float) {}, {.delay = wait, .onEnd = std::move(call)});
}
Ref<Motion> sequence(std::vector<Ref<Motion>> parts, How how) {
    return make<Group>(std::move(parts), true, std::move(how));
}
Ref<Motion> together(std::vector<Ref<Motion>> parts, How how) {
    return make<Group>(std::move(parts), false, std::move(how));
}

void stopMotions(Node* target) { Tween::stopAll(target); }
void finishMotions(Sprite* parent) { Stage::current().motions.finishUnder(parent); }

} // namespace stage
