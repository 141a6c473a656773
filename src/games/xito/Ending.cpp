#include "base/Text.h"
#include "games/xito/GUIProcess.h"
#include "games/xito/XiTo4.h"
#include "games/xito/rules/XiToRule.h"
#include "session/Global.h"
#include "stage/Stage.h"
#include "table/ResultLine.h"
#include <nlohmann/json.hpp>

// The end of a match, and one that is under way when the player comes to the table or back to it.
namespace xito {

using namespace std::chrono_literals;
using Keys = XiToJSONKeys;
using Tag = betting::UserSeat_mc::Tag;
using session::Global;

namespace {

bool isHand(int result) { return result >= XiToRule::MAU_THAU && result <= XiToRule::THUNG_PHA_SANH; }

} // namespace

// "lc" has the face-down card of each player in "lpn".
void GUIProcess::reveal(const std::string& list) {
    auto parsed = base::parseJson(list);
    if (!parsed) return;
    auto& players = base::listOf(*parsed, Keys::LIST_PLAYER_NO);
    auto& cards = base::listOf(*parsed, Keys::LIST_CARD);
    for (std::size_t i = 0; i < std::min(players.size(), cards.size()); ++i) {
        auto seat = gameMovie.seatOf(base::integer(players[i]));
        int card = base::integer(cards[i], -1);
        if (!seat || !cards::isCard(card)) continue;
        Cards row = seat->row->Cards();
        auto hidden = std::ranges::find(row, cards::back);
        if (hidden != row.end()) seat->row->turn(static_cast<std::size_t>(hidden - row.begin()), card);
    }
}

void GUIProcess::markHand(const MoreInfo& record, bool hasWon) {
    auto seat = gameMovie.seatOf(record.playerNo);
    if (!seat || !isHand(record.result) || seat->hasFolded()) return;
    Cards made = XiToRule::getCompoCardlist(seat->row->Cards(), record.result);
    if (made.empty()) return;
    if (record.result == XiToRule::MAU_THAU) made.assign(1, std::ranges::max(made));
    seat->showMade(made, hasWon);
    seat->showHand(HandValues::nameOf(record.result), hasWon ? Tag::won : Tag::lost);
}

// Somebody's share flies to him, out of the last pots first, also when he has gone.
void GUIProcess::payOut(Id user, double amount) {
    auto seat = gameMovie.viewOf(user);
    for (int pot = board.pots.most(); seat && pot > 0 && amount > 0; --pot) {
        double part = std::min(amount, gameMovie.huPhinh->of(pot));
        gameMovie.huPhinh->award(pot, part, gameMovie.pictureOf(*seat));
        amount -= part;
    }
}

// The server names one winner, who gets what the others leave.
void GUIProcess::pay(const std::vector<Share>& shares, Id winner) {
    Id me = Global::getInstance().MyInfo().userId();
    int mine = 0; // the player's hand
    for (auto& [record, change, won] : shares) {
        markHand(record, won > 0 || record.userId == winner);
        if (record.userId == me) mine = record.result;
        if (record.userId != winner) payOut(record.userId, won);
        if (auto panel = gameMovie.seats->of(record.userId)) panel->showEffectCoin(change);
        showStack(record.userId);
    }
    payOut(winner, INFINITY);
    if (winner == me || panelOf(numberOf(me))) {
        bool isBest = isHand(mine) && mine >= XiToRule::CU_LU;
        stage::Stage::current().speaker.play(winner != me ? "lose" : isBest ? "bigwin" : "win");
    }
    auto seat = gameMovie.viewOf(winner);
    if (seat && gameMovie.seats->of(winner)) seat->showWin();
}

std::string GUIProcess::updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                                      const std::string& moreInfo) {
    layCards();
    breakOff();
    moveCoinInBoard();
    auto parts = base::split(moreInfo, "#");
    parts.resize(3);
    reveal(parts[2]);

    Id winner = base::readId(parts[1]).value_or(0);
    std::vector<Share> shares;
    std::vector<table::ResultLine> lines = table::readResult(resultData);
    std::vector<MoreInfo> known;
    for (auto& each : base::split(parts[0], "|")) known.emplace_back(base::split(each, ","));
    std::erase_if(lines, [&](table::ResultLine& line) {
        auto found = std::ranges::find(known, line.userId, &MoreInfo::userId);
        if (found == known.end()) return true;
        shares.push_back({*found, line.coins, takeShare(*found)});
        line.notes = gameMovie.text("{result" + std::to_string(found->result) + "}") + " ";
        line.rank = 1;
        return false;
    });
    // Who has won most leads.
    auto first = std::ranges::max_element(lines, {}, &table::ResultLine::coins);
    if (first != lines.end()) first->rank = 0;

    std::string result = table::resultText(std::move(lines));
    playEnding({stage::step(850ms, {this, [this, shares, winner] { pay(shares, winner); }}),
                stage::step(1500ms, {this, [this, result] { finish(result); }})});
    return "";
}

