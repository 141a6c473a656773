/*
 * Builds small trees under a stage and checks who belongs to whom, where nodes are, which of them
 * the pointer meets and which events they hear. A plain block with a fixed size stands in for real
 * sprites and writes down what it hears, so the order of events can be compared as a list. Input
 * enters through the stage, which finds the target and passes the event on. Whatever depends on
 * frames or ticks needs the test's clock to be moved on.
 */
#include "kit/Kit.h"
#include "stage/Stage.h"
#include "stage/Tick.h"

using namespace stage;
using testing::ElementsAre;

namespace {

// Something with a size that draws nothing.
class Block : public Sprite {
public:
    // The size is the block's own box, before scale and children are counted.
    Block(float width, float height) : size{0, 0, width, height} {}
    Rect size;
    std::vector<std::string> heard;
    // Notes the event's type with the name of its target, not of the listener, so "over button" in
    // the panel's list is an event that came up from its child. It has to be called once for each
    // type.
    void listen(std::string_view type) {
        on(type, this,
           [this](Event& event) { heard.push_back(std::string(event.type) + " " + nameOf(event)); });
    }
    // The cast is unchecked, so this may be used just for events whose target is a node.
    static std::string nameOf(Event& event) { return static_cast<Node*>(event.target.get())->name; }

protected:
    Rect box() const override { return size; }
};

class TreeTest : public LoopTest {
protected:
    Ref<Stage> root = make<Stage>();
};

TEST_F(TreeTest, ChildrenKeepTheirOrderAndHaveOneParent) {
    auto a = root->addNew<Block>("a", 1, 1), b = root->addNew<Block>("b", 1, 1),
         c = root->addNew<Block>("a", 1, 1);
    // Of two children with the same name, the first in order is found. With a at the front the
    // order is b, c, a, and the name finds c.
    EXPECT_EQ(root->child("a"), a);
    root->bringToFront(a);
    EXPECT_EQ(root->indexOf(a), 2);
    EXPECT_EQ(root->child("a"), c);
    // Adding a child that is already there moves it to the new place instead of adding it twice.
    root->add(a, 0);
    EXPECT_EQ(root->indexOf(a), 0);
    // A new parent takes the node away from the old one.
    b->add(a);
    EXPECT_EQ(root->count(), 2);
    EXPECT_EQ(root->find("b/a"), a);
    // The variable c holds a block named "a", so the root has no child "c" to look in.
    EXPECT_EQ(root->find("c/a"), nullptr);
    EXPECT_EQ(a->parent(), b);
}

TEST_F(TreeTest, SizesCountHiddenChildrenAndComeBackFromZero) {
    auto box = root->addNew<Block>("box", 0, 0);
    auto inner = box->addNew<Block>("inner", 40, 20);
    inner->place(10, 10);
    inner->visible = false;
    // The box itself is empty; the 40 comes from the child, hidden as it is.
    EXPECT_EQ(box->width(), 40);
    box->scaleX = 2;
    EXPECT_EQ(box->width(), 80);
    box->setWidth(0);
    EXPECT_EQ(box->width(), 0);
    // A width of zero leaves a scale of zero, from which no factor leads back to 20. It must be
    // reckoned from the unscaled 40, which gives a scale of 0.5.
    box->setWidth(20);
    EXPECT_FLOAT_EQ(box->width(), 20);
    box->scaleX = 1;
    box->rotation = 90;
    // A quarter turn swaps the sides as the parent sees them: 40 by 20 becomes 20 by 40.
    EXPECT_FLOAT_EQ(box->width(), 20);
    EXPECT_FLOAT_EQ(box->height(), 40);
    Point there = inner->toStage({5, 5});
    Point back = inner->fromStage(there);
    EXPECT_NEAR(back.x, 5, 1e-4);
    EXPECT_NEAR(back.y, 5, 1e-4);
}

TEST_F(TreeTest, NodesLearnOnceThatTheyReachOrLeaveTheStage) {
    auto outer = make<Block>(1, 1);
    auto inner = outer->addNew<Block>("inner", 1, 1);
    inner->listen(Tree::added);
    inner->listen(Tree::removed);
    root->add(outer);
    // Already there, so no second "added" is heard.
    root->add(outer);
    EXPECT_EQ(inner->stage(), root);
    outer->removeFromParent();
    EXPECT_EQ(inner->stage(), nullptr);
    EXPECT_THAT(inner->heard, ElementsAre("added inner", "removed inner"));
}

TEST_F(TreeTest, WhoMovesToAnotherParentStaysWhereHeIsOnTheScreen) {
    auto pile = root->addNew<Block>("pile", 1, 1), pot = root->addNew<Block>("pot", 1, 1);
    pile->place(100, 50);
    pile->rotation = 30;
    pile->scaleX = pile->scaleY = 2;
    pot->place(600, 300);
    pot->rotation = -45;
    // Both parents scale x and y by equal amounts, apart from the mirroring, so no chip is sheared
    // on the way and its new place, turn and scale can match exactly.
    pot->scaleX = -0.5f; // seats on the other side are mirrored
    pot->scaleY = 0.5f;
    pot->addNew<Block>("first", 1, 1);
    std::vector<Ref<Block>> chips;
    std::vector<Point> corners;
    for (int i = 0; i < 4; ++i) {
        auto chip = chips.emplace_back(pile->addNew<Block>("chip" + std::to_string(i), 10, 10));
        chip->place(static_cast<float>(i) * 20, 5);
        chip->rotation = static_cast<float>(i) * 40;
        chip->listen(Tree::removed);
        // Three corners fix the whole transform; one point alone would not notice a wrong turn or
        // scale.
        for (Point corner : {Point{0, 0}, Point{10, 0}, Point{0, 10}})
            corners.push_back(chip->toStage(corner));
    }
    pot->adopt(chips[3]);
    // The list given here is that of the parent being emptied; its order must survive the move.
    pot->adopt(pile->children());
    EXPECT_EQ(pile->count(), 0);
    std::size_t next = 0;
    for (auto& chip : chips) {
        EXPECT_EQ(chip->parent(), pot);
        EXPECT_TRUE(chip->heard.empty()); // it never left the stage
        for (Point corner : {Point{0, 0}, Point{10, 0}, Point{0, 10}}) {
            Point there = chip->toStage(corner), before = corners[next++];
            EXPECT_NEAR(there.x, before.x, 1e-3) << chip->name;
            EXPECT_NEAR(there.y, before.y, 1e-3) << chip->name;
        }
    }
    std::string order;
    for (auto& each : pot->children()) order += each->name + " ";
    EXPECT_EQ(order, "first chip3 chip0 chip1 chip2 ");
}

TEST_F(TreeTest, ThePointerMeetsTheTopmostNodeThatTakesIt) {
    auto below = root->addNew<Block>("below", 100, 100);
    auto cover = root->addNew<Block>("cover", 100, 100);
    auto inside = cover->addNew<Block>("inside", 50, 50);
    auto at = [&](float x, float y) {
        Node* found = root->hit({x, y});
        return found ? found->name : "";
    };
    EXPECT_EQ(at(10, 10), "inside");
    // Without its children the cover is met itself; index 0 then shows the inner block again.
    cover->showOnly({});
    EXPECT_EQ(at(10, 10), "cover");
    cover->showOnly({0});
    EXPECT_EQ(at(10, 10), "inside");
    inside->touchable = false;
    EXPECT_EQ(at(10, 10), "cover");
    cover->touchable = false;
    EXPECT_EQ(at(10, 10), "below");
    cover->touchable = true;
    cover->childrenTouchable = false;
    // The child now sticks out of the cover. With the children switched off, a point on it still
    // counts for the cover.
    inside->place(100, 0);
    EXPECT_EQ(at(120, 10), "cover");
    // (80, 80) is inside the cover's box but outside its clip, so the pointer falls through.
    cover->setClip(Rect{0, 0, 60, 60});
    auto growing = root->addNew<Block>("growing", 100, 100);
    // Shrunk to nothing, it covers no point, though its own box is still 100 by 100 and it lies on
    // top.
    growing->scaleX = growing->scaleY = 0;
    EXPECT_EQ(at(80, 80), "below");
    EXPECT_EQ(at(500, 500), "");
}

TEST_F(TreeTest, DrawingsTakeThePointerWhereTheyAreDrawn) {
    auto drawn = root->addNew<Sprite>("drawn");
    // The fill is fully transparent and takes the pointer all the same. The slanted side runs
    // where x + y = 100, so (20, 20) is inside and (80, 80) is not.
    drawn->drawing().polygon({{0, 0}, {100, 0}, {0, 100}}, {0, 0.0f});
    // Ten thick around y = 200, it reaches from 195 to 205.
    drawn->drawing().line({{0, 200}, {100, 200}}, {10, {}});
    // A quarter ring, up and to the right of its centre. (350, 50) is about 71 away, between the
    // radii 50 and 100; (250, 50) is as far but on the left, and (310, 90) is in the hole, 14
    // away.
    drawn->drawing().ring({300, 100}, 50, 100, 0, 90, {0});
    auto covers = [&](float x, float y) { return root->hit({x, y}) == drawn; };
    EXPECT_TRUE(covers(20, 20));
    EXPECT_FALSE(covers(80, 80));
    EXPECT_TRUE(covers(50, 203));
    EXPECT_FALSE(covers(50, 210));
    EXPECT_TRUE(covers(350, 50));
    EXPECT_FALSE(covers(250, 50));
    EXPECT_FALSE(covers(310, 90));
}

TEST_F(TreeTest, AClickIsAPressAndAReleaseOnTheSameNode) {
    auto a = root->addNew<Block>("a", 100, 100), b = root->addNew<Block>("b", 100, 100);
    b->x = 100;
    for (auto type : {Pointer::press, Pointer::release, Pointer::releaseOutside, Pointer::click}) {
        a->listen(type);
        b->listen(type);
    }
    root->pressPointer({10, 10});
    root->releasePointer({20, 20});
    EXPECT_THAT(a->heard, ElementsAre("press a", "release a", "click a"));
    a->heard.clear();
    // Pressed on one and released on the other: both learn of the release in their own way, and
    // neither gets a click.
    root->pressPointer({10, 10});
    root->releasePointer({110, 10});
    EXPECT_THAT(a->heard, ElementsAre("press a", "releaseOutside a"));
    EXPECT_THAT(b->heard, ElementsAre("release b"));

    // A list switches its rows off for a drag, and on again when it hears of the release.
    a->heard.clear();
    root->pressPointer({10, 10});
    a->touchable = false;
    // The row is off when the pointer is released and on again once the stage's listener has run.
    // It must still hear no click, or the end of a drag would choose a row.
    root->on(Pointer::release, a.get(), [&] { a->touchable = true; });
    root->releasePointer({12, 10});
    EXPECT_THAT(a->heard, ElementsAre("press a", "releaseOutside a"));
}

TEST_F(TreeTest, OverAndOutFollowThePointerAndWhatMovesUnderIt) {
    auto panel = root->addNew<Block>("panel", 200, 100);
    auto button = panel->addNew<Block>("button", 50, 50);
    for (auto type : {Pointer::over, Pointer::out, Pointer::enter, Pointer::leave}) panel->listen(type);
    root->movePointer({100, 20});
    root->movePointer({10, 10});
    // Going from the panel to its button is "out" and "over" but not "leave", as the pointer is
    // still within the panel.
    EXPECT_THAT(panel->heard, ElementsAre("enter panel", "over panel", "out panel", "over button"));
    panel->heard.clear();
    panel->x = 600;
    advance(100ms);
    // The pointer rests while the panel goes away, so the change is noticed in a frame, and one
    // has to be asked for.
    loop.wantFrame();
    advance(100ms);
    EXPECT_THAT(panel->heard, ElementsAre("out button", "leave panel"));
}

TEST_F(TreeTest, DraggingFollowsThePointerWithinItsLimits) {
    auto panel = root->addNew<Block>("panel", 200, 100);
    panel->scaleX = panel->scaleY = 2;
    auto knob = panel->addNew<Block>("knob", 10, 10);
    root->pressPointer({10, 10});
    // The limits are for the knob's own x and y, and a height of 0 keeps it on a level line.
    knob->startDrag(Rect{0, 0, 50, 0});
    root->movePointer({50, 50});
    // The pointer went 40 on the stage, which is 20 in a panel of double scale. At 500 it would be
    // 245, which the limit cuts to 50.
    EXPECT_EQ(knob->x, 20);
    EXPECT_EQ(knob->y, 0);
    root->movePointer({500, 50});
    EXPECT_EQ(knob->x, 50);
    knob->stopDrag();
    root->movePointer({10, 10});
    EXPECT_EQ(knob->x, 50);
}

TEST_F(TreeTest, KeysGoToTheFocusAndThenToTheStage) {
    auto field = root->addNew<Block>("field", 10, 10);
    field->listen(Keys::down);
    root->pressKey("A");
    root->setFocus(field);
    root->pressKey("Escape");
    // "A" came before the field had the focus, so it is not in the list.
    EXPECT_THAT(field->heard, ElementsAre("keyDown field"));
}

TEST_F(TreeTest, TicksComeSixtyTimesASecond) {
    int count = 0;
    Tick tick([&] { ++count; });
    tick.start();
    advance(1s);
    // One tick more or less depends on where the second begins.
    EXPECT_NEAR(count, 60, 1);
    tick.stop();
    advance(1s);
    EXPECT_NEAR(count, 60, 1);
}

} // namespace
