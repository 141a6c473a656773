/*
 * Runs a match from the deal to the payment. deal hands out ten cards and either starts the timer
 * for a hand that wins at once or asks everybody about Sâm, with turn at 0. answer ends that stage
 * through giveTurn, and from then on take, playFor and timeIsUp lead to layDown or pass, which
 * hand the turn on until finish settles the stakes. toBeat and leader hold the play on the table
 * and who made it, and winner above 0 means the match is decided. Players are numbered from 1.
 */
#include "club/SamLocDealer.h"
#include "base/Text.h"
#include "club/Foreign.h"
#include "club/Person.h"
#include "club/SamLocBot.h"
#include "games/samloc/rules/SamLocConstants.h"
#include "games/samloc/rules/SamLocProtocol.h"

namespace club {

using Command = samloc::SamLocCommand;
using Keys = samloc::SamLocJSONKeys;
using Rule = samloc::SamLocRule;
using Constants = samloc::SamLocConstants;

namespace {

constexpr int handSize = 10, allTen = 15, highStake = 20, perCutTwo = 10;

std::string listed(const cards::Cards& cards) {
    std::vector<std::string> ids;
    for (int card : cards) ids.push_back(std::to_string(card));
    return base::join(ids, ":");
}

} // namespace

// --- Before the first turn.

void SamLocDealer::deal() {
    auto deck = cards::shuffledDeck(base::Loop::current().random);
    hands.assign(static_cast<std::size_t>(table.count()), {});
    toBeat.clear();
    turn = leader = caller = 0;
    // winner still holds the last match's number here, so first must be set before it is cleared.
    // If the table has shrunk and that number is gone, player 1 begins.
    first = winner >= 1 && winner <= table.count() ? winner : 1; // of the last match
    winner = 0;
    auto from = deck.begin();
    for (int number = 1; number <= table.count(); ++number, from += handSize) {
        auto& own = hand(number);
        own.cards.assign(from, from + handSize);
        cards::sortDown(own.cards);
        own.autoWin = kindOf(own.cards);
        // Where two hands win at once, the lower number takes it.
        if (own.autoWin > 0 && winner == 0) winner = number;
    }
    // Receiver 0 has no hand and gets an empty list; each player sees only his own cards.
    table.tell([&](int receiver) -> Json {
        return {{Keys::COMMAND, Command::RAND_CARD},
                {Keys::LIST_CARD, receiver ? hand(receiver).cards : Cards()},
                {Keys::PLAYER_GO_FIRST, first},
                {Keys::DEALING_TIME_OUT, 10},
                {Keys::STT_MATCH, matches},
                {Keys::AUTO_WIN, winner > 0},
                {Keys::UPDATE_PLAYER_INFO, players()},
                {Keys::START_TIME, startTime()}};
    });
    ++matches;
    // Nobody is asked for anything; the timer calls finish after 2.5 seconds.
    if (winner > 0) return instantWin.restart();
    std::vector<int> everybody(hands.size());
    std::iota(everybody.begin(), everybody.end(), 1);
    table.ask(everybody, std::chrono::seconds(12)); // ten, and the deal
}

// The first kind that fits counts, so the order decides where a hand fits two. 0 means an ordinary
// hand.
int SamLocDealer::kindOf(const Cards& cards) const {
    Cards sorted = cards;
    auto counts = cards::countRanks(cards);
    auto pairs = std::ranges::count_if(counts, [](int count) { return count >= 2; });
    bool isOneColor = std::ranges::all_of(
        cards, [&](int card) { return Rule::getColor(card) == Rule::getColor(cards[0]); });
    bool playsPoor = base::text(table.setup, "rules") == "1";
    return Rule::isSanh(cards)                                 ? Constants::SANH_RONG
           : !Rule::getTuQuy(cards, 2).empty()                 ? Constants::TU_QUY_2
           : isOneColor                                        ? Constants::ALL_CARD_SAME_COLOR
           : Rule::getXamCo(sorted).size() == 9                ? Constants::BA_XAM_CO
           : pairs == 5                                        ? Constants::NAM_DOI
           : playsPoor && Rule::isSamGiau_SamNgheo(cards) == 1 ? Constants::SAM_NGHEO_SAM_GIAU
                                                               : 0;
}

// The first call of Sâm ends the stage, since giveTurn sets turn and later answers stop at the
// first line. Without a call, the last one to decline starts the play.
void SamLocDealer::answer(int player, bool isSam) {
    if (turn > 0 || !table.isAsked(player)) return;
    // Must come before the loop below, or the last to decline would still be waited for.
    table.answered(player);
    if (isSam) {
        caller = player;
        table.tell({{Keys::COMMAND, Command::SAM}, {Keys::PLAYER_NO, player}});
        return giveTurn(player, true);
    }
    if (hasHabit("all hear who declines"))
        table.tell({{Keys::COMMAND, Command::SAM}, {Keys::PLAYER_NO, player}, {Keys::IS_SAM, false}});
    for (int number = 1; number <= table.count(); ++number) {
        if (table.isAsked(number)) return;
    }
    // The search begins behind the number it gets, so first - 1 makes first himself the one to be
    // tried first. With first at 1 and four players, 0 % 4 + 1 is 1.
    giveTurn(nextInRound(first - 1), true);
}

// --- Turns.

void SamLocDealer::take(int player, const Json& move) {
    int command = base::integer(move, Keys::COMMAND);
    if (command == Command::SAM) answer(player, base::flag(move, Keys::IS_SAM));
    // Who leads a round has nothing to pass on and must play.
    if (command == Command::PASS_PLAY && turn == player && !toBeat.empty()) pass(player);
    if (command != Command::DOWN_CARD) return;
    Cards cards = cards::readCards(base::member(move, Keys::CARDS));
    if (isAllowed(player, cards)) return layDown(player, cards);
    if (hasHabit("a play that isn't allowed is passed over")) return;
    if (hasHabit("a play is refused like anything else")) {
        return table.player(player).person->say("err", {{"ec", 21}, {"msg", "Bài không hợp lệ"}});
    }
    table.tell(player, {{Keys::COMMAND, Command::DOWN_CARD},
                        {Keys::PLAYER_NO, player},
                        {Keys::ERROR_MSG, "Bài không hợp lệ"}});
}

void SamLocDealer::playFor(int player) {
    if (turn == 0) return answer(player, SamLocBot::callsSam(hand(player).cards));
    Cards cards = SamLocBot::choose(hand(player).cards, toBeat);
    cards.empty() ? pass(player) : layDown(player, cards);
}

// A leader can't pass, so a play is made for him; otherwise silence means no Sâm, or a pass.
void SamLocDealer::timeIsUp(int player) {
    if (turn == 0) return answer(player, false);
    toBeat.empty() ? playFor(player) : pass(player);
}

void SamLocDealer::takeTurn(int player, bool isNewRound) {
    if (isNewRound) {
        toBeat.clear();
        // Those who left are cleared too, but isOut still keeps them from the turn.
        for (auto& each : hands) each.hasPassed = false;
    }
    turn = player;
    table.ask(player);
}

void SamLocDealer::giveTurn(int player, bool isNewRound) {
    Json named{{Keys::COMMAND, Command::NEXT_PLAYER},
               {Keys::PLAYER_NO, player},
               {Keys::IS_END_ROUND, isNewRound},
               {Keys::IS_IN_ROUND, true}};
    if (isForeign) named.erase(Keys::IS_IN_ROUND);
    table.tell(named);
    takeTurn(player, isNewRound);
}

// Who has the turn now is named with it, and isn't named again. Some name whoever sits behind him, though
// nothing changes.
void SamLocDealer::playerLeft(int player) {
    // The match is decided, and finish has run or will be called by the timer.
    if (winner > 0) return;
    hand(player).hasPassed = true;
    std::vector<int> others;
    // The table must have marked him as gone before this, or he would count among the others.
    for (int number = 1; number <= table.count(); ++number) {
        if (!isOut(number)) others.push_back(number);
    }
    bool movesOn = turn == player && others.size() > 1;
    auto [next, isNewRound] = movesOn ? nextAfter(player) : std::pair(turn, false);
    table.tell({{Keys::COMMAND, Command::USER_LEAVE},
                {Keys::PLAYER_NO, player},
                {Keys::NEXT_PLAYER, isForeign && !movesOn ? player % table.count() + 1 : next},
                {Keys::IS_END_ROUND, isNewRound},
                {Keys::IS_IN_ROUND, true}});
    if (others.size() == 1) {
        winner = others[0];
        return finish();
    }
    if (movesOn) takeTurn(next, isNewRound);
    // Before the first turn his leaving counts as a no, so the others needn't wait for him.
    if (turn == 0) answer(player, false);
}

bool SamLocDealer::isAllowed(int player, const Cards& cards) {
    if (turn != player || Rule::getType(cards) == 0) return false;
    Cards own = hand(player).cards;
    // Cards are struck from a copy of the hand, so one that isn't in it, or is listed twice,
    // fails.
    if (!std::ranges::all_of(cards, [&](int card) { return std::erase(own, card) > 0; })) return false;
    Cards before = toBeat, fresh = cards;
    return before.empty() || Rule::checkToDown(before, fresh);
}

void SamLocDealer::layDown(int player, const Cards& cards) {
    auto& own = hand(player);
    for (int card : cards) std::erase(own.cards, card);
    // He hasn't passed, so if all others have, the search comes round to himself and he starts a
    // new round.
    int next = nextInRound(player);
    bool isToldLater =
        !own.cards.empty() && next != player && hasHabit("the next player is named before a play");
    Json play{{Keys::COMMAND, Command::DOWN_CARD},
              {Keys::PLAYER_NO, player},
              {Keys::LIST_CARD, cards},
              {Keys::IS_BAO, own.cards.size() == 1}};
    if (!isToldLater) table.tell(play);
    // Reads toBeat and leader of the play before, so it must run before they are set.
    payCut(player, cards);
    toBeat = cards;
    leader = player;
    if (own.cards.empty()) {
        winner = player;
        return finish();
    }
    giveTurn(next, next == player);
    if (isToldLater) table.tell(play);
}

// Fours on 2s.
void SamLocDealer::payCut(int player, const Cards& cards) {
    int before = Rule::getType(toBeat), type = Rule::getType(cards);
    bool cuts =
        (before == Rule::COCHAI || before == Rule::DOIHAI) && (type == Rule::TUQUY || type == Rule::HAITUQUY);
    if (!cuts) return;
    int twos = static_cast<int>(toBeat.size());
    hand(player).cutTwos += twos;
    // With a bet of 100, a pair of 2s costs 10 * 2 * 100 = 2000, or whatever the leader has if
    // that is less.
    double coins = std::min(perCutTwo * twos * table.bet(), table.player(leader).coins());
    table.pay(leader, -coins);
    table.pay(player, coins);
    table.tell({{Keys::COMMAND, Command::END_ROUND},
                {Keys::PLAYER_CHAT_HEO, table.player(player).seat},
                {Keys::PLAYER_BI_CHAT_HEO, table.player(leader).seat},
                {Keys::COIN_WIN, coins},
                {Keys::COIN_LOSE, -coins}});
}

void SamLocDealer::pass(int player) {
    // Set first, or nextInRound would come round to him and find him still in.
    hand(player).hasPassed = true;
    auto [next, isNewRound] = nextAfter(player);
    table.tell(
        {{Keys::COMMAND, Command::PASS_PLAY}, {Keys::PLAYER_NO, player}, {Keys::IS_END_ROUND, isNewRound}});
    giveTurn(next, isNewRound);
}

// Where nobody else is left in the round, the next one leads.
std::pair<int, bool> SamLocDealer::nextAfter(int player) {
    int next = nextInRound(player);
    // Once the turn comes back to the leader, he opens a new round. If he has left, nobody may be
    // found: with leader 2 gone, 1 and 3 passed and 4 passing, the result is 0, and the loop below
    // goes from 4 to 1.
    if (next > 0) return {next, next == leader};
    do player = player % table.count() + 1;
    while (isOut(player));
    return {player, true};
}

int SamLocDealer::nextInRound(int player) {
    for (int i = 0; i < table.count(); ++i) {
        player = player % table.count() + 1;
        if (!hand(player).hasPassed && !isOut(player)) return player;
    }
    return 0;
}

// --- The end.

void SamLocDealer::pay(int from, int to, int bets) {
    // Losses already noted lower what he can still pay, but wins don't raise it. A caller with
    // 5000 coins at a bet of 100 owes three players 2000 each: they get 2000, 2000 and the last
    // 1000.
    double coins = std::min(bets * table.bet(), table.player(from).coins() + std::min(0.0, hand(from).won));
    hand(from).won -= coins;
    hand(to).won += coins;
}

void SamLocDealer::finish() {
    auto left = [&](int number) { return static_cast<int>(hand(number).cards.size()); };
    bool isInstant = hand(winner).autoWin > 0;
    for (int number = 1; number <= table.count(); ++number) {
        // A failed caller alone pays everybody 20 bets, and the others owe the winner nothing.
        if (caller > 0 && caller != winner) {
            if (number != caller) pay(caller, number, highStake);
        } else if (number != winner) {
            // At a bet of 100, four cards left cost 400, and all ten 1500.
            int owed = isInstant || caller > 0 ? highStake : left(number) == handSize ? allTen : left(number);
            pay(number, winner, owed);
        }
    }
    Json held = Json::array(), rows = Json::array();
    std::vector<std::string> records;
    for (int number = 1; number <= table.count(); ++number) {
        auto& player = table.player(number);
        auto& own = hand(number);
        held.push_back(own.cards);
        rows.push_back({player.id(), own.won, player.coins(), 1, 0, player.nick()});
        int rank = 1;
        // The winner is ahead of everybody, even when he still holds cards. A winner and others
        // with 3, 3 and 7 left get ranks 1, 2, 2 and 4.
        for (int other = 1; other <= table.count(); ++other)
            rank += number != winner && (other == winner || left(other) < left(number));
        records.push_back(base::join(
            {std::to_string(player.id()), player.nick(), listed(own.cards),
             std::to_string(number == winner ? own.autoWin : 0), "0", "0", std::to_string(number),
             std::to_string(rank), std::to_string(left(number)), "0", std::to_string(own.cutTwos), "0",
             base::numberText(own.won), std::to_string(player.seat), player.hasLeft ? "true" : "false"},
            ","));
    }
    // The stakes move only now, as pay above measures its limit by coins that must not yet include
    // won.
    for (int number = 1; number <= table.count(); ++number) table.pay(number, hand(number).won);
    table.tell({{Keys::COMMAND, Command::REMAIN_CARD}, {Keys::LIST_CARD, held}});
    table.end(rows, base::join(records, "|") + "@@@");
}

// --- The match as it stands.

Json SamLocDealer::players() const {
    Json all = Json::array();
    for (int number = 1; number <= table.count(); ++number) {
        auto& player = table.player(number);
        all.push_back({{Keys::UserID, player.id()},
                       {Keys::PLAYER_NO, number},
                       {Keys::Position, player.seat},
                       {Keys::PLAYER_STATUS, player.hasLeft ? 1 : 0}});
    }
    return all;
}

Json SamLocDealer::viewerSnapshot() {
    return {{Keys::MATCH_DATA, players()}, {Keys::START_TIME, startTime()}};
}

Json SamLocDealer::snapshotAtRest(bool) {
    return hasHabit("between two matches nobody plays") ? Json{{Keys::MATCH_DATA, Json::array()}}
                                                        : Json{{Keys::IS_END_MATCH, true}};
}

Json SamLocDealer::snapshot(int player) {
    // Starts from what a viewer gets and adds the running round; player 0 gets no cards.
    Json match = viewerSnapshot();
    match.update({{Keys::IS_END_MATCH, false},
                  {Keys::LIST_DOWN_CARDS, toBeat},
                  {Keys::PREV_PLAYER_NO, leader},
                  {Keys::CURRENT_PLAYER_NO, turn},
                  {Keys::TIME_OUT, table.timeLeft() / std::chrono::milliseconds(1)},
                  {Keys::CARDS, player ? hand(player).cards : Cards()}});
    if (hasHabit("nobody hears how long a turn still lasts")) match.erase(Keys::TIME_OUT);
    return match;
}

} // namespace club
