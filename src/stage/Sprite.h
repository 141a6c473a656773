#pragma once
#include "stage/Drawing.h"
#include "stage/Node.h"
#include <span>

namespace stage {

// A node that holds others: they are drawn in their order, the last one on top. It can also draw shapes of
// its own, below them all.
class Sprite : public Node {
public:
    Sprite();
    ~Sprite() override;

    Drawing& drawing();
    void paint(Painter& painter) const override;
    bool covers(Point point) const override;
    bool isPlainRect() const override;
    // Shows only what lies inside a plate with round corners.
    void setRoundClip(const Rect& area, float radius);

    bool childrenTouchable = true; // false: what happens to a child happens to this

    // Takes the child from its old parent and puts it on top, or at a place in the order.
    void add(Node* child);
    void add(Node* child, int index);
    // Makes a node, names it and puts it on top: addNew<Picture>("coin", image).
    template <class T, class... Args> Ref<T> addNew(std::string name, Args&&... args) {
        Ref<T> child = make<T>(std::forward<Args>(args)...);
        child->name = std::move(name);
        add(child);
        return child;
    }
    // Takes these from their old parents and puts them on top, in this order, but leaves them on the screen
    // as they are: in their place, as large and as turned. Those that are here already stay as they are.
    // Thousands are moved best in one call.
    void adopt(std::span<const Ref<Node>> nodes);
    void adopt(Node* node) { adopt(std::array{Ref<Node>(node)}); }
    void remove(Node* child);
    void removeAll();
    void bringToFront(Node* child);

    int count() const { return static_cast<int>(children_.size()); }
    std::span<const Ref<Node>> children() const { return children_; }
    int indexOf(const Node* child) const;  // -1: not here
    bool contains(const Node* node) const; // at any depth, itself included

    // Tells which children can be seen at present, by their places in the order: the others are neither drawn
    // nor found by the pointer, and cost nothing. All count again when one comes or goes.
    void showOnly(std::vector<int> places);
    const std::vector<int>& shown() const { return shown_; }
    // The box around these and what it draws itself, in own units.
    Rect shownBounds() const;

    // The first child of that name, or null.
    Node* child(std::string_view name) const;
    // The same at any depth, nearest first; names joined by "/" lead from an ancestor down.
    Node* find(std::string_view path) const;
    template <class T> T* find(std::string_view path) const { return dynamic_cast<T*>(find(path)); }

    Node* hit(Point point, bool anything = false) override;

protected:
    Rect box() const override;
    Rect content() const override;
    void tell(bool onStage) override;

private:
    void childrenChanged();

    std::vector<Ref<Node>> children_;
    std::vector<int> shown_;
    std::unique_ptr<Drawing> drawing_;
};

} // namespace stage
