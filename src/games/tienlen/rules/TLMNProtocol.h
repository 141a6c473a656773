#pragma once
#include "games/cards/rules/SheddingProtocol.h"
#include "games/tienlen/rules/TienLenMNRule.h"

// The words that the table, the game server and the offline server use with each other.
namespace tienlen {

using base::Json;

// What a message is about: its "cmd".
struct TLMNCommand : cards::SheddingCommand {
    static constexpr int AUTO_WIN = 1;          // hands that win outright
    static constexpr int USER_FINISH = 5;       // one player is done
    static constexpr int LIST_USER_FINISH = 6;  // several are
    static constexpr int ACTIVE_LAY_LUOT = 100; // whether the turn may be taken
    static constexpr int LAY_LUOT = 101;        // somebody takes the turn
    static constexpr int SUB_COIN_START_MATCH = 102;
    static constexpr int CHO_LAY_LUOT = 202; // waiting for somebody who may take the turn
    static constexpr int GET_LIST_CARD_ON_ERROR = 203;
    static constexpr int AUTO_MOVE = 999; // the turn clock ran out
    static constexpr int GROUP_COMMAND = 19999;
};

struct TLMNJSONKeys : cards::SheddingJSONKeys {
    static constexpr const char* CURRENT_PLAYER = "cp";
    static constexpr const char* RESULT_DATA = "rs";
    static constexpr const char* AUTO_WIN_KIND = "awk";
    static constexpr const char* LIST_USER = "li";
    static constexpr const char* FINISH_TYPE = "ty";
    static constexpr const char* FINISH_RANK = "fr";
    static constexpr const char* IS_ACTIVE_BUTTON = "iab";
    static constexpr const char* NUM_CARD_REMAIN = "nuc";
    static constexpr const char* RECONNECT = "recodt";
    static constexpr const char* TimeOutRemain = "tor";
    static constexpr const char* DEALER = "dl";
    static constexpr const char* IS_PLAYER = "isp";
    static constexpr const char* INHERITANCE_NOPLAYER = "ihno"; // who inherits the turn
    static constexpr const char* LIST_GROUP = "lg";
};

// How a player finished, and how a dealt hand wins outright: one set of codes.
struct FinishType {
    static constexpr int TU_QUY_2 = 1;      // four 2s
    static constexpr int SANH_RONG = 2;     // the dragon: a card of each rank from 3 to ace
    static constexpr int SAU_DOI = 3;       // six pairs
    static constexpr int NAM_DOI_THONG = 4; // a run of five pairs
    // The same, and others, in a first match: with the 3 of spades.
    static constexpr int TU_QUI_2_3_BICH = 5;
    static constexpr int TU_QUI_3 = 6;
    static constexpr int SANh_RONG_3_BICH = 7;
    static constexpr int SAU_DOI_3_BICH = 8;
    static constexpr int NAM_DOI_THONG_3_BICH = 9;
    static constexpr int FINISH_THANG = 10; // went out
    static constexpr int BA_DOI_THONG_3_BICH = 11;
    static constexpr int BON_DOI_THONG_3_BICH = 12;
    static constexpr int FINISH_THANG13LA = 13;  // went out while another still held all his cards
    static constexpr int FINISH_THANG3BICH = 14; // won with the 3 of spades
    static constexpr int FINISH_GIET3BICH = 15;  // killed the 3 of spades
    static constexpr int FINISH_CHOT = -1;       // last
    static constexpr int FINISH_CHET13LA = -2;   // still held all his cards
    static constexpr int FINISH_THUA3BICH = -3;
    static constexpr int FINISH_DENTRANG = -4; // pays for the others
    static constexpr int FINISH_DEN3BICH = -5;
};

using cards::readCards;

// The bodies of the table's moves.
struct TLMNRequests : cards::SheddingRequests {
    static Json autoWin();
    static Json timeOut(int playerNo);
    static Json layLuot();
};

} // namespace tienlen
