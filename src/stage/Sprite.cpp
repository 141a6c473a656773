/*
 * Keeps an ordered list of child nodes in step with each child's way back to its parent, above_.
 * add(), adopt() and remove() end their change of the list with childrenChanged() and only then
 * tell the children whether they are on the stage, so whoever hears of it finds the tree in order.
 * The searches read the same list: find() goes down level by level, hit() from the top child to
 * the lowest.
 */
#include "stage/Sprite.h"
#include "base/Text.h"
#include "stage/Stage.h"
#include <numbers>

namespace stage {

Sprite::Sprite() = default;

Drawing& Sprite::drawing() {
    // Made at the first call, so paint(), covers() and box() have to reckon with null.
    if (!drawing_) {
        drawing_ = std::make_unique<Drawing>();
        drawing_->onChange = [this] { repaint(); };
    }
    return *drawing_;
}

void Sprite::paint(Painter& painter) const {
    if (drawing_) drawing_->paint(painter);
}

bool Sprite::covers(Point point) const { return drawing_ ? drawing_->covers(point) : box().contains(point); }

bool Sprite::isPlainRect() const {
    return drawing_ && drawing_->isPlainRect() && children_.empty() && rotation == 0;
}

void Sprite::setRoundClip(const Rect& area, float radius) {
    auto plate = make<Sprite>();
    plate->drawing().round(area, radius, {0xFFFFFF});
    setMask(plate);
}

Rect Sprite::box() const { return drawing_ ? drawing_->box() : Rect(); }

Sprite::~Sprite() {
    // Others may hold a Ref to a child that outlives this sprite, and above_ would then lead them
    // to freed memory.
    for (auto& each : children_) each->above_ = nullptr;
}

// The place counts in the list without the child: the first of three goes to place 2, not 3.
void Sprite::add(Node* child) { add(child, count() - (child->above_ == this ? 1 : 0)); }

void Sprite::add(Node* child, int index) {
    assert(child && child != this);
    // The list may hold the last reference, and the erase below would then destroy the child
    // before it is put back.
    Ref<Node> held = child;
    if (child->above_ == this) {
        children_.erase(children_.begin() + indexOf(child));
    } else {
        child->removeFromParent();
        child->above_ = this;
    }
    children_.insert(children_.begin() + std::clamp(index, 0, count()), held);
    childrenChanged();
    if (stage()) child->tell(true);
}

namespace {
// Tells a node's fields in the units of one parent, given in those of another.
class Way {
public:
    // Splits the matrix into a turn and two scales. With a = 0, b = 2, c = -2, d = 0 the turn is
    // 90 degrees, scaleX is 2 and scaleY is (0 + 4) / 2 = 2. A mirrored way has a negative
    // determinant, which ends up in scaleY.
    explicit Way(const Matrix& way)
        : way(way), turn(std::atan2(way.b, way.a) * 180 / std::numbers::pi_v<float>),
          scaleX(std::hypot(way.a, way.b)),
          scaleY(scaleX > 0 ? (way.a * way.d - way.b * way.c) / scaleX : 0) {}

