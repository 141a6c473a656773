#pragma once
#include "net/VeskClient.h"
#include "table/Screens.h"

namespace table {

// Everything that the lobby and the table ask of the game server. Nothing waits for an answer: answers come
// back as messages of their own. Offline and without a line, requests are dropped.
class Requests : public base::Tied {
public:
    explicit Requests(IHost& host) : host(host) {}

    // How a board is set up.
    struct Setup {
        double bet = 0;
        int time = 0; // seconds a turn
        std::string rules;
        int maxPlayer = 0; // 0: as many as the game has
        bool solo = false;
    };

    // --- Boards.
    void joinLobby();
    void joinGroup(const std::string& group);
    void createRoom(const Setup& setup);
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

    // --- Matches.
    void requestStartGame(Json body);
    void responseStartGame(bool accept);
    // Now, or with the end of the match.
    void sendStandUp(Id user, bool now);
    void sendStandUpByRoomOwner(const std::vector<Id>& users);
    void sendKickBlackList();
    void sendExtCommandRequest();
    void sendPing();
    void sendUpdatePlayTime(int minutes);

    // --- People.
    void sendGetLobbyUsers();
    void inviteJoinBoard(Id user, int seat, const Setup& setup);
    void confirmInvite(bool accept, Id inviter, int seat, const Setup& setup);
    void onSendRequestMakeFriend(Id user);
    void sendConfirmMakeFriend(Id inviter, bool accept);
    void sendConfirmJoinBang(Id inviter, Id guild, bool accept);
    void sendTextChat(const std::string& user, const std::string& nick, const std::string& text);
    void sendPlayEmotion(const std::string& name);

    // --- Things.
    void getItemBetPath();
    void SendGetPersonalAssets(Id user);
    void sendRequestUpdateMyCoin();

protected:
    void send(const char* command, Json body);

    IHost& host;
    Global& global = Global::getInstance();
    net::VeskClient& client = net::VeskClient::getInstance();
};

} // namespace table
