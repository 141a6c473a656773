/*
 * Plays scripted matches on a Board and checks what they bring each player, then tests the rules
 * beneath it: what a chain of cuts is worth, which hands win at the deal, and what a bot plays.
 * Hands and plays are written as card texts and turned into Cards. Played drives the matches: it
 * builds the users, hands each move to the board's helpers and to its check for the end, and keeps
 * the ending for the comparisons. The other tests mostly run tables of cases through one loop.
 */
#include "games/tienlen/offline/Board.h"
#include "games/tienlen/offline/AIEngine.h"
#include "games/tienlen/offline/Rules.h"
#include "games/tienlen/rules/tests/CardText.h"
#include "kit/Kit.h"
#include <nlohmann/json.hpp>

using namespace tienlen;
using namespace tienlen::offline;

namespace {

// What the announcements of an ending say: player, finish type and rank.
std::string told(const std::vector<Json>& messages) {
    std::string text;
    auto add = [&](const Json& player, const Json& type, const Json& rank) {
        text += player.dump() + ":" + type.dump() + ":" + rank.dump() + " ";
    };
    for (auto& each : messages) {
        // A message tells of one player, or of several with pn, ty and fr as arrays matched by
        // index. Both come out in the same form.
        if (!each["pn"].is_array()) {
            add(each["pn"], each["ty"], each["fr"]);
            continue;
        }
        for (std::size_t i = 0; i < each["pn"].size(); ++i) add(each["pn"][i], each["ty"][i], each["fr"][i]);
    }
    return text;
}

// Players hold these hands, and play until the match is over; without cards they pass.
struct Played {
    using Moves = std::vector<std::pair<int, const char*>>;
    // A move with an empty text is a pass, and the player of the first move leads. A script has to
    // end the match with its last move and with player 1 as the winner, or it fails in here. The
    // span lets one test hand over an array and the other a vector.
    Played(std::span<const char* const> hands, const Moves& moves, bool firstTakesAll = false)
        : board(usersWith(hands), firstTakesAll) {
        board.roundHelper.resetNewRound(moves[0].first);
        for (auto& [player, text] : moves) {
            EXPECT_FALSE(ending.isOver);
            TLMNUser& user = board.player(player);
            Cards played = cardsOf(text);
            if (played.empty()) {
                board.denTrangHelper.playerPassPlay(player);
                board.roundHelper.playerPass(user);
                continue;
            }
            // The cards leave the hand first, because the calls below get the user and the check
            // for the end has to see what he has left.
            user.removeCardDown(played);
            board.roundHelper.playerDownCard(user, Rule::getType(played), played);
            board.denTrangHelper.playerDownCard(player);
            ending = board.checkAndHandleEndMatchWhenDownCard(user, played);
            board.previousPlayer = player;
        }
        EXPECT_TRUE(ending.isOver);
        EXPECT_EQ(board.handleEndMatch().playerNo, 1);
    }
    static std::vector<TLMNUser> usersWith(std::span<const char* const> hands) {
        std::vector<TLMNUser> users;
        for (int number = 1; auto hand : hands) {
            // The number is both id and player number, so users[i] is player i + 1, as the checks
            // further down count on.
            users.push_back({.userId = number, .playerNo = number, .cards = cardsOf(hand)});
            ++number;
        }
        return users;
    }

