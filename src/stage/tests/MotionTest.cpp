#include "kit/Kit.h"
#include "stage/Stage.h"

using namespace stage;
using testing::ElementsAre;

namespace {

class MotionTest : public LoopTest {
protected:
    Ref<Stage> root = make<Stage>();
    Ref<Sprite> card = root->addNew<Sprite>("card");
    std::vector<std::string> heard;
    base::Call<> note(std::string text) {
        return [this, text] { heard.push_back(text); };
    }
};

TEST_F(MotionTest, GoesThereInItsTimeWithAllCallbacks) {
    Ref<Motion> motion =
        animate(card, 100ms, {.x = 100, .alpha = 0},
                {.ease = Ease::linear(), .delay = 50ms, .onStart = note("start"), .onEnd = [&] {
                     heard.push_back(motion->isPlaying() ? "still" : "end");
                 }});
    card->x = 20; // it starts from where the card stands then
    advance(100ms);
    EXPECT_NEAR(card->x, 60, 15);
    EXPECT_NEAR(card->alpha, 0.5f, 0.2f);
    EXPECT_THAT(heard, ElementsAre("start"));
    advance(100ms);
    EXPECT_EQ(card->x, 100);
    EXPECT_EQ(card->alpha, 0);
    EXPECT_THAT(heard, ElementsAre("start", "end"));
}

TEST_F(MotionTest, WithoutADurationItLandsAtOnce) {
    animate(card, -1s, {.x = 7}, {.onEnd = note("end")});
    EXPECT_EQ(card->x, 7);
    EXPECT_THAT(heard, ElementsAre("end"));
    animate(card, 0s, {.x = 9}, {.delay = 1s});
    advance(900ms);
    EXPECT_EQ(card->x, 7);
    advance(200ms);
    EXPECT_EQ(card->x, 9);
}

TEST_F(MotionTest, ANewerOneTakesOverWhatBothMove) {
    animate(card, 2s, {.x = 100, .y = 100}, {.onEnd = note("old")});
    advance(500ms);
    animate(card, 500ms, {.x = 0}, {.onEnd = note("new")});
    advance(1s);
    EXPECT_EQ(card->x, 0);
    EXPECT_LT(card->y, 100);
    advance(1s);
    EXPECT_EQ(card->x, 0);
    EXPECT_EQ(card->y, 100);
    EXPECT_THAT(heard, ElementsAre("new", "old"));
}

TEST_F(MotionTest, StopsFinishesPausesAndRepeats) {
    animate(card, 1s, {.x = 100}, {.onEnd = note("never")});
    advance(500ms);
    float there = card->x;
    stopMotions(card);
    advance(1s);
    EXPECT_EQ(card->x, there);

    auto inside = card->addNew<Sprite>("inside");
    animate(inside, 1s, {.x = 50}, {.delay = 1s, .onEnd = note("finished")});
    finishMotions(root);
    EXPECT_EQ(inside->x, 50);
    EXPECT_THAT(heard, ElementsAre("finished"));

    int rounds = 0;
    auto turning = animate(card, 100ms, {.rotation = 90},
                           {.ease = Ease::linear(), .repeat = 2, .onEnd = [&] { ++rounds; }});
    advance(150ms);
    EXPECT_NEAR(card->rotation, 45, 16);
    turning->pause();
    advance(1s);
    EXPECT_EQ(rounds, 0);
    turning->resume();
    advance(100ms);
    EXPECT_EQ(rounds, 0);
    advance(100ms);
    EXPECT_EQ(rounds, 1);
    EXPECT_EQ(card->rotation, 90);
}

TEST_F(MotionTest, EndsQuietlyWhenItsTargetDies) {
    animate(card, 1s, {.x = 100}, {.onEnd = note("never")});
    advance(100ms);
    card->removeFromParent();
    card = nullptr;
    advance(2s);
    EXPECT_TRUE(heard.empty());
}

TEST_F(MotionTest, GroupsPlayInOrderAndStretch) {
    auto other = root->addNew<Sprite>("other");
    sequence({tween(card, 1s, {.x = 10}, {.onEnd = note("there")}),
              together({tween(card, 1s, {.x = 0}), tween(other, 2s, {.y = 5}, {.onEnd = note("other")})}),
              tween(0, 1, 1s, [this](float value) { card->alpha = value; })},
             {.onEnd = note("all")})
        ->stretch(400ms)
        ->play();
    advance(110ms);
    EXPECT_GT(card->x, 5);
    EXPECT_THAT(heard, ElementsAre("there"));
    advance(210ms);
    EXPECT_EQ(card->x, 0);
    EXPECT_THAT(heard, ElementsAre("there", "other"));
    advance(110ms);
    EXPECT_EQ(card->alpha, 1);
    EXPECT_THAT(heard, ElementsAre("there", "other", "all"));
}

// A show-down: whatever ends it ends all of it, also where several steps are due at once.
TEST_F(MotionTest, ARowOfStepsEndsAsAWhole) {
    Ref<Motion> row;
    auto play = [&](base::Call<> second, Time gap = 100ms) {
        heard.clear();
        row = sequence({step(100ms, note("open")), step(gap, second), step(gap, note("pay"))},
                       {.onEnd = note("end")})
                  ->play();
    };
    play(note("count"));
    advance(250ms);
    EXPECT_THAT(heard, ElementsAre("open", "count"));
    row->finish();
    EXPECT_THAT(heard, ElementsAre("open", "count", "pay", "end"));
    play(note("count"));
    advance(150ms);
    row->stop();
    advance(1s);
    EXPECT_THAT(heard, ElementsAre("open"));
    for (Time gap : {100ms, 0ms}) {
        play([&] { row->stop(); }, gap);
        advance(1s);
        EXPECT_THAT(heard, ElementsAre("open"));
    }
}

// Else the program would ask for 60 frames a second for ever.
TEST_F(MotionTest, AnEndlessRowEndsWhenAllItMovesIsStoppedOrGone) {
    auto other = root->addNew<Sprite>("other");
    Ref<Motion> row = sequence({together({tween(card, 100ms, {.x = 100}), tween(other, 100ms, {.y = 100})}),
                                together({tween(card, 100ms, {.x = 0}), tween(other, 100ms, {.y = 0})})},
                               {.repeat = -1})
                          ->play();
    advance(250ms);
    stopMotions(card);
    float there = card->x, seen = other->y;
    advance(270ms);
    EXPECT_EQ(card->x, there);
    EXPECT_NE(other->y, seen);
    EXPECT_TRUE(row->isPlaying());
    other->removeFromParent();
    other = nullptr;
    advance(50ms);
    EXPECT_FALSE(loop.wantsFrame());

    row->play();
    advance(50ms);
    EXPECT_NE(card->x, there);
}

TEST_F(MotionTest, WaysBendThroughTheirPoints) {
    animate(card, 1s, {.x = 100, .y = 0, .through = {{50, 80}}}, {.ease = Ease::linear()});
    advance(500ms);
    EXPECT_NEAR(card->x, 50, 3);
    EXPECT_NEAR(card->y, 80, 3);
    advance(600ms);
    EXPECT_EQ(card->x, 100);
    EXPECT_EQ(card->y, 0);
}

TEST(EaseTest, AllCurvesLeadFromStartToEnd) {
    Ease all[] = {Ease::linear(),     Ease::quadIn(),      Ease::quadOut(),    Ease::quadInOut(),
                  Ease::cubicIn(),    Ease::cubicOut(),    Ease::cubicInOut(), Ease::quartOut(),
                  Ease::quintInOut(), Ease::sineIn(),      Ease::sineInOut(),  Ease::expoOut(),
                  Ease::expoInOut(),  Ease::circIn(),      Ease::circInOut(),  Ease::bounceIn(),
                  Ease::bounceOut(),  Ease::bounceInOut(), Ease::backIn(),     Ease::backOut(),
                  Ease::backInOut(),  Ease::elasticIn(),   Ease::elasticOut(), Ease::elasticInOut()};
    for (auto& ease : all) {
        EXPECT_NEAR(ease(0), 0, 0.002) << &ease - all;
        EXPECT_NEAR(ease(1), 1, 0.002) << &ease - all;
        // no jumps on the way
        for (float t = 0; t < 1; t += 0.01f)
            EXPECT_LT(std::abs(ease(t + 0.01f) - ease(t)), 0.25f) << &ease - all << " " << t;
    }
    EXPECT_NEAR(Ease::bounceOut()(0.5f), 0.765625f, 1e-4);
    EXPECT_NEAR(Ease::backOut()(0.5f), 1.0877f, 1e-3);
    EXPECT_NEAR(Ease::elasticOut()(0.1f), 1.25f, 1e-2);
}

} // namespace
