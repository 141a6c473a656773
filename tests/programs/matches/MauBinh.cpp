/*
 * Plays matches through a LocalTable and judges them by its answers alone. Requests go in through
 * ask, the callback gathers the answers in one vector, and the loop's clock is moved on until the
 * match should be over. playMatch then takes the last two answers, the hands and the results, and
 * has them checked for missing cards and for points and coins that don't balance.
 */
#include "club/LocalTable.h"
#include "games/maubinh/offline/MauBinhAI.h"
#include "games/maubinh/rules/Board.h"
#include "matches/Games.h"
#include <bitset>

namespace matches {

namespace {

using namespace maubinh;
using namespace std::chrono_literals;
using base::element, base::integer, base::member, base::number;
using Keys = BXXJSONKeys;

// Sits at a table in place of a person, readies with the arrangement that a bot would choose or not at all,
// and judges what came of the match.
class Referee : public base::Tied {
public:
    explicit Referee(Tally& tally) : tally(tally) {}

    void playMatch(bool readies) {
        // The checks below go by the number and position of the answers, so those of the match
        // before must be gone.
        answers.clear();
        table.ask("rsg");
        check(answers.size() == 1, "nothing was dealt");
        Cards hand = readCards(member(answers[0], Keys::LIST_CARD));
        Cards sorted = hand;
        check(integer(answers[0], Keys::MAUBINH_TYPE) == XapXamRule::checkMauBinhType(sorted),
              "a special hand isn't told, or another one");
        Cards mine = sorted;
        if (readies) {
            mine = XapXamRule::getListCardToiUu(hand);
            table.ask(BXXCommand::GAME, XapXamRequests::binhXong(1, mine, ""));
            check(answers.size() == 2, "the player's arrangement isn't taken");
        }
        base::Loop::current().advance(1min);
        // The deal, the reply to the arrangement, the showdown and the end make 4; without
        // readying there is no reply, which leaves 3.
        check(answers.size() == (readies ? 4 : 3), "the match doesn't end as it should");
        const Json &showDown = answers[answers.size() - 2], &end = answers.back();
        Cards shown = readCards(element(member(showDown, Keys::LIST_CARD), 0));
        check(shown == mine || (!readies && shown == hand), "the player's cards aren't scored as they lay");
        judgeHands(member(showDown, Keys::LIST_CARD));
        judgeResults(member(showDown, Keys::RESULT_DATA), member(end, "rd"));
    }

private:
    static void judgeHands(const Json& hands) {
        std::bitset<52> seen;
        for (std::size_t i = 0; i < 4; ++i) {
            Cards cards = readCards(element(hands, i));
            for (int card : cards) seen.set(static_cast<std::size_t>(card));
            check(cards.size() == 13, "a hand that isn't thirteen cards");
            // Seat 0 is exempt, since its cards may lie unarranged when it hasn't readied.
            check(i == 0 || XapXamUser().CheckCHI(cards) == 0, "a bot has fouled its hand");
        }
        check(seen.all(), "cards are missing at the end");
    }

    void judgeResults(const Json& results, const Json& rows) {
        for (std::size_t count = 1; count <= 8; ++count) {
            int sum = 0;
            // What one seat gains in a count the others lose, so the four entries cancel out.
            for (std::size_t i = 0; i < 4; ++i) sum += integer(element(element(results, i), count));
            check(sum == 0,
                  "count " + std::to_string(count) + " of the results adds up to " + std::to_string(sum));
        }
        double coins = 0;
        for (std::size_t i = 0; i < 4; ++i) {
            const Json &result = element(results, i), &row = element(rows, i);
            double won = number(element(row, 1));
            // A chi of 3 must pay 300 coins, and one of -2 must cost 200.
            check(won == 100 * integer(element(result, 1)), "coins that don't follow from the chi");
            // Losses are left out, so coins that pass from loser to winner count once.
            tally.coins += std::max(0.0, won);
            coins += number(element(row, 2));
        }
        check(coins == 400000, "the table's coins are " + std::to_string(coins));
        ++tally.plays;
    }

    Tally& tally;
    std::vector<Json> answers;
    offline::MauBinhAI engine;
    LocalTable table{
        engine, {this, [this](const net::RequestCommand& answer) { answers.push_back(answer.content); }}};
};

} // namespace

Tally playMauBinh(int count, std::uint64_t seed) {
    return playTables(count, seed, [](int number, int& match, Tally& tally) {
        Referee referee(tally);
        // Every fourth match goes unreadied, counted across tables: 4 and 8 at the first, then 2,
        // 6 and 10 at the second, where tally.matches is 10.
        for (match = 1; match <= number; ++match) referee.playMatch((tally.matches + match) % 4 != 0);
    });
}

} // namespace matches