    void lead(Node& node) const {
        Point place = way.apply(Point{node.x, node.y});
        node.place(place.x, place.y);
        // A mirror reverses the sense of turning: behind a way with a = 1 and d = -1, a node
        // turned by 30 has to be turned by -30 to look the same.
        node.rotation = turn + (scaleY < 0 ? -node.rotation : node.rotation);
        node.scaleX *= scaleX;
        node.scaleY *= scaleY;
    }

private:
    Matrix way;
    float turn, scaleX, scaleY;
};
} // namespace

void Sprite::adopt(std::span<const Ref<Node>> nodes) {
    std::vector<Ref<Node>> coming;
    for (auto& each : nodes) {
        assert(each != this);
        if (each->above_ != this) coming.push_back(each);
    }
    Matrix toOwn = matrixToStage().inverse();
    // One way for each old parent, reckoned when its first child comes up and used for the rest.
    std::map<Sprite*, Way> left;
    for (auto& each : coming) {
        Sprite* before = std::exchange(each->above_, this);
        children_.push_back(each);
        // A node without a parent has no old place to keep, so its fields stay as they are.
        if (!before) continue;
        auto way = left.find(before);
        if (way == left.end()) way = left.emplace(before, toOwn * before->matrixToStage()).first;
        way->second.lead(*each);
    }
    for (auto& [before, way] : left) {
        // Those taken already point to their new parent, so one sweep clears them all out of the
        // old list, instead of a search for each.
        std::erase_if(before->children_, [&](auto& each) { return each->above_ != before; });
        before->childrenChanged();
    }
    childrenChanged();
    for (auto& each : coming) {
        // Hearing of it may move nodes on, so one that has left this sprite by now is passed over.
        if (each->above_ == this && each->stage() != stage()) each->tell(stage());
    }
}

void Sprite::remove(Node* child) {
    int index = indexOf(child);
    if (index < 0) return;
    Ref<Node> held = child;
    children_.erase(children_.begin() + index);
    child->above_ = nullptr;
    childrenChanged();
    if (stage()) child->tell(false);
}

void Sprite::childrenChanged() {
    ++Stage::treeRevision_;
    // The places in shown_ are indices, which no longer fit once the list has changed.
    partial = false;
}

void Sprite::showOnly(std::vector<int> places) {
    shown_ = std::move(places);
    partial = true;
}

Rect Sprite::shownBounds() const {
    Rect whole = box();
    for (int place : shown_) whole = whole.with(children_[place]->bounds());
    return whole;
}

void Sprite::removeAll() {
    while (!children_.empty()) remove(children_.back());
}

void Sprite::bringToFront(Node* child) {
    if (indexOf(child) >= 0) add(child);
}

int Sprite::indexOf(const Node* child) const {
    auto found = std::find(children_.begin(), children_.end(), child);
    return found == children_.end() ? -1 : static_cast<int>(found - children_.begin());
}

bool Sprite::contains(const Node* node) const {
    while (node && node != this) node = node->parent();
    return node;
}

Node* Sprite::child(std::string_view wanted) const {
    for (auto& each : children_) {
        if (each->name == wanted) return each;
    }
    return nullptr;
}

// Where a name matches but the rest of the path leads nowhere, the search goes on: "a/b" passes
// over a nearer "a" without a "b" inside and finds one deeper down.
Node* Sprite::find(std::string_view path) const {
    size_t end = path.find('/');
    std::string_view first = path.substr(0, end);
    std::vector<const Sprite*> level{this};
    while (!level.empty()) {
        std::vector<const Sprite*> next;
        for (const Sprite* sprite : level) {
            for (auto& each : sprite->children_) {
                auto* inner = dynamic_cast<const Sprite*>(each.get());
                if (each->name == first) {
                    Node* found = end == path.npos ? each.get()
                                  : inner          ? inner->find(path.substr(end + 1))
                                                   : nullptr;
                    if (found) return found;
                }
                if (inner) next.push_back(inner);
            }
        }
        level = std::move(next);
    }
    return nullptr;
}

Node* Sprite::hit(Point point, bool anything) {
    if (!isOpen(point)) return nullptr;
    for (std::size_t left = partial ? shown_.size() : children_.size(); left-- > 0;) {
        Node* child = children_[partial ? shown_[left] : left];
        // A scale of 0 leaves the matrix without an inverse.
        if (!child->visible || child->scaleX == 0 || child->scaleY == 0 || child->isMasking()) continue;
        // Where the children aren't touchable themselves, whatever is met in them counts, since
        // the hit is passed on to this sprite.
        Node* found = child->hit(child->matrix().inverse().apply(point), anything || !childrenTouchable);
        if (!found) continue;
        if (anything || childrenTouchable) return found;
        return touchable ? this : nullptr;
    }
    return Node::hit(point, anything);
}

Rect Sprite::content() const {
    Rect whole = box();
    for (auto& each : children_) whole = whole.with(each->bounds());
    return whole;
}

void Sprite::tell(bool onStage) {
    Ref<Sprite> held = this;
    Node::tell(onStage);
    // Whoever hears of it may change the tree.
    auto inside = children_;
    for (auto& each : inside) {
        // Passes over a child that has been moved away meanwhile, and the rest if this sprite
        // itself came or went again.
        if (each->parent() == this && (stage() != nullptr) == onStage) each->tell(onStage);
    }
}

} // namespace stage
