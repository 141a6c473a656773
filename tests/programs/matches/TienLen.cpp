/*
 * Plays matches against an offline server and checks them as they run. The server reports through
 * the table's overrides: playMove sorts its messages to the handlers below, which compare each
 * with a board kept by the referee itself and then bring that board up to date. A turn for player
 * 1 puts a move on the loop, whose answer comes back as a message like anybody else's. A deal
 * opens the match and showResult closes it, while playMatch moves the clock on in between.
 */
#include "base/Loop.h"
#include "base/Text.h"
#include "games/tienlen/offline/AIEngine.h"
#include "games/tienlen/offline/Server.h"
#include "games/tienlen/rules/TienLenBoard.h"
#include "matches/Games.h"
#include <bitset>
#include <nlohmann/json.hpp>

namespace matches {

namespace {

using namespace tienlen;
using namespace std::chrono_literals;
using base::flag, base::integer, base::member;
using Keys = TLMNJSONKeys;

// Sits at a table in place of a person, and plays as the bots do. All that it knows of a match comes from the
// messages; by them it judges every play of every seat.
class Referee : public offline::OfflineTable, public base::Tied {
public:
    // The body runs once all members exist, so balances, declared after the server, is ready for
    // showCoins.
    explicit Referee(Tally& tally) : tally(tally) { server.showAllCoins(); }

    void playMatch() {
        server.aiStartGame();
        check(isRunning, "nothing was dealt");
        // Bots and referee act only as the clock moves. After 30 steps of a minute without a
        // result the match counts as stuck.
        for (int minutes = 0; isRunning; ++minutes) {
            check(minutes < 30, "the match doesn't end");
            base::Loop::current().advance(60s);
        }
        double sum = 0;
        for (auto& [user, coins] : balances) sum += coins;
        check(balances.size() == 4 && std::abs(sum - 400000) < 0.001,
              "the table's coins are " + std::to_string(sum));
    }

    void playMove(const Json& message) override {
        int command = integer(message, Keys::COMMAND, -1);
        // A deal may come only between matches, and any other message only during one.
        check(isRunning == (command != TLMNCommand::RAND_CARD), "a message at the wrong time");
        int player = integer(message, Keys::PLAYER_NO);
        switch (command) {
        case TLMNCommand::RAND_CARD: dealt(message); break;
        case TLMNCommand::AUTO_WIN: check(board.isAutoWin, "an instant win that the deal didn't hold"); break;
        case TLMNCommand::DOWN_CARD: played(player, readCards(member(message, Keys::LIST_CARD))); break;
        case TLMNCommand::PASS_PLAY: passed(player, flag(message, Keys::IS_END_ROUND)); break;
        case TLMNCommand::NEXT_PLAYER:
            turned(player, flag(message, Keys::IS_END_ROUND), integer(message, Keys::INHERITANCE_NOPLAYER));
            break;
        case TLMNCommand::REMAIN_CARD: shown(member(message, Keys::LIST_CARD)); break;
        case TLMNCommand::END_ROUND: tally.coins += base::number(message, Keys::COIN_WIN); break;
        case TLMNCommand::LIST_USER_FINISH:
            // The user's id is made from the player number: 2 becomes 222222.
            for (auto& each : base::listOf(message, Keys::PLAYER_NO)) board.userExit(111111 * integer(each));
            break;
        case TLMNCommand::USER_FINISH:
        case TLMNCommand::ACTIVE_LAY_LUOT: break;
        default: check(false, "an unknown message: " + std::to_string(command));
        }
    }
    void showCoins(base::Id userId, double coins) override { balances[userId] = coins; }
    std::string playerName() const override { return "Referee"; }

    void showResult(const Json& rows, const std::string& moreInfo) override {
        check(isRunning && wereHandsShown, "a result at the wrong time");
        check(rows.size() == 4 && base::split(moreInfo, "|").size() == 4, "a result without everybody");
        for (auto& row : rows) {
            double won = base::number(row[1]);
            tally.coins += std::max(0.0, won);
            // The balance last told by showCoins must be the row's third value plus what was won:
            // 100000 and a win of 500 need 100500.
            check(std::abs(balances[integer(row[0])] - base::number(row[2]) - won) < 0.001,
                  "coins that don't add up");
        }
        // Ends the waiting loop in playMatch and allows the next deal.
        isRunning = false;
    }

private:
    void dealt(const Json& deal) {
        isRunning = true;
        wereHandsShown = false;
        board.updatePlayerInfo(member(deal, Keys::UPDATE_PLAYER_INFO));
        board.currentPlayer = integer(deal, Keys::PLAYER_GO_FIRST);
        board.isAutoWin = flag(deal, Keys::AUTO_WIN);
        board.cardFirstPlay = integer(deal, Keys::CARD_FIRST_PLAY);
        check(board.totalPlayer == 4 && board.getUserByPlayerNo(board.currentPlayer),
              "a deal without its players");
        // Match number 0 must name a card to open with, 0 or above; a later match must give a
        // negative number.
        check((integer(deal, Keys::STT_MATCH) == 0) == (board.cardFirstPlay >= 0),
              "a wrong card to begin with");
        hand = readCards(member(deal, Keys::LIST_CARD));
        seen.reset();
        held.fill(13);
        havePassed.reset();
        if (board.isAutoWin) {
            // As from the table, whose cards lie only after the match is settled: it changes nothing.
            base::Loop::current().after(4s, this,
                                        [this] { server.handlePlayMoveRequest(0, TLMNRequests::autoWin()); });
        } else {
            playIfMyTurn();
        }
    }

