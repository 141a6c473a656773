#pragma once
#include "base/Json.h"

// The words that the table of Xì tố and the game server use with each other.
namespace xito {

using base::Json;

// What a message is about: its "cmd".
struct XiToCommand {
    static constexpr int ERROR_MESSAGE = -1;
    static constexpr int RAND_CARD = 0;        // the first two cards
    static constexpr int THEO = 1;             // a call
    static constexpr int TO = 3;               // a raise, or the opening bet
    static constexpr int KHONG_TO = 4;         // a check
    static constexpr int UP_BO = 5;            // a fold
    static constexpr int THEO_VA_KHONG_TO = 9; // asks to call
    static constexpr int THEO_VA_TO = 10;      // asks to call and raise
    static constexpr int LIST_COIN_GROUP = 23; // the pots
    static constexpr int RETURN_COIN = 24;
    static constexpr int DEAL_NEXT_CARD = 26;
    static constexpr int DON_TAY = 28;     // coins brought to the table
    static constexpr int LAT_BAI_TAY = 29; // asks to show the hole card
    static constexpr int USER_LEAVE = 50;
    static constexpr int END_ROUND = 53;
};

struct XiToJSONKeys { // beside those of every betting game
    static constexpr const char* COMMAND = "cmd";
    static constexpr const char* LIST_CARD = "lc";
    static constexpr const char* UPDATE_PLAYER_INFO = "upi";
    static constexpr const char* START_TIME = "st";
    static constexpr const char* PLAYER_NO = "pn";
    static constexpr const char* CURRENT_PLAYER = "cp";
    static constexpr const char* MATCH_DATA = "mt";
    static constexpr const char* PLAYER_GO_FIRST = "pgf"; // where the deal begins
    static constexpr const char* DONTAY_COIN = "dtc";
    static constexpr const char* USER_ID = "uid";
    static constexpr const char* RAISING_COIN = "rac";
    static constexpr const char* RAISE_FIRST_PLAYER = "rfp"; // who opens the betting of a round
    static constexpr const char* NEXT_ACTION = "nac";
    static constexpr const char* USER_CALLING_COIN = "ucc";
    static constexpr const char* COIN_FOLLOW = "cfl"; // what the next player has to call
    static constexpr const char* LIST_PLAYER_NO = "lpn";
    static constexpr const char* DEAL_CARD = "dc"; // a player's cards so far, the hole card second
    static constexpr const char* GROUP_COIN_DATA = "gdt";
    static constexpr const char* JUST_ONE_USER_HAVE_COIN = "jouhc";
    // Of what a returning player is told.
    static constexpr const char* MY_DATA = "md";
    static constexpr const char* DATA_ALL_USER = "dau";
    static constexpr const char* IS_VARIABLE = "ia"; // he is still in it
    static constexpr const char* IS_END_MATCH = "iem";
};

// The moves, as they are sent under "g".
struct XiToRequests {
    static Json sendTo(double amount, base::Id match, const std::string& startTime);
    static Json sendKhongTo();
    static Json sendUpBo();
    static Json sendTheoVaKhongTo(double amount, int playerNo);
    // The amount comes on top of the call.
    static Json sendTheoVaTo(double amount, int playerNo, const std::string& startTime);
    static Json sendDonTay(double amount, base::Id user);
    static Json sendLatTay();
};

// One player's record at the end of a match.
struct MoreInfo {
    explicit MoreInfo(const std::vector<std::string>& fields);

    base::Id userId = 0;
    int playerNo = 0;
    double userCoin = 0; // what he has at the table now
    int result = 0;      // what XiToRule says of a hand; 0 folded, 10 never shown, 11 left
};

} // namespace xito
