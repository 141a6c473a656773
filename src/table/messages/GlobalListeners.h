#pragma once
#include "session/Events.h"
#include "table/messages/GameLoaderController.h"

namespace table {

// Turns what people do in the lobby and at the table into requests to the game server, after its checks, or
// into a dialog or a notice. It hears everything that screens and games raise on the host or let bubble up to
// it.
class GlobalListeners : public base::Tied {
public:
    GlobalListeners(IHost& host, GameLoaderController& controller);

    void callMakeFriend(Id user, const std::string& nick);
    // Whether this user sits at the player's own table.
    bool IsPLayingWith(Id user) const;
    void onUseSetting();

private:
    // Checks that tell the player why he may not go on. True when he may.
    bool isOutsideTournament() { return !global.isTourRoomAndShowMessage(); }
    bool isNoStaff();
    bool isNoWatcher();
    void notice(const std::string& text) { components.compoNotify().Show(text); }
    bool isRandomGame() const; // Bar, Keno, Quay Số: no boards of one's own

    // --- Groups, boards and seats.
    void onJoinGroup(session::LoadNewRoomEvent& event);
    void onLoadingTimeOut(base::Event& event);
    void onViewerJoinBoard(session::JoinBoardEvent& event);
    // To a seat, or to watch (-1). A locked board takes whoever knows its password, if it has one.
    void askPassword(Id board, int seat, bool hasPassword, const std::string& roomName);
    void onEnterPassword(session::EnterPasswordEvent& event);
    void onUserSitToPlayInBoard(session::JoinBoardEvent& event);
    void onChoiNgay();
    void onBackToLobby();
    void standUp(bool now);
    void onStandUpByRoomOwner();
    void onStandUpByMyself();
    void onFarewell();
    void leaveOfflineTable();
    void onKickBlackList();
    void onViewMatchResult() { components.toggleMatchResult(); }

    // --- Boards of one's own, invitations, settings, the start.
    void onCreateBoard();
    void onShowBETDialog(session::MenuInviteEvent& event);
    void showBetDialog(const std::vector<session::Guest>& guests);
    void inviteToTable(const session::MenuInviteEventData& invitation);
    void onInviteToPlay(session::MenuInviteEvent& event);
    void createBoard(session::Setup wish);
    void choose(const session::Setup& wish);
    void inviteFromLobby(const session::MenuInviteEventData& invitation);
    bool canPay(const session::Guest& guest, const session::MenuInviteEventData& invitation);
    void onShowBoxFriendToInvite(session::CompoFriendEvent& event);
    void onSetupSetting(session::SettingEvent& event);
    void onRequestStartGame(session::DealCardEvent& event);
    void start(int customMaxPlayer);
    void onRequestStartGameSuccessfully();

    // --- People.
    void onOpenFriends();
    void onMakeFriend(session::MakeFriendEvent& event);
    void onShowUserInfo(session::IconUserFullEvent& event);
    void onOpenPopupTransferMoney(session::IconUserFullEvent& event);
    void onSendChatTextPrivate(session::SendChatEvent& event);
    void say(const std::string& user, const std::string& nick, const std::string& text);
    void onClickBuzz(session::BuzzEvent& event);
    void onUseEmotion(session::EmotionListEvent& event);
    void onShowEmoticonFromCompoMenuMyInfo();
    void onOpenPopUpUserInfo();

    IHost& host;
    GameLoaderController& controller;
    Global& global = Global::getInstance();
    IGlobalComponents& components = host.globalComponents();
    net::VeskClient& client = net::VeskClient::getInstance();
    // Who leaves after the match first sees how it ended.
    base::Timer farewell{std::chrono::seconds(6), this, &GlobalListeners::onFarewell, 1};
};

} // namespace table
