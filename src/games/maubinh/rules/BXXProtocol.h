#pragma once
#include "base/Json.h"
#include "games/maubinh/rules/XapXamRule.h"
#include <string>

// The words that the table, the game server and the offline engine use with each other.
namespace maubinh {

using base::Json;

// What a message is about: its "cmd".
struct BXXCommand {
    static constexpr int RAND_CARD = 0;          // the deal
    static constexpr int BINH_XONG = 1;          // a player is ready with his arrangement
    static constexpr int DOI_BAI = 2;            // he takes that back
    static constexpr int MAU_BINH = 3;           // he declares his special hand
    static constexpr int VIEW_ALL = 4;           // the show-down
    static constexpr int DEAL_CARD_COMPLETE = 5; // the last card has landed on the table
    static constexpr int LIST_CARD_BINH = 8;     // how the cards stand while he arranges them
    static constexpr const char* GAME = "g";     // the code under which moves are sent
};

struct BXXJSONKeys {
    static constexpr const char* COMMAND = "cmd";
    static constexpr const char* LIST_CARD = "lc";
    static constexpr const char* UPDATE_PLAYER_INFO = "upi";
    static constexpr const char* READY_LIST = "rul"; // who was ready at the show-down
    static constexpr const char* START_TIME = "st";
    static constexpr const char* CARDS = "c";
    static constexpr const char* PLAYER_NO = "pn";
    static constexpr const char* RESULT_DATA = "rs";
    static constexpr const char* MATCH_DATA = "md";
    static constexpr const char* PLAYER_STATUS = "st"; // in each entry of MATCH_DATA
    static constexpr const char* ERROR_CODE = "ec";    // only in refusals
    static constexpr const char* ERROR_MSG = "em";
    static constexpr const char* MAUBINH_TYPE = "mbt"; // my special hand
    static constexpr const char* SENDED_COUNT = "sc";  // numbers the reports of LIST_CARD_BINH
    static constexpr const char* LIST_BINHSAN = "bsl"; // suggested arrangements
    static constexpr const char* TYPE_BINHSAN = "bst"; // the three chi types of one
    static constexpr const char* DEALING_TIME_OUT = "dto";
    static constexpr const char* USER_ID = "uid";
    static constexpr const char* POSITION = "pos";
};

using cards::readCards;

// The bodies of the player's requests. Cards go out as they are arranged.
struct XapXamRequests {
    static Json binhXong(int playerNo, const Cards& cards, const std::string& startTime);
    static Json doiBai(int playerNo, const std::string& startTime);
    static Json autoMauBinh(const Cards& cards, int playerNo, const std::string& startTime);
    static Json dealCardComplete();
    static Json listCardBinh(int playerNo, const Cards& cards, int sendCount);
    // "1,2,3-4,5,6,7,8-9,10,11,12,13"
    static std::string getListCardBinh(const Cards& cards);
};

} // namespace maubinh
