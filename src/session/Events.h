#pragma once
#include "base/Event.h"
#include "net/User.h"
#include "session/Setup.h"
#include "stage/Node.h"

// What the lobby, the table and the games tell upwards. A component raises an event on itself and lets it
// bubble, or raises it on the table host, where the router hears it. Each class has its record as `data`.
//
//     raise(MakeFriendEvent(MakeFriendEvent::MAKE_FRIEND, {.UserId = 12, .NickName = "an"}));
namespace session {

using net::Id;

template <class Data> class Telling : public base::Event {
public:
    explicit Telling(std::string_view type, Data data = {}, bool bubbles = true)
        : Event(type, bubbles), data(std::move(data)) {}
    Data data;
};

// --- The program around the games.

struct CustomEventData {
    std::string message; // to show when the menu is there; may be empty
};
struct CustomEvent : Telling<CustomEventData> {
    using Telling::Telling;
    static constexpr std::string_view REMOVE_GAME = "REMOVE_GAME";                 // back to the menu
    static constexpr std::string_view HOTLINE = "HOTLINE";                         // whom to call for help
    static constexpr std::string_view OPEN_POPUP_NAP_GOLD = "OPEN_POPUP_NAP_GOLD"; // buy coins
    static constexpr std::string_view OPEN_POPUP_USERINFO = "OPEN_POPUP_USERINFO";
};

// --- The lobby and the bars.

struct HeaderEvent : base::Event {
    explicit HeaderEvent(std::string_view type, bool bubbles = true) : Event(type, bubbles) {}
    static constexpr std::string_view GO_BACK_TO_PHONGCHO = "BackToPhongCho_Event"; // leave the table
    static constexpr std::string_view FRIENDS = "Friends_Event";
    static constexpr std::string_view SETTING = "Setting_Event";
    static constexpr std::string_view TAO_BAN_RIENG = "Tao_Ban_Rieng_Event"; // create a board
    static constexpr std::string_view CHOI_NGAY = "Choi_Ngay_Event";         // play at once
    static constexpr std::string_view showEmotion = "showEmotion";
    static constexpr std::string_view viewMatchResult = "viewMatchResult";
};

struct LoadNewRoomEventData {
    double MinCoin = 0, MaxCoin = 0;
    Id RoomId = 0;
    std::string RoomName;
    int RoomType = 0;
    std::string ServerIP;              // host:port
    std::optional<double> MinJoinRoom; // coins needed; a negative one is a ceiling
    bool Error = false;                // may not be entered
};
struct LoadNewRoomEvent : Telling<LoadNewRoomEventData> {
    using Telling::Telling;
    static constexpr std::string_view LOAD = "LoadNewRoomEvent"; // another room group
};

struct JoinBoardEventData {
    Id boardID = 0;
    bool isLock = false, isSetPass = false;
    int position = -1; // the free seat
};
struct JoinBoardEvent : Telling<JoinBoardEventData> {
    using Telling::Telling;
    static constexpr std::string_view VIEWER_JOIN_BOARD = "ViewerJoinBoardEvent";
    static constexpr std::string_view USER_SIT_TO_PLAY = "USER_SIT_TO_PLAY";
};

struct EnterPasswordEventData {
    Id roomId = 0;
    int position = -1;
    std::string password;
};
struct EnterPasswordEvent : Telling<EnterPasswordEventData> {
    using Telling::Telling;
    static constexpr std::string_view ENTER_PASSWORD = "ENTER_PASSWORD";
};

// --- People.

struct IconUserFullEventData {
    Id UserId = 0;
    int Position = 0;
    bool NoMoreCoin = false;
};
struct IconUserFullEvent : Telling<IconUserFullEventData> {
    using Telling::Telling;
    static constexpr std::string_view USER_INFO = "ViewUserInfo";
    static constexpr std::string_view CAST_MONEY = "CastMoney"; // the own stack must be topped up
};

struct TransferMoneyEventData {
    double Money = 0;
    Id FromUserID = 0, ToUserID = 0;
};
struct TransferMoneyEvent : Telling<TransferMoneyEventData> {
    using Telling::Telling;
    // In the games with a stack of one's own: so many coins are to be brought to it.
    static constexpr std::string_view TRANSFER_MONEY_TO_ANOTHER_USER = "Transfer_Money_to_another_User_Event";
};

struct MakeFriendEventData {
    Id UserId = 0;
    std::string NickName;
};
struct MakeFriendEvent : Telling<MakeFriendEventData> {
    using Telling::Telling;
    static constexpr std::string_view MAKE_FRIEND = "MakeFriendEvent";
};

struct Guest {
    Id UserId = 0;
    std::string NickName;
};
struct MenuInviteEventData {
    std::vector<Guest> guests;
    int Position = -1;
    Setup setup;          // what the dialog was set to
    bool creates = false; // a board, instead of inviting
};
struct MenuInviteEvent : Telling<MenuInviteEventData> {
    using Telling::Telling;
    static constexpr std::string_view INVITE = "InviteMenuClick";         // picked from a list
    static constexpr std::string_view INVITE_DIALOG = "InviteFromDialog"; // confirmed
};

struct CompoFriendEventData {
    int position = 0; // the empty seat
};
struct CompoFriendEvent : Telling<CompoFriendEventData> {
    using Telling::Telling;
    static constexpr std::string_view SHOW_BOX_FRIEND_TO_INVITE = "SHOW_BOX_FRIEND_TO_INVITE";
};

struct SendChatEventData {
    int ReceiverId = -2; // the table
    std::string ReceiverNickname = "receiverNickname";
    std::string Msg;
};
struct SendChatEvent : Telling<SendChatEventData> {
    using Telling::Telling;
    static constexpr std::string_view SEND_MESCHAT_PRIVATE = "SendChatPrivateEvent";
};

struct EmotionListEventData {
    std::string fileName; // its picture, "….png"
};
struct EmotionListEvent : Telling<EmotionListEventData> {
    using Telling::Telling;
    static constexpr std::string_view USE_EMOTION = "UseEmotionEvent";
};

struct BuzzEventData {
    int group = 0; // of the ready-made remarks, see Global::listBuzzText
};
struct BuzzEvent : Telling<BuzzEventData> {
    using Telling::Telling;
    static constexpr std::string_view BUZZ = "BuzzEvent";
};

// --- The match.

struct SettingEventData {
    Setup setup;
    std::string Status;
    std::optional<std::string> Password; // a new one, or none any more when it is empty
};
struct SettingEvent : Telling<SettingEventData> {
    using Telling::Telling;
    static constexpr std::string_view SETUP = "Setup";
};

struct DealCardEventData {
    int cmp = 0; // seats wanted, in the two games that let the owner choose
    // Of a card that has landed.
    int CurrentNumCard = 0, UserIndex = 0;
    base::Ref<stage::Node> Card_mc;
};
struct DealCardEvent : Telling<DealCardEventData> {
    using Telling::Telling;
    static constexpr std::string_view REQUEST_START = "REQUEST_START";
    static constexpr std::string_view REQUEST_START_GAME_SUCCESSFULLY = "REQUEST_START_GAME_SUCCESSFULLY";
    static constexpr std::string_view FINISH = "FinishDealCardEvent";
    static constexpr std::string_view FINISH_ALL = "FinishAllDealCardEvent";
};

struct TimeOverEventData {
    int playerNo = 0;
};
struct TimeOverEvent : Telling<TimeOverEventData> {
    using Telling::Telling;
    static constexpr std::string_view TIME_OUT = "TimeOverEvent";
    static constexpr std::string_view LAST_SECONDS = "LastSecondsEvent"; // five are left
};

// A match is over, and what the player has won or lost in it begins to show.
struct ResultEvent : base::Event {
    explicit ResultEvent(std::string_view type) : Event(type) {}
    static constexpr std::string_view SHOWS = "RESULT_SHOWS";
};

// After a match, in this order.
struct KickUserEvent : base::Event {
    explicit KickUserEvent(std::string_view type) : Event(type) {}
    static constexpr std::string_view STAND_UP_BY_OWNER = "STAND_UP_BY_OWNER";
    static constexpr std::string_view STAND_UP = "STAND_UP";
    static constexpr std::string_view BLACK_LIST = "BLACK_LIST";
};

} // namespace session
