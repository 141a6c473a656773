#include "games/tienlen/tests/TienLenTable.h"
#include "kit/AtClub.h"

using testing::HasSubstr;

namespace {

// Tiến lên in the real table host, at the table of a club that deals and judges.
class OnlineTest : public AtClub<TienLenTable> {
protected:
    OnlineTest() : AtClub(40) {}

    void follow(int command, const Json& message) override {
        if (command == 0) places.clear();
        if (command == 5) places[message["pn"]] = message["fr"];
        if (command == 6) {
            for (std::size_t i = 0; i < message["pn"].size(); ++i)
                places[message["pn"][i]] = message["fr"][i];
        }
    }

    // Tries one card after the other, until one is allowed, and else passes.
    void play() override {
        auto before = hand();
        for (int id : before) {
            game->CardOwner->select({id});
            game->play_btn->raise(stage::Pointer::click);
            if (!game->play_btn->isEnabled()) return; // it is on its way
        }
        game->pass_btn->raise(stage::Pointer::click);
    }
    void betFromNextMatch(const char* bet) {
        press("btnMenu");
        press("caidat_btn");
        pass(500ms);
        host->find<stage::TextInput>("CompoSetting/betCoin")->setText(bet);
        press("CompoSetting/btnSetup");
    }

    std::map<int, int> places; // in which the players have finished, by their numbers
};

TEST_F(OnlineTest, WholeMatchesUntilTheTableIsHis) {
    acceptInvitation();
    for (int match = 1; match <= 5; ++match) {
        playUntil([&] { return global.isPlaying() || game->dealCards_btn->isShown(); });
        // The one who has invited deals twice, then goes.
        EXPECT_EQ(game->dealCards_btn->isShown(), match > 2);
        playUntil([&] { return global.isPlaying(); });
        EXPECT_EQ(host->find<stage::Text>("compoHeaderBarInGame/bet")->text(), match < 5 ? "1,000" : "2,000");
        if (match == 4) betFromNextMatch("2000");
        double before = coinsAtTable();
        playMatch();
        expectResult();
        EXPECT_EQ(coinsAtTable(), before);
        EXPECT_EQ(result.size(), 4u);
        for (auto& [number, place] : places) {
            constexpr const char* names[]{"", "Nhất", "Nhì", "Ba", "Bét"};
            EXPECT_EQ(placeOf(game->seats->at(number)->UserId), names[place]);
        }
    }

    // From now on the first takes all.
    for (int i = 0; i < 30 && !game->dealCards_btn->isShown(); ++i) pass(300ms);
    press("btnMenu");
    press("caidat_btn");
    press("CompoSetting/rdb_LuatDemLa");
    press("CompoSetting/btnSetup");
    playMatch();
    EXPECT_EQ(std::ranges::count_if(result, [](auto& row) { return row[1] > 0; }), 1);
    EXPECT_THAT(host->find<table::CompoMatchResult>("CompoMatchResult")->ResultData, HasSubstr("<B>lá</B>"));
    expectRest();
}

TEST_F(OnlineTest, TwoPlayAtABoardForTwo) {
    until([&] { return local.shows("compoReceiveInviteJoinBoard"); });
    press("compoReceiveInviteJoinBoard/btnCancel");
    client.sendRequest({"cr", {{"bc", 1000}, {"to", 20}, {"rules", "1"}, {"isolo", true}, {"cmp", 4}}});
    for (int match = 1; match <= 3; ++match) {
        playUntil([&] { return global.isPlaying(); });
        double before = coinsAtTable();
        playMatch();
        EXPECT_EQ(result.size(), 2u);
        EXPECT_EQ(coinsAtTable(), before);
    }
}

TEST_F(OnlineTest, NobodyPaysMoreThanHeHasOrSitsWithoutCoins) {
    acceptInvitation();
    playUntil([&] { return global.isPlaying(); });
    game->seats->each([&](auto& panel) { club.find(panel.UserId)->account.coin = 500; });
    playMatch();
    double all = 0;
    for (auto& row : result) {
        double won = row[1], now = won + row[2].get<double>();
        EXPECT_GE(now, 0);
        EXPECT_EQ(now, club.find(row[0])->account.coin);
        all += now;
    }
    EXPECT_EQ(all, 2000);
    playUntil([&] { return !game->seats->of(me); });
    client.sendRequest({"jr", {{"rid", global.joinedRoom()->getId()}, {"pos", 1}}});
    pass(300ms);
    EXPECT_LT(club.find(me)->seat, 1);
}

TEST_F(OnlineTest, ACutLineLeadsBackToTheSameHand) {
    acceptInvitation();
    playUntil([&] { return !hand().empty() && hand().size() < 11 && isMyTurn(); });
    auto before = hand();
    auto seats = [&] {
        std::vector<net::Id> all;
        for (int seat = 1; seat <= 4; ++seat) all.push_back(game->seats->at(seat)->UserId);
        return all;
    };
    auto company = seats();
    comeBack();
    EXPECT_EQ(hand(), before);
    EXPECT_EQ(seats(), company);
    EXPECT_TRUE(isMyTurn());

    // The same after a new start of the program.
    startAgain();
    EXPECT_EQ(hand(), before);

    // Who stays away for longer finds the match over, and is invited again.
    client.closeSocket(club.key());
    game->clearUI();
    advance(20min);
    signIn();
    acceptInvitation();
    playMatch();
}

TEST_F(OnlineTest, WhoWatchesMaySitDownAfterTheMatch) {
    until([&] { return local.shows("compoReceiveInviteJoinBoard"); });
    press("compoReceiveInviteJoinBoard/btnCancel");
    client.sendRequest({"jr", {{"rid", 5}, {"pos", -1}}});
    playUntil([&] { return global.isPlaying(); });
    EXPECT_FALSE(game->seats->of(me));
    EXPECT_EQ(host->find<stage::Text>("CoinContainer/txtCoin")->text(), "250,000");
    playUntil([&] { return game->downCardLayer->count() > 0; });
    EXPECT_TRUE(hand().empty());
    playUntil([&] { return matches >= 1 && !game->seats->at(4); });
    press("position_4");
    until([&] { return game->seats->of(me); });
    playUntil([&] { return !hand().empty(); });
    playMatch();
    // Who stands up in the middle of a match sees it go on. He may sit down again, but is out of it.
    playUntil([&] { return isMyTurn(); });
    client.playerToSpectator(me);
    until([&] { return !game->seats->of(me); });
    EXPECT_TRUE(hand().empty());
    EXPECT_FALSE(host->find("strip")->isShown());
    press("position_4");
    until([&] { return game->seats->of(me); });
    playMatch();
    EXPECT_TRUE(hand().empty());
    playUntil([&] { return !hand().empty(); });
}

} // namespace
