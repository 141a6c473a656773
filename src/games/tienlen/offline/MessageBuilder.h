#pragma once
#include "games/tienlen/offline/TLMNUser.h"
#include "games/tienlen/rules/TLMNProtocol.h"

namespace tienlen::offline {

// One player's end of the match, as it is announced.
struct Finish {
    int playerNo;
    int type; // FinishType
    int rank;
};

// The messages of the offline server, in the shapes of the game server.
struct MessageBuilder {
    static Json autoWin(const std::vector<std::pair<int, int>>& winners); // player number and kind
    static Json downCard(int playerNo, const Cards& cards);
    static Json passPlay(int playerNo, int next, bool isEndRound);
    static Json userFinish(const Finish& finish, const Cards& cards = {});
    static Json listUsersFinish(const std::vector<Finish>& finishes);
    static Json remainCard(const std::vector<Cards>& hands);
    static Json caculateEndRound(int cutter, int cut, double coins);
    static Json nextPlayer(int playerNo, bool isEndRound, int heir, const std::vector<int>& inRound);
    static Json userHas4DoiThong(int playerNo, bool isActive);
    static Json playerLayLuot(int playerNo);
};

} // namespace tienlen::offline
