#include "stage/Skeleton.h"
#include "kit/Kit.h"
#include "stage/SkeletonAtlas.h"
#include "stage/Stage.h"

using namespace stage;

namespace {

// A picture of 100 x 100 with a square, and a piece of 40 x 20 that lies turned and lost 10 at its left and
// 4 at its bottom.
const std::string atlas = R"(
arm.png
size: 100,100
format: RGBA8888
filter: Linear,Linear
repeat: none
square
  rotate: false
  xy: 0, 0
  size: 20, 20
  orig: 20, 20
  offset: 0, 0
  index: -1
bar
  rotate: true
  xy: 50, 10
  size: 40, 20
  orig: 50, 24
  offset: 10, 4
  index: -1
)";

// An upper and a lower arm of 100 and 50, and a target for the hand.
std::string json(const std::string& animations, const std::string& more = "") {
    return R"({"skeleton": {"width": 200, "height": 100, "hash": "x"},
        "bones": [{"name": "root"},
                  {"name": "upper", "parent": "root", "x": 10, "length": 100, "color": "ff00ffff"},
                  {"name": "lower", "parent": "upper", "x": 100, "length": 50},
                  {"name": "target", "parent": "root", "x": 60, "y": 80}],
        "slots": [{"name": "back", "bone": "root", "attachment": "square"},
                  {"name": "hand", "bone": "lower", "attachment": "square", "color": "ff8000ff"},
                  {"name": "skin", "bone": "root", "attachment": "soft"}],
        "skins": {"default": {
            "back": {"square": {"width": 20, "height": 20}},
            "hand": {"square": {"x": 50, "width": 20, "height": 20}, "bar": {"width": 50, "height": 24}},
            "skin": {"soft": {"type": "mesh", "path": "square", "uvs": [0, 0, 1, 0, 1, 1], "triangles": [0, 1, 2],
                     "vertices": [1, 0, 0, 0, 1,  2, 0, 110, 0, 0.5, 2, 0, 0, 0.5,  1, 2, 50, 0, 1]}}}},
        "events": {"clap": {"int": 3, "string": "loud"}})" +
           more + R"(, "animations": {)" + animations + "}}";
}

Ref<SkeletonData> read(const std::string& text) {
    return SkeletonData::read(text, atlas, Image::of(Pixels(100, 100)));
}

void expectNear(Point found, Point wanted) {
    EXPECT_NEAR(found.x, wanted.x, 0.01f);
    EXPECT_NEAR(found.y, wanted.y, 0.01f);
}

TEST(SkeletonTest, FindsPiecesThatLieTurnedAndTrimmed) {
    SkeletonAtlas read(atlas, {100, 100});
    expectNear(read.region("square")->texture({0.5f, 1}), {0.1f, 0.2f});
    auto* bar = read.region("bar");
    // What is left begins 10 from the left and at the top; in the picture its left end is at the bottom.
    expectNear(bar->texture({10 / 50.0f, 0}), {0.5f, 0.5f});
    expectNear(bar->texture({1, 0}), {0.5f, 0.1f});
    expectNear(bar->texture({1, 20 / 24.0f}), {0.7f, 0.1f});
    EXPECT_FALSE(read.region("arm.png"));
}

