#include "kit/Kit.h"
#include "stage/Stage.h"
#include "ui/IOSScrollArea.h"
#include "ui/IPhonePageScroller.h"
#include "ui/IPhoneScroll.h"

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
    void tapAt(Point place) {
        root->pressPointer(place);
        root->releasePointer(place);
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
    drag(300, 180, 3); // a flick isn't, however quick
    advance(3s);
    EXPECT_EQ(clicks, 1);
    tapAt({395, 390}); // nor does the thumb keep clicks to itself
    EXPECT_EQ(clicks, 2);
    drag(300, 180, 3);
    advance(200ms);
    tapAt({200, 300}); // it only stops the slide
    EXPECT_EQ(clicks, 2);
    // Far beyond both ends it always comes back.
    for (int i = 0; i < 40; ++i) drag(450, 110, 5);
    advance(5s);
    EXPECT_FLOAT_EQ(list->y, 100 - (5000 - 400));
    for (int i = 0; i < 40; ++i) drag(110, 450, 5);
    advance(5s);
    EXPECT_FLOAT_EQ(list->y, 100);
}

TEST_F(ScrollTest, MayBeTakenAwayInTheMiddleOfADrag) {
    build(100);
    root->pressPointer({200, 400});
    for (float y : {380.0f, 300.0f, 250.0f}) root->movePointer({200, y});
    area->removeFromParent();
    advance(100ms);
    root->releasePointer({200, 200});
    advance(100ms);
    EXPECT_FALSE(area->isPlaying);
}

TEST_F(ScrollTest, FollowsADragThatIsOverBeforeAFrameIsDrawn) {
    build(100);
    root->pressPointer({200, 400});
    root->movePointer({200, 200});
    root->releasePointer({200, 200});
    EXPECT_FLOAT_EQ(list->y, -100);
    advance(1s);
    EXPECT_FLOAT_EQ(list->y, -100);
    EXPECT_EQ(clicks, 0);
}

TEST_F(ScrollTest, FlungBackFromPastItsStartItSlidesOn) {
    build(100);
    root->pressPointer({200, 200});
    for (float y : {250, 300, 350, 400, 450, 420, 390}) {
        root->movePointer({200, y});
        advance(17ms);
    }
    EXPECT_GT(list->y, 110);
    root->releasePointer({200, 390});
    advance(5s);
    EXPECT_LT(list->y, 50);
}

TEST_F(ScrollTest, WhatLiesAboveItDoesNotScrollIt) {
    build(100);
    auto notice = root->addNew<Sprite>("notice");
    notice->drawing().rect({0, 0, 400, 600}, {0});
    drag(400, 200);
    advance(1s);
    EXPECT_FLOAT_EQ(list->y, 100);
}

TEST_F(ScrollTest, TheWheelStopsAtBothEnds) {
    build(10);
    root->movePointer({200, 300});
    root->turnWheel(-0.5f);
    EXPECT_FLOAT_EQ(list->y, 50);
    root->turnWheel(-9);
    EXPECT_FLOAT_EQ(list->y, 100 - (500 - 400));
    root->turnWheel(9);
    EXPECT_FLOAT_EQ(list->y, 100);
    root->movePointer({700, 300});
    root->turnWheel(-1);
    EXPECT_FLOAT_EQ(list->y, 100);
}

