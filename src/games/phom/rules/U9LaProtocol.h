#pragma once
#include "games/phom/rules/Phom.h"

// The words that the table of Phỏm and the game server use with each other.
namespace phom {

// What a message is about: its "cmd".
struct U9LaCommand {
    static constexpr int RAND_CARD = 0; // the deal
    static constexpr int AUTO_WIN = 1;  // asks to settle a match that the deal has decided
    static constexpr int DOWN_CARD = 2; // a discard
    static constexpr int AN_PHOM = 3;   // a discard is eaten
    static constexpr int HA_PHOM = 4;   // melds are laid down
    static constexpr int DOI_PHOM = 5;  // an eaten meld is changed
    static constexpr int GET_CARD = 6;  // a card is drawn
    static constexpr int GUI_NOI = 7;   // cards are laid off onto the melds of others
    static constexpr int REMAIN_CARD = 12;
    static constexpr int UPDATE_TIEN_AN_GA_K = 13; // coins that an eat moves
    static constexpr int LIST_PHOM_SELECT = 14;    // of two melds that share a card, this one is laid down
    static constexpr int USER_REQUEST_U = 15;
    static constexpr int USER_HAVE_U = 16;
    static constexpr int USER_RECONNECT = 17;
    static constexpr int USER_LEAVE = 50;
    static constexpr int USER_U = 53;
    static constexpr int RETURN_CARD = 54;         // a move is taken back
    static constexpr int LIST_CARD_DOWN_PHOM = 55; // the melds that the player can lay down
    static constexpr int SKIP_SEND_CARD = 94;
};

struct U9LaJSONKeys {
    static constexpr const char* COMMAND = "cmd";
    static constexpr const char* LIST_CARD = "lc";
    static constexpr const char* UPDATE_PLAYER_INFO = "upi";
    static constexpr const char* START_TIME = "st";
    static constexpr const char* CARDS = "c"; // one card
    static constexpr const char* PLAYER_NO = "pn";
    static constexpr const char* CURRENT_PLAYER = "cp";
    static constexpr const char* MATCH_DATA = "mt";
    static constexpr const char* PLAYER_STATUS = "pst"; // U can be declared
    static constexpr const char* ERROR_MSG = "em";
    static constexpr const char* PLAYER_GO_FIRST = "pgf";
    static constexpr const char* AUTO_WIN = "aw";
    static constexpr const char* NEXT_PLAYER = "np";
    static constexpr const char* TYPE = "ty";
    static constexpr const char* PHOM = "ph";
    static constexpr const char* PHOM_LIST = "pl";
    static constexpr const char* IS_VONG_HA_PHOM = "vhp"; // the last round
    static constexpr const char* NEXT_ACTION = "na";
    // Whether a discarder lays down last; in a snapshot, who holds the star.
    static constexpr const char* IS_NGUOI_CHOT_HA = "nch";
    static constexpr const char* REMAIN_CARDS_FOR_TAKING = "rct";
    static constexpr const char* PREVIOUS_PLAYER = "prp"; // whose discard was eaten, or came last
    static constexpr const char* NUM_GA = "ag";
    static constexpr const char* NUM_K = "ak";
    static constexpr const char* ANK_VONG = "akv"; // above 0: a king was eaten
    static constexpr const char* IS_AN_CHOT = "ich";
    static constexpr const char* PREVIOUS_USER_KEEP_STAR = "psk";
    static constexpr const char* CURRENT_USER_KEEP_STAR = "sta";
    static constexpr const char* USER_AN = "ua";
    static constexpr const char* USER_BI_AN = "uba";
    static constexpr const char* COIN_WIN = "cwi";
    static constexpr const char* COIN_LOSE = "clo";
    static constexpr const char* PHOM_ID = "id";
    static constexpr const char* CARD_TEST = "crt";
    static constexpr const char* CARDS_REMAIN = "cr"; // a hand
    static constexpr const char* USER_ID = "uid";
    static constexpr const char* POSITION = "pos";
    static constexpr const char* CARDS_DOWN = "csd"; // discards; cards that go back to the hand
    static constexpr const char* PHOM_CU = "phc";    // the meld before it was changed
    static constexpr const char* NUM_U = "nu";
    static constexpr const char* IS_END_MATCH = "end";
    static constexpr const char* USER_LEAVE = "ul";
    static constexpr const char* IS_DOWNED = "idowned";
    static constexpr const char* SELECT_CARDS = "sc";
    static constexpr const char* LIST_PHOM_NON_SELECTED = "lpns";
    static constexpr const char* LIST_PHOM_AN = "lpa";
    static constexpr const char* LAST_CARD = "lcard";
    static constexpr const char* LIST_PHOM_GUI_NOI = "lpgn";
    static constexpr const char* LIST_PHOM_CAN_DOWN = "lpcd";
    static constexpr const char* HAVE_U = "hu";
    static constexpr const char* DEALER = "dl";
    static constexpr const char* DATARESULT = "DataResult";
    static constexpr const char* IS_PLAYER = "isp";
};

struct U9LaConstants {
    // What the player does whose turn it is.
    static constexpr int EAT_OR_GET = 90;
    static constexpr int DOWN_CARD = 2;
    static constexpr int HA_PHOM = 4;
    static constexpr int GUI_NOI = 7;
    static constexpr int CHIA_BAI = 199; // nothing, until the next deal

    // Kinds of U.
    static constexpr int NO_U = -1, U_TRON = 1, U_THUONG = 2, U_KHAN = 4;

    static constexpr int SOUND_ANGA_CHOT_K = 2, SOUND_DEN = 3, SOUND_GUI_BAI = 4, SOUND_MOM = 5,
                         SOUND_TOI_LUOT = 6, SOUND_U_TRON_THONG_KHAN = 7, SOUND_DOWN_CARD = 9,
                         SOUND_GET_CARD = 10, SOUND_TOUCH_CARD = 11, SOUND_THUA_U = 12;
};

// The moves, as they are sent under "g".
struct U9LaRequests {
    static Json sendDownCard(int card);
    static Json sendGetCard();
    static Json sendAnPhom(int playerNo, int previousPlayer, const Cards& cards, int eaten,
                           const std::string& startTime);
    static Json sendHaPhom(const Cards& cards);
    static Json sendDoiPhom(int phomId, const Cards& cards, const std::string& startTime);
    static Json sendGuiNoi(const std::vector<PhomGuiNoi>& layOffs);
    static Json sendAutoWin();
    struct Choice {
        Cards chosen, other, selected;
        std::vector<Cards> eaten;
    };
    static Json sendSelectPhomLong(int playerNo, const Choice& choice, const std::string& startTime);
    static Json sendSkipSendCard(const std::string& startTime);
    static Json sendRequestU();
};

} // namespace phom
