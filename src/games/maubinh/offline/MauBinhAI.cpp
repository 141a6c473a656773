/*
 * Runs an offline match on a single timer. startGame deals and starts the clock,
 * handlePlayMoveRequest restarts it when the player readies or takes that back, and when it runs
 * out handleEndMatch scores the hands and sends the show-down. A second later calculateResult pays
 * the coins from the same seats. The order of a player's cardList is his arrangement throughout,
 * and isArranging shuts out requests once the show-down has begun.
 */
#include "games/maubinh/offline/MauBinhAI.h"
#include "games/maubinh/rules/BXXProtocol.h"
#include <algorithm>

namespace maubinh::offline {

namespace {

using namespace std::chrono_literals;
using net::Json;
using Keys = BXXJSONKeys;

constexpr int me = 1; // the player at the device; the others are bots

constexpr base::Time arrangingTime = 31s; // with the deal
constexpr base::Time timeAfterReady = 3s;
constexpr base::Time timeToSettle = 1s;

constexpr const char* playMove = "pm";
constexpr const char* endMatch = "em";
constexpr const char* coins = "c";

} // namespace

net::User& MauBinhAI::player(int playerNo) const { return *ext.getRoom()->getUserByPlayerNo(playerNo); }

void MauBinhAI::startGame(net::User*, const Json&) {
    isArranging = true;
    deadline = base::Loop::current().now() + arrangingTime;
    endArrangingIn(arrangingTime);
    dealCard();
    Json players = Json::array();
    // Copied before the loop puts his cards in another order: the message gives them as dealt.
    Cards dealt = player(me).cardList;
    for (int no = 1; no <= totalPlayer; ++no) {
        Cards& cards = player(no).cardList;
        Cards sorted = cards;
        int special = XapXamRule::checkMauBinhType(sorted);
        // A fresh Seat also clears the counts of the match before, which score() needs to be 0.
        seats[no - 1] = {.isMauBinh = special};
        if (no != me) cards = XapXamRule::getListCardToiUu(cards);
        // As the table shows them: unless the player readies, they are scored in this order.
        if (no == me && special == 0) cards = sorted;
        players.push_back({{Keys::USER_ID, player(no).getId()}, {Keys::PLAYER_NO, no}, {Keys::POSITION, no}});
    }
    answer(playMove, {{Keys::DEALING_TIME_OUT, 10},
                      {Keys::COMMAND, BXXCommand::RAND_CARD},
                      {Keys::MAUBINH_TYPE, seats[me - 1].isMauBinh},
                      {Keys::LIST_CARD, dealt},
                      {Keys::UPDATE_PLAYER_INFO, players}});
}

void MauBinhAI::handlePlayMoveRequest(net::User*, const Json& params) {
    if (!isArranging) return;
    int command = base::integer(params, Keys::COMMAND, -1);
    Cards held = player(me).cardList, cards = readCards(base::member(params, Keys::CARDS));
    if (command == BXXCommand::BINH_XONG) ready(cards);
    // The type is worked out from the cards he holds, so declaring an ordinary hand does nothing.
    if (int special = XapXamRule::checkMauBinhType(held); command == BXXCommand::MAU_BINH && special > 0) {
        seats[me - 1].isMauBinh = special;
        ready(cards);
    }
    // After a deal at 0 s the deadline is 31 s: a ready at 10 s would end it at 13 s, but taking
    // it back at 12 s leaves 19 s. Past the deadline, as after a ready at 30 s, 0 is left.
    if (command == BXXCommand::DOI_BAI) {
        // The rest of the time is his again, as the clock at his seat says.
        endArrangingIn(std::max(base::Time(0), deadline - base::Loop::current().now()));
        seats[me - 1].isMauBinh = 0; // unless he declares it
        answer(playMove, {{Keys::COMMAND, BXXCommand::DOI_BAI}, {Keys::PLAYER_NO, me}});
    }
}

// Only the dealt cards in some order are taken; a missing, doubled or foreign card leaves hand and
// clock alone and gets no answer. An accepted ready starts the three seconds anew.
void MauBinhAI::ready(const Cards& cards) {
    Cards& held = player(me).cardList;
    if (!std::ranges::is_permutation(cards, held)) return;
    held = cards;
    endArrangingIn(timeAfterReady);
    answer(playMove, {{Keys::COMMAND, BXXCommand::BINH_XONG}, {Keys::PLAYER_NO, me}});
}

void MauBinhAI::handleEndMatch() {
    isArranging = false;
    schedule.startTimeOut(timeToSettle, {this, &MauBinhAI::calculateResult});
    // All hands have to be split and typed before score() compares any of them.
    for (int no = 1; no <= totalPlayer; ++no) arrange(seats[no - 1], player(no).cardList);
    score(seats);
    Json results = Json::array(), hands = Json::array();
    for (int no = 1; no <= totalPlayer; ++no) {
        results.push_back(resultOf(seats[no - 1], player(no).getName()));
        hands.push_back(player(no).cardList);
    }
    answer(playMove, {{Keys::COMMAND, BXXCommand::VIEW_ALL},
                      {Keys::RESULT_DATA, results},
                      {Keys::LIST_CARD, hands},
                      {Keys::READY_LIST, {true, true, true, true}}});
}

void MauBinhAI::calculateResult() {
    // At a bet of 100, a seat at -6 chi loses 600 coins.
    double bet = base::number(ext.getRoom()->getVariable("bc"));
    Json rows = Json::array();
    std::string records;
    for (int no = 1; no <= totalPlayer; ++no) {
        const Seat& seat = seats[no - 1];
        net::User& user = player(no);
        double won = bet * seat.DemChi, balance = base::number(user.getVariable(coins)) + won;
        user.setVariable(coins, balance);
        rows.push_back({user.getId(), won, balance, 0, 0, user.getName(), 0});
        records += recordOf(seat, user.getId(), user.cardList, user.getName());
    }
    answer(
        endMatch,
        {{"du", player(me).getId()}, {"suc", true}, {"pl", Json::array()}, {"rd", rows}, {"rmi", records}});
}

// With the timer cleared, neither a show-down nor a payment can follow.
void MauBinhAI::destroy() {
    isArranging = false;
    schedule.clearTimeOut();
}

} // namespace maubinh::offline
