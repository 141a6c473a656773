#include "Table.h"

namespace {

class OfflineTest : public TableTest {
protected:
    bool isMyTurn() const {
        auto panel = game->seats->at(1);
        return panel && panel->find("clock_mc")->visible;
    }
    // Takes the first play that is allowed, as a person who tries one card after the other.
    void playMyTurn() {
        auto& hand = *game->CardOwner;
        auto before = hand.Cards();
        for (int id : before) {
            tap(id);
            click(game->play_btn);
            if (hand.Cards() != before) return;
            advance(600ms);
        }
        click(game->pass_btn);
    }
    // Until the deal button comes back.
    void playMatch() {
        click(game->dealCards_btn);
        advance(1500ms);
        for (int turn = 0; turn < 400 && !game->dealCards_btn->isShown(); ++turn) {
            if (isMyTurn() && !game->CardOwner->Cards().empty()) playMyTurn();
            advance(700ms);
        }
        ASSERT_TRUE(game->dealCards_btn->isShown());
    }
    double coins() const {
        double all = 0;
        game->seats->each([&](table::CompoUserInfoPlay& panel) { all += panel.Coin(); });
        return all;
    }
};

TEST_F(OfflineTest, WholeMatchesAgainstTheBots) {
    enter();
    loop.random.seed(7);
    EXPECT_EQ(coins(), 400000);
    for (int match = 0; match < 20; ++match) {
        playMatch();
        EXPECT_EQ(coins(), 400000);
        EXPECT_FALSE(global.isPlaying());
        EXPECT_GT(game->openHands->count(), 0);
        EXPECT_TRUE(game->CardOwner->Cards().empty());
        EXPECT_TRUE(game->seats->at(1)->find("main_movie")->visible);
    }
    // Whoever comes back to the table finds the coins that he left there.
    double mine = game->seats->at(1)->Coin();
    host->onBackToListGameLocal();
    EXPECT_EQ(game->seats->at(1), nullptr);
    enter();
    EXPECT_EQ(game->seats->at(1)->Coin(), mine);
}

} // namespace
