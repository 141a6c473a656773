/*
 * Checks the rules of a chi, of a whole arrangement and of special hands against tables of hands
 * written as text, then runs them on random cards. cards() and chi() turn text into cards, and
 * name() turns cards back into text for comparing and for messages. The tables hold borderline
 * hands, where one card changes the result. The random tests check what has to hold for any hand:
 * an arrangement keeps its cards and isn't fouled, and odd lists do no harm.
 */
#include "base/Random.h"
#include "base/Text.h"
#include "games/maubinh/rules/Board.h"
#include "kit/CardText.h"
#include "kit/Kit.h"
#include <nlohmann/json.hpp>

using namespace maubinh;
using testing::UnorderedElementsAreArray;
using Rule = XapXamRule;

namespace {

Cards cards(const char* text) { return cardsFromText(text, "2"); }
// Only the cards are set, so that `typeChi` stays 0 until a test gives it a value.
Chi chi(const char* text) { return {cards(text)}; }

std::string name(const Cards& list) {
    std::string text;
    // Ids go up by suit within a rank, so 51 is Ah. Each rank needs a single character here: 32
    // becomes 0s, and the 0 turns into 10 at the end.
    for (int card : list) text += "234567890JQKA"[card / 4], text += "scdh"[card % 4], text += ' ';
    return base::replaceAll(base::trim(text), "0", "10");
}

TEST(RulesTest, KnowsWhatAChiIs) {
    for (auto& [text, type] : std::vector<std::pair<const char*, int>>{{"Ah Kh Qh Jh 10h", 9},
                                                                       {"2s As 3s 5s 4s", 9},
                                                                       {"5 K K K K", 8},
                                                                       {"5 K K 5 K", 7},
                                                                       {"2 2 K K 2", 7},
                                                                       {"2h 4h 6h 8h Kh", 6},
                                                                       {"A 2 3 4 5", 5},
                                                                       {"10 J Q K A", 5},
                                                                       {"Q K A 2 3", 1},
                                                                       {"7 2 7 7 K", 4},
                                                                       {"K 5 K 2 5", 3},
                                                                       {"K 9 5 K 2", 2},
                                                                       {"7 7 7", 4},
                                                                       {"9 4 9", 2},
                                                                       {"A K Q", 1},
                                                                       {"Ah Kh Qh", 1}}) {
        // Q K A 2 3 is no straight, because sorted as A K Q 3 2 it breaks between the queen and
        // the 3. Three cards in a row or of one suit stay high card.
        Cards list = cards(text);
        EXPECT_EQ(Rule::GetType(list), type) << text;
        // GetType() sorts on every path. From ace to 5 the ace still leads, unlike after
        // XepGiam().
        EXPECT_TRUE(std::ranges::is_sorted(list, std::greater())) << text;
    }
    // The pictures begin with the four aces, so the 2 of spades has number 4 and the ace of hearts
    // 3. The back comes last, at 52.
    EXPECT_EQ(Rule::getCard(0), 4);
    EXPECT_EQ(Rule::getCard(51), 3);
    EXPECT_EQ(Rule::getCard(53), 52);
}

TEST(RulesTest, SortsAsAHandIsRead) {
    for (auto& [given, down, up] : std::vector<std::array<const char*, 3>>{
             {"2s 3c 4d 5h As", "5h 4d 3c 2s As", "As 2s 3c 4d 5h"},
             {"2s 3c 4d 5h As 9s", "As 9s 5h 4d 3c 2s", "2s 3c 4d 5h 9s As"},
             {"2s Kc Qd", "Kc Qd 2s", "2s Qd Kc"}}) {
        // Only the exact run from ace to 5 moves its ace to the end; a 9 added to it brings the
        // ace back to the front.
        Cards list = cards(given);
        Rule::XepGiam(list);
        EXPECT_EQ(name(list), down);
        Rule::XepTang(list);
        EXPECT_EQ(name(list), up);
    }
    // SwapA() doesn't ask for an ace: here the king is the highest card and goes to the end.
    Cards list = cards("Js Ks Qs");
    Rule::SwapA(list);
    EXPECT_EQ(name(list), "Qs Js Ks");

    Cards hand = cards("2h 3h 4h 6h 7h 2d 3d 4d 2c 3c 4c 2s 3s");
    EXPECT_EQ(name(Rule::SortStyle(hand)), "7h 6h 4h 3h 2h 4d 3d 2d 4c 3c 2c 3s 2s");
    // Clubs and diamonds have three cards each and change places. From hearts 5, diamonds 3, clubs
    // 3, spades 2, the swaps lead to spades, clubs, diamonds, hearts.
    EXPECT_EQ(name(Rule::SortStyle(hand, false)), "3s 2s 4c 3c 2c 4d 3d 2d 7h 6h 4h 3h 2h");
    // Each chi is sorted by itself and no card leaves its chi. The last one runs from ace to 5, so
    // its ace ends the list.
    EXPECT_EQ(name(Rule::sortChi(cards("4c 5d 9s 5h 4h Qd 5c 4d 2s 3c 4s 5s As"))),
              "9s 5d 4c Qd 5h 5c 4h 4d 5s 4s 3c 2s As");
    // Two suits of four cards: hearts first change places with clubs and fall behind diamonds,
    // then diamonds change places with clubs and fall behind hearts.
    hand = cards("2h 3h 4h 6h 2d 3d 4d 6d 2c 3c 4c 2s 3s");
    EXPECT_EQ(name(Rule::SortStyle(hand, false)), "3s 2s 4c 3c 2c 6h 4h 3h 2h 6d 4d 3d 2d");
}

TEST(RulesTest, ComparesChi) {
    // Each beats the next.
    std::vector<const char*> five = {"Ah Kh Qh Jh 10h", "Ad 2d 3d 4d 5d", "9c 10c Jc Qc Kc", "K K K K 5",
                                     "A Q Q Q Q",       "K K K 2 2",      "Q Q Q A A",       "Ah 9h 4h 3h 2h",
                                     "A K Q J 10",      "A 2 3 4 5",      "9 10 J Q K",      "2 3 4 5 6",
                                     "3 3 3 4 2",       "A A 2 2 3",      "K K 3 3 A",       "K K 2 2 A",
                                     "K K 2 2 Q",       "2 2 A 5 4",      "2 2 A 5 3",       "A Q 9 4 3"};
    for (std::size_t i = 0; i < five.size(); ++i) {
        // Each pair is compared both ways round, and each chi with an equal one, so the expected
        // result is 1, -1 or 0 by position. K K K 2 2 beats Q Q Q A A because the three cards
        // decide, and A 2 3 4 5 beats the straight up to the king because its ace is compared
        // first.
        for (std::size_t j = 0; j < five.size(); ++j) {
            Chi first = chi(five[i]), second = chi(five[j]);
            EXPECT_EQ(Rule::CompareEqualCHI(first, second), (i < j) - (i > j))
                << five[i] << " and " << five[j];
        }
    }
    // Equal ranks in two suits are a tie.
    Chi hearts = chi("Ah 9h 4h 3h 2h"), spades = chi("As 9s 4s 3s 2s");
    EXPECT_EQ(Rule::CompareEqualCHI(hearts, spades), 0);
    // Both stored types are 0, the type of a fouled hand, and two such chi tie whatever their
    // cards are. Computed, three aces would win.
    Chi fouled = chi("A A A"), other = chi("2 3 4");
    EXPECT_EQ(Rule::CompareEqualCHI(fouled, other, false), 0);

    // The result is 1 when the five cards are stronger. Q Q 9 ties with Q Q 9 5 3, since the
    // comparison ends with the shorter list. 3 3 3 beats 2 2 2 A K, as the ace and king never
    // count.
    struct {
        const char *three, *five;
        int result;
    } cases[] = {{"Q Q 9", "Q Q 9 5 3", 0},  {"Q Q 7", "Q Q 9 5 3", 1},  {"Q Q 10", "Q Q 9 5 3", -1},
                 {"A K 4", "A K 5 3 2", 1},  {"A K 6", "A K 5 3 2", -1}, {"A K 5", "A K 5 3 2", 0},
                 {"2 2 2", "K K Q Q 3", -1}, {"A A A", "2 3 4 5 6", 1},  {"3 3 3", "2 2 2 A K", -1},
                 {"2 2 2", "3 3 3 A K", 1},  {"A A K", "2 2 3 3 4", 1},  {"2 2 3", "A K Q J 9", -1}};
    for (auto& each : cases) {
        Chi three = chi(each.three), fiveCards = chi(each.five);
        EXPECT_EQ(Rule::CompareNotEqualCHI(three, fiveCards), each.result)
            << each.three << " and " << each.five;
    }
}

TEST(RulesTest, ChecksAnArrangement) {
    // In the first row both rules are broken: three nines beat the two pairs in the middle, and
    // the pair of aces at the end is weaker than them. The last chi is checked first, which gives
    // 2. Equal neighbours are allowed, as the two flushes show.
    struct {
        const char* arrangement;
        int result;
    } cases[] = {{"9 9 9 K K 3 3 2 A A 5 6 7", 2},
                 {"A A K A A Q J 3 4 4 4 4 5", 1},
                 {"A A Q A A K J 3 4 4 4 4 5", 0},
                 {"A A K A A K J 3 4 4 4 4 5", 0},
                 {"2 3 4 2h 4h 6h 8h Kh 2s 4s 6s 8s Ks", 0}};
    for (auto& each : cases)
        EXPECT_EQ(XapXamUser().CheckCHI(cards(each.arrangement)), each.result) << each.arrangement;
}

TEST(RulesTest, KnowsSpecialHands) {
    // The order of the checks decides when a hand fits several: the first and third rows are all
    // red, yet count as dragon and six pairs. Four nines make two of the six pairs, and three
    // jacks make one. In the last row a 2 in place of the ace leaves Q K 2, which is no straight.
    struct {
        const char* hand;
        int type, withoutColour;
    } cases[] = {{"Ah 2h 3h 4h 5h 6h 7h 8h 9h 10h Jh Qh Kh", 14, 14},
                 {"As 2h 3h 4h 5h 6h 7h 8h 9h 10h Jh Qh Kh", 13, 13},
                 {"Ah Ad 3h 3d 5h 5d 7h 7d 9h 9d Jh Jd Kh", 12, 12},
                 {"A A 3 3 5 5 7 7 9 9 J J J", 12, 12},
                 {"A A 3 3 5 5 7 7 9 9 9 9 J", 12, 12},
                 {"2h 3h 4h 5h 6h 8h 9h Jh 2d 3d 10d Qd Kd", 17, 11},
                 {"2c 3c 4c 5c 6c 8c 9c Js 2s 3s 10s Qs Ks", 18, 0},
                 {"2s 3s 4s 5s 7s 2c 3c 5c 9c Jc 8h 9h Kh", 11, 11},
                 {"2s 3s 4s 5s 7s 2c 3c 5c 9c 8h 9h Kh Jh", 0, 0},
                 {"2h 3h 4h 5h 6h 8h 9h Jh Qh Kh 2s 3s As", 11, 11},
                 {"2h 3h 4h 5h 6h 8h 9h Jh Qh Ah 2s 3s Ks", 11, 11},
                 {"2h 3h 4h 5h 6h 8h 9h Jd Qd Kd 2d 3d Ks", 15, 0},
                 {"2s 3s 4s 5s 6s 8s 9s Jc Qc Kc 2c 3c Kh", 16, 0},
                 {"2s 2h 3s 3h 4s 4h 5c 5h 6c 6h As 2c 3c", 10, 10},
                 {"9s 9h 10s 10h Js Jh Qc Qh Kc Kh As Qd Kd", 10, 10},
                 {"9s 9h 10s 10h Js Jh Qc Qh Kc Kh 2s Qd Kd", 0, 0}};
    for (auto& each : cases) {
        Cards hand = cards(each.hand);
        Board board;
        // The player has to exist before he can get cards, and updatePlayerInfo() accepts only a
        // list, here of one record.
        board.updatePlayerInfo({{{"uid", 5}, {"pn", 1}, {"pos", 3}}});
        board.getUserByPlayerNo(1)->cardList = hand;
        EXPECT_EQ(board.isAutoWin(1), each.withoutColour) << each.hand;
        EXPECT_EQ(Rule::checkMauBinhType(hand), each.type) << each.hand;
    }
    // Backs have no suit, so they would show no red card and could pass for thirteen black ones.
    // The check for real cards comes before the colours.
    Cards backs(13, 53);
    EXPECT_EQ(Rule::checkMauBinhType(backs), 0);
}

TEST(RulesTest, ArrangesAHand) {
    // In the first row, 10 to ace would be the higher straight flush, but would leave only the
    // flush 9h 5h 4h 3h 2h. In the second, the low 5 and 7 go with the fours of a kind, and the
    // first chi keeps K J 9.
    struct {
        const char *hand, *first, *middle, *last;
    } cases[] = {{"Ah 2h 3h 4h 5h 9h 10h Jh Qh Kh 7s 7d 2c", "7d 7s 2c", "Kh Qh Jh 10h 9h", "Ah 5h 4h 3h 2h"},
                 {"3s 3c 3d 3h 2s 2c 2d 2h 5s 7c 9d Jh Ks", "Ks Jh 9d", "7c 2h 2d 2c 2s", "5s 3h 3d 3c 3s"},
                 {"As Ks Kc Qd Jh 9c 8d 7h 6s 4d 4h 3c 2s", "Qd Jh 9c", "As 8d 7h 6s 3c", "Kc Ks 4h 4d 2s"},
                 {"Ah 2h 3h 4h 5h Ks Kc Kd 9s 9c 7d 8s Jc", "Jc 8s 7d", "Kd Kc Ks 9c 9s", "Ah 5h 4h 3h 2h"}};
    base::Random random(1);
    for (auto& each : cases) {
        Cards hand = cards(each.hand);
        for (int i = 0; i < 5; ++i) {
            // splitChi() sorts each chi, so the order within a group doesn't matter to the
            // expected text.
            Arrangement chi = Rule::splitChi(Rule::getListCardToiUu(hand));
            EXPECT_EQ(name(chi[0].cardList), each.first);
            EXPECT_EQ(name(chi[1].cardList), each.middle);
            EXPECT_EQ(name(chi[2].cardList), each.last);
            // The first round takes the hand as written, the other four take it shuffled, and all
            // have to give the same arrangement.
            random.shuffle(hand);
        }
    }
}

TEST(RulesTest, FoulsNoHandThatItArranges) {
    base::Random random(1);
    for (int i = 0; i < 20000; ++i) {
        Cards deck = cards::shuffledDeck(random);
        Cards hand(deck.begin(), deck.begin() + 13), arranged = Rule::getListCardToiUu(hand);
        // No card may be lost, doubled or exchanged. `hand` is still as dealt, because
        // getListCardToiUu() takes it by value.
        ASSERT_THAT(arranged, UnorderedElementsAreArray(hand));
        ASSERT_EQ(XapXamUser().CheckCHI(arranged), 0) << name(arranged);
    }
}

// Whatever a server sends: the sanitizers watch.
TEST(RulesTest, ReadsNothingOutsideItsTables) {
    base::Random random(1);
    auto list = [&] {
        // From no card up to more than a hand, with duplicates and with ids on both sides of the
        // valid 0 to 51.
        Cards cards(static_cast<std::size_t>(random.below(21)));
        for (int& card : cards) card = random.between(-5, 60);
        return cards;
    };
    // One board for all rounds, so that each update meets what the earlier ones left behind.
    Board board;
    for (int i = 0; i < 100000; ++i) {
        const Cards given = list(), other = list();
        // The functions of one such list need the same signature, which is why they are grouped by
        // how they take their cards. Their results don't matter here.
        for (auto test : {Rule::IsDOI, Rule::IsBA, Rule::IsTUQUI, Rule::IsTHUNG, Rule::HasSANHFrom2ToA,
                          Rule::IsCU, Rule::kiemTraBaChiThung, Rule::kiemTraMauBinh3ChiSanh})
            test(given);
        for (auto test : {Rule::IsXAM, Rule::IsTHU, Rule::IsZACH, Rule::kiemTraSauDoi}) test(given);
        for (auto test :
             {Rule::HasTUQUI, Rule::IsSANH, Rule::IsSANH12345, Rule::IsSANH10JQKA, Rule::IsTHUNGPHASANH}) {
            // A new copy for each function, or the first one to sort would hide the raw order from
            // the rest.
            Cards cards = given;
            test(cards);
        }
        for (auto change : {Rule::XepGiam, Rule::XepTang, Rule::SwapA}) {
            Cards cards = given;
            change(cards);
        }
        for (auto count : {Rule::GetAmountBA, Rule::GetAmountDOI, Rule::GetType}) {
            Cards cards = given;
            count(cards);
        }
        for (auto find :
             {Rule::GetBA, Rule::GetDOI, Rule::newGetThungPhaSanh, Rule::getThungPhaSanh,
              Rule::getHighestTuQuy, Rule::getHighestCuLu, Rule::getHighestThung, Rule::getHighestSanh,
              Rule::getHighestSamCo, Rule::getHighestThu, Rule::getHighestDoi, Rule::getHighestMauThau})
            find(given);
        for (int card : given) {
            int picture = Rule::getCard(card);
            ASSERT_TRUE(picture >= 0 && picture <= 52);
            // The id serves as the suit too, so that suits outside 1 to 4 are tried.
            Rule::TachBai(given, card);
        }
        Rule::SortStyle(given, i % 2);
        Rule::getOptimizeChi(given, i % 2);
        Rule::getListCardToiUu(given);
        Rule::removeCard(given, other);
        Rule::CompareEqualRAC(given, other);
        // The second chi often takes over the stored type of the first, however odd, since only
        // equal types get as far as comparing cards.
        Chi first{given, random.between(-5, 60)}, second{other, random.below(2) ? first.typeChi : 3};
        // This comes before the computed comparison, which sorts both lists.
        Rule::CompareEqualCHI(first, second, false);
        Rule::CompareEqualCHI(first, second);
        Rule::CompareNotEqualCHI(first, second);
        // Numbers instead of records: the value is an array, so it passes the first check and
        // reaches setPlayers().
        board.updatePlayerInfo(Json(given));
        int player = random.between(-5, 60);
        if (XapXamUser* user = board.getUserByPlayerNo(player)) {
            // The count needn't be thirteen: splitChi() puts everything from the ninth card on
            // into the last chi, and short lists leave chi empty.
            user->CheckCHI(given);
            user->cardList = other;
        }
        board.isAutoWin(player);
        board.isAllMB();
        board.getNumPlaying();
        XapXamRequests::getListCardBinh(readCards(Json(given)));
    }
}

} // namespace
