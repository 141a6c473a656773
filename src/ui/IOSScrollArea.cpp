/*
 * Scrolls content behind a mask by finger or wheel, with a free slide after release and a pull
 * back from past either end. A press is caught at the stage; from then on onFrame() moves the
 * content once a frame, and on release letGo() turns the last two steps into a speed that
 * momentum() wears down tick by tick. Both directions share the logic of Axis, which moves the
 * content itself. The area normally lets clicks through to the content, and turns touchable to
 * cover it once a drag is recognised.
 */
#include "ui/IOSScrollArea.h"
#include "stage/Motion.h"
#include "stage/Stage.h"

namespace ui {

using namespace std::chrono_literals;
using stage::Pointer;

namespace {

constexpr float MOMENTUM_DEFAULT = 0.276f; // slows a free slide, per tick
constexpr float MOMENTUM_HASTE = 1.84f;    // pulls back past an end
constexpr float MOMENTUM_CHUNK = 20;       // faster than this it is damped past an end
constexpr float slowest = 3, dragDistance = 10, flickDistance = 40;
constexpr int dragMoves = 5;
constexpr float wheelStep = 100;
constexpr float beyond = 8; // a row so far out of sight may still cast its shadow into it

constexpr float thumbWidth = 5, thumbMargin = 2, shortestThumb = 35, SCRUNCH_FACTOR = 0.7f;

} // namespace

float& IOSScrollArea::Axis::place() const { return vertical ? area->item->y : area->item->x; }
float IOSScrollArea::Axis::size() const {
    return vertical ? area->contentBox().height : area->contentBox().width;
}
float IOSScrollArea::Axis::room() const { return vertical ? area->height() : area->width(); }

// Content shorter than its area has its far edge at the area's far edge there.
float IOSScrollArea::Axis::end() const { return zero - (size() - room()); }

// Scrolling on makes place() smaller: with zero 0, size 1000 and room 400 the range goes from 0
// down to -600. For shorter content both bounds fall together at end(): size 100 gives 300, so at
// 0 it counts as END.
IOSScrollArea::Zone IOSScrollArea::Axis::stress() const {
    float start = std::max(zero, end()), last = end();
    if (place() > start) return START;
    return place() < last ? END : inRange;
}

// Past an end, half of the overshoot at the frame before is taken off: a finger held 60 past a
// start at 0 gives 60, 30, 45 and so on towards 40. The step is stored before place() changes, as
// it is measured from the old place.
void IOSScrollArea::Axis::follow(float way) {
    if (!scrolls) return;
    Zone zone = stress();
    if (zone == START) way -= (place() - std::max(zero, end())) / 2;
    if (zone == END) way -= (place() - end()) / 2;
    moves[0] = moves[1];
    moves[1] = origin + way - place();
    place() = origin + way;
}

// Moves since the last frame aren't in place() yet; without this the content would stop short of
// the finger.
void IOSScrollArea::Axis::catchUp(float way) {
    if (scrolls && stress() == inRange) place() = std::clamp(origin + way, end(), zero);
}

// Steps of 10 and 14 give a speed of 12, which friction uses up in 44 ticks, about 255 units on,
// if no end is met. The axis runs even at speed 0, because tick() may still have to pull it back.
void IOSScrollArea::Axis::letGo() {
    speed = (moves[0] + moves[1]) / 2;
    if (std::abs(speed) < slowest) speed = 0;
    if (stress() != inRange) speed /= 2;
    sign = (speed > 0) - (speed < 0);
    running = scrolls;
}

void IOSScrollArea::Axis::snap(float to) {
    place() = to;
    running = false;
}

void IOSScrollArea::Axis::tick() {
    Zone zone = stress();
    float pull = MOMENTUM_DEFAULT * static_cast<float>(sign);
    if (zone == inRange && sign == 0) speed = 0;
    if (zone != inRange) {
        // Points back into the range whichever way the content was flung: at START it lowers the
        // speed, at END it raises it.
        pull = zone == START ? MOMENTUM_HASTE : -MOMENTUM_HASTE;
        bool outward = zone == START ? speed > MOMENTUM_CHUNK : speed < -MOMENTUM_CHUNK;
        if (outward) speed /= MOMENTUM_HASTE;
    }
    speed -= pull;
    place() += speed;
    // Flung back from past an end it slides on, unless there is no way to go.
    float start = std::max(zero, end());
    bool isShort = size() <= room();
    // Looks one step ahead, so that the content stops exactly on the bound instead of crossing it.
    if (zone == START && (sign >= 0 || isShort) && place() + speed < start) return snap(start);
    if (zone == END && (sign <= 0 || isShort) && place() + speed > end()) return snap(end());
    if (zone != inRange) return;
    // The sign is that of the release, so a speed that friction has just turned round counts as
    // slow too.
    bool slow = sign > 0 ? speed <= 0.1f : sign < 0 ? speed >= -0.1f : true;
    if (slow) running = false;
}

IOSScrollArea::IOSScrollArea(float width, float height, bool showThumb) : hasThumb(showThumb) {
    drawing().rect({0, 0, width, height}, {0, 0.0f});
    touchable = false;
}

// Place the content first: where it lies now becomes zero on both axes. The area needs a parent by
// then, which gets the window right above the content, then the thumbs, and the area above them. A
// further call first takes out the window and thumbs of the one before.
void IOSScrollArea::Initialize(int type, stage::Node* content) {
    rest();
    for (stage::Node* before : std::initializer_list<stage::Node*>{window, thumbV, thumbH}) {
        if (before) before->removeFromParent();
    }
    item = content;
    rows.reset();
    if (auto* list = dynamic_cast<stage::Sprite*>(content)) rows.emplace(list);
    vertical.scrolls = type & VERTICAL;
    horizontal.scrolls = type & HORIZONTAL;
    vertical.zero = content->y;
    horizontal.zero = content->x;
    window = stage::make<stage::Sprite>();
    drawWindow();
    stage::Sprite* around = parent();
    around->add(window, around->indexOf(content) + 1);
    // It may have been there before the content.
    if (around->indexOf(this) < around->indexOf(window)) around->add(this, around->indexOf(window));
    window->place(x, y);
    content->setMask(window);
    if (!hasThumb) return;
    if (vertical.scrolls) {
        thumbV = stage::make<IOSScrollThumb>(true, height());
        around->add(thumbV, around->indexOf(this));
        thumbV->place(x + width() - thumbWidth - thumbMargin, y + thumbMargin);
    }
    if (horizontal.scrolls) {
        thumbH = stage::make<IOSScrollThumb>(false, width());
        around->add(thumbH, around->indexOf(this));
        thumbH->place(x + thumbMargin, y + height() - thumbWidth - thumbMargin);
    }
}

void IOSScrollArea::rest() {
    slide.stop();
    vertical.running = horizontal.running = isPlaying = false;
}

void IOSScrollArea::reset() {
    rest();
    if (item) item->place(horizontal.zero, vertical.zero);
}

void IOSScrollArea::reached() {
    // The rows hear them too.
    stage()->on(Pointer::press, this, &IOSScrollArea::onPress, {.capture = true});
    stage()->on(Pointer::wheel, this, &IOSScrollArea::onWheel, {.capture = true});
    frames.watch();
}

void IOSScrollArea::onFrame() {
    if (isPressed) drag();
    showRows();
}

void IOSScrollArea::showRows() {
    if (!rows) return;
    // The inverse matrix brings the visible rectangle from the parent's units into the content's
    // own.
    rows->show(item->matrix().inverse().apply(
        stage::Rect{x - beyond, y - beyond, width() + 2 * beyond, height() + 2 * beyond}));
    constexpr float slack = 12; // shadows
    bool isMore = vertical.scrolls && contentBox().bottom() > y + height() + slack;
    if (std::exchange(goesOn, isMore) != isMore) drawWindow();
}

void IOSScrollArea::drawWindow() {
    stage::Rect all{0, 0, width(), height()};
    window->drawing().clear();
    if (!goesOn) return window->drawing().rect(all, {0});
    // The fade at the lower edge is 60 units high, but at most 30% of the area: 0.1 at height 600,
    // 0.3 at height 100.
    float fade = std::min(60 / height(), 0.3f);
    window->drawing().rect(all, stage::Fill::linear({0, 0}, {0, 1}, {{1 - fade, {0}}, {1, {0, 0.0f}}}));
}

// In the parent's units.
stage::Rect IOSScrollArea::contentBox() {
    return rows ? item->matrix().apply(rows->whole()) : item->bounds();
}

void IOSScrollArea::left() {
    // Must come before rest(), since onRelease() starts the slide again.
    if (isPressed) onRelease();
    rest();
    frames.stop();
    stage::Stage::current().off(Pointer::press, this, &IOSScrollArea::onPress, true);
    stage::Stage::current().off(Pointer::wheel, this, &IOSScrollArea::onWheel, true);
}

stage::Point IOSScrollArea::pointerInParent() const { return parent()->pointer(); }

// False also where a notice or another page lies above it.
bool IOSScrollArea::isUnderPointer() {
    // Touchable for this one question, as hit() should find the area itself. It is untouchable
    // afterwards, so a call during a drag would uncover the rows; onWheel() therefore checks
    // isPressed first.
    touchable = true;
    bool isIt = stage()->hit(stage()->pointerPlace()) == this;
    touchable = false;
    return isIt;
}

void IOSScrollArea::onPress() {
    if (!isActive || !item || !isUnderPointer()) return;
    touchable = slide.isRunning(); // a tap that stops the slide does no more
    slide.stop();
    if (rows) rows->forget();
    isPressed = true;
    countMove = 0;
    down = pointerInParent();
    for (Axis* axis : {&vertical, &horizontal}) {
        if (axis->scrolls && axis->stress() == START) axis->place() = std::max(axis->zero, axis->end());
        axis->origin = axis->place();
        axis->moves[0] = axis->moves[1] = 0;
        axis->running = false;
    }
    stage()->on(Pointer::move, this, &IOSScrollArea::onMove, {.capture = true});
    stage()->on(Pointer::release, this, &IOSScrollArea::onRelease, {.capture = true});
    base::Loop::current().wantFrame();
}

// The first four moves must lead 40 units away to count as a drag, from the fifth on 10 are
// enough. Then the area covers the rows, and letting go doesn't click one.
void IOSScrollArea::onMove() {
    float way = distance(pointerInParent(), down);
    if (way >= (++countMove < dragMoves ? flickDistance : dragDistance)) touchable = true;
}

void IOSScrollArea::drag() {
    if (!isActive) return;
    base::Loop::current().wantFrame(); // a finger that rests takes the speed away
    isPlaying = true;
    stage::Point way = pointerInParent() - down;
    vertical.follow(way.y);
    horizontal.follow(way.x);
    showThumbs();
}

void IOSScrollArea::onRelease() {
    if (touchable && isActive && parent()) { // it may have been taken away meanwhile
        stage::Point way = pointerInParent() - down;
        vertical.catchUp(way.y);
        horizontal.catchUp(way.x);
    }
    isPressed = touchable = false;
    stage::Stage& root = stage::Stage::current();
    root.off(Pointer::move, this, &IOSScrollArea::onMove, true);
    root.off(Pointer::release, this, &IOSScrollArea::onRelease, true);
    vertical.letGo();
    horizontal.letGo();
    // Starts after a mere tap too: momentum() then finds nothing to move, stops and calls
    // onComplete(). Where rest() ends a slide, that call doesn't come.
    slide.restart();
}

void IOSScrollArea::onWheel(stage::PointerEvent& event) {
    if (!isActive || !item || isPressed || !isUnderPointer()) return;
    if (rows) rows->forget();
    const Axis& axis = vertical.scrolls ? vertical : horizontal;
    if (axis.size() <= axis.room()) return;
    rest();
    // The range is valid here, as content that fits has returned above. The wheel thus never goes
    // past an end.
    axis.place() = std::clamp(axis.place() + event.wheel * wheelStep, axis.end(), axis.zero);
    showThumbs();
}

void IOSScrollArea::momentum() {
    for (Axis* axis : {&vertical, &horizontal}) {
        if (axis->running) axis->tick();
    }
    showThumbs();
    if (vertical.running || horizontal.running) return;
    slide.stop();
    isPlaying = false;
    onComplete();
}

// With size 1000, room 400, zero 0 and place -150 the share is 150 / 600 = 0.25 and the length 400
// * 400 / 1000 = 160. Past an end, over is the distance beyond it.
void IOSScrollArea::showThumbs() {
    for (auto& [axis, thumb] : {std::pair{&vertical, thumbV}, {&horizontal, thumbH}}) {
        if (!thumb) continue;
        float way = axis->size() - axis->room();
        float share = way == 0 ? 0 : (axis->zero - axis->place()) / way;
        float over = share < 0 ? axis->place() - axis->zero : share > 1 ? axis->end() - axis->place() : 0;
        float length =
            std::max(shortestThumb, axis->room() * axis->room() / std::max(axis->size(), axis->room()));
        thumb->show(share, length, over);
    }
}

void IOSScrollThumb::show(float share, float length, float over) {
    // Past an end the thumb shrinks against that side: 30 over makes 160 into 139.
    float seen = std::max(thumbWidth, length - over * SCRUNCH_FACTOR);
    float offset = std::clamp(share, 0.0f, 1.0f) * (room - 2 * thumbMargin - seen);
    drawing().clear();
    drawing().round(vertical ? stage::Rect{0, offset, thumbWidth, seen}
                             : stage::Rect{offset, 0, seen, thumbWidth},
                    thumbWidth / 2, {0xA9B5C0});
    // Each call shows it anew at half strength, so it vanishes shortly after the scrolling stops.
    alpha = 0.5f;
    stage::animate(this, 50ms, {.alpha = 0}, {.ease = stage::Ease::linear()});
}

} // namespace ui
