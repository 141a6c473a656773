/*
 * Turns each frame and each input into events on the nodes of the tree. lookUnder() is the centre
 * of the pointer's part: it compares what lies under the pointer with what lay there before, and
 * moving, pressing and releasing go through it, as do the frames. Keys go by the focus instead.
 * Handlers may change the tree, the focus or the ticks at any time, so nodes are held by Ref or
 * looked up again between events.
 */
#include "stage/Stage.h"
#include "stage/Tick.h"

namespace stage {

namespace {
Stage* theStage = nullptr;
std::vector<Tick*> ticks;
} // namespace

Stage::Stage() {
    assert(!theStage);
    theStage = this;
    name = "stage";
    tell(true);
    base::Loop::current().onFrame({this, &Stage::runFrame});
}

Stage::~Stage() {
    // Done while current() still answers, since the children are told that they leave and may ask
    // for the stage.
    removeAll();
    theStage = nullptr;
}

Stage& Stage::current() {
    assert(theStage);
    return *theStage;
}

void Stage::runFrame() {
    motions.step();
    // Runs over a copy, as a tick may start or stop others. One that was stopped during this frame
    // may be gone, so each is sought in the live list before it is called; one started now waits
    // for the next frame.
    auto now = ticks;
    for (Tick* each : now) {
        if (std::find(ticks.begin(), ticks.end(), each) != ticks.end()) each->call();
    }
    // Ticks that only watch run along with frames but don't ask for more.
    if (std::any_of(ticks.begin(), ticks.end(), [](Tick* each) { return !each->watching; })) {
        base::Loop::current().wantFrame();
    }
    // Things also move under a pointer that stands still. While they do, a few looks a second are enough.
    if (!base::Loop::current().wantsFrame() || ++framesUnseen >= 6) {
        // While more frames are wanted, five pass and the sixth looks: ten looks a second at 60
        // frames. Otherwise the look comes at once, as no other frame may follow.
        framesUnseen = 0;
        lookUnder();
    }
    draw();
}

void Tick::start() {
    if (running) return;
    running = true;
    ticks.push_back(this);
    base::Loop::current().wantFrame();
}

void Tick::watch() {
    watching = true;
    start();
}

void Tick::stop() {
    if (!running) return;
    running = false;
    std::erase(ticks, this);
}

void Stage::raisePointer(Node* target, std::string_view type) {
    // lookUnder() raises enter and leave on each node concerned, one by one, so these two get
    // false here.
    if (target) target->raise(PointerEvent(type, pointer, type != Pointer::enter && type != Pointer::leave));
}

void Stage::lookUnder() {
    Node* now = hit(pointer);
    if (now == this) now = nullptr;
    Ref<Node> before = over.get(), after = now;
    if (before == after) return;
    // Set before anything is raised, so that handlers asking under() get the new node.
    over = Weak<Node>(now);

    auto parents = [](Node* node) {
        std::vector<Ref<Node>> all;
        for (; node; node = node->parent()) all.emplace_back(node);
        return all;
    };
    // Both lists run from the node up to the root, and the shared ancestors at their ends are
    // struck off. From x in B in A to C in A, leave goes to x and B, enter only to C.
    auto left = parents(before), entered = parents(after);
    while (!left.empty() && !entered.empty() && left.back() == entered.back()) {
        left.pop_back();
        entered.pop_back();
    }
    raisePointer(before, Pointer::out);
    for (auto& each : left) raisePointer(each, Pointer::leave);
    for (auto each = entered.rbegin(); each != entered.rend(); ++each) raisePointer(*each, Pointer::enter);
    raisePointer(after, Pointer::over);
}

void Stage::movePointer(Point place) {
    if (place == pointer) return;
    pointer = place;
    if (Ref<Node> node = dragged.get()) {
        Point target = (node->parent() ? node->parent()->pointer() : pointer) + dragOffset;
        if (dragLimits) {
            target.x = std::clamp(target.x, dragLimits->x, dragLimits->right());
            target.y = std::clamp(target.y, dragLimits->y, dragLimits->bottom());
        }
        // Moved before the look below, which then finds the dragged node in its new place.
        node->place(target.x, target.y);
    }
    lookUnder();
    raisePointer(over ? over.get() : this, Pointer::move);
}

void Stage::pressPointer(Point place) {
    movePointer(place);
    // movePointer() returns early if the place is the same, though something else may lie there by
    // now.
    lookUnder();
    pressed = true;
    pressedOn = over;
    if (focused && !(pressedOn && pressedOn == focused)) setFocus(nullptr);
    raisePointer(pressedOn ? pressedOn.get() : this, Pointer::press);
}

void Stage::releasePointer(Point place) {
    movePointer(place);
    if (!pressed) return;
    // What is clicked is settled before anybody hears of the release and changes what lies here.
    lookUnder();
    Ref<Node> start = pressedOn.get(), end = over.get();
    pressed = false;
    pressedOn = {};
    raisePointer(end ? end.get() : this, Pointer::release);
    if (start && start != end) raisePointer(start, Pointer::releaseOutside);
    // The release may have taken the node off the stage; then there is no click.
    if (start && start == end && start->stage()) raisePointer(start, Pointer::click);
}

void Stage::turnWheel(float notches) {
    PointerEvent event(Pointer::wheel, pointer);
    event.wheel = notches;
    (over ? over.get() : this)->raise(event);
}

void Stage::losePointer() { movePointer({-1000, -1000}); }

void Stage::raiseKey(std::string_view type, const std::string& key) {
    Node* target = focused && focused->stage() ? focused.get() : this;
    target->raise(KeyEvent(type, key));
}

void Stage::pressKey(const std::string& key) { raiseKey(Keys::down, key); }
void Stage::releaseKey(const std::string& key) { raiseKey(Keys::up, key); }
void Stage::typeText(const std::string& text) { raiseKey(Keys::typed, text); }
void Stage::composeText(const std::string& text) { raiseKey(Keys::composing, text); }

void Stage::closeKeyboard() {
    // Raised while the focus still stands, or it would go to the stage instead.
    raiseKey(Keys::closed, "");
    setFocus(nullptr);
}

void Stage::setFocus(Node* node) {
    Ref<Node> before = focused.get();
    if (before == node) return;
    // Changed before the events, so a handler of Focus::out already sees the new focus.
    focused = Weak<Node>(node);
    if (before) before->raise(Focus::out, true);
    if (focused) focused->raise(Focus::in, true);
}

} // namespace stage
