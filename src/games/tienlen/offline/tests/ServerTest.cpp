/*
 * Runs the offline server against a table that merely records, and checks what it sends, pays and
 * ignores. TestTable keeps the messages, coins and result that the server shows; requests go in
 * through ask as player 1, and advance moves the clock for the bots and the time limits. Deals are
 * random, so a test first searches the seeds for one that suits it, and each try gets a new server
 * and an empty message list. Indexes into messages therefore count from the deal at 0, unless the
 * test clears the list itself.
 */
#include "games/tienlen/offline/Server.h"
#include "base/Text.h"
#include "games/tienlen/rules/tests/CardText.h"
#include "kit/Kit.h"
#include <nlohmann/json.hpp>

using namespace tienlen;
using namespace tienlen::offline;
using base::flag, base::integer, base::member;
using testing::ElementsAre;

namespace {

// A table whose player does only what the test says.
class TestTable : public OfflineTable {
public:
    void playMove(const Json& message) override { messages.push_back(message); }
    void showCoins(base::Id userId, double amount) override { coins[userId] = amount; }
    void showResult(const Json& rows, const std::string& text) override {
        result = rows;
        moreInfo = text;
    }
    std::string playerName() const override { return "Lan"; }

    std::vector<int> commands() const {
        std::vector<int> all;
        for (auto& each : messages) all.push_back(integer(each, "cmd"));
        return all;
    }
    // The last message of a kind, or null.
    Json last(int command) const {
        // From the back, since a kind such as the turn (10) comes many times and its latest
        // message tells how things stand.
        for (auto each = messages.rbegin(); each != messages.rend(); ++each) {
            if (integer(*each, "cmd") == command) return *each;
        }
        return {};
    }

    std::vector<Json> messages;
    std::map<base::Id, double> coins;
    Json result;
    std::string moreInfo;
};

class ServerTest : public LoopTest {
protected:
    // Declared before the server that is given it, so it is destroyed after the server.
    TestTable table;
    std::unique_ptr<Server> server;

