/*
 * Checks the scoring with matches counted by hand, then the whole engine at a local table. The
 * ScoreTest cases call arrange() and score() directly. OfflineTest sends requests as the table
 * does, moves the clock with advance() and looks at the bodies collected in answers. As the cards
 * differ from deal to deal, deal() repeats until the hand is of the wanted sort, and the
 * expectations are derived from that hand.
 */
#include "base/Text.h"
#include "club/LocalTable.h"
#include "games/maubinh/offline/MauBinhAI.h"
#include "games/maubinh/rules/BXXProtocol.h"
#include "kit/CardText.h"
#include "kit/Kit.h"

using namespace maubinh;
using namespace maubinh::offline;
using net::Json;
using testing::ElementsAre, testing::UnorderedElementsAreArray;

namespace {

Cards cards(const std::string& text) { return cardsFromText(text, "2"); }

std::vector<int> totals(const Seats& seats) {
    std::vector<int> all;
    for (auto& seat : seats) all.push_back(seat.DemChi);
    return all;
}

// One hand against three that are alike, and so tie among themselves.
TEST(ScoreTest, CountsChi) {
    // plain beats weak on all three chi. four loses the first two to plain but wins the last with
    // its four of a kind, which keeps the extra for three chi out of a case. fouled has three
    // kings in front of weaker chi.
    const std::string plain = "K Q 9 3 3 8 6 4 9 10 J Q K", weak = "J 10 9 2 2 8 6 4 3 4 5 6 7",
                      four = "J 10 9 2 2 8 6 4 7 7 7 7 5", fouled = "K K K 2 3 5 7 9 2 3 5 7 10";
    // won is 3 opponents * (first + middle + last), * 4 when all three chi are won from all of
    // them, plus 3 for each ace that counts. A A A, K K K 2 2, 3 3 3 3 5 against weak makes 3 * (9
    // + 2 + 4) * 4 = 180, and 3 * 3 = 9 for the aces, which sapHam leaves out. A fouled hand loses
    // only * 2, as each opponent has beaten just one seat.
    struct {
        std::string one, others;
        int won, sapHam;
    } cases[] = {
        {plain, four, 3 * (1 + 1 - 4), 0},
        {plain, weak, 3 * (1 + 1 + 1) * 4, 36},
        {plain, "K Q 9 2 2 8 6 4 3 4 5 6 7", 3 * (1 + 1), 0},
        {plain, plain, 0, 0},
        {"A K 9 3 3 8 6 4 A 10 J Q K", four, 3 * (1 + 1 - 4) + 6, 0},
        {"K Q 9 A A A A 2 2s 3s 4s 5s 6s", weak, 3 * (1 + 24 + 5) * 4, 360},
        {"K Q 9 A A A A 2 9s 10s Js Qs Ks", "J 10 9 2s 3s 4s 5s 6s 7s 8s 9s 10s Js", 3 * (1 - 10 + 5) + 12,
         0},
        {"A A A K K K 2 2 3 3 3 3 5", weak, 3 * (9 + 2 + 4) * 4 + 9, 180},
        {"7 7 7 8 8 8 2 2 9 9 9 3 3", weak, 3 * (3 + 2 + 1) * 4, 72},
        {"K Q 9 As 2s 3s 4s 5s Ah Kh Qh Jh 10h", weak, 3 * (1 + 14 + 10) * 4 + 6, 300},
        {"K Q 9 10h Jh Qh Kh Ah Ah Kh Qh Jh 10h", weak, 3 * (1 + 20 + 10) * 4 + 6, 372},
        {"K Q 9 3s 4s 5s 6s 7s As 2s 3s 4s 5s", weak, 3 * (1 + 10 + 7) * 4 + 3, 216},
        {"K Q 9 8 8 8 8 3 A A A A 3", weak, 3 * (1 + 8 + 12) * 4, 252},
        {fouled, four, -3 * (1 + 1 + 4) * 2, -36},
        {fouled, fouled, 0, 0},
    };
    for (auto& each : cases) {
        Seats seats;
        for (auto& seat : seats) arrange(seat, cards(&seat == &seats[0] ? each.one : each.others));
        score(seats);
        EXPECT_THAT(totals(seats), ElementsAre(each.won, -each.won / 3, -each.won / 3, -each.won / 3))
            << each.one;
        EXPECT_EQ(seats[0].DemChiSapHam, each.sapHam) << each.one;
        EXPECT_EQ(seats[3].DemChiSapHam, -each.sapHam / 3) << each.one;
    }
}

TEST(ScoreTest, RanksSpecialHands) {
    // The special types of the four seats, and the chi they end with. In the third case type 14
    // takes 39 from each, 117 in all; type 12 pays 39 and takes 12 twice, -15; the ordinary hands
    // end at -39 - 12 = -51.
    struct {
        std::array<int, 4> types;
        std::vector<int> won;
    } cases[] = {{{12, 0, 0, 0}, {36, -12, -12, -12}},
                 {{12, 17, 0, 0}, {24, 24, -24, -24}},
                 {{14, 12, 0, 0}, {117, -15, -51, -51}},
                 {{15, 11, 10, 0}, {18, 18, -12, -24}},
                 {{13, 12, 18, 16}, {39, -1, -1, -37}}};
    for (auto& each : cases) {
        Seats seats;
        for (std::size_t i = 0; i < 4; ++i) {
            seats[i].isMauBinh = each.types[i];
            // The same cards everywhere, without an ace, so that only the special hands can pay.
            arrange(seats[i], cards("K Q 9 3 3 8 6 4 9 10 J Q K"));
        }
        score(seats);
        EXPECT_EQ(totals(seats), each.won);
        EXPECT_EQ(seats[0].DemChiAW, each.won[0]);
    }
}

class OfflineTest : public LoopTest {
protected:
    MauBinhAI engine;
    std::vector<Json> answers; // the bodies
    LocalTable table{engine,
                     [this](const net::RequestCommand& answer) { answers.push_back(answer.content); }};

