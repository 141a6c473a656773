#include "stage/Clip.h"
#include "kit/Kit.h"
#include "stage/Stage.h"
#include "stage/Text.h"

using namespace stage;

namespace {

class ClipTest : public LoopTest {
protected:
    Ref<Stage> root = make<Stage>();
};

TEST_F(ClipTest, HasTheDeckAtItsNaturalSize) {
    for (int card = 0; card <= 52; ++card) {
        auto picture = Clip::picture("Card_" + std::to_string(card));
        ASSERT_TRUE(picture) << card;
        EXPECT_EQ(picture->width(), 154);
        EXPECT_EQ(picture->height(), 205);
        EXPECT_EQ(picture->scale, 2);
    }
}

TEST_F(ClipTest, GivesTheNinePiecesOfAFrame) {
    float edge = 36, middle = 110, side = 6; // the lower pieces show the frame's thickness
    for (auto [name, width, height] : {std::tuple("TopLeft", edge, edge),
                                       {"Top", middle, edge},
                                       {"Left", edge, middle},
                                       {"Center", middle, middle},
                                       {"BottomRight", edge, edge + side}}) {
        auto piece = Clip::picture("Frame", name);
        ASSERT_TRUE(piece) << name;
        EXPECT_EQ(piece->width(), width) << name;
        EXPECT_EQ(piece->height(), height) << name;
    }
}

// What ends at an edge of the stage is drawn to the window's: an ornament there would be stretched.
TEST_F(ClipTest, OrnamentsOfABackdropKeepTheirShapeInAHigherWindow) {
    for (auto name : {"splashScreenNew", "BG", "OfflineRoom", "LobbyBackground", "Room"}) {
        auto room = root->addNew<Clip>("room", name);
        for (auto& each : room->children()) {
            Rect place = each->bounds();
            if (place.width >= screenWidth) continue; // the ground itself
            for (float edge : {place.y, place.y + place.height}) {
                EXPECT_GT(std::abs(edge), 1) << name;
                EXPECT_GT(std::abs(edge - screenHeight), 1) << name;
            }
        }
    }
}

TEST_F(ClipTest, ShowsOneFrameAtATime) {
    auto button = make<Clip>("RedButton");
    root->add(button);
    auto shown = [&] {
        return std::ranges::count_if(button->children(), [](auto& each) { return each->visible; });
    };
    ASSERT_EQ(button->frames(), 5);
    auto first = shown();
    EXPECT_GT(first, 0);
    EXPECT_LT(first, button->count());
    button->gotoAndPlay(4);
    root->runFrame();
    EXPECT_EQ(button->currentFrame(), 5);
    root->runFrame();
    EXPECT_EQ(button->currentFrame(), 1);
    EXPECT_EQ(shown(), first);
    button->gotoAndStop(99);
    root->runFrame();
    EXPECT_EQ(button->currentFrame(), 5);

    auto star = root->addNew<Clip>("star", "StarEffect"); // plays once
    star->gotoAndPlay(star->frames());
    root->runFrame();
    EXPECT_EQ(star->currentFrame(), star->frames());
}

TEST_F(ClipTest, GrowsWithoutItsCorners) {
    auto panel = make<Clip>("Panel");
    Rect before = panel->bounds();
    panel->fit(300, 100);
    Rect after = panel->bounds();
    EXPECT_NEAR(after.width - before.width, 300 - 64, 0.1);
    EXPECT_NEAR(after.height - before.height, 100 - 64, 0.1);
    EXPECT_EQ(after.x, before.x);
}

TEST_F(ClipTest, IsMadeOfOthersAndSpeaksTheLanguage) {
    auto dialog = make<Clip>("CompoInputPassMC");
    auto* button = dialog->find<Clip>("btnOk");
    auto* caption = dialog->find<Text>("btnOk/lb");
    ASSERT_TRUE(button && caption);
    EXPECT_EQ(button->frames(), 5);
    EXPECT_GE(button->width(), 220);
    EXPECT_EQ(caption->text(), "Đồng ý");
    float middle = caption->x + caption->width() / 2, before = button->width();
    button->fit(320, 60);
    EXPECT_NEAR(button->width(), before + 100, 0.1);
    EXPECT_NEAR(caption->x + caption->width() / 2, middle + 50, 0.1);
    Clip::setLanguage("en");
    EXPECT_EQ(caption->text(), "OK");
    Clip::setLanguage("vi");
}

TEST_F(ClipTest, IsEmptyWhenNobodyDrewIt) {
    EXPECT_FALSE(Clip::exists("Nobody"));
    EXPECT_EQ(make<Clip>("Nobody")->count(), 0);
    EXPECT_FALSE(Clip::picture("Nobody"));
    EXPECT_FALSE(Clip::picture("Card_1", "nothing"));
}

} // namespace
