#pragma once
#include "net/VeskClient.h"
#include "table/Screens.h"

namespace table {

// Everything that the lobby and the table ask of the game server. Nothing waits for an answer: answers come
// back as messages of their own. Offline and without a line, requests are dropped.
class Requests : public base::Tied {
public:
    explicit Requests(IHost& host) : host(host) {}

    // --- Boards.
    void joinLobby();
    void joinGroup(const std::string& group);
    void createRoom(const Setup& setup, int maxPlayer);
    void joinRoom(Id room, int seat = -1);
    void joinRoomWithPassword(Id room, int seat, const std::string& password);
    void sendAutoJoin();
    void leaveRoomByUser();
    void sendUpdateMaxBet();
    void getLockBoard();
    void sendLockBoard(bool locked);
    void sendSetPasswordBoard(const std::string& password);
    void sendChangeStatusBoard(Id room, const std::string& status);
    void sendUpdateCustomMaxPlayer(int count);
    void sendSetTaiXiuMaxBet(double bet);
    void sendApplySettingsForNextMatch(const Setup& setup);
    void sendGetBoardBlackList();
    void sendAddIntoBoardBlackList(Id user, const std::string& name, int boardState);
    void sendRemoveOutBoardBlackList(Id user);

    // --- Matches.
    void requestStartGame(Json body);
    void responseStartGame(bool accept);
    // Now, or with the end of the match.
    void sendStandUp(Id user, bool now);
    void sendSitDown(Id user, int seat);
    void sendStandUpByRoomOwner(const std::vector<Id>& users);
    void sendKickBlackList();
    void sendExtCommandRequest();
    void sendPing();
    void sendUpdatePlayTime(int minutes);
    void sendGetHistoryJackpot();
    void sendGetRateJackpot();
    void sendUpdateActiveJackpot(bool active);
    void sendActiveStar(bool active);

    // --- People.
    void sendGetLobbyUsers();
    void sendGetFriendsInfo();
    void sendGetBangHoiUsers(); // of the guild
    void sendGetListCaoThu();   // the best players
    void sendGetAllInfoUser(Id user);
    void inviteJoinBoard(Id user, int seat, const Setup& setup);
    void confirmInvite(bool accept, Id inviter, int seat, const Setup& setup);
    void onSendRequestMakeFriend(Id user);
    void sendConfirmMakeFriend(Id inviter, bool accept);
    void sendInviteJoinBang(Id user); // to the player's guild
    void sendConfirmJoinBang(Id inviter, Id guild, bool accept);
    void sendGetBangChuName(Id user);
    void sendGetCoinAndExpForAssociation();
    void sendGetUsersInBlackList();
    void sendAddIntoBlackListUser(Id user);
    void sendRemoveUserOutBlackList(Id user);
    void sendTextChat(const std::string& user, const std::string& nick, const std::string& text);
    // The number of a ready-made remark. Its words go out as chat.
    void sendBuzzRequest(const std::string& user, const std::string& nick, const std::string& code);
    void sendPlayEmotion(const std::string& name);
    void sendComplain(const std::string& text);

    // --- Things.
    void getItemBetPath();
    void sendGetPersonalInfo();
    void SendGetPersonalAssets(Id user);
    void sendUserUseAssets(const std::string& imagePath);
    void sendBuyAssets(Json body);
    void sendGetItemBarAllCategory(Id user);
    void sendGetSpecificItemBar(int category);
    void sendBuyItem(Json body);
    void sendGetNextItem();
    void sendRequestUpdateMyCoin();
    void sendCapturePhoto();

    struct Avatar {
        std::string type = "USER_AVATAR", path, price = "0", rootPrice = "0", description, quantity = "1";
    };
    void sendGetAllAvatar(bool upload = false);
    void sendActiveAvatar(Id user, Id avatar, const std::string& path);
    void sendUploadAvatar(const Avatar& avatar);

    // --- The line, and what only staff may do.
    void loginForDebug(const std::string& userName, const std::string& password, const std::string& zone,
                       const Json& loginData);
    void sendCheckConnectionStrength();
    void sendMoveToNewServer(Id user);
    void kickBoard(Id room);
    void adminKickUser(Id user);
    void sendNoticeForUserKickedAfterEndMatch(Id user);

protected:
    void send(const char* command, Json body);
    void send(const char* command); // there is nothing more to say

    IHost& host;
    Global& global = Global::getInstance();
    net::VeskClient& client = net::VeskClient::getInstance();
};

} // namespace table