TEST_F(ScrollTest, FilledAnewItKeepsOneMask) {
    build(100);
    int before = root->count();
    root->bringToFront(list);
    area->Initialize(IOSScrollArea::VERTICAL, list);
    EXPECT_EQ(root->count(), before);
    drag(400, 200);
    EXPECT_LT(list->y, 0);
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
    // However fast it is dragged.
    root->pressPointer({200, 450});
    root->movePointer({200, 110});
    root->runFrame();
    EXPECT_TRUE(isShown(116));
    root->releasePointer({200, 110});
    area->reset();
    list->y = -5000;
    loop.wantFrame();
    advance(100ms);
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

TEST_F(ScrollTest, AListThatHasBecomeShortShowsWhatIsLeft) {
    build(1000);
    list->y = -40000;
    loop.wantFrame();
    advance(200ms);
    loop.wantFrame();
    advance(20ms);
    while (list->count() > 5) list->remove(list->children().back());
    list->y = 100;
    root->pressPointer({200, 200}); // measures it before the next frame
    loop.wantFrame();
    advance(20ms);
    EXPECT_THAT(list->shown(), testing::ElementsAre(0, 1, 2, 3, 4));
    root->releasePointer({200, 200});
}

TEST_F(ScrollTest, RowsThatAreFilledLaterShow) {
    build(3);
    auto row = list->addNew<Sprite>("late");
    auto text = row->addNew<Sprite>("inside");
    row->y = 150;
    advance(100ms);
    text->drawing().rect({0, 0, 300, 50}, {0xFFFFFF});
    loop.wantFrame();
    advance(100ms);
    root->movePointer({200, 270});
    EXPECT_EQ(root->under(), text);
}

TEST_F(ScrollTest, AFlickGoesOnAndNoFurtherThanToTheEnds) {
    list->drawing().rect({0, 0, 300, 1000}, {0xFFFFFF});
    IPhoneScroll scroll(list);
    scroll.canvasHeight = 400;
    drag(300, 250);
    float released = list->y;
    EXPECT_NEAR(released, -50, 1);
    advance(3s);
    EXPECT_LT(list->y, released - 5);
    for (auto [to, end] : {std::pair{700.0f, 0.0f}, {-500.0f, 1.0f}}) {
        drag(200, to);
        advance(3s);
        EXPECT_NEAR(scroll.percPosition(), end, 0.01f);
    }
}

class PagerTest : public LoopTest {
protected:
    Ref<Stage> root = make<Stage>();
    Ref<Sprite> strip = root->addNew<Sprite>("strip");
    Ref<Sprite> content = strip->addNew<Sprite>("content");
    Ref<IPhonePageScroller> pager;
    Tick tick;

    PagerTest() {
        strip->x = 200;
        for (int i = 0; i < 4; ++i) {
            auto page = content->addNew<Sprite>("page");
            page->drawing().rect({0, 0, 400, 200}, {0xFFFFFF});
            page->x = static_cast<float>(i) * 400;
        }
        pager = make<IPhonePageScroller>(content, 400.0f, 200.0f);
        tick.call = [this] { pager->process(17ms); };
        tick.watch();
    }
    Node* page(int index) { return content->children()[index]; }
    void swipe(float from, float to, float back) {
        root->pressPointer({from, 100});
        for (int i = 1; i <= 5; ++i) {
            root->movePointer({from + (to - from) * static_cast<float>(i) / 5, 100});
            loop.wantFrame();
            advance(17ms);
        }
        root->movePointer({back, 100});
        loop.wantFrame();
        advance(17ms);
        root->releasePointer({back, 100});
        loop.wantFrame();
    }
};

TEST_F(PagerTest, MovesOnePageASwipe) {
    swipe(500, 250, 250);
    advance(2s);
    EXPECT_EQ(pager->pageIndex, 1);
    EXPECT_FLOAT_EQ(content->x, -400);
    EXPECT_FALSE(pager->isMoving());
    swipe(500, 400, 500); // back to where it began
    advance(2s);
    EXPECT_FLOAT_EQ(content->x, -400);
}

TEST_F(PagerTest, ATapOnTheWayDoesNotTurnItBack) {
    pager->forceFocusOnPage(page(3));
    loop.wantFrame();
    advance(50ms);
    EXPECT_FALSE(pager->isMoving()); // whatever is tapped there counts
    root->pressPointer({300, 100});
    root->releasePointer({300, 100});
    advance(2s);
    EXPECT_EQ(pager->pageIndex, 3);
    EXPECT_FLOAT_EQ(content->x, -1200);
}

TEST_F(PagerTest, SwitchedOffWhileHeldItLetsGo) {
    root->pressPointer({500, 100});
    pager->enableScroll(false);
    root->releasePointer({500, 100});
    root->movePointer({300, 100});
    loop.wantFrame();
    advance(100ms);
    EXPECT_FLOAT_EQ(content->x, 0);
}

TEST_F(PagerTest, FilledAnewItBeginsAtTheFirstPage) {
    pager->slideToPage(page(1));
    advance(200ms);
    pager->reLoad();
    advance(1s);
    EXPECT_FLOAT_EQ(content->x, 0);
    pager = make<IPhonePageScroller>(content, 400.0f, 200.0f);
    EXPECT_EQ(strip->count(), 2); // with one row of dots
}

} // namespace
