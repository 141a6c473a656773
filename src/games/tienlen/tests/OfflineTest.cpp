#include "games/tienlen/tests/TienLenTable.h"
#include "kit/Kit.h"

namespace {

class OfflineTest : public LoopTest {
protected:
    void playMatch() {
        TienLenTable::click(game.dealCards_btn);
        advance(1500ms);
        for (int i = 0; i < 2000 && !game.dealCards_btn->isShown(); ++i) {
            table.play();
            advance(300ms);
        }
        ASSERT_TRUE(game.dealCards_btn->isShown());
    }
    double coins() const {
        double all = 0;
        game.seats->each([&](table::CompoUserInfoPlay& panel) { all += panel.Coin(); });
        return all;
    }

    stage::Ref<stage::Stage> root = stage::make<stage::Stage>();
    TienLenTable table{*root};
    tienlen::TienLenMN& game = *table.game;
};

TEST_F(OfflineTest, WholeMatchesAgainstTheBots) {
    loop.random.seed(7);
    table.enter();
    EXPECT_EQ(coins(), 400000);
    for (int match = 0; match < 20; ++match) {
        playMatch();
        EXPECT_EQ(coins(), 400000);
        EXPECT_FALSE(table.global.isPlaying());
        EXPECT_GT(game.openHands->count(), 0);
        EXPECT_TRUE(game.CardOwner->Cards().empty());
        EXPECT_TRUE(game.seats->at(1)->find("main_movie")->visible);
        EXPECT_TRUE(table.host->find("CompoMatchResult")->isShown());
    }
    // Whoever leaves in the middle of a match ends it, and comes back to the table with what he has.
    double mine = game.seats->at(1)->Coin();
    TienLenTable::click(game.dealCards_btn);
    advance(1500ms);
    table.host->onBackToListGameLocal();
    EXPECT_EQ(game.seats->at(1), nullptr);
    advance(10min);
    EXPECT_EQ(game.downCardLayer->count(), 0);
    table.enter(mine);
    EXPECT_EQ(coins(), 400000);
}

} // namespace
