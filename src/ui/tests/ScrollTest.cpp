#include "kit/Kit.h"
#include "stage/Stage.h"
#include "ui/IOSScrollArea.h"

using namespace stage;
using namespace ui;

namespace {

class ScrollTest : public LoopTest {
protected:
    Ref<Stage> root = make<Stage>();
    Ref<Sprite> list = root->addNew<Sprite>("list");
    Ref<IOSScrollArea> area;
    int clicks = 0;

    void build(int rows) {
        list->place(100, 100);
        for (int i = 0; i < rows; ++i) {
            auto row = list->addNew<Sprite>("row");
            row->drawing().rect({0, 0, 300, 50}, {0xFFFFFF});
            row->y = static_cast<float>(i) * 50;
            row->on(Pointer::click, row.get(), [this] { ++clicks; });
        }
        area = root->addNew<IOSScrollArea>("area", 300.0f, 400.0f);
        area->place(100, 100);
        area->Initialize(IOSScrollArea::VERTICAL, list);
    }
    void drag(float from, float to, int steps = 20) {
        root->pressPointer({200, from});
        for (int i = 1; i <= steps; ++i) {
            root->movePointer({200, from + (to - from) * static_cast<float>(i) / static_cast<float>(steps)});
            advance(17ms);
        }
        root->releasePointer({200, to});
    }
};

TEST_F(ScrollTest, FollowsTheFingerSlidesOnAndComesToRest) {
    build(100);
    drag(400, 200);
    EXPECT_NEAR(list->y, -100, 15);
    float released = list->y;
    advance(3s);
    EXPECT_LT(list->y, released - 20);
    EXPECT_FALSE(area->isPlaying);
    EXPECT_EQ(clicks, 0);
    drag(200, 203, 6); // a shaky click is one
    EXPECT_EQ(clicks, 1);
    // Far beyond both ends it always comes back.
    for (int i = 0; i < 40; ++i) drag(450, 110, 5);
    advance(5s);
    EXPECT_FLOAT_EQ(list->y, 100 - (5000 - 400));
    for (int i = 0; i < 40; ++i) drag(110, 450, 5);
    advance(5s);
    EXPECT_FLOAT_EQ(list->y, 100);
}

TEST_F(ScrollTest, FilledAnewItKeepsOneMask) {
    build(100);
    int before = root->count();
    area->Initialize(IOSScrollArea::VERTICAL, list);
    EXPECT_EQ(root->count(), before);
}

TEST_F(ScrollTest, AShortListEndsAtTheFarEdge) {
    build(3);
    drag(150, 300);
    advance(5s);
    EXPECT_FLOAT_EQ(list->y, 100 + 400 - 150);
    EXPECT_FALSE(area->isPlaying);
}

TEST_F(ScrollTest, OnlyTheRowsThatShowCount) {
    build(1000);
    advance(100ms);
    auto isShown = [&](int row) { return std::ranges::count(list->shown(), row) == 1; };
    EXPECT_TRUE(isShown(0));
    list->y = -5000;
    loop.wantFrame();
    advance(100ms);
    EXPECT_TRUE(isShown(105));
    EXPECT_FALSE(isShown(0));
    EXPECT_LT(list->shown().size(), 20);
    // Rows that change places while nothing scrolls.
    list->children()[3]->y = 5250;
    list->children()[105]->y = 150;
    loop.wantFrame();
    advance(20ms);
    EXPECT_TRUE(isShown(3));
    EXPECT_FALSE(isShown(105));
    root->movePointer({200, 260});
    EXPECT_EQ(root->under(), list->children()[3]);
}

} // namespace
