#pragma once
#include "games/cards/rules/SheddingProtocol.h"

// The words that the table and its game server use with each other.
namespace samloc {

using base::Json;

struct SamLocCommand : cards::SheddingCommand {
    static constexpr int SAM = 11;      // a call of Sâm, and whether somebody makes one
    static constexpr int CONG_HEO = 13; // tells a player of his 2s; nothing follows from it
};

struct SamLocJSONKeys : cards::SheddingJSONKeys {
    static constexpr const char* IS_SAM = "is";
    static constexpr const char* IS_BAO = "ib"; // with this play he is down to his last card
    // After a reconnect.
    static constexpr const char* LIST_DOWN_CARDS = "ldc"; // the last play
    static constexpr const char* PREV_PLAYER_NO = "ppn";  // whose it was
    static constexpr const char* CURRENT_PLAYER_NO = "cpn";
    static constexpr const char* TIME_OUT = "to";      // ms that are left of the turn
    static constexpr const char* IS_END_MATCH = "iem"; // the match is over
};

struct SamLocRequests : cards::SheddingRequests {
    static Json sam(bool isSam);
};

} // namespace samloc
