#pragma once
#include "games/cards/rules/Cards.h"
#include <string>

// The words that a table and its game server use with each other in every game in which all want to be rid of
// their cards. Each game has some more.
namespace cards {

// What a message is about: its "cmd".
struct SheddingCommand {
    static constexpr int RAND_CARD = 0; // the deal
    static constexpr int DOWN_CARD = 2; // a play
    static constexpr int PASS_PLAY = 3; // a pass
    static constexpr int USER_LEAVE = 4;
    static constexpr int REMAIN_CARD = 7; // what everybody still holds at the end
    static constexpr int END_ROUND = 8;   // coins moved by a cut
    static constexpr int NEXT_PLAYER = 10;
    static constexpr const char* GAME = "g"; // the code under which moves are sent
};

struct SheddingJSONKeys {
    static constexpr const char* COMMAND = "cmd";
    static constexpr const char* LIST_CARD = "lc";
    static constexpr const char* UPDATE_PLAYER_INFO = "upi";
    static constexpr const char* START_TIME = "st";
    static constexpr const char* CARDS = "c";
    static constexpr const char* PLAYER_NO = "pn";
    static constexpr const char* MATCH_DATA = "mt";
    static constexpr const char* PLAYER_STATUS = "pst";
    static constexpr const char* ERROR_CODE = "ec";
    static constexpr const char* ERROR_MSG = "em";
    static constexpr const char* PLAYER_GO_FIRST = "pgf";
    static constexpr const char* DEALING_TIME_OUT = "dto";
    static constexpr const char* CARD_FIRST_PLAY = "cfp";
    static constexpr const char* STT_MATCH = "stm"; // the match's number at the board, from 0
    static constexpr const char* AUTO_WIN = "aw";
    static constexpr const char* NEXT_PLAYER = "np";
    static constexpr const char* IS_END_ROUND = "ier";
    static constexpr const char* IS_IN_ROUND = "iir";
    static constexpr const char* PLAYER_CHAT_HEO = "cuter";    // who cut a 2
    static constexpr const char* PLAYER_BI_CHAT_HEO = "cutee"; // whose 2 was cut
    static constexpr const char* COIN_LOSE = "clo";
    static constexpr const char* COIN_WIN = "cwi";
    static constexpr const char* UserID = "uid";
    static constexpr const char* Position = "pos";
};

// The bodies of the table's moves.
struct SheddingRequests {
    static base::Json downCard(const Cards& cards, int playerNo, const std::string& startTime);
    static base::Json passPlay(int playerNo, const std::string& startTime);
};

// So many fields of what is told of a player at the end of a match. The second one, his name, may hold
// commas.
std::vector<std::string> readRecord(const std::string& record, std::size_t count);

} // namespace cards