    // Judges a play against the board as it lay before, so the cards on the table are replaced
    // only after the checks.
    void played(int player, Cards cards) {
        ++tally.plays;
        std::string who = "player " + std::to_string(player);
        TienLenUser* user = board.getUserByPlayerNo(player);
        check(user && player == board.currentPlayer, who + " plays out of turn");
        // Read from the back the cards must rise: 40, 12, 3 passes, and 3, 12 doesn't.
        check(std::is_sorted(cards.rbegin(), cards.rend()), who + "'s cards don't go out highest first");
        check(board.checkCardsToDown(cards, user),
              who + " plays " + Json(cards).dump() + " on " + Json(board.currentCards).dump());
        for (int card : cards) take(card);
        held[player - 1] -= static_cast<int>(cards.size());
        // The referee's own cards leave its hand here, when the server reports the play, and not
        // when playMyTurn asks for it.
        if (player == 1)
            std::erase_if(hand, [&](int card) { return TienLenMNRule::isExistInThisArr(card, cards); });
        board.cardFirstPlay = -1;
        board.currentCards = cards;
        lastPlayer = player;
        // No player has number 0, so another play fails until turned names the next one.
        board.currentPlayer = 0;
    }

    // A pass needs cards to pass on: whoever leads a round must play.
    void passed(int player, bool isEndRound) {
        check(player == board.currentPlayer && !board.currentCards.empty(), "a pass that isn't allowed");
        havePassed.set(static_cast<std::size_t>(player));
        if (isEndRound) board.currentCards.clear();
    }

    void turned(int player, bool isNewRound, int heir) {
        check(player >= 1 && player <= 4 && held[player - 1] > 0, "the turn of a player who has no cards");
        if (isNewRound) {
            // The lead belongs to whoever played last, or to the next available user. If player 2
            // played last but is gone and getNextUser gives 3, player 3 must lead and the heir
            // must be 3; if 2 is still there, the heir must be -1.
            int leader = lastPlayer;
            while (!board.getUserByPlayerNo(leader)->isAvailable) leader = board.getNextUser(leader);
            check(player == leader, "a round that isn't led by whoever played last, or his heir");
            check(heir == (leader == lastPlayer ? -1 : leader), "a wrong heir");
            // Must come before the check below, or a player who passed in the old round couldn't
            // lead the new one.
            havePassed.reset();
            board.currentCards.clear();
        }
        check(!havePassed[player], "the turn of a player who has passed");
        board.currentPlayer = player;
        playIfMyTurn();
    }

    void shown(const Json& hands) {
        wereHandsShown = true;
        check(hands.size() == 4, "not everybody's cards are shown");
        for (std::size_t i = 0; i < 4; ++i) {
            Cards cards = readCards(hands[i]);
            // The server's hands must be as large as the plays left them, and the referee's own
            // must match card for card, order included.
            check(static_cast<int>(cards.size()) == held[i] && (i > 0 || cards == hand),
                  "a wrong hand at the end");
            // Cards already played are marked too, so a card both played and still held is caught
            // here, and all 52 must be marked afterwards.
            for (int card : cards) take(card);
        }
        check(seen.all(), "cards are missing at the end");
    }

    void take(int card) {
        check(!seen[card], "card " + std::to_string(card) + " came twice");
        seen.set(static_cast<std::size_t>(card));
    }

    void playIfMyTurn() {
        // The move waits on the loop, so the server isn't called again from inside the message
        // that it is just sending.
        if (board.currentPlayer == 1) base::Loop::current().after(2s, this, &Referee::playMyTurn);
    }
    void playMyTurn() {
        // An empty table means leading the round; cardFirstPlay is -1 once the match's first cards
        // are down. An empty choice is sent as a pass.
        Cards cards = board.currentCards.empty() ? engine.selectCardForFirstPlay(hand, board.cardFirstPlay)
                                                 : engine.selectCardForNextPlay(board.currentCards, hand);
        server.handlePlayMoveRequest(1, cards.empty() ? TLMNRequests::passPlay(1, "")
                                                      : TLMNRequests::downCard(cards, 1, ""));
    }

    Tally& tally;
    offline::Server server{*this};
    offline::AIEngine engine;
    // Built from the messages alone, so that the server's word can be checked against it.
    TienLenBoard board;
    Cards hand;
    int lastPlayer = 0;        // who has laid down the last cards
    // Player 1 is at index 0, unlike in havePassed, whose fifth bit lets player numbers serve as
    // indexes.
    std::array<int, 4> held{}; // cards in each hand
    std::bitset<52> seen;      // played, or shown at the end
    std::bitset<5> havePassed; // in this round, by player number
    // Carried from match to match at the same table; the sum must stay 400000.
    std::map<base::Id, double> balances;
    bool isRunning = false, wereHandsShown = false;
};

} // namespace

Tally playTienLen(int count, std::uint64_t seed) {
    return playTables(count, seed, [](int number, int& match, Tally& tally) {
        // One referee serves the whole table, so coins and match numbers run on between its
        // matches.
        Referee table(tally);
        for (match = 1; match <= number; ++match) table.playMatch();
    });
}

} // namespace matches
