#include "games/maubinh/tests/MauBinhTable.h"
#include "kit/AtClub.h"

namespace {

using maubinh::Cards;
using maubinh::XapXamRule;

// Mậu binh in the real table host, at the table of a club that deals and judges.
class MauBinhOnlineTest : public AtClub<MauBinhTable> {
protected:
    MauBinhOnlineTest() : AtClub(34) {}

    bool isMyTurn() const override { return local.shows("binhXong_btn"); }
    // The first suggestion, or his special hand.
    void play() override {
        if (local.shows("mauBinh_btn")) return press("mauBinh_btn");
        if (local.shows("autoChoiceCardMc/item")) {
            press("autoChoiceCardMc/item");
        } else {
            game->CardOwner->arrange(XapXamRule::getListCardToiUu(hand()));
        }
        press("binhXong_btn");
    }
    static bool mayPress(const stage::Button& button) { return button.isShown() && button.isEnabled(); }
    // A club may pass a move over; then he makes it again. Once it has agreed it offers the other button.
    void insist(const stage::Button& move, const stage::Button& next) {
        for (int i = 0; i < 100 && !mayPress(next); ++i) {
            if (mayPress(move)) &move == game->binhXong_btn.get() ? play() : press(move.name);
            pass(600ms);
        }
        ASSERT_TRUE(mayPress(next));
    }
    void getReady() { insist(*game->binhXong_btn, *game->doiBai_btn); }
    void playToTheEnd() {
        playMatch();
        playUntil([this] { return !global.isPlaying(); });
    }
    // Cut, or started anew; then the table is as it was.
    void leaveAndReturn(bool isNewStart) {
        if (!isNewStart) return comeBack();
        startAgain();
    }
    double myCoins() const { return game->seats->of(me)->Coin(); }
    std::string total() const { return local.textOf("notice3Chi_mc/boxtong"); }
};

TEST_F(MauBinhOnlineTest, WholeMatches) {
    acceptInvitation();
    std::set<double> results;
    for (int match = 1; match <= 6; ++match) {
        playUntil([&] { return global.isPlaying(); });
        double before = myCoins(), won = 0, sum = 0;
        playMatch();
        for (auto& row : result) {
            sum += row[1].get<double>();
            if (row[0] == me) won = row[1];
        }
        EXPECT_EQ(sum, 0);
        EXPECT_EQ(myCoins(), before); // until all have seen the hands
        playUntil([this] { return !global.isPlaying(); });
        EXPECT_EQ(myCoins(), before + won);
        EXPECT_NE(total(), "");
        results.insert(won);
    }
    expectRest();
    EXPECT_GT(results.size(), 2u);
}

TEST_F(MauBinhOnlineTest, TwoPlayAtABoardForTwo) {
    until([&] { return local.shows("compoReceiveInviteJoinBoard"); });
    press("compoReceiveInviteJoinBoard/btnCancel");
    client.sendRequest({"cr", {{"bc", 1000}, {"to", 20}, {"rules", ""}, {"isolo", true}, {"cmp", 4}}});
    playUntil([this] { return isMyTurn(); });
    EXPECT_EQ(game->getTotalPlayer(), 2);
    EXPECT_TRUE(game->seats->at(3));
    playToTheEnd();
    EXPECT_NE(total(), "");

    // His line is cut between two matches: the table is still his, and he may deal.
    pass(15s);
    club.cut();
    until([&] { return !client.isConnected(club.key()); });
    advance(3s);
    until([&] { return game->seats->of(me) && total().empty(); });
    playUntil([this] { return isMyTurn(); });
}

TEST_F(MauBinhOnlineTest, WhoDealsTooEarlyIsToldAndMayTryAgain) {
    until([&] { return local.shows("compoReceiveInviteJoinBoard"); });
    press("compoReceiveInviteJoinBoard/btnCancel");
    client.sendRequest({"cr", {{"bc", 1000}, {"to", 20}, {"rules", ""}, {"isolo", true}, {"cmp", 4}}});
    playMatch();
    // His hands open at once; the others still compare theirs.
    leaveAndReturn(false);
    for (int i = 0; i < 50 && !local.shows("dealCards_btn"); ++i) pass(300ms);
    press("dealCards_btn");
    until([&] { return local.textOf("CompoNotify/txt_Notify") == "Ván trước chưa xong"; });
    EXPECT_TRUE(local.shows("dealCards_btn"));
    playUntil([this] { return isMyTurn(); });
}

TEST_F(MauBinhOnlineTest, AReadyIsTakenBack) {
    acceptInvitation();
    playUntil([this] { return isMyTurn(); });
    getReady();
    EXPECT_FALSE(isMyTurn());
    pass(600ms);
    insist(*game->doiBai_btn, *game->binhXong_btn);
    pass(15s); // the others are ready, and wait for him
    EXPECT_TRUE(isMyTurn());
    playToTheEnd();
}

TEST_F(MauBinhOnlineTest, WhoComesBackFindsHisCards) {
    acceptInvitation();
    for (bool isNewStart : {false, true}) {
        SCOPED_TRACE(isNewStart);
        playUntil([this] { return isMyTurn(); });
        auto sorted = [this] {
            Cards cards = hand();
            cards::sortDown(cards);
            return cards;
        };
        Cards before = sorted();
        leaveAndReturn(isNewStart);
        EXPECT_EQ(sorted(), before);
        EXPECT_TRUE(isMyTurn());
        getReady();
        leaveAndReturn(isNewStart);
        EXPECT_EQ(sorted(), before);
        EXPECT_FALSE(isMyTurn());
        EXPECT_TRUE(local.shows("doiBai_btn"));
        playMatch();
        // While hands are compared: he sees how it ended.
        leaveAndReturn(isNewStart);
        playUntil([this] { return !global.isPlaying(); });
        EXPECT_NE(total(), "");
    }
}

TEST_F(MauBinhOnlineTest, WhoWatchesMaySitDownAndLeaveInTheMiddle) {
    until([&] { return local.shows("compoReceiveInviteJoinBoard"); });
    press("compoReceiveInviteJoinBoard/btnCancel");
    client.sendRequest({"jr", {{"rid", 5}, {"pos", -1}}});
    playUntil([&] { return global.isPlaying(); });
    EXPECT_TRUE(hand().empty());
    EXPECT_FALSE(isMyTurn());
    playToTheEnd();
    EXPECT_EQ(total(), "");

    playUntil([&] { return !game->seats->at(4); });
    press("position_4");
    playUntil([this] { return isMyTurn(); });
    client.playerToSpectator(me);
    until([&] { return !game->seats->of(me); });
    EXPECT_FALSE(isMyTurn());
    EXPECT_FALSE(local.shows("OwnerCards_mc"));
    playToTheEnd();
    EXPECT_EQ(total(), "");
}

} // namespace
