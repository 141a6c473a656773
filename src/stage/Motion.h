#pragma once
#include "base/Loop.h"
#include "stage/Ease.h"
#include "stage/Node.h"

// Movements over time.
//
//     animate(card, 300ms, {.x = 100, .alpha = 0});
//     animate(card, 0.5s, {.scaleX = 1, .scaleY = 1},
//             {.ease = Ease::backOut(), .delay = 200ms, .onEnd = {this, &Hand::landed}});
//     sequence({tween(coin, 1s, {.y = 0}), tween(coin, 1s, {.y = 50})})->stretch(500ms)->play();
//     showDown = sequence({step(0ms, {this, &Table::open}), step(2s, {this, &Table::pay})})->play();
namespace stage {

using base::Time;

// How a motion goes, beside where to.
struct How {
    Ease ease = {};
    Time delay = 0ms;
    int repeat = 0; // further rounds from the start, -1: for ever
    base::Call<> onStart = {};
    base::Call<> onStep = {};
    base::Call<> onEnd = {};
};

struct Glides;

// One movement or a group of them. It lives while it plays; hold a Ref to steer it.
class Motion : public base::Object {
public:
    // Starts from the beginning. One without a duration and a delay lands at once.
    Motion* play();
    void pause();
    void resume();
    // Ends it where it stands, without onEnd.
    void stop();
    // Jumps to the end; what would still have been called is called.
    void finish();
    // Makes it take this long as a whole, delays included.
    Motion* stretch(Time total);

    bool isPlaying() const { return playing && !over; }
    // With delays and rounds; a motion that repeats for ever counts one.
    Time length() const;

protected:
    Motion(Time duration, How how) : duration(std::max(duration, Time(0))), how(std::move(how)) {}

    virtual void begin() {}                      // the first round starts: take down where things stand
    virtual void rewind() {}                     // a further round starts
    virtual void forget() {}                     // it will begin anew
    virtual void revive() { isStopped = false; } // as a whole, with what was stopped in it
    // Whether further rounds would move nothing.
    virtual bool isSpent() const { return isStopped; }
    // 0 to 1 of a round, before easing. False when nothing is left to move: then it ends quietly.
    virtual bool moveTo(float share) = 0;
    virtual void scale(double factor);
    virtual bool moves(const Sprite*) const { return false; }
    // Adds what it does until its round ends, when that is no more than leading numbers.
    virtual bool glide(Glides&) const { return false; }

    // Ends it where it stands, also within a group.
    void abandon();
    bool isStopped = false; // by stopMotions(): it also sits out the further rounds of its group
    bool isUnderWay() const { return round >= 0 && !over; }
    Time roundStart() const { return startedAt + how.delay + duration * round; }

    // Grows whenever a motion starts, ends, is steered or loses something that it moves.
    static inline int changes = 0;

    Time duration;
    How how;

private:
    friend class Motions;
    friend class Group;
    void advance(Time time); // since its start
    void start();
    void end();

    int round = -1;
    bool playing = false, paused = false, over = false;
    bool listed = false;
    Time startedAt{0}; // while paused: the time that had passed
};

// Where to: what is not named stays. `through` bends the way of x and y through further points.
struct To {
    std::optional<float> x = {}, y = {}, scaleX = {}, scaleY = {}, rotation = {}, alpha = {}, width = {},
                         height = {};
    std::vector<Point> through = {};
};

// Makes a motion that stands still, for a group or for later; animate() starts it.
Ref<Motion> tween(Node* target, Time duration, To to, How how = {});
// Leads any number to `change`.
Ref<Motion> tween(float from, float to, Time duration, base::Call<float> change, How how = {});
// Waits that long, then calls. A row of these ends as a whole: stop() lets the rest be, finish() does it at
// once.
Ref<Motion> step(Time wait, base::Call<> call);
Ref<Motion> sequence(std::vector<Ref<Motion>> parts, How how = {});
Ref<Motion> together(std::vector<Ref<Motion>> parts, How how = {});

inline Ref<Motion> animate(Node* target, Time duration, To to, How how = {}) {
    return tween(target, duration, std::move(to), std::move(how))->play();
}

// Ends what moves this node, where it stands. A group that repeats goes on without it, or ends when nothing
// is left in it.
void stopMotions(Node* target);
// Finishes at once all that moves something inside.
void finishMotions(Sprite* parent);

} // namespace stage
