#pragma once
#include "games/lieng/rules/LiengRules.h"
#include <string>

namespace lieng {

// One player's line in the result of a match.
struct MoreInfo {
    // What a hand is worth, weakest first, and how else a match can end for a player.
    static constexpr int KO_KET_QUA = 0;      // no result
    static constexpr int NUT = 1;             // points
    static constexpr int ANH = 2;             // three face cards
    static constexpr int LIENG = 3;           // a straight
    static constexpr int LIENG_DONG_CHAT = 4; // a straight in one suit
    static constexpr int SAP = 5;             // three of a kind
    static constexpr int UP_BAI = 6;          // folded
    static constexpr int THOAT = 7;           // left

    // User id, number in the match, coins, type, cards joined by "^", points.
    explicit MoreInfo(const std::vector<std::string>& fields);

    // The name of the hand in the game's texts; empty for a type without one.
    std::string getMyMoreInfo(const base::Json& gameConfig) const;

    base::Id userId = 0;
    int playerNo = 0;
    double coin = 0; // his stack at the table after the match
    int typeCard = KO_KET_QUA;
    Cards listCard;
    int point = 0;
};

} // namespace lieng