TEST(SkeletonTest, StandsWhereItsKeysPutIt) {
    auto data = read(json(R"(
        "wave": {
            "bones": {"upper": {"rotate": [{"angle": 0}, {"time": 1, "angle": 90}],
                                "scale": [{"time": 0, "x": 1, "y": 1, "curve": "stepped"}, {"time": 1, "x": 2, "y": 1}]},
                      "lower": {"rotate": [{"time": 0, "angle": 350, "curve": [0.25, 0, 0.75, 0]}, {"time": 1, "angle": 30}],
                                "translate": [{"time": 0.5, "x": 0, "y": 5}]}},
            "slots": {"hand": {"attachment": [{"time": 0.6, "name": null}],
                               "color": [{"time": 0, "color": "ffffff00"}, {"time": 1, "color": "ffffffff"}]}},
            "deform": {"default": {"skin": {"soft": [{"time": 0, "offset": 2, "vertices": [10, 20]}]}}},
            "drawOrder": [{"time": 0.5, "offsets": [{"slot": "skin", "offset": -2}]}]})"));
    ASSERT_TRUE(data);
    EXPECT_EQ(data->animations[0].length, 1);

    SkeletonPose pose(*data, "default");
    pose.settle();
    expectNear(pose.corners(1)[0], {150, -10});
    expectNear(pose.corners(2)[1], {110, 0});

    pose.apply(data->animations[0], 0.5f);
    pose.settle();
    float diagonal = std::sqrt(0.5f);
    Point lower{10 + (100 - 5) * diagonal, (100 + 5) * diagonal};
    expectNear(pose.bone(2).apply(Point{}), lower);
    // From 350 to 30 it is 40 by the short way, and an eighth of that at half time.
    float angle = (45 - 10 + 40 * 0.125f) * 3.14159265f / 180;
    expectNear(pose.bone(2).apply(Point{50, 0}), lower + Point{50 * std::cos(angle), 50 * std::sin(angle)});
    EXPECT_NEAR(pose.tint(1).alpha, 0.5f, 0.01f);
    EXPECT_EQ(pose.order(), (std::vector{2, 0, 1}));
    // The second corner hangs half on the root, which is bent, and half on the lower arm. Down is positive.
    expectNear(pose.corners(2)[1], {(120 + lower.x) / 2, -(20 + lower.y) / 2});

    SkeletonPose later(*data, "default");
    later.apply(data->animations[0], 1);
    EXPECT_FALSE(later.attachment(1));
    later.settle();
    expectNear(later.bone(2).apply(Point{}), {10 - 5, 200});
    later.fadeTo(SkeletonPose(*data, "default"), 0.5f);
    later.settle();
    expectNear(later.bone(2).apply(Point{}), {10 + (150 - 2.5f) * diagonal, (150 + 2.5f) * diagonal});
}

TEST(SkeletonTest, ReachesForItsTarget) {
    for (bool bend : {true, false}) {
        auto data = read(json("", std::string(R"(, "ik": [{"name": "grab", "bones": ["upper", "lower"],
            "target": "target", "bendPositive": )") +
                                      (bend ? "true" : "false") + "}]"));
        ASSERT_TRUE(data);
        SkeletonPose pose(*data, "default");
        pose.settle();
        expectNear(pose.bone(2).apply(Point{50, 0}), {60, 80});
        // The elbow is to the right of the line to the target when the lower arm turns to the left.
        Point elbow = pose.bone(2).apply(Point{});
        EXPECT_EQ(80 * (elbow.x - 10) > 50 * elbow.y, bend);
    }
}

TEST(SkeletonTest, RefusesBrokenFiles) {
    const char* cases[] = {
        R"("a": {"bones": {"nobody": {}}})",
        R"("a": {"drawOrder": [{"offsets": [{"slot": "skin", "offset": 1}]}]})",
        R"("a": {"deform": {"default": {"skin": {"soft": [{"offset": 7, "vertices": [1, 2]}]}}}})",
    };
    for (auto animation : cases) EXPECT_FALSE(read(json(animation))) << animation;
    std::string good = json("");
    EXPECT_TRUE(read(good));
    auto broken = [&](const std::string& what, const std::string& by) {
        std::string text = good;
        return read(text.replace(text.find(what), what.size(), by));
    };
    EXPECT_FALSE(broken(R"("triangles": [0, 1, 2])", R"("triangles": [0, 1, 3])"));
    EXPECT_FALSE(broken("1, 2, 50, 0, 1]", "1, 4, 50, 0, 1]"));
    EXPECT_FALSE(broken("1, 2, 50, 0, 1]", "9, 2, 50, 0, 1]"));
    EXPECT_FALSE(read("[]"));

    Skeleton still("{", atlas, Image::of(Pixels(100, 50)));
    still.play(0);
    EXPECT_EQ(still.bounds(), (Rect{0, 0, 100, 50}));
}

class SkeletonPlayTest : public LoopTest {
protected:
    Ref<Stage> root = make<Stage>();
    Ref<Skeleton> arm = root->addNew<Skeleton>(
        "arm", read(json(R"("wave": {"bones": {"upper": {"rotate": [{"time": 0}, {"time": 1, "angle": 90}]}},
                                     "events": [{"time": 0, "name": "clap"}, {"time": 0.5, "name": "clap", "int": 5}]},
                            "rest": {"events": [{"time": 2, "name": "sleep"}]})")));
    std::string heard;

    void SetUp() override {
        arm->on(Skeleton::happened, root.get(), [this](Event& event) {
            auto& what = dynamic_cast<SkeletonEvent&>(event).what;
            heard += what.name + std::to_string(what.number) + what.text + " ";
        });
        arm->on(Skeleton::completed, root.get(), [this] { heard += "end "; });
    }
};

TEST_F(SkeletonPlayTest, TellsWhatHappensAndWhenItEnds) {
    EXPECT_EQ(arm->animations(), (std::vector<std::string>{"wave", "rest"}));
    arm->play("wave");
    advance(900ms);
    EXPECT_EQ(heard, "clap3loud clap5loud ");
    advance(900ms);
    EXPECT_EQ(heard, "clap3loud clap5loud end clap3loud clap5loud ");

    heard.clear();
    arm->play(1, false, 0.2f);
    arm->setTimeScale(2);
    advance(900ms);
    EXPECT_EQ(heard, "");
    advance(1s);
    EXPECT_EQ(heard, "sleep0 end ");
    int revision = arm->revision();
    advance(1s);
    EXPECT_EQ(arm->revision(), revision);
}

TEST_F(SkeletonPlayTest, StandsStillAtNoPaceAndOffTheStage) {
    arm->play(0);
    arm->setTimeScale(0);
    advance(2s);
    EXPECT_EQ(heard, "");
    arm->setTimeScale(1);
    Ref<Skeleton> held = arm;
    root->remove(arm);
    advance(2s);
    EXPECT_EQ(heard, "");
    root->add(arm);
    advance(600ms);
    EXPECT_EQ(heard, "clap3loud clap5loud ");
}

} // namespace
