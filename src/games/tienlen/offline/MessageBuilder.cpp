/*
 * Builds the JSON messages of a match from plain values and keeps no state of its own. Each
 * message carries a COMMAND that tells its kind, and the other keys depend on that kind. Board
 * uses it for instant wins and finishes, and leaves the sending to others.
 */
#include "games/tienlen/offline/MessageBuilder.h"
#include <nlohmann/json.hpp>

namespace tienlen::offline {

using Keys = TLMNJSONKeys;
using Command = TLMNCommand;

Json MessageBuilder::autoWin(const std::vector<std::pair<int, int>>& winners) {
    // Starts as an array, so that without winners the message holds an empty list and not null.
    Json list = Json::array();
    for (auto& [playerNo, kind] : winners) {
        list.push_back({{Keys::PLAYER_NO, playerNo}, {Keys::AUTO_WIN_KIND, kind}});
    }
    return {{Keys::COMMAND, Command::AUTO_WIN}, {Keys::LIST_USER, std::move(list)}};
}

Json MessageBuilder::downCard(int playerNo, const Cards& cards) {
    return {{Keys::COMMAND, Command::DOWN_CARD}, {Keys::LIST_CARD, cards}, {Keys::PLAYER_NO, playerNo}};
}

Json MessageBuilder::passPlay(int playerNo, int next, bool isEndRound) {
    return {{Keys::COMMAND, Command::PASS_PLAY},
            {Keys::PLAYER_NO, playerNo},
            {Keys::NEXT_PLAYER, next},
            {Keys::IS_END_ROUND, isEndRound}};
}

// Tells of one finish, with cards to be shown along with it; Board fills them in with the hand of
// a passer who pays for the table.
Json MessageBuilder::userFinish(const Finish& finish, const Cards& cards) {
    return {{Keys::COMMAND, Command::USER_FINISH},
            {Keys::PLAYER_NO, finish.playerNo},
            {Keys::FINISH_TYPE, finish.type},
            {Keys::FINISH_RANK, finish.rank},
            {Keys::LIST_CARD, cards}};
}

// Splits the finishes into three lists of equal length, where the same index means the same
// player. Seat 3 with rank 4 and then seat 1 with rank 1 give players 3, 1 and ranks 4, 1. The
// order of the input is kept.
Json MessageBuilder::listUsersFinish(const std::vector<Finish>& finishes) {
    std::vector<int> players, types, ranks;
    for (auto& each : finishes) {
        players.push_back(each.playerNo);
        types.push_back(each.type);
        ranks.push_back(each.rank);
    }
    return {{Keys::COMMAND, Command::LIST_USER_FINISH},
            {Keys::PLAYER_NO, players},
            {Keys::FINISH_TYPE, types},
            {Keys::FINISH_RANK, ranks}};
}

Json MessageBuilder::remainCard(const std::vector<Cards>& hands) {
    return {{Keys::COMMAND, Command::REMAIN_CARD}, {Keys::LIST_CARD, hands}};
}

// The same amount goes out twice, as a loss below zero and as a gain. Subtracting from 0 keeps a
// zero amount from becoming -0.0.
Json MessageBuilder::caculateEndRound(int cutter, int cut, double coins) {
    return {{Keys::COMMAND, Command::END_ROUND},
            {Keys::PLAYER_CHAT_HEO, cutter},
            {Keys::PLAYER_BI_CHAT_HEO, cut},
            {Keys::COIN_LOSE, 0 - coins},
            {Keys::COIN_WIN, coins}};
}

// IS_IN_ROUND is true for every such message; who is still in the round stands in the list.
Json MessageBuilder::nextPlayer(int playerNo, bool isEndRound, int heir, const std::vector<int>& inRound) {
    return {{Keys::COMMAND, Command::NEXT_PLAYER}, {Keys::PLAYER_NO, playerNo},
            {Keys::IS_END_ROUND, isEndRound},      {Keys::IS_IN_ROUND, true},
            {Keys::INHERITANCE_NOPLAYER, heir},    {Keys::LIST_USER, inRound}};
}

Json MessageBuilder::userHas4DoiThong(int playerNo, bool isActive) {
    return {{Keys::COMMAND, Command::ACTIVE_LAY_LUOT},
            {Keys::PLAYER_NO, playerNo},
            {Keys::IS_ACTIVE_BUTTON, isActive}};
}

Json MessageBuilder::playerLayLuot(int playerNo) {
    return {{Keys::COMMAND, Command::LAY_LUOT}, {Keys::PLAYER_NO, playerNo}};
}

} // namespace tienlen::offline