    Board board;
    Board::Ending ending;
};

// Plays from four hands, and what everybody wins in bets, in hands of thirteen and for the 3 of spades.
TEST(BoardTest, SettlesEveryKindOfEnding) {
    // Thirteen cards each, so whoever still holds one of these has played nothing. Only full3 has
    // a 2 in it, whose price of 1 shows in the sums below.
    const char* full = "4s 5s 6s 7s 8s 9s 10s Js Qs Ks As 4c 4d";
    const char* full2 = "4h 5c 6c 7c 8c 9c 10c Jc Qc Kc Ac 5d 5h";
    const char* full3 = "6d 6h 7d 8d 9d 10d Jd Qd Kd Ad 8h 9h 2s";
    struct {
        std::array<const char*, 4> hands;
        std::vector<std::pair<int, const char*>> moves; // player and cards; none: a pass
        // In bets, summing to zero in each case. Case 1: the places bring 2, 1, -1 and -2, and the
        // 2h (2) and the four sevens (3) move 5 more from player 4 to player 3. Case 4: three
        // hands of thirteen at 4 and the 2s at 1 make 13. In case 5 the 3 of spades adds 3 for
        // each of three losers: 22.
        std::array<double, 4> factors;
        // These count hands and losers, not bets; a case that leaves them empty expects zeros.
        std::array<int, 4> win13, baBich;
        const char *before, *after; // the last announcements, before and after the play
    } cases[] = {
        // One after the other; the last pays his 2 and his four sevens to the one above him.
        {{"9s", "10s", "Js", "2h 7s 7c 7d 7h"},
         {{1, "9s"}, {2, "10s"}, {3, "Js"}},
         {2, 1, 4, -7},
         {},
         {},
         "",
         "4:-1:4 3:10:3 "},
        // Somebody still had thirteen cards when the first went out; then two had.
        {{"9c", full, "10c", "Jc Qh"},
         {{1, "9c"}, {3, "10c"}},
         {4, -4, 1, -1},
         {1, -1, 0, 0},
         {},
         "",
         "4:-1:3 3:10:2 "},
        {{"3c 9c", full, full2, "3d Jc"},
         {{4, "3d"}, {1, "3c"}, {1, "9c"}},
         {9, -4, -4, -1},
         {2, -1, -1, 0},
         {},
         "",
         "2:-2:4 3:-2:4 4:-1:2 1:13:1 "},
        // Nobody but the winner played a card: the first who passed pays for all, the 2 of another included.
        {{"3c 3d", full, full2, full3},
         {{1, "3c"}, {3, ""}, {4, ""}, {2, ""}, {1, "3d"}},
         {13, 0, -13, 0},
         {3, 0, -3, 0},
         {},
         "",
         "1:13:1 3:-4:4 "},
        {{"3c 3s", full, full2, full3},
         {{1, "3c"}, {3, ""}, {4, ""}, {2, ""}, {1, "3s"}},
         {22, 0, -22, 0},
         {3, 0, -3, 0},
         {3, 0, -3, 0},
         "",
         "1:13:1 3:-4:4 "},
        // The 3 of spades as the first one's last card.
        {{"5c 3s", "9c 10c", full, "Jc Qh"},
         {{2, "9c"}, {1, "5c"}, {1, "3s"}},
         {13, -3, -7, -3},
         {1, 0, -1, 0},
         {3, -1, -1, -1},
         "1:14:1 ",
         ""},
        // Caught with nothing but the 3 of spades: he pays for all, even for the 2 that the winner kept.
        {{"9c 2s", "10c 10d", "5c 3s", "Jc Qh"},
         {{3, "5c"}, {4, ""}, {1, "9c"}},
         {10, 0, -10, 0},
         {},
         {3, 0, -3, 0},
         "1:15:1 3:-5:4 ",
         ""},
    };
    int number = 0;
    for (auto& each : cases) {
        SCOPED_TRACE("case " + std::to_string(++number));
        Played played(each.hands, each.moves);
        EXPECT_EQ(told(played.ending.before), each.before);
        EXPECT_EQ(told(played.ending.after), each.after);
        for (std::size_t i = 0; i < 4; ++i) {
            const PlayerResult& result = played.board.users[i].result;
            EXPECT_EQ(result.moneyWinFactor, each.factors[i]) << "player " << i + 1;
            EXPECT_EQ(result.win13, each.win13[i]) << "player " << i + 1;
            EXPECT_EQ(result.baBich, each.baBich[i]) << "player " << i + 1;
        }
    }
}

TEST(BoardTest, TwoPlayersAndWhereTheFirstTakesAll) {
    const char* full = "4s 5s 6s 7s 8s 9s 10s Js Qs Ks As 4c 4d";
    struct {
        std::vector<const char*> hands;
        Played::Moves moves;
        bool firstTakesAll;
        // In the last case player 2 keeps 10s and 2s and pays 2 × 0.5 + 1 = 2, player 3 pays 2 ×
        // 0.5 = 1, and the whole hand costs 13 × 0.5 × 2 = 13, which makes 16 for the winner.
        std::vector<double> factors;
        const char* after;
    } cases[] = {{{"9s", "10s Js"}, {{1, "9s"}}, false, {2, -2}, "2:-1:2 1:10:1 "},
                 {{"9s", full}, {{1, "9s"}}, false, {4, -4}, "2:-2:2 1:13:1 "},
                 // A bet for each card, which is half a factor: twice for a whole hand, and the 2 as ever.
                 {{"9s", "10s Js"}, {{1, "9s"}}, true, {1, -1}, "1:10:1 "},
                 {{"4h 9s", "10s Js 2s", "Jc Qc", full},
                  {{1, "4h"}, {2, "Js"}, {3, ""}, {4, ""}, {1, "9s"}},
                  true,
                  {16, -2, -1, -13},
                  "1:10:1 "}};
    for (auto& each : cases) {
        SCOPED_TRACE(each.hands.back());
        Played played(each.hands, each.moves, each.firstTakesAll);
        std::vector<double> factors;
        for (auto& user : played.board.users) factors.push_back(user.result.moneyWinFactor);
        EXPECT_EQ(factors, each.factors);
        EXPECT_EQ(told(played.ending.after), each.after);
    }
}

TEST(CutTest, MakesTheLastOnePayForTheWholeChain) {
    // When cut, three consecutive pairs count 2, a four of a kind 3 and four consecutive pairs 4.
    const char *run3 = "3s 3c 4s 4c 5s 5c", *higher3 = "6s 6c 7s 7c 8s 8c", *run4 = "3s 3c 4s 4c 5s 5c 6s 6c",
               *four = "9s 9c 9d 9h", *run5 = "3s 3c 4s 4c 5s 5c 6s 6c 7s 7c";
    struct {
        std::vector<const char*> plays; // by player 1, 2, 3 …
        // The last play stands and isn't counted; what lies before it falls to the player of the
        // last but one. 2h, run3, four, run4 give 2 + 2 + 3 = 7, paid by player 3. A 2 on a 2 is
        // no cut by itself, so 2s, 2h stays at 0, but once a four of a kind follows, both count: 1
        // + 2 = 3.
        int value, cutee;
    } cases[] = {
        {{"2s", run3}, 1, 1},
        {{"2h", run3}, 2, 1},
        {{"2s 2d", four}, 3, 1},
        {{"2h", run3, four}, 4, 2},
        {{"2h", run3, four, run4}, 7, 3},
        {{run3, higher3}, 2, 1},
        {{four, "10s 10c 10d 10h"}, 3, 1},
        {{run4, "7s 7c 8s 8c 9s 9c 10s 10c"}, 4, 1},
        {{"2s", "2h", four}, 3, 2},
        {{"2s", run5}, 1, 1},
        {{"2s", "2h"}, 0, 0},
        {{run3}, 0, 0},
    };
    for (auto& each : cases) {
        CutHEOHelper chain;
        int player = 0;
        for (auto* text : each.plays) {
            Cards play = cardsOf(text);
            chain.playerDownCard(++player, Rule::getType(play), play);
        }
        SCOPED_TRACE(std::string(each.plays[0]) + " and " + std::to_string(each.plays.size() - 1) + " more");
        EXPECT_EQ(chain.value().value(), each.value);
        EXPECT_EQ(chain.getCuteeNo(), each.cutee);
        EXPECT_EQ(chain.isHavePoint(), each.value > 0);
    }
}

TEST(RulesTest, FindsHandsThatWinAtOnce) {
    using Type = FinishType;
    struct {
        const char* hand;
        // What is found in a first match and in a later one, in this order. In the fourth hand the
        // four threes serve as two pairs, which make six with those of 5, 7, 9 and J.
        std::vector<int> first, later;
    } cases[] = {
        {"3s 2s 2c 2d 2h 4s 5s 6s 8s 9s 10s Js Qs", {Type::TU_QUI_2_3_BICH}, {Type::TU_QUY_2}},
        {"3s 4h 5s 6s 7d 8s 9s 10s Jc Qs Ks As 2s", {Type::SANh_RONG_3_BICH}, {Type::SANH_RONG}},
        {"3c 4h 5s 6s 7d 8s 9s 10s Jc Qs Ks As 2s", {Type::SANH_RONG}, {Type::SANH_RONG}},
        // Four threes count only sometimes; the six pairs behind them always do.
        {"3s 3c 3d 3h 5s 5c 7s 7c 9s 9c Js Jc 2s", {Type::TU_QUI_3, Type::SAU_DOI_3_BICH}, {Type::SAU_DOI}},
        {"4s 4c 5s 5c 6s 6c 7s 7c 8s 8c 10s Js 2s", {Type::NAM_DOI_THONG}, {Type::NAM_DOI_THONG}},
        {"3s 3c 4s 4c 5s 5c 7s 8c 9s 10c Js Kc 2s", {Type::BA_DOI_THONG_3_BICH}, {}},
        {"3c 3d 4s 4c 5s 5c 7s 8c 9s 10c Js Kc 2s", {}, {}},
    };
    for (auto& each : cases) {
        EXPECT_EQ(Rules::checkAutoWin(cardsOf(each.hand), true), each.first) << each.hand;
        EXPECT_EQ(Rules::checkAutoWin(cardsOf(each.hand), false), each.later) << each.hand;
    }
    // The suit of the top card can decide: J to A passes with the ace of hearts, not with the ace
    // of spades. A lone ace of hearts doesn't pass, since a 2 beats it.
    EXPECT_TRUE(Rules::checkMultiPass(cardsOf("Js Qs Ks Ah")));
    EXPECT_FALSE(Rules::checkMultiPass(cardsOf("Js Qs Ks As")));
    EXPECT_TRUE(Rules::checkMultiPass(cardsOf("2s 2c 2d")));
    EXPECT_FALSE(Rules::checkMultiPass(cardsOf("Ah")));
}

// The same deal, with and without somebody who has won the match before at once.
TEST_F(LoopTest, SmallHandsWinAtOnceOnlyForWhoeverDidSoBefore) {
    std::vector<TLMNUser> users(4);
    for (int i = 0; i < 4; ++i) users[i].userId = users[i].playerNo = i + 1;
    // The seed fixes the deal and the board is new, so two calls with the same seed differ only in
    // lastWinners. The win looked for is player 2's.
    auto isWon = [&](std::uint64_t seed, const std::map<base::Id, int>& lastWinners) {
        loop.random.seed(seed);
        Board board(users);
        board.DealCards(true, 1, lastWinners);
        return board.users[1].result.autoWin == FinishType::BA_DOI_THONG_3_BICH;
    };
    // Searches for a deal that gives player 2 the small hand while he is the last winner; the
    // limit ends a search in vain. With player 1 as the last winner the same deal must not count.
    std::uint64_t seed = 1;
    while (!isWon(seed, {{2, FinishType::SAU_DOI}})) ASSERT_LT(++seed, 10000u);
    EXPECT_FALSE(isWon(seed, {{1, FinishType::SAU_DOI}}));
}

TEST(AITest, LeadsAndAnswers) {
    struct {
        // An empty table asks for a lead, and an empty wanted for a pass. Holding back is tested
        // too: three jacks stay in hand against three sevens, and the 2h goes out on a 9s before a
        // pair of tens is split. Without the 2h the pair is split after all.
        const char *table, *hand, *wanted;
        const char* required = "";
    } cases[] = {
        {"", "3s 4d 5c 6h 7s 9d 9c Qs Qh Kd Ac 2s 2h", "3s 4d 5c 6h 7s"},
        {"", "4c 5d 6h 8d 8h 9s 9c 9d Js Jh Qd Kc Ad", "4c 5d 6h"},
        {"", "3s 4s 4c 4d 4h 9s", "4s", "4s"}, // what the first match wants, out of a four of a kind too
        {"7s 7c 7d", "3d 4c 5s 5c 5d 6c 7h 8d 10s Js Jc Jd Qh", ""},
        {"6s 6c 6d 6h", "9s 9c 9d 9h As Ac Ad Ah", "As Ac Ad Ah"},
        {"2s", "5s 5c 6s 6c 7s 7c 2h", "5s 5c 6s 6c 7s 7c"},
        {"2s 2c", "3s 5c 2d 2h", "2d 2h"},
        {"2s 2h", "3s 5c 2c 2d", ""},
        {"5s 6s 7s", "6c 7c 8c Qs Ks As", "Qs Ks As"},
        {"3s 3c 4s 4c 5s 5d", "3d 3h 4d 4h 5c 5h", "3d 3h 4d 4h 5c 5h"}, // by the highest card alone
        {"9s", "3s 10c 10d 2h", "2h"},
        {"9s", "3s 8d 8h 10c 10d", "10c"},
    };
    AIEngine engine;
    for (auto& each : cases) {
        Cards hand = cardsOf(each.hand), table = cardsOf(each.table), required = cardsOf(each.required);
        Cards chosen = table.empty()
                           ? engine.selectCardForFirstPlay(hand, required.empty() ? -1 : required[0])
                           : engine.selectCardForNextPlay(table, hand);
        // The order in which the engine returns its cards doesn't matter; wanted is written in
        // rising order.
        std::sort(chosen.begin(), chosen.end());
        EXPECT_EQ(chosen, cardsOf(each.wanted)) << each.hand << " on " << each.table;
    }
}

} // namespace