    // Deals until the player's hand is special, or isn't.
    Cards deal(bool isSpecial = false) {
        do {
            // Cleared at each try, so that answers[0] is the deal in force.
            answers.clear();
            table.ask("rsg");
        } while ((base::integer(answers[0], "mbt") > 0) != isSpecial);
        return readCards(answers[0]["lc"]);
    }
    void ready(const Cards& cards) { table.ask("g", XapXamRequests::binhXong(1, cards, "")); }
    void takeBack() { table.ask("g", XapXamRequests::doiBai(1, "")); }
    // The player's cards at the show-down, whose message has to come now.
    Cards shown() {
        EXPECT_EQ(base::integer(answers.back(), "cmd"), BXXCommand::VIEW_ALL);
        return readCards(answers.back()["lc"][0]);
    }
};

TEST_F(OfflineTest, PlaysAMatchInTheServersOwnShape) {
    Cards hand = deal();
    // The cards differ each time; the rest of the message can be compared whole.
    answers[0].erase("lc");
    EXPECT_EQ(answers[0], *base::parseJson(R"({"cmd": 0, "dto": 10, "mbt": 0, "upi": [
        {"uid": 111111, "pn": 1, "pos": 1}, {"uid": 222222, "pn": 2, "pos": 2},
        {"uid": 333333, "pn": 3, "pos": 3}, {"uid": 444444, "pn": 4, "pos": 4}]})"));
    advance(30999ms);
    EXPECT_EQ(answers.size(), 1u);
    advance(1ms);
    // He didn't ready his ordinary hand, so it's scored sorted from the highest down.
    cards::sortDown(hand);
    EXPECT_EQ(shown(), hand);
    Json results = answers[1]["rs"];
    EXPECT_EQ(answers[1]["rul"], Json({true, true, true, true}));
    advance(1s);
    ASSERT_EQ(answers.size(), 3u);
    EXPECT_EQ(answers[2]["du"], 111111);
    EXPECT_EQ(answers[2]["suc"], true);
    // The text begins with "@", so the first piece is empty and seat 1 is at index 1.
    auto records = base::split(answers[2]["rmi"].get<std::string>(), "@");
    ASSERT_EQ(records.size(), 5u);
    for (int seat = 1; seat <= 4; ++seat) {
        Json result = results[seat - 1], row = answers[2]["rd"][seat - 1];
        int won = result[1];
        std::string name = table.player(seat).getName();
        // The bet is 100 and each player starts with 100000: a seat at -6 chi ends with 99400.
        EXPECT_EQ(row, Json({111111 * seat, won * 100, 100000 + won * 100, 0, 0, name, 0}));
        EXPECT_EQ(base::number(table.player(seat).getVariable("c")), 100000 + won * 100);
        std::string text = base::replaceAll(answers[1]["lc"][seat - 1].dump().substr(1), "]", "");
        std::vector<std::string> record = {std::to_string(111111 * seat), text};
        // The record has the counts of the row in another order: the total, the three chi, the
        // aces, the constant 0, the special type and what it won.
        for (int column : {1, 6, 7, 8, 4, 2, 0, 3}) record.push_back(result[column].dump());
        record.insert(record.end(), {"B", name, text, "C"});
        EXPECT_EQ(records[seat], base::join(record, "_"));
    }
    // No timer may be left once the match has ended.
    advance(10min);
    EXPECT_EQ(answers.size(), 3u);
}

