#include "kit/Kit.h"
#include "net/VF.h"
#include "stage/Stage.h"
#include "stage/Text.h"

using namespace stage;

TEST_F(LoopTest, TheLogShowsOnlyWhenSwitchedOnAndHidesAtATap) {
    auto root = make<Stage>();
    net::VF::showLog("nothing");
    EXPECT_EQ(root->count(), 0);
    net::VF::isShowLog = true;
    net::VF::showLog("first");
    net::VF::showLog("second", true);
    net::VF::isShowLog = false;
    auto* lines = root->find<Text>("vf-debug_txt/lines");
    ASSERT_TRUE(lines);
    EXPECT_THAT(lines->text(), testing::EndsWith(": second\n"));
    EXPECT_THAT(lines->text(), testing::Not(testing::HasSubstr("first")));
    for (const char* label : {"Show", "Hide"}) {
        Point place = root->find("ToogleLog")->toStage({5, 5});
        root->pressPointer(place);
        root->releasePointer(place);
        EXPECT_EQ(root->find<Text>("ToogleLog/text")->text(), label);
    }
    EXPECT_EQ(root->child("vf-debug_txt")->y, screenHeight - 150);
}
