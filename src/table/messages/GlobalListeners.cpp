#include "table/messages/GlobalListeners.h"
#include "base/Text.h"
#include "session/GlobalConstants.h"
#include "table/lobby/ListRoom.h"
#include "ui/CompoWithLoading.h"
#include "ui/Format.h"
#include "ui/SoundControler.h"

namespace table {

using namespace session;
using Constants = GlobalConstants;
using Listeners = GlobalListeners;

Listeners::GlobalListeners(IHost& host, GameLoaderController& controller)
    : host(host), controller(controller) {
    host.on(HeaderEvent::FRIENDS, this, &Listeners::onOpenFriends);
    host.on(HeaderEvent::GO_BACK_TO_PHONGCHO, this, &Listeners::onBackToLobby);
    host.on(HeaderEvent::CHOI_NGAY, this, &Listeners::onChoiNgay);
    host.on(HeaderEvent::TAO_BAN_RIENG, this, &Listeners::onCreateBoard);
    host.on(HeaderEvent::SETTING, this, &Listeners::onUseSetting);
    host.on(JoinBoardEvent::VIEWER_JOIN_BOARD, this, &Listeners::onViewerJoinBoard);
    host.on(JoinBoardEvent::USER_SIT_TO_PLAY, this, &Listeners::onUserSitToPlayInBoard);
    host.on(LoadNewRoomEvent::LOAD, this, &Listeners::onJoinGroup);
    host.on(ui::CompoWithLoading::LOADING_TIME_OUT, this, &Listeners::onLoadingTimeOut);
    host.on(MenuInviteEvent::INVITE, this, &Listeners::onShowBETDialog);
    host.on(MenuInviteEvent::INVITE_DIALOG, this, &Listeners::onInviteToPlay);
    host.on(IconUserFullEvent::CAST_MONEY, this, &Listeners::onOpenPopupTransferMoney);
    host.on(IconUserFullEvent::USER_INFO, this, &Listeners::onShowUserInfo);
    host.on(MakeFriendEvent::MAKE_FRIEND, this, &Listeners::onMakeFriend);
    host.on(BuzzEvent::BUZZ, this, &Listeners::onClickBuzz);
    host.on(EmotionListEvent::USE_EMOTION, this, &Listeners::onUseEmotion);
    host.on(SendChatEvent::SEND_MESCHAT_PRIVATE, this, &Listeners::onSendChatTextPrivate);
    host.on(CompoFriendEvent::SHOW_BOX_FRIEND_TO_INVITE, this, &Listeners::onShowBoxFriendToInvite);
    host.on(SettingEvent::SETUP, this, &Listeners::onSetupSetting);
    host.on(DealCardEvent::REQUEST_START, this, &Listeners::onRequestStartGame);
    host.on(DealCardEvent::REQUEST_START_GAME_SUCCESSFULLY, this, &Listeners::onRequestStartGameSuccessfully);
    host.on(KickUserEvent::STAND_UP, this, &Listeners::onStandUpByMyself);
    host.on(KickUserEvent::STAND_UP_BY_OWNER, this, &Listeners::onStandUpByRoomOwner);
    host.on(KickUserEvent::BLACK_LIST, this, &Listeners::onKickBlackList);
    host.on(EnterPasswordEvent::ENTER_PASSWORD, this, &Listeners::onEnterPassword);
    host.on(HeaderEvent::showEmotion, this, &Listeners::onShowEmoticonFromCompoMenuMyInfo);
    host.on(CustomEvent::OPEN_POPUP_USERINFO, this, &Listeners::onOpenPopUpUserInfo);
    host.on(HeaderEvent::viewMatchResult, this, &Listeners::onViewMatchResult);
}

bool Listeners::isNoStaff() {
    if (global.isAdmin()) notice(global.configured("CannotPlayMessage"));
    return !global.isAdmin();
}

bool Listeners::isNoWatcher() {
    bool watches = host.isGame() && !global.MyInfo().isPlayer();
    if (watches) host.gameScreen().Notice(global.configured("ViewerCannotChatMessage"));
    return !watches;
}

bool Listeners::isRandomGame() const { return global.game().kind == session::Game::draws; }

// --- Groups, boards and seats.

void Listeners::onJoinGroup(LoadNewRoomEvent& event) {
    auto& group = event.data;
    if (group.Error) {
        std::string title = groupTitle(group.RoomName);
        if (!group.MinJoinRoom) return notice(ui::captioned("group-full", {title}));
        return notice(ui::captioned(*group.MinJoinRoom < 0 ? "group-below" : "group-needs",
                                    {title, ui::Format::MobileCoinFormat(std::abs(*group.MinJoinRoom))}));
    }
    controller.changeGroup(group.RoomName, group.RoomId, group.ServerIP);
}

// The lobby has waited for its boards in vain.
void Listeners::onLoadingTimeOut(base::Event& event) {
    if (components.hasShowNotifyReconnect()) {
        event.stopAll(); // one notice about the line is enough
    } else if (controller.isUnanswered()) {
        event.stopAll();
        return controller.leaveForMenu(global.configured("CannotConnectMessage"));
    }
    controller.onNoTable();
    controller.returnToGroup();
}

void Listeners::onViewerJoinBoard(JoinBoardEvent& event) {
    auto& board = event.data;
    bool mayJoin = global.isMaintaining();
    controller.forgetNews();
    if (mayJoin && !board.isLock) return controller.joinRoom(board.boardID);
    host.lobbyScreen().endLoading();
    if (!mayJoin) return;
    std::string lobby = global.joinedRoom() ? global.joinedRoom()->getName() : "", group = groupTitle(lobby);
    askPassword(board.boardID, -1, board.isSetPass,
                group.empty() ? ui::StringUtils::trimName(lobby, 6) : group);
}

void Listeners::askPassword(Id board, int seat, bool hasPassword, const std::string& roomName) {
    if (!hasPassword) return notice(ui::captioned("board-locked"));
    components.askBoardPassword(board, seat, roomName,
                                global.configured("lbTable") + " " + std::to_string(board));
}

void Listeners::onEnterPassword(EnterPasswordEvent& event) {
    if (host.isLobby()) controller.expectTable();
    controller.joinRoomWithPassword(event.data.roomId, event.data.position, event.data.password);
}

void Listeners::onUserSitToPlayInBoard(JoinBoardEvent& event) {
    if (!isOutsideTournament() || !global.isMaintaining() || !isNoStaff() || !global.joinedRoom()) return;
    if (!global.checkUserCoinWithBetCoin()) {
        return notice(
            global.configured("CannotSitDownMessage",
                              {ui::Format::MobileCoinFormat(global.getBetCondition(global.getRoomRules()))}));
    }
    RoomInfo board(global.joinedRoom());
    Id id = global.joinedRoom()->getId();
    int seat = event.data.position;
    if (!global.isLocked || global.MyInfo().isRoomOwner()) return controller.joinRoom(id, seat);
    askPassword(id, seat, board.hasPassword(), global.getNameOfRoomType(board.roomType()));
}

void Listeners::onChoiNgay() {
    if (!isOutsideTournament()) return;
    host.playSoundClick();
    if (!global.isMaintaining()) return;
    if (global.MyInfo().coin() < global.minBet * std::max(1.0, global.getBetCondition()))
        return notice(global.configured("RequrireNapGold"));
    notice(global.configured("AutoJoinMessage"));
    controller.forgetNews();
    controller.sendAutoJoin();
}

void Listeners::onBackToLobby() {
    controller.people.leaveLostSeat();
    farewell.stop();
    global.isTakingLeave = false;
    if (!global.game().ownerSetsLimit) {
        if (global.isPlaying() && global.MyInfo().isPlaying()) {
            return components.askStandUp({this, &Listeners::standUp});
        }
        if (global.isTourRoom()) controller.leaveRoomByUser();
    }
    controller.joinLobby();
}

// The player leaves a match: at once, or when it is over. While he was asked it may have ended, and he may
// have lost his seat.
void Listeners::standUp(bool now) {
    controller.people.leaveLostSeat();
    bool hasSeat = global.MyInfo().isPlayer();
    if (!now && hasSeat && global.isPlaying()) {
        host.gameScreen().Notice(global.configured("StandUpMessage"));
        controller.sendStandUp(global.MyInfo().userId(), false);
    } else if (net::VeskClient::isConnectLocal) {
        leaveOfflineTable();
    } else if (components.hasShowNotifyReconnect()) {
        controller.leaveForMenu();
    } else if (!hasSeat) {
        controller.joinLobby();
    } else {
        global.isJoinLobby = true;
        controller.sendStandUp(global.MyInfo().userId(), true);
    }
}

void Listeners::onFarewell() {
    global.isTakingLeave = false;
    if (net::VeskClient::isConnectLocal) {
        if (global.isStandUpAfterPlaying && !global.isPlaying()) leaveOfflineTable();
    } else if (host.isGame() && !global.MyInfo().isPlayer()) {
        controller.joinLobby();
    }
}

void Listeners::leaveOfflineTable() {
    host.onBackToListGameLocal();
    controller.leaveForMenu();
}

void Listeners::onStandUpByRoomOwner() {
    auto users = std::exchange(global.listUserWillBeStandUp, {});
    if (!users.empty()) controller.sendStandUpByRoomOwner(users);
}

void Listeners::onStandUpByMyself() {
    if (!global.isStandUpAfterPlaying) return;
    farewell.restart();
    if (net::VeskClient::isConnectLocal) return;
    global.isTakingLeave = true;
    controller.sendStandUp(global.MyInfo().userId(), true);
}

void Listeners::onKickBlackList() {
    if (!global.isPlaying()) controller.sendKickBlackList();
}

// --- Boards of one's own and invitations.

void Listeners::onCreateBoard() {
    host.playSoundClick();
    if (!isOutsideTournament() || global.game().kind != session::Game::seats) return;
    if (global.getMaxBet() == 0 || !(global.MyInfo().coin() > 0))
        return notice(global.configured("RequrireNapGold"));
    if (global.isMaintaining() && isNoStaff()) showBetDialog({});
}

void Listeners::onShowBETDialog(MenuInviteEvent& event) {
    if (isRandomGame() || !isOutsideTournament() || !global.isMaintaining() || !isNoStaff()) return;
    if (host.isGame()) {
        inviteToTable(event.data);
    } else if (!event.data.guests.empty()) {
        showBetDialog(event.data.guests);
    }
}

// To create a board, or to invite guests to one.
void Listeners::showBetDialog(const std::vector<Guest>& guests) {
    if (host.isGame()) return;
    auto panel = components.compoLuatGame();
    auto mine = global.myRules.find(global.gameID);
    bool creates = guests.empty(), hasChosen = mine != global.myRules.end();
    components.showBetDialog({.creates = creates,
                              .guests = creates ? std::vector<Guest>{{global.MyInfo().userId(), ""}} : guests,
                              .timeOuts = global.timeOutText(),
                              .rules = hasChosen ? mine->second
                                       : panel   ? panel->defaultRule()
                                                 : "",
                              .MinBet = global.minBet,
                              .MaxBet = global.getMaxBet()});
    if (!global.game().ownerSetsLimit) controller.sendUpdateMaxBet();
}

void Listeners::inviteToTable(const MenuInviteEventData& invitation) {
    std::string busy;
    for (auto& guest : invitation.guests) {
        if (IsPLayingWith(guest.UserId)) {
            busy += (busy.empty() ? "" : ", ") + ui::StringUtils::plainText(guest.NickName);
        } else {
            controller.inviteJoinBoard(guest.UserId, invitation.Position,
                                       {global.setup.betCoin, global.setup.betTime});
        }
    }
    notice(busy.empty() ? global.configured("InviteListMessage")
                        : global.configured("msgPLayingWith") + " " + busy);
}

bool Listeners::IsPLayingWith(Id user) const {
    Room* room = global.joinedRoom();
    auto found = room && room->IsGame() ? room->getUserById(user) : nullptr;
    return found && UserInfo(found).isPlayer();
}

void Listeners::onInviteToPlay(MenuInviteEvent& event) {
    if (!isOutsideTournament() || !global.isMaintaining()) return;
    if (host.isGame()) return;
    event.data.creates ? createBoard(event.data.setup) : inviteFromLobby(event.data);
}

void Listeners::createBoard(Setup wish) {
    if (!components.compoLuatGame()) wish.rules = global.game().rule;
    choose(wish);
    controller.expectTable();
    controller.createRoom(wish, global.game().choosesSeats ? 0 : global.players().most);
}

// The next board of his own in this game begins with the same rules.
void Listeners::choose(const Setup& wish) {
    global.setup = wish;
    global.myRules[global.gameID] = wish.rules;
}

void Listeners::inviteFromLobby(const MenuInviteEventData& invitation) {
    bool isOne = invitation.guests.size() == 1;
    if (isOne && !canPay(invitation.guests[0], invitation)) return;
    for (auto& guest : invitation.guests) controller.inviteJoinBoard(guest.UserId, -1, invitation.setup);
    if (isOne) {
        notice(
            global.configured("InviteMessage", {ui::StringUtils::plainText(invitation.guests[0].NickName)}));
    }
    choose(invitation.setup);
}

// A guest who has left the lobby is invited all the same.
bool Listeners::canPay(const Guest& guest, const MenuInviteEventData& invitation) {
    auto user = global.getUser(guest.UserId);
    if (!user) return true;
    double condition = global.getBetCondition(invitation.setup.rules),
           needed = invitation.setup.betCoin * condition;
    std::string times = ui::Format::MobileCoinFormat(condition);
    if (UserInfo(user).coin() < needed) {
        notice(global.configured("CannotInvitePlayerMessage",
                                 {ui::StringUtils::plainText(guest.NickName), times}));
    } else if (global.MyInfo().coin() < needed) {
        notice(global.configured("CannotInviteMessage", {times}));
    } else {
        return true;
    }
    return false;
}

void Listeners::onShowBoxFriendToInvite(CompoFriendEvent& event) {
    if (!isOutsideTournament() || !host.isGame()) return;
    components.setInvitationSeat(event.data.position);
    controller.sendGetLobbyUsers();
}

// --- Settings and the start.

void Listeners::onUseSetting() {
    if (isRandomGame() || !isOutsideTournament() || global.game().ownerSetsLimit || !host.isGame()) return;
    controller.sendUpdateMaxBet();
    if (components.areSettingsVisible()) return components.hideSettings();
    components.updateBetLimits(global.minBet, global.getMaxBet());
    components.showSettings();
    components.updateSettings(global.getRoomSetup());
}

void Listeners::onSetupSetting(SettingEvent& event) {
    auto& wish = event.data;
    if (!isOutsideTournament()) return;
    bool isOwner = global.MyInfo().isRoomOwner();
    if (wish.Status != global.boardStatus && isOwner) {
        controller.sendChangeStatusBoard(global.joinedRoom()->getId(), wish.Status);
    }
    if (global.isLocked && isOwner && wish.Password) controller.sendSetPasswordBoard(*wish.Password);
    components.hideSettings();
    if (global.game().ownerSetsLimit) {
        if (wish.setup.betCoin != global.taiXiuMaxBet) controller.sendSetTaiXiuMaxBet(wish.setup.betCoin);
        return;
    }
    if (global.isPlaying() && !global.MyInfo().isPlayer()) return;
    global.setup = wish.setup;
    bool isSame = !global.isDifferenceSetting(global.getRoomSetup());
    // Others are to come in with the new password before a match begins.
    if (isSame && wish.Password) return;
    if (isOwner && global.isPlaying()) {
        controller.sendApplySettingsForNextMatch(wish.setup);
    } else {
        host.raise(DealCardEvent(DealCardEvent::REQUEST_START, {}, false));
    }
}

void Listeners::onRequestStartGame(DealCardEvent& event) {
    host.playSoundClick();
    if (!global.isMaintaining()) return;
    // A match may have been announced without its rules. Only an owner may want none.
    bool mayWantNone = global.MyInfo().isRoomOwner() && global.game().mayHaveNoRule;
    if (global.setup.rules.empty() && !mayWantNone) global.setup.rules = global.getRoomRules();
    if (global.isDifferenceSetting(global.getRoomSetup()) ||
        global.getNumPlayer(global.joinedRoom()) >= global.players().least)
        return start(event.data.cmp);
    if (global.game().choosesSeats && event.data.cmp > 0)
        controller.sendUpdateCustomMaxPlayer(event.data.cmp);
    host.gameScreen().Notice(global.configured("DontHaveEnoughPlayerMessage"));
    host.showDealer();
}

void Listeners::start(int customMaxPlayer) {
    auto panel = components.compoLuatGame();
    std::string& rules = global.setup.rules;
    if (rules.empty() && !global.game().mayHaveNoRule && panel) rules = panel->defaultRule();
    Json body = global.setup.written();
    body["isolo"] = panel && panel->isSolo();
    if (global.game().choosesSeats && customMaxPlayer > 0) body["cmp"] = customMaxPlayer;
    host.gameScreen().hideStartButton();
    controller.requestStartGame(std::move(body));
}

void Listeners::onRequestStartGameSuccessfully() {
    global.isStartAsked = false;
    if (global.MyInfo().isPlaying()) global.startTimerToUpdateTimePlay();
    components.hideSettings();
}

// --- People.

void Listeners::onOpenFriends() {
    host.playSoundClick();
    if (!isOutsideTournament()) return;
    if (components.isUserListVisible()) return components.hideUserList();
    std::vector<IGlobalComponents::Person> people;
    Room* lobby = host.isGame() ? nullptr : global.joinedRoom();
    if (lobby) {
        for (auto& each : lobby->getUserList()) {
            UserInfo user(each);
            if (user.nickName().empty() || user.isAdmin() || user.userId() == global.MyInfo().userId())
                continue;
            people.push_back({user.userId(), user.nickName(), user.coin()});
        }
    }
    components.showUserList(people);
}

void Listeners::callMakeFriend(Id user, const std::string& nick) {
    if (!isOutsideTournament()) return;
    if (global.isFriend(user))
        return notice(global.configured("AlreadyIsFriendMessage", {ui::StringUtils::plainText(nick)}));
    notice(global.configured("MakeFriendSentMessage"));
    controller.onSendRequestMakeFriend(user);
}

void Listeners::onMakeFriend(MakeFriendEvent& event) {
    callMakeFriend(event.data.UserId, event.data.NickName);
}

void Listeners::onShowUserInfo(IconUserFullEvent& event) {
    if (net::VeskClient::isConnectLocal) return; // nobody there has a profile
    host.playSoundClick();
    Id id = event.data.UserId;
    if (id != global.MyInfo().userId() && global.isVongGiauMat() && !isOutsideTournament()) return;
    auto user = global.getUser(id);
    if (!user) return;
    UserInfo info(user);
    host.showOtherUserInfoGame(info, {this, [=, this] { callMakeFriend(id, info.nickName()); }});
}

// Nobody gives coins to another player.
void Listeners::onOpenPopupTransferMoney(IconUserFullEvent& event) {
    if (global.isTourRoom() || event.data.UserId == global.MyInfo().userId()) return;
    notice(global.configured("DisableTransferMoneyMessage"));
}

void Listeners::onSendChatTextPrivate(SendChatEvent& event) {
    std::string text = base::part(event.data.Msg, 0, Constants::MaxChatLen);
    if (!isNoWatcher()) return;
    bool isSilenced = !host.isLobby() && global.isTourRoom() && !global.isCanChat;
    if (text.empty() || isSilenced || Global::hasInvalidText(text)) return;
    say(std::to_string(event.data.ReceiverId), event.data.ReceiverNickname, text);
}

void Listeners::say(const std::string& user, const std::string& nick, const std::string& text) {
    ui::SoundControler::playSoundGuiChat();
    controller.sendTextChat(user, nick, ui::StringFormat::ConvertTags(text));
}

// One of the group's texts goes out as chat, and its number for whoever knows it by that.
void Listeners::onClickBuzz(BuzzEvent& event) {
    host.playSoundClick();
    if (!isOutsideTournament() || !isNoWatcher()) return;
    auto& texts = global.listBuzzTextAll.at(static_cast<std::size_t>(event.data.group));
    std::size_t chosen = base::Loop::current().random.below(texts.size());
    // The only text of a group is number 0, several count from 2.
    std::size_t variant = texts.size() == 1 ? 0 : chosen + 2;
    const std::string table = std::to_string(Constants::TAB_PHONG), nick = "Phòng";
    say(table, nick, texts[chosen]);
    controller.sendBuzzRequest(table, nick, std::to_string(event.data.group) + "$" + std::to_string(variant));
}

void Listeners::onUseEmotion(EmotionListEvent& event) {
    host.playSoundClick();
    if (global.isVongGiauMat() && !isOutsideTournament()) return;
    std::string name = global.findEmotion(event.data.fileName);
    if (name.empty()) return;
    global.playEmotionByUserId(global.MyInfo().userId(), name);
    controller.sendPlayEmotion(name);
}

void Listeners::onShowEmoticonFromCompoMenuMyInfo() {
    host.playSoundClick();
    host.gameScreen().showPopupEmotion();
}

void Listeners::onOpenPopUpUserInfo() {
    host.playSoundClick();
    if (!host.isGame()) host.lobbyScreen().showMyProfile();
}

} // namespace table