TEST_F(OfflineTest, ScoresThreeSecondsAfterTheLastReady) {
    Cards hand = deal(), best = XapXamRule::getListCardToiUu(hand);
    advance(100ms);
    ready(hand);
    EXPECT_EQ(answers.back(), Json({{"cmd", 1}, {"pn", 1}}));
    advance(2s);
    // Cards sent as strings have to do as well as numbers.
    Json texts = Json::array();
    for (int card : best) texts.push_back(std::to_string(card));
    table.ask("g", {{"cmd", 1}, {"c", texts}});
    // The second ready, at 2.1 s, has moved the show-down from 3.1 s to 5.1 s.
    advance(2999ms);
    EXPECT_EQ(answers.size(), 3u);
    advance(1ms);
    EXPECT_EQ(shown(), best);
    // After the show-down neither request gets an answer.
    ready(hand);
    takeBack();
    EXPECT_EQ(answers.size(), 4u);
}

// He gets the whole half minute again, as his clock says, and is scored with what he had readied.
TEST_F(OfflineTest, WhoTakesAReadyBackGoesOnArranging) {
    Cards hand = deal(), best = XapXamRule::getListCardToiUu(hand);
    advance(10s);
    ready(best);
    advance(2s);
    takeBack();
    EXPECT_EQ(answers.back(), Json({{"cmd", 2}, {"pn", 1}}));
    // 12 s have passed since the deal, which leaves 19 s of the 31.
    advance(18999ms);
    EXPECT_EQ(answers.size(), 3u);
    advance(1ms);
    EXPECT_EQ(shown(), best);
}

TEST_F(OfflineTest, KeepsASpecialHandUntilItIsTakenBack) {
    // Left alone, a special hand keeps its type and the order in which it was dealt.
    Cards hand = deal(true);
    advance(31s);
    EXPECT_EQ(shown(), hand);
    EXPECT_EQ(answers[1]["rs"][0][0], answers[0]["mbt"]);

    hand = deal(true);
    ready(hand);
    takeBack();
    // Readied anew without a declaration, it counts as an ordinary hand.
    ready(hand);
    advance(3s);
    EXPECT_EQ(shown(), hand);
    EXPECT_EQ(answers.back()["rs"][0][0], 0);

    hand = deal(true);
    ready(hand);
    takeBack();
    table.ask("g", XapXamRequests::autoMauBinh(hand, 1, ""));
    advance(3s);
    EXPECT_EQ(answers.back()["rs"][0][0], answers[0]["mbt"]);
}

TEST_F(OfflineTest, TakesOnlyTheCardsThatWereDealt) {
    Cards hand = deal();
    Cards foreign = hand, twice = hand;
    foreign[0] = table.player(2).cardList[0];
    twice[0] = twice[1];
    // A card of another player, a doubled one, no cards at all and 12 cards: none is a permutation
    // of the hand.
    for (auto& cards : {foreign, twice, Cards(), Cards(hand.begin(), hand.end() - 1)}) ready(cards);
    // Not an object, a ready without cards, a declaration without a special hand, and an unknown
    // command: none may be answered.
    for (Json body :
         {Json("nonsense"), Json({{"cmd", 1}}), Json({{"cmd", 3}, {"c", hand}}), Json({{"cmd", 77}})})
        table.ask("g", body);
    EXPECT_EQ(answers.size(), 1u);

    table.ask("rsg"); // a new deal in the middle of a match
    EXPECT_EQ(answers.size(), 2u);
    // Stops the clock of the second deal, so no show-down follows.
    engine.destroy();
    advance(10min);
    EXPECT_EQ(answers.size(), 2u);
}

} // namespace