    // Deals at new tables until a deal is as wanted.
    template <class Test> Json deal(Test wanted) {
        for (int seed = 1; seed < 100000; ++seed) {
            loop.random.seed(static_cast<std::uint64_t>(seed));
            // The result isn't cleared along with the messages; a test that waits for a result
            // after several tries has to reset it.
            table.messages.clear();
            server = std::make_unique<Server>(table);
            server->showAllCoins();
            server->aiStartGame();
            if (wanted(table.messages[0])) return table.messages[0];
        }
        ADD_FAILURE() << "no such deal";
        return {};
    }
    Json dealWithMeLeading() {
        return deal([](const Json& deal) { return integer(deal, "pgf") == 1 && !flag(deal, "aw"); });
    }
    void ask(const Json& body) { server->handlePlayMoveRequest(1, body); }
};

TEST_F(ServerTest, DealsInTheServersOwnShape) {
    Json deal = dealWithMeLeading();
    Cards hand = readCards(member(deal, "lc"));
    EXPECT_EQ(hand.size(), 13u);
    EXPECT_TRUE(std::is_sorted(hand.rbegin(), hand.rend()));
    // The lowest card is named, except card 0: for a hand that ends in 5, 0 it is 5.
    EXPECT_EQ(integer(deal, "cfp"), hand[12] == 0 ? hand[11] : hand[12]);
    // These two change with the deal and are checked above. The rest is compared whole, so an
    // additional field fails too.
    deal.erase("lc");
    deal.erase("cfp");
    EXPECT_EQ(deal,
              *base::parseJson(R"({"cmd": 0, "pgf": 1, "dto": 4000, "stm": 0, "aw": false, "st": "0:0:0",
        "upi": [{"pn": 1, "uid": 111111, "pos": 1}, {"pn": 2, "uid": 222222, "pos": 2},
                {"pn": 3, "uid": 333333, "pos": 3}, {"pn": 4, "uid": 444444, "pos": 4}]})"));
    EXPECT_EQ(table.coins[444444], 100000);
}

TEST_F(ServerTest, IgnoresWhatIsNotAllowed) {
    Json deal = dealWithMeLeading();
    int lowest = integer(deal, "cfp");
    int foreign = 0;
    while (TienLenMNRule::isExistInThisArr(foreign, readCards(member(deal, "lc")))) ++foreign;
    // Nothing from here to the size check may leave a message: a second start during a match, a
    // pass by the one who leads, a play of no card, of a card he lacks or of one card twice, an
    // unknown command, a body that is no object, and moves in the name of others.
    server->aiStartGame();
    ask(TLMNRequests::passPlay(1, ""));
    ask(TLMNRequests::layLuot());
    ask(TLMNRequests::autoWin());
    ask(TLMNRequests::downCard({}, 1, ""));
    ask(TLMNRequests::downCard({foreign}, 1, ""));
    ask(TLMNRequests::downCard({lowest, lowest}, 1, ""));
    ask({{"cmd", 77}});
    ask("nonsense");
    for (int other : {0, 2, 5, -1}) {
        server->handlePlayMoveRequest(other, TLMNRequests::downCard({lowest}, other, ""));
        server->handlePlayMoveRequest(other, TLMNRequests::timeOut(other));
    }
    EXPECT_EQ(table.messages.size(), 1u);

    ask(TLMNRequests::downCard({lowest}, 1, ""));
    ask(TLMNRequests::timeOut(1)); // too late
    EXPECT_THAT(table.commands(), ElementsAre(0, 2, 10, 100));
    EXPECT_EQ(table.messages[1], Json({{"cmd", 2}, {"pn", 1}, {"lc", {lowest}}}));
    EXPECT_EQ(
        table.messages[2],
        Json({{"cmd", 10}, {"pn", 2}, {"ier", false}, {"iir", true}, {"ihno", -1}, {"li", {1, 2, 3, 4}}}));
    EXPECT_EQ(table.messages[3], Json({{"cmd", 100}, {"pn", 1}, {"iab", false}}));
}

TEST_F(ServerTest, MovesForWhoeverLetsHisTimeRunOut) {
    Json deal = dealWithMeLeading();
    advance(29999ms);
    EXPECT_EQ(table.messages.size(), 1u);
    advance(1ms);
    EXPECT_EQ(table.messages[1], Json({{"cmd", 2}, {"pn", 1}, {"lc", {integer(deal, "cfp")}}}));

    // A turn within a round. With ier he would have to lead, and running out of time would play a
    // card instead of the pass (3) expected below.
    auto isMyTurn = [&] { return integer(table.last(10), "pn") == 1 && !flag(table.last(10), "ier"); };
    // Steps of 1 ms catch the moment the turn comes, so the limit can be measured from there:
    // 30002 ms, against 30000 for the opening lead.
    for (int i = 0; i < 60000 && !isMyTurn(); ++i) advance(1ms);
    ASSERT_TRUE(isMyTurn());
    auto before = table.messages.size();
    advance(30001ms);
    EXPECT_EQ(table.messages.size(), before);
    advance(1ms);
    EXPECT_EQ(integer(table.messages[before], "cmd"), 3);
    EXPECT_EQ(integer(table.messages[before], "pn"), 1);
}

TEST_F(ServerTest, SettlesAnInstantWinOnce) {
    deal([](const Json& deal) { return flag(deal, "aw"); });
    // The request changes nothing; the win is settled by the clock, after 2000 ms.
    ask(TLMNRequests::timeOut(1));
    advance(1999ms);
    EXPECT_EQ(table.messages.size(), 1u);
    advance(1ms);
    EXPECT_THAT(table.commands(), ElementsAre(0, 1, 7));
    EXPECT_EQ(member(table.messages[1], "li").size(), 1u);
    std::vector<double> won;
    for (auto& row : table.result) won.push_back(row[1]);
    EXPECT_THAT(won, testing::UnorderedElementsAre(12000, -4000, -4000, -4000));

    auto coins = table.coins;
    ask(TLMNRequests::autoWin());
    advance(10min);
    EXPECT_EQ(table.messages.size(), 3u);
    EXPECT_EQ(table.coins, coins);
    // After an instant win the next deal has stm 0 again; after a match that was played out it has
    // 1, as the next test shows.
    server->aiStartGame();
    EXPECT_EQ(integer(table.messages[3], "stm"), 0);
}

TEST_F(ServerTest, EndsAMatchWithItsResultAndGoesOn) {
    dealWithMeLeading();
    // A minute outlasts the limit of 30 s, so the player's moves are made for him and the match
    // ends without any request.
    for (int i = 0; i < 100 && table.result.is_null(); ++i) advance(1min);
    ASSERT_EQ(table.result.size(), 4u);
    auto records = base::split(table.moreInfo, "|");
    ASSERT_EQ(records.size(), 4u);
    for (auto& record : records) EXPECT_EQ(base::split(record, ",").size(), 14u) << record;
    for (auto& row : table.result) {
        EXPECT_EQ(row[0] == 111111, row[5] == "Lan");
        EXPECT_EQ(table.coins[integer(row[0])], base::number(row[1]) + base::number(row[2]));
    }
    // The last row is the winner's, and he leads the next match. Ids repeat the player's digit:
    // 333333 / 111111 = 3.
    base::Id winner = integer(table.result[3][0]);
    server->aiStartGame();
    EXPECT_EQ(integer(table.last(0), "stm"), 1);
    EXPECT_EQ(integer(table.last(0), "cfp"), -1);
    EXPECT_EQ(integer(table.last(0), "pgf"), winner / 111111);

    auto before = table.messages.size();
    server->cancelMatch();
    advance(10min);
    EXPECT_EQ(table.messages.size(), before);
    server->aiStartGame();
    EXPECT_EQ(integer(table.last(0), "stm"), 0);
}

// A bot cuts the player's 2 with a four of a kind.
TEST_F(ServerTest, WhoIsCutPaysWhatHeCanAndNothingOnceHeIsOut) {
    struct {
        const char* hand;
        // The 2h counts 2, at 2000 each: 4000. With 2500 coins he pays just those. In the last
        // case the 2h is his last card, so he is out before the cut and pays 0.
        double coins, paid;
    } cases[] = {{"3c 2h", 100000, 4000}, {"3c 2h", 2500, 2500}, {"2h", 100000, 0}};
    for (auto& each : cases) {
        dealWithMeLeading();
        const char* hands[] = {each.hand, "5c 6d 9s 9c 9d 9h", "6s 7c", "7s 8c"};
        // The dealt hands are replaced before the first move, highest card first as TLMNUser keeps
        // them.
        for (int i = 0; i < 4; ++i) server->match()->users[i].cards = cards::sortedDown(cardsOf(hands[i]));
        server->people[0].coins = each.coins;
        ask(TLMNRequests::downCard(cardsOf("2h"), 1, ""));
        // Message 8 is the payment for a cut and 7 comes with the end of the match, so the loop
        // stops even where nobody pays.
        while (table.last(8).is_null() && table.last(7).is_null()) {
            ask(TLMNRequests::passPlay(1, ""));
            advance(1s);
        }
        EXPECT_EQ(base::number(table.last(8), "cwi"), each.paid);
        EXPECT_EQ(server->match()->player(1).result.haiDo, each.paid ? -1 : 0);
        EXPECT_EQ(server->match()->player(2).result.haiDo, each.paid ? 1 : 0);
    }
}

// The player passes always, until the server offers him the turn for his four consecutive pairs.
TEST_F(ServerTest, LetsFourConsecutivePairsTakeTheTurn) {
    Cards pairs;
    auto findOffer = [&] {
        deal([&](const Json& deal) {
            pairs = TienLenMNRule::get4DoiThong(readCards(member(deal, "lc")), true);
            // The deal has to be read before the loop: it refers to messages[0], and the vector
            // may move its elements when messages are added.
            if (pairs.empty() || flag(deal, "aw") || integer(deal, "pgf") == 1) return false;
            table.result = nullptr;
            while (table.result.is_null()) {
                // The offer counts while another player has the turn. Once the player has to lead
                // he can't go on passing, so that deal is given up and the next seed tried.
                if (flag(table.last(100), "iab") && integer(table.last(10), "pn") != 1) return true;
                if (flag(table.last(10), "ier") && integer(table.last(10), "pn") == 1) return false;
                ask(TLMNRequests::passPlay(1, ""));
                advance(1s);
            }
            return false;
        });
    };
    findOffer();
    int robbed = integer(table.last(10), "pn");
    table.messages.clear();
    ask(TLMNRequests::layLuot());
    // Asking twice has no further effect: there are two messages, and still two after the 5 s.
    ask(TLMNRequests::layLuot());
    EXPECT_EQ(table.messages[0], Json({{"cmd", 101}, {"pn", 1}}));
    EXPECT_EQ(table.messages[1], Json({{"cmd", 100}, {"pn", 1}, {"iab", false}}));
    advance(5s); // the bot whose turn it was waits
    EXPECT_EQ(table.messages.size(), 2u);
    // Passing hands the turn back to the player it was taken from, and the offer isn't repeated.
    ask(TLMNRequests::passPlay(1, ""));
    EXPECT_EQ(integer(table.messages[3], "pn"), robbed);
    EXPECT_FALSE(flag(table.messages[4], "iab"));

    findOffer();
    ask(TLMNRequests::layLuot());
    table.messages.clear();
    // Sent lowest first and expected back highest first, so the server has to do the sorting.
    std::sort(pairs.begin(), pairs.end());
    ask(TLMNRequests::downCard(pairs, 1, ""));
    std::reverse(pairs.begin(), pairs.end());
    EXPECT_EQ(readCards(member(table.messages[0], "lc")), pairs);
    EXPECT_FALSE(flag(table.last(100), "iab"));

    // Whoever was cut pays as soon as the next round is led.
    while (table.last(8).is_null() && table.last(7).is_null()) {
        // Running out of time makes the server move for him, which also works when he has to lead
        // and couldn't pass.
        if (integer(table.last(10), "pn") == 1) ask(TLMNRequests::timeOut(1));
        advance(1s);
    }
    EXPECT_EQ(integer(table.last(8), "cuter"), 1);
    EXPECT_GT(base::number(table.last(8), "cwi"), 0);
    EXPECT_EQ(base::number(table.last(8), "clo"), -base::number(table.last(8), "cwi"));
}

} // namespace
