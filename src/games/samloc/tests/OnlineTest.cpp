#include "club/SamLocBot.h"
#include "club/Table.h"
#include "games/samloc/tests/SamLocTable.h"
#include "kit/AtClub.h"

namespace {

// Sâm lốc in the real table host, at the table of a club that deals and judges.
class SamLocOnlineTest : public AtClub<SamLocTable> {
protected:
    SamLocOnlineTest() : AtClub(201) {}

    void follow(int command, const Json& message) override {
        bool isPlay = command == 2 && !message.contains("em");
        if (isPlay) toBeat = cards::readCards(message["lc"]);
        if (base::flag(message, "ier")) toBeat.clear();
        if (command == 0) isUsual = !base::flag(message, "aw");
        if (command == 11) isUsual = false;
    }

    bool isMyTurn() const override {
        return game->compoBaoSam->find("question")->visible || AtClub::isMyTurn();
    }
    // As the bots do. He answers the question whether he calls Sâm, too.
    void play() override {
        if (game->compoBaoSam->find("question")->visible) return press(callsSam ? "baoSambtn" : "boQuaBtn");
        auto cards = club::SamLocBot::choose(hand(), toBeat);
        if (cards.empty()) return press("Pass_btn");
        game->CardOwner->select(cards);
        press("Play_btn");
    }
    double myCoins() const { return game->seats->of(me)->Coin(); }

    bool callsSam = false;
    bool isUsual = true; // nobody has called, or won with the cards that he was dealt
    cards::Cards toBeat;
};

TEST_F(SamLocOnlineTest, WholeMatchesWithAndWithoutACall) {
    acceptInvitation();
    std::set<double> results;
    for (int match = 1; match <= 8; ++match) {
        callsSam = match % 2 == 0;
        playUntil([&] { return global.isPlaying(); });
        double before = coinsAtTable(), mine = myCoins();
        playMatch();
        EXPECT_EQ(coinsAtTable(), before);
        EXPECT_GE(game->openHands->count(), game->getTotalPlayer() - 1); // the winner may hold nothing
        results.insert(myCoins() - mine);
        pass(6s);
    }
    expectRest();
    EXPECT_TRUE(results.contains(-60000) || results.contains(60000)) << testing::PrintToString(results);
}

TEST_F(SamLocOnlineTest, APayoutIsWhatTheMessagesSay) {
    acceptInvitation();
    for (int match = 1; match <= 4; ++match) {
        callsSam = match % 2 == 0;
        playMatch();
        expectResult();
        for (auto& row : isUsual ? result : Json::array())
            EXPECT_EQ(placeOf(row[0]), row[1] > 0 ? "Nhất" : "");
        pass(6s);
    }
}

TEST_F(SamLocOnlineTest, ACutLineLeadsBackToTheSameHand) {
    acceptInvitation();
    playUntil([&] { return !hand().empty() && hand().size() < 9 && AtClub::isMyTurn(); });
    ASSERT_FALSE(hand().empty());
    auto before = hand();
    bool couldPass = game->pass_btn->visible;
    comeBack();
    EXPECT_EQ(hand(), before);
    EXPECT_TRUE(AtClub::isMyTurn());
    EXPECT_EQ(game->pass_btn->visible, couldPass);

    // The same after a new start of the program.
    startAgain();
    EXPECT_EQ(hand(), before);
    playMatch();

    // Between two matches he finds an empty table.
    club.cut();
    until([&] { return !client.isConnected(club.key()); });
    advance(3s);
    until([&] { return game->seats->of(me) && game->openHands->count() == 0; });
    EXPECT_FALSE(global.isPlaying());
    playUntil([&] { return !hand().empty(); });
}

// Until only he is left, and has won.
TEST_F(SamLocOnlineTest, WhoLeavesPassesHisTurnOn) {
    acceptInvitation();
    auto turn = [&] {
        auto& player = *club.find(me);
        return base::integer(player.table->viewOf(player), "turn");
    };
    playUntil([&] { return game->downCardLayer->count() > 0; });
    for (int left = game->getTotalPlayer() - 1; left > 0; --left) {
        playUntil([&] { return turn() > 0 && turn() != me; });
        auto& who = *club.find(turn());
        who.table->leave(who);
        pass(300ms);
        EXPECT_EQ(matches, left == 1 ? 1 : 0);
        EXPECT_TRUE(left == 1 || game->seats->of(turn())->find("clock_mc")->isShown());
    }
    for (auto& row : result) EXPECT_EQ(row[1] > 0, row[0] == me) << row;
}

// The host goes after his second match.
TEST_F(SamLocOnlineTest, WhoGetsTheTableWhileHisLineIsCutDeals) {
    acceptInvitation();
    playMatch();
    playMatch();
    pass(3500ms);
    EXPECT_FALSE(global.MyInfo().isRoomOwner());
    reconnect();
    EXPECT_TRUE(global.MyInfo().isRoomOwner());
    EXPECT_TRUE(game->dealCards_btn->isShown());
}

// He signs in anew, and hears of the table, but not who deals there.
TEST_F(SamLocOnlineTest, WhoGetsTheTableDealsAlsoWhenHisLineBreaksTwice) {
    using Event = net::VeskServerEvent;
    acceptInvitation();
    playMatch();
    playMatch();
    pass(3500ms);
    auto isDead = std::make_shared<bool>(false);
    client.on(Event::CONNECTED, host, [isDead] { *isDead = false; });
    client.on(Event::RECEIVE_SERVER_DATA, host,
              [isDead](base::Event& event) {
                  if (*isDead) event.stopAll();
              },
              {.priority = 1});
    client.on(Event::JOIN_ROOM, host, [this, isDead] {
        *isDead = true;
        client.disconnectToReconnect(club.key(), 1ms);
    });
    client.updateSessionToken("forgotten", club.key());
    client.disconnectToReconnect(club.key(), 1ms);
    advance(4s);
    until([&] { return *isDead; });
    advance(4s);
    until([&] { return returns > 0; });
    EXPECT_TRUE(global.MyInfo().isRoomOwner());
    EXPECT_TRUE(game->dealCards_btn->isShown());
}

TEST_F(SamLocOnlineTest, WhoWatchesSeesThePlaysAndIsAskedNothing) {
    until([&] { return local.shows("compoReceiveInviteJoinBoard"); });
    press("compoReceiveInviteJoinBoard/btnCancel");
    client.sendRequest({"jr", {{"rid", 5}, {"pos", -1}}});
    playUntil([&] { return global.isPlaying() && game->downCardLayer->count() > 0; });
    EXPECT_TRUE(hand().empty());
    EXPECT_FALSE(isMyTurn());
    playMatch();
    EXPECT_GE(game->openHands->count(), game->getTotalPlayer() - 1);

    // He plays, and stands up in the middle of a match.
    playUntil([&] { return !game->seats->at(4); });
    press("position_4");
    playUntil([&] { return !hand().empty() && hand().size() < 10 && AtClub::isMyTurn(); });
    client.playerToSpectator(me);
    until([&] { return !game->seats->of(me); });
    EXPECT_TRUE(hand().empty());
    EXPECT_FALSE(game->turnBar->find("yourTurn")->visible);
    playMatch();
}

} // namespace
