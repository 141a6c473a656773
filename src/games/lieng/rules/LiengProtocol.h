#pragma once
#include "base/Json.h"

// The words that the table of Liêng and the game server use with each other.
namespace lieng {

using base::Json;

// What a message is about: its "cmd".
struct LiengCommand {
    static constexpr int START_GAME = 0; // who plays, and with what
    static constexpr int RAND_CARD = 1;  // the cards, and the ante
    static constexpr int THEO = 2;       // a call
    static constexpr int TO = 4;         // a raise
    static constexpr int KHONG_TO = 5;   // a check
    static constexpr int UP_BO = 6;      // a fold
    static constexpr int LAT_TAY = 8;    // asks to show the own hand
    static constexpr int THEO_VA_KHONG_TO = 9;
    static constexpr int THEO_VA_TO = 10;
    static constexpr int LIST_COIN_GROUP = 23; // the pots
    static constexpr int RETURN_COIN = 24;
    static constexpr int DON_TAY = 28;        // coins brought to the table
    static constexpr int OPEN_CARD_FAKE = 30; // the hands of the show-down
    static constexpr int USER_LEAVE = 50;
};

struct LiengJSONKeys {
    static constexpr const char* COMMAND = "cmd";
    static constexpr const char* PLAYER_NO = "pn";
    static constexpr const char* DEALER = "dp";
    static constexpr const char* UPDATE_INFO = "upi";
    static constexpr const char* COIN_FOLLOW = "cfl"; // what the next player has to call
    static constexpr const char* NEXT_ACTION = "nac";
    static constexpr const char* CALL_COIN = "cc";
    static constexpr const char* RAISING_COIN = "rac";
    static constexpr const char* START_TIME = "st";
    static constexpr const char* LIST_CARDS = "lc";
    static constexpr const char* FIRST_PLAYER_RECEIVE_CARD = "fprc";
    static constexpr const char* CURRENT_PLAYER = "cp";
    static constexpr const char* AUTO_BET_COIN = "abc"; // the ante
    static constexpr const char* TYPE = "ty";           // the player's own hand, as MoreInfo counts
    static constexpr const char* POINT = "p";
    static constexpr const char* GROUP_COIN_DATA = "gdt";
    static constexpr const char* GROUP_COIN_ID = "gci";
    static constexpr const char* LIST_PLAYER_NO = "lpn";
    static constexpr const char* DETAIL_GROUP_COIN_WIN = "dgw";
    static constexpr const char* COIN = "c";
    static constexpr const char* USER_ID = "uid";
    static constexpr const char* DONTAY_COIN = "dtc";
    static constexpr const char* COIN_DONTAY = "cdt";
    static constexpr const char* UP_BO_HET = "ubh"; // all others have folded
    static constexpr const char* LAT_TAY = "lt";    // a hand was shown all the same
    // Of a match that is under way.
    static constexpr const char* DEAL_CARD = "dc"; // the cards are dealt
    static constexpr const char* TIME_REMAIN = "tr";
    static constexpr const char* MATCH_DATA = "mt";
    static constexpr const char* ERROR_MSG = "em";
    static constexpr const char* DATARESULT = "DataResult"; // of the last match
    static constexpr const char* IS_PLAYER = "isp";
};

// The moves, as they are sent under "g".
struct LiengRequests {
    static Json sendTo(double amount, int playerNo, const std::string& startTime);
    // The whole sum, the call included.
    static Json sendTheoVaTo(double amount, int playerNo, const std::string& startTime);
    static Json sendTheoVaKhongTo(double amount, int playerNo);
    static Json sendKhongTo(int playerNo);
    static Json sendUpBo(int playerNo);
    static Json sendShowHand(int playerNo);
    static Json sendDonTay(double amount, base::Id user);
};

} // namespace lieng