// Who has more at the table now than before has won a pot.
double GUIProcess::takeShare(const MoreInfo& record) {
    constexpr int hasLeft = 11;
    auto player = board.getUserById(record.userId);
    double before = player ? player->coin : record.userCoin;
    if (record.result == hasLeft) return 0;
    takeStack(record.userId, record.userCoin);
    return record.userCoin - before;
}

void GUIProcess::finish(const std::string& result) {
    auto& global = Global::getInstance();
    gameMovie.host.finishMatch(result);
    Id me = global.MyInfo().userId();
    auto panel = gameMovie.seats->of(me);
    if (!panel) return;
    panel->StartClock(5, false); // until the next match
    if (gameMovie.stackOf(me) < betCoin()) gameMovie.bringCoins();
}

void GUIProcess::onNoResult() { gameMovie.waitForMatch(); }

// --- A match that is under way.

void GUIProcess::showMatch(const Json& match) {
    start(base::member(match, Keys::MATCH_DATA));
    gameMovie.huPhinh->betCoin = betCoin();
    layPlayers();
    if (!board.isAnybodyPlaying()) return gameMovie.clearPlayers();
    board.startMatchTime = base::text(match, Keys::START_TIME);
    for (auto& record : base::listOf(match, Keys::MATCH_DATA)) {
        Cards dealt = cards::readCards(base::member(record, Keys::DEAL_CARD), true);
        currentRound = std::max(currentRound, static_cast<int>(dealt.size()) - 1);
        showHand(base::integer(record, Keys::PLAYER_NO), dealt);
    }
    restore(base::member(match, Keys::GROUP_COIN_DATA));
}

void GUIProcess::processGameDataForViewer(const Json& data) {
    if (data.is_object()) showMatch(data);
}

void GUIProcess::processGameDataForReconnect(const Json& data) {
    auto& mineNow = base::member(data, Keys::MY_DATA);
    auto& match = base::member(data, Keys::DATA_ALL_USER);
    if (!data.is_object()) return;
    auto& global = Global::getInstance();
    bool isEnding = base::flag(data, Keys::IS_END_MATCH), // its result follows
        runs = isUnderWay(base::member(match, Keys::MATCH_DATA));
    const std::tuple turnBefore{hasBegun, mine, currentRound, board.currentPlayer, toCall};
    clearUI();
    board.resetBoard();
    gameMovie.clearPlayers();
    gameMovie.laySeatsOut();
    global.setPlaying(isEnding || runs);
    gameMovie.setDisplayDealerButton(global.whoDeals());
    if (isEnding) return lateResult.restart();
    if (!runs) {
        if (match.is_object()) gameMovie.processGameDataForViewer(match);
        // He may have lost all that he had here while he was away. The answer tells what there is.
        if (global.MyInfo().isPlayer()) gameMovie.bringCoins();
        return;
    }
    showMatch(match);
    int me = numberOf(global.MyInfo().userId());
    mine = cards::readCards(base::member(mineNow, Keys::DEAL_CARD));
    showHand(me, mine);
    showValue();
    bool plays = me > 0 && base::flag(mineNow, Keys::IS_VARIABLE);
    gameMovie.latTay_btn->visible = plays && mine.size() > 2 && std::pair(mine[0], mine[1]) != shownHand;
    if (me > 0 && !plays) fold(me);
    int current = base::integer(mineNow, Keys::CURRENT_PLAYER),
        next = base::integer(mineNow, Keys::NEXT_ACTION, betting::NextAction::NO_ACTION);
    double toFollow = coins(mineNow, Keys::COIN_FOLLOW);
    bool isSameTurn = turnBefore == std::tuple{true, mine, currentRound, current, toFollow};
    processNextAction(current, next, toFollow, isSameTurn ? secondsLeft() : std::nullopt);
}

} // namespace xito
