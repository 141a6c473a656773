#pragma once
#include "base/Event.h"
#include "stage/Geometry.h"
#include <memory>
#include <optional>
#include <string>

namespace stage {

using namespace std::chrono_literals;
using base::Event;
using base::make;
using base::Ref;
using base::Weak;

class Painter;
class Sprite;
class Stage;
class Tween;
struct Effects;

// Anything that can stand on the stage. Its place and look are plain fields; whoever changes them does
// nothing more. Pictures, texts and drawings are nodes, and a Sprite holds others.
class alignas(64) Node : public base::EventSource {
public:
    Node();
    ~Node() override;

    float x = 0, y = 0; // in the parent's units
    float scaleX = 1, scaleY = 1;
    float rotation = 0; // degrees clockwise about the object's origin
    float alpha = 1;    // of this and everything inside
    bool visible = true;
    bool touchable = true; // whether the pointer sees it, or looks through it
    bool hand = false;     // whether the pointer shows a hand above it

private:
    // Each frame reads these with the fields above, of thousands of nodes: together they fill one cache line.
    struct Cover;
    bool staged = false;
    bool masking = false; // it serves another node as its mask
    bool partial = false; // of its children only some can be seen (Sprite::showOnly)
    int revision_ = 0;
    std::unique_ptr<Cover> cover;

public:
    std::string name;

    // The bounding box, in the parent's units, of all that is drawn inside, hidden children included. Setting
    // it scales the object.
    float width() const { return bounds().width; }
    float height() const { return bounds().height; }
    virtual void setWidth(float width);
    virtual void setHeight(float height);
    void place(float newX, float newY) {
        x = newX;
        y = newY;
    }

    Sprite* parent() const { return above_; }
    // Null while it isn't on the stage.
    Stage* stage() const;
    // Takes it from its parent. Whoever holds no Ref to it has lost it then.
    void removeFromParent();

    Matrix matrix() const;
    Matrix matrixToStage() const;
    Point toStage(Point own) const { return matrixToStage().apply(own); }
    Point fromStage(Point point) const { return matrixToStage().inverse().apply(point); }
    // The box around all that is drawn inside: in own units, in the parent's, in those of another node.
    Rect ownBounds() const { return content(); }
    Rect bounds() const { return matrix().apply(content()); }
    Rect boundsIn(const Node* other) const;
    // Whether it, and all its parents up to the stage, are visible.
    bool isShown() const;

    // Where the pointer is, in own units.
    Point pointer() const;
    // Follows the pointer until stopDrag(), within `limits` of the parent's units.
    void startDrag(std::optional<Rect> limits = {});
    void stopDrag();

    // Shows only what lies inside `area` (own units), or inside what `shape` draws; that isn't drawn itself.
    // A shape without a parent stands in this node's own units. Null or nothing ends it.
    // An area as large as the stage is a screen's: it takes its part of the window's margins along when it
    // moves.
    void setClip(std::optional<Rect> area);
    void setMask(Node* shape);
    // Tint, glow, blur or shadow (Effects.h); they are computed once and kept while the inside stays as it
    // is.
    void setEffects(std::optional<Effects> effects);
    // In a window of another shape than the stage it goes on into the margins: what ends at an edge of the
    // stage ends at the window's. For backdrops, and for what covers everything.
    void spread();
    bool isCovered() const { return cover != nullptr; }
    const std::optional<Rect>& clip() const;
    Node* mask() const;
    const Effects* effects() const;
    bool isSpread() const;
    bool isMasking() const { return masking; }
    bool isPartial() const { return partial; }
    // Whether all that it draws is one upright rectangle: as a mask that costs nothing.
    virtual bool isPlainRect() const { return false; }
    Matrix maskMatrix() const; // from the mask's units to own ones

    // What it shows itself, without its children. Called when it is first drawn and after repaint().
    virtual void paint(Painter&) const {}
    void repaint();
    int revision() const { return revision_; }

    // The topmost node at a point of own units that takes the pointer, or null. With `anything`, the topmost
    // one that is drawn there, whether or not it takes the pointer.
    virtual Node* hit(Point point, bool anything = false);
    // Whether it draws something itself at that point, be it fully transparent.
    virtual bool covers(Point point) const { return box().contains(point); }

protected:
    // The box of what paint() shows, in own units; known at once, drawn or not.
    virtual Rect box() const { return {}; }
    virtual Rect content() const { return box(); }
    // Called once, at once, when the object reaches or leaves the stage; raises Tree::added or Tree::removed
    // too.
    virtual void reached() {}
    virtual void left() {}
    EventSource* above() const override;
    // Whether its clip and mask let anything be seen at that point.
    bool isOpen(Point point) const;

private:
    friend class Sprite;
    friend class Stage;
    friend class Tween;
    struct Cover {
        std::optional<Rect> clip;
        Ref<Node> mask;
        std::unique_ptr<Effects> effects;
        bool isSpread = false;
    };
    Cover& needCover();
    virtual void tell(bool onStage);

    Sprite* above_ = nullptr;
    Tween* tweens = nullptr; // those that move it now
};

} // namespace stage
