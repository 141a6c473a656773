#pragma once

namespace session {

// The names of the variables that the server keeps with each room and user: read them through RoomInfo and
// UserInfo.
struct VariableKeys {
    static constexpr const char* ROOM_ID = "rid";  // the board's id
    static constexpr const char* ROOM_NAME = "rn"; // the board's name
    static constexpr const char* ARR_NICK =
        "arn"; // JSON text of the array of seated users (UserInBoard records)
    static constexpr const char* BOARD_TYPE = "bty";        // board type
    static constexpr const char* BOARD_STATE = "bos";       // board state
    static constexpr const char* BET_COIN = "bc";           // bet of the board
    static constexpr const char* TIME_OUT = "to";           // turn time in seconds
    static constexpr const char* BOARD_STATUS = "bst";      // the owner's status text, percent-encoded
    static constexpr const char* IS_LOCKED = "lb";          // lock state
    static constexpr const char* NUM_VIEW = "numView";      // number of users watching the room
    static constexpr const char* OWNER_COIN = "owc";        // the owner's coin
    static constexpr const char* ROOM_TYPE = "rti";         // room type
    static constexpr const char* MATCH_ID = "MID";          // id of the current match
    static constexpr const char* SERVER_TIME = "st";        // server time as text (month/day/year and hours
    static constexpr const char* RULES = "rules";           // comma-separated rule codes
    static constexpr const char* HAS_PASSWORD = "pass";     // 1 when the board has a password
    static constexpr const char* MAX_BET = "mb";            // Tai xiu bank limit of the room
    static constexpr const char* CUSTOM_MAX_PLAYER = "cmp"; // seats chosen by the owner
    static constexpr const char* TOTAL_PLAYER = "ttp";      // players of the current match
    static constexpr const char* OWNER_ID = "oid";          // the owner's user id
    static constexpr const char* BOARD_TYPE_ID =
        "btyp"; // background id and board id joined by "$" ("2$2" in the offline board)
    static constexpr const char* IS_SOLO = "isolo"; // solo board
    static constexpr const char* ROOM_INFO = "zvrv";
    static constexpr const char* USER_ID = "uid";     // the user's id
    static constexpr const char* NICK_NAME = "nn";    // nickname
    static constexpr const char* EMOTION_PATH = "ep"; // avatar file name ("noimage.gif" in the offline board)
    static constexpr const char* COIN = "c";          // coin (the offline board gives it as text)
    static constexpr const char* REAL_COIN = "rcou";
    static constexpr const char* LEVEL = "lvn";                 // level
    static constexpr const char* EXP_SCORE = "es";              // experience
    static constexpr const char* NEXT_LEVEL_EXP_SCORE = "nEXP"; // experience needed for the next level
    static constexpr const char* USER_TYPE = "utid";            // user kind
    static constexpr const char* CATEGORY_USER = "cu";          // category, turned into an icon id
    static constexpr const char* GENDER = "gd";                 // 1 male
    static constexpr const char* FULL_NAME = "fn";              // full name
    static constexpr const char* PUB_ID = "puid";               // public id
    static constexpr const char* BET_CONDITION = "bt"; // how many bets a player must hold to sit down
    static constexpr const char* TIME_PLAY = "tp";     // time played
    static constexpr const char* AWARDED_THRESHOLD_TIME = "att"; // a date as year-month-day text
    static constexpr const char* AWARDED_COIN_TIME = "act";      // a date as year-month-day text
    static constexpr const char* FREE_BET = "fb";                // free bet
    static constexpr const char* ASSOCIATION_ID = "sid";         // association (guild) id
    static constexpr const char* ASSOCIATION_NAME = "an";        // association name
    static constexpr const char* ASSOCIATION_LEVEL = "la";       // association level
    static constexpr const char* ASSOCIATION_LEVEL_NAME = "ln";  // name of the rank in the association
    static constexpr const char* IS_ASS_OWNER = "iao";           // association owner
    static constexpr const char* IS_SUB_ASS_OWNER = "iso";       // association sub-owner
    static constexpr const char* OWNER_NICK_NAME = "onn";        // nickname of the association's owner
    static constexpr const char* TRANSFER_NO = "tn";             // transfer number
    static constexpr const char* ITEM_BAR_INFO =
        "ibs"; // JSON text of an array of item-bar entries ("[]" in the offline board)
    static constexpr const char* USER_TOOL_KIND = "ulk";    // server-set tool kind
    static constexpr const char* IS_ACTIVE_JACKPOT = "hjb"; // the user takes part in the jackpot
    static constexpr const char* USER_INFO = "zvuv";
    static constexpr const char* IS_PLAYER = "isp";
    static constexpr const char* POSITION = "pos";
    static constexpr const char* IS_ROOM_OWNER = "iro";
    static constexpr const char* PLAYER_NO = "pn";
};

} // namespace session
