/*
 * Turns a node's plain fields into matrices, boxes and hit tests, and keeps clip, mask and effects
 * in a cover that is made on first use. No matrix is stored: matrixToStage() walks up the parents
 * at each call, and boundsIn(), pointer() and maskMatrix() build on it. Setting something in the
 * cover raises the revision, while moving or turning the node doesn't. tell() switches the node on
 * or off the stage.
 */
#include "stage/Node.h"
#include "stage/Effects.h"
#include "stage/Input.h"
#include "stage/Stage.h"
#include "stage/Tween.h"
#include <numbers>

namespace stage {

namespace {

// What a scale must become for the box to get its new size. From 0, or turned by a right angle, there is
// nothing to compare with, so the size at a scale of 1 counts.
float rescaled(float& scale, float wanted, const std::function<float()>& size) {
    float now = size();
    if (scale == 0 || now == 0) {
        // size() reads the field behind this reference, so it must change before measuring again.
        scale = 1;
        now = size();
    }
    // A scale of 2 that gives a width of 100 becomes 2 * 50 / 100 = 1 for a wanted 50. An empty
    // node keeps the 1 set above.
    return now == 0 ? scale : scale * wanted / now;
}

} // namespace

Node::Node() = default;
Node::~Node() { Tween::letGo(this); }

void Node::setWidth(float width) {
    scaleX = rescaled(scaleX, width, [this] { return this->width(); });
}

void Node::setHeight(float height) {
    scaleY = rescaled(scaleY, height, [this] { return this->height(); });
}

Stage* Node::stage() const { return staged ? &Stage::current() : nullptr; }

void Node::removeFromParent() {
    if (above_) above_->remove(this);
}

Matrix Node::matrix() const {
    if (rotation == 0) return {scaleX, 0, 0, scaleY, x, y};
    float angle = rotation * std::numbers::pi_v<float> / 180;
    float cosine = std::cos(angle), sine = std::sin(angle);
    return {cosine * scaleX, sine * scaleX, -sine * scaleY, cosine * scaleY, x, y};
}

Matrix Node::matrixToStage() const {
    Matrix whole = matrix();
    // Parents multiply from the left, so the node's own matrix applies first. Off the stage this
    // ends at the topmost parent.
    for (const Node* each = above_; each; each = each->above_) whole = each->matrix() * whole;
    return whole;
}

Rect Node::boundsIn(const Node* other) const {
    if (other == above_) return bounds();
    return (other->matrixToStage().inverse() * matrixToStage()).apply(content());
}

bool Node::isShown() const {
    if (!staged) return false;
    for (const Node* each = this; each; each = each->above_) {
        if (!each->visible) return false;
    }
    return true;
}

Point Node::pointer() const { return fromStage(Stage::current().pointerPlace()); }

void Node::startDrag(std::optional<Rect> limits) {
    Stage& root = Stage::current();
    Point grip = above_ ? above_->pointer() : root.pointerPlace();
    root.dragged = Weak<Node>(this);
    // Keeps the distance to the pointer: a node at 100, 50 gripped at 110, 60 gets the offset -10,
    // -10 and doesn't jump.
    root.dragOffset = Point{x, y} - grip;
    root.dragLimits = limits;
}

void Node::stopDrag() {
    Stage& root = Stage::current();
    if (root.dragged == this) root.dragged = {};
}

Node::Cover& Node::needCover() {
    // Clearing a clip or mask makes a cover too, so isCovered() is true afterwards.
    if (!cover) cover = std::make_unique<Cover>();
    repaint();
    return *cover;
}

void Node::setClip(std::optional<Rect> area) { needCover().clip = area; }
void Node::setMask(Node* shape) {
    Ref<Node>& kept = needCover().mask;
    // Must come before the assignment, which may release the last Ref to the old shape. Setting
    // the same shape again ends with the flag on.
    if (kept) kept->masking = false;
    kept = shape;
    if (kept) kept->masking = true;
    ++Stage::treeRevision_;
}

Matrix Node::maskMatrix() const {
    const Node* shape = mask();
    return shape->above_ ? matrixToStage().inverse() * shape->matrixToStage() : shape->matrix();
}

void Node::setEffects(std::optional<Effects> effects) {
    needCover().effects = effects ? std::make_unique<Effects>(*effects) : nullptr;
}

void Node::spread() { needCover().isSpread = true; }

const std::optional<Rect>& Node::clip() const {
    static const std::optional<Rect> none;
    return cover ? cover->clip : none;
}
Node* Node::mask() const { return cover ? cover->mask.get() : nullptr; }
const Effects* Node::effects() const { return cover ? cover->effects.get() : nullptr; }
bool Node::isSpread() const { return cover && cover->isSpread; }

void Node::repaint() { ++revision_; }

bool Node::isOpen(Point point) const {
    if (!visible || (clip() && !clip()->contains(point))) return false;
    if (!mask()) return true;
    Matrix way = maskMatrix();
    // A mask scaled to 0 has no inverse and lets nothing through. The mask is hit with `anything`,
    // since it counts even when it isn't touchable.
    return way.a * way.d != way.b * way.c && mask()->hit(way.inverse().apply(point), true);
}

Node* Node::hit(Point point, bool anything) {
    return isOpen(point) && (touchable || anything) && covers(point) ? this : nullptr;
}

base::EventSource* Node::above() const { return above_; }

void Node::tell(bool onStage) {
    if (staged == onStage) return;
    // Set before the handlers run: in reached() stage() already answers, in left() it is already
    // null.
    staged = onStage;
    if (onStage) {
        reached();
        raise(Tree::added);
    } else {
        left();
        raise(Tree::removed);
    }
}

} // namespace stage
