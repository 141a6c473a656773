#include "table/messages/GameLoaderController.h"
#include "base/Text.h"
#include "net/VF.h"
#include "session/GlobalConstants.h"
#include "session/JSONKeys.h"
#include "session/RequestKeys.h"
#include "session/VariableKeys.h"
#include "stage/Clip.h"
#include "table/lobby/ListRoom.h"

namespace table {

using Codes = session::RequestKeys;
using Keys = session::JSONKeys;
using Controller = GameLoaderController;
using session::RoomInfo;
using session::UserInfo;
using namespace std::chrono_literals;

Controller::GameLoaderController(IHost& host) : Requests(host) {
    client.on(Event::CONNECTED, this, &Controller::onConnect);
    client.on(Event::CONNECTION_CLOSE, this, &Controller::onCloseConnect);
    client.on(Event::CONNECTION_ERROR, this, &Controller::onCloseConnect);
    client.on(Event::SECURITY_ERROR, this, &Controller::onCloseConnect);
    client.on(Event::LOGIN_OK, this, &Controller::onLoginOK);
    client.on(Event::LOGIN_FAILED, this, &Controller::onLoginFailed);
    client.on(Event::RECONNECT, this, &Controller::onReconnect);
    client.on(Event::CREATE_ROOM, this, &Controller::onCreateRoom);
    client.on(Event::JOIN_ROOM, this, &Controller::onJoinRoom);
    client.on(Event::JOIN_FAILED, this, &Controller::onJoinFailed);
    client.on(Event::UPDATE_ROOM_DATA, this, &Controller::onUpdateRoomData);
    client.on(Event::ROOM_LOST, this, &Controller::onRemoveRoom);
    client.on(Event::SUBSCRIBE_LOBBY, this, &Controller::onSubscribeLobby);
    client.on(Event::SET_ROOM_VARIABLES, this, &Controller::onSetRoomVariables);
    client.on(Event::SET_USER_VARIABLES, this, &Controller::onSetUserVariables);
    client.on(Event::RECEIVE_EXTENSION_DATA, this, &Controller::onReceiveExtensionData);
}

// --- The line.

void Controller::login() {
    isSignedIn = false;
    global.isCanPlay = true; // maintenance may be over; otherwise the server says so again
    triedPassword = global.myPassword;
    isMatchOld = true;
    early.clear();
    Json data{{Keys::USER_ID, global.myUserId},
              {Keys::EMAIL, global.myEmail},
              {Keys::PASSWORD, global.myPassword},
              {Keys::GAME_ID, global.gameID},
              {Keys::ROOM_INFO, Json::object()},
              {Keys::IS_CLIENT_MOBILE, true},
              {Keys::MOBILE_DEVICE_INFO, host.platformInfo()},
              {Keys::USER_IMEI, host.deviceId()},
              {Keys::GAME_LANG, host.languageId()}};
    client.login(std::to_string(global.myUserId), global.myPassword, global.zoneName, data, global.socketKey);
}

// A line without a session.
void Controller::connected() {
    if (!global.isBackingToMenuGame) return login();
    client.closeSocket(global.socketKey);
    global.isBackingToMenuGame = false;
}

// Who had a session waits until the server says what became of it.
void Controller::onConnect(Event& event) {
    if (global.isBackingToMenuGame || !event.data.isReconnected) return connected();
    net::VF::showLog("Reconnect succusses");
}

void Controller::onReconnect(Event& event) {
    if (global.isLoginOtherSession || !global.game().reconnects) return;
    net::VF::showLog(event.data.result ? "reconnect OK" : "reconnect failed");
    if (isSignedIn && !event.data.result) isSessionLost = true;
    if (host.isLobby()) pingsInLobby = true;
    // The session may be that of a line that broke before the sign-in was answered, or before a new session
    // had its table: the one that he sees is dead.
    Room* mine = global.joinedRoom();
    bool isTableDead = !host.isLobby() && !(mine && mine->IsGame());
    if (!event.data.result || !isSignedIn || isTableDead) return connected();
    host.globalComponents().hideEffectWaitingReconnect();
    processPing();
    if (!host.isLobby()) return;
    // What was asked on the dead line is lost. But he may have got a seat meanwhile: his table comes now, and
    // whoever asked for the lobby would lose it.
    host.lobbyScreen().clear();
    timerToAskForLobby.restart();
}

void Controller::askForLobby() {
    // Whoever has asked for a board would lose it again.
    if (search.isAsking() || !(host.isLobby() || search.isOn())) return;
    if (timerToAskForLobby.rounds() == 1) client.refreshLobby();
    // To whoever is there already some servers list nothing: he has the boards that he knows, or there are
    // none.
    bool knowsBoards = std::ranges::any_of(client.getRoomManager().getRoomList(), &Room::IsGame);
    if (knowsBoards || search.isOn() || !timerToAskForLobby.isRunning()) onSubscribeLobby();
}

void Controller::needNoBoards() {
    timerToAskForLobby.stop();
    areBoardsDue = false;
}

void Controller::expectTable() {
    forgetNews();
    if (!host.lobbyScreen().hasBoards()) {
        onSubscribeLobby(); // he has those that he knows
        areBoardsDue = true;
    }
    host.lobbyScreen().showLoading();
}

void Controller::onNoTable() {
    if (!std::exchange(areBoardsDue, false)) return;
    host.lobbyScreen().clear();
    timerToAskForLobby.restart();
}

void Controller::onLoginOK() {
    isSignedIn = true;
    renewal = Renewal::none;
    host.globalComponents().hideEffectWaitingReconnect();
}

// The club may issue another password with each sign-in there, also with one that is still under way. Unless
// a newer one has come already, he is signed in anew for it, once.
void Controller::onLoginFailed() {
    if (global.myPassword != triedPassword) return login();
    if (renewal == Renewal::over) return leaveForMenu(global.configured("LoginFailedMessage"));
    if (std::exchange(renewal, Renewal::underWay) == Renewal::none)
        host.signInAnew({this, &Controller::onSignedInAnew});
}

void Controller::onSignedInAnew() {
    if (renewal != Renewal::underWay) return; // he has left
    renewal = Renewal::over;
    onLoginFailed();
}

void Controller::onCloseConnect() {
    isMatchOld = areSeatsOld = true;
    search.stop();
    matchBeforeSeats.reset();
    early.clear();
    pingTimer.stop();
    needNoBoards();
    timerToLeaveTable.stop();
    if (std::exchange(global.isBackingToMenuGame, false)) return;
    if (global.isLoginOtherSession) return host.globalComponents().showEffectLoginOtherSession();
    timerDelayToShowMessageDisconnect.restart();
}

void Controller::onCompleteDelayToShowMessageDisconnect() {
    if (client.isConnected(global.socketKey)) return;
    // Another group's server has as long as the lobby waits, then the player goes back to his own.
    if (!serverBefore.empty() && serverBefore != global.socketKey) return;
    auto& components = host.globalComponents();
    std::string cannotConnect = global.configured("CannotConnectMessage");
    if (!global.game().reconnects) {
        host.coverForDisconnect();
        components.compoNotify().Show(cannotConnect, {.closeButton = false});
        return;
    }
    auto left = client.getReconnectTimeCountDown(global.socketKey);
    if (left && left->count() <= 0) return leaveForMenu(cannotConnect);
    components.showEffectWaitingReconnect();
}

void Controller::leaveForMenu(const std::string& message) {
    timerDelayToShowMessageDisconnect.stop();
    pingTimer.stop();
    people.forgetResult();
    renewal = Renewal::none;
    host.globalComponents().hideEffectWaitingReconnect();
    global.isBackingToMenuGame = true;
    isSessionLost = false;
    serverBefore.clear();
    groupThere.clear();
    if (host.isGame()) host.gameScreen().clearUI();
    global.stopTimerToUpdateTimePlay();
    global.resetForJoinNewGroup();
    host.raise(session::CustomEvent(session::CustomEvent::REMOVE_GAME, {.message = message}));
    if (!global.socketKey.empty()) client.closeSocket(global.socketKey);
}

void Controller::processPing() {
    if (global.game().pings) pingTimer.start();
}

// --- Groups.

// A group without a server of its own is on this one.
void Controller::changeGroup(const std::string& group, Id lobby, const std::string& server) {
    needNoBoards();
    serverBefore = global.socketKey;
    if (server.empty() || server == global.socketKey) {
        joinGroup(group);
    } else {
        groupThere = group;
        lobbyThere = lobby;
        changeServer(server);
    }
    global.resetForJoinNewGroup();
}

void Controller::changeServer(const std::string& key) {
    client.resetGroupInfo();
    client.closeSocket(global.socketKey);
    global.socketKey = client.defaultSocket = key;
    client.connectSocket(key, global.timeToDelayReconnect, Global::numRepeatReconnect, Global::socketTimeOut);
}

void Controller::returnToGroup() {
    if (serverBefore.empty()) return;
    groupThere.clear();
    std::string server = std::exchange(serverBefore, "");
    server == global.socketKey ? joinLobby() : changeServer(server);
    global.resetForJoinNewGroup();
    host.lobbyScreen().markOwnGroup();
}

// --- Rooms.

void Controller::onJoinRoom(Event& event) {
    Room* room = event.data.room;
    // A server with several groups can't know for which of them he has come.
    std::string wanted = std::exchange(groupThere, "");
    if (!wanted.empty() && !room->IsGame() && groupOf(room) != lobbyThere) return joinGroup(wanted);
    serverBefore.clear();
    bool hasLostSession = std::exchange(isSessionLost, false);
    if (room->IsGame()) {
        needNoBoards();
        search.stop();
        if (!comeToTable(room)) return;
    } else {
        early.clear();
        people.forgetSeat();
        host.globalComponents().hideStartQuestion();
        if (global.game().kind != session::Game::doors) {
            shownTable = 0;
            sendUpdateMaxBet();
            host.goToLobbyScreen();
            host.lobbyScreen().updateCompMenuListRoom(room);
            if (hasLostSession) host.globalComponents().compoNotify().Show(stage::Clip::caption("line-lost"));
        }
        pingsInLobby ? processPing() : pingTimer.stop();
        // Its boards usually come with it.
        bool isAwaited = !host.lobbyScreen().hasBoards() && !search.hasSeenBoards();
        if (isAwaited && !timerToAskForLobby.isRunning()) timerToAskForLobby.restart();
    }
    global.refreshMyInfo();
    host.lobbyScreen().showMyInfo();
    global.clearListUserInvite();
}

// Most servers say besides why. Otherwise he soon reads that he isn't let in.
void Controller::onJoinFailed() {
    search.expectReason();
    returnToGroup();
    host.lobbyScreen().expectTableNow();
}

// As the server has just described it. False when he goes back to the lobby instead.
bool Controller::comeToTable(Room* room) {
    if (!clearOldMatch(room)) {
        people.forgetResult();
        joinLobby();
        return false;
    }
    takeTable(room);
    people.hearOfSeat();
    showMatchId(room);
    processPing();
    for (auto& news : std::exchange(early, {})) handlers.handle(news.command, news.content);
    return true;
}

// What is left of another table, or of a match before the line broke, goes, but not what has been told since.
// False when he goes too: he was about to leave, and his seat is gone already.
bool Controller::clearOldMatch(const Room* room) {
    bool isSameTable = host.isGame() && shownTable == room->getId();
    if (isSameTable && !isMatchOld) return true;
    bool leavesAfterMatch = isSameTable && global.isStandUpAfterPlaying;
    bool isLeaving = leavesAfterMatch || (isSameTable && (global.isJoinLobby || global.isTakingLeave));
    if (isLeaving && !global.MyInfo().isPlayer()) return false;
    if (host.isGame()) host.gameScreen().clearUI();
    host.globalComponents().hideStartQuestion();
    global.isStandUpAfterPlaying = leavesAfterMatch;
    global.dealerId = 0; // whom the server named before a lost session may be somebody else by now
    shownTable = room->getId();
    isMatchOld = false;
    return true;
}

// At a board on whose doors all bet nobody needs a seat.
bool Controller::onlyWatches() const {
    return !global.MyInfo().isPlayer() && global.game().kind != session::Game::doors;
}

// The player may have got a seat while his line was away, or lost his own: then this is the first he hears of
// it.
void Controller::onUpdateRoomData(Event& event) {
    Room* room = event.data.room;
    if (!room->IsGame() || global.joinedRoom() != room) return;
    // He has left it, but the club hasn't heard that he is on his way to the lobby.
    if (host.isLobby() && onlyWatches() && room->getId() == shownTable) return joinLobby();
    if (!host.isGame() || onlyWatches()) {
        client.enter(room);
        return onJoinRoom(event);
    }
    showMatchId(room);
    if (RoomInfo info(room); !info.isDefault() && info.oKhoa() >= 0) showLock(info.oKhoa() == 1);
    // Others may have come and gone as well. Between two matches nothing else tells so.
    if (std::exchange(areSeatsOld, false)) {
        host.gameScreen().updatePosition(room, false);
        people.hearOfSeat();
    }
    // Whoever has sat down meanwhile, and plays, had no place for his cards.
    if (auto match = std::exchange(matchBeforeSeats, std::nullopt); match && global.isPlaying())
        handlers.handle(Codes::RECONNECT, *match);
    auto before = event.data.previousOwnerId, owner = room->getOwnerId();
    bool isNewOwner = owner && owner != before;
    // Nobody says again who deals now. Whoever was to do so may have left; the owner of before did so as the
    // owner.
    Id dealer = global.dealerId;
    bool isDealerLost = dealer && (global.whoDeals() != dealer || (isNewOwner && dealer == before));
    if (isDealerLost) global.dealerId = 0;
    if (isNewOwner) return people.changeOwner(before, *owner);
    if (isDealerLost) host.showDealer();
}

void Controller::takeTable(Room* room) {
    RoomInfo info(room);
    auto& game = host.gameScreen();
    auto& components = host.globalComponents();
    host.goToGameScreen();
    if (info.isDefault()) {
        game.setLockBoard(false);
        game.showLock(IGameScreen::Lock::Hidden);
    } else {
        showLock(info.oKhoa() == 1); // some servers say no more until that changes
    }
    global.setup = info.setup();
    components.updateSettings(global.setup);
    global.boardStatus = base::unescape(info.boardStatus());
    components.updateBoardStatus(global.boardStatus);
    global.ServerTime = info.serverTime();
    if (auto types = base::split(info.boardTypeID(), "$"); types.size() == 2) {
        global.IdBg = base::integer(types[0]);
        global.IdBoard = base::integer(types[1]);
    }
    game.InitBg();
    game.updatePosition(room, false);
    areSeatsOld = false;
    matchBeforeSeats.reset();
    getItemBetPath();
    getLockBoard();
}

void Controller::showLock(bool isLocked) {
    if (!global.game().hasLock()) return;
    global.isLocked = isLocked;
    host.gameScreen().showLock(isLocked ? IGameScreen::Lock::Locked : IGameScreen::Lock::Open);
    host.gameScreen().setLockBoard(isLocked);
}

void Controller::showMatchId(Room* room) {
    RoomInfo info(room);
    global.matchId = info.matchId();
    host.gameScreen().updateMatchId(room->getName(), global.matchId, info.isDefault(), info.roomType());
}

void Controller::onJoinRoomLocal(Room* room) {
    takeTable(room);
    host.gameScreen().handleUnknownObject("typeboard", global.IdBoard);
    showMatchId(room);
}

void Controller::setDealerLocal() {
    if (!global.Me()) return;
    global.dealerId = global.Me()->getId();
    host.showDealer();
}

// His match was over while his line was away, and all that he hears of it is that he has no seat any more.
bool Controller::comesBackToWatch(Room* room) {
    if (!isMatchOld || !onlyWatches() || !host.gameScreen().isPlaying(global.MyInfo().userId())) return false;
    comeToTable(room);
    global.refreshMyInfo();
    return true;
}

void Controller::loseTable() { timerToLeaveTable.restart(); }

// All that he was told is that he is out, or that there is no such table any more: he asks for the lobby.
void Controller::leaveClosedTable() {
    Ref<Room> table = client.ownTable();
    if (!host.isGame() || (table && table->containsUser(global.Me()))) return;
    if (global.game().kind != session::Game::doors) return joinLobby();
    shownTable = 0;
    client.joinLobby(); // from there he comes to the next board
}

void Controller::onCreateRoom(Event& event) {
    if (global.game().kind == session::Game::doors) return search.look();
    host.lobbyScreen().addRoomToCompoListBoard(event.data.room);
}
void Controller::onRemoveRoom(Event& event) {
    host.lobbyScreen().removeBoard(event.data.roomId);
    Room* mine = global.joinedRoom();
    if (mine && mine->getId() == event.data.roomId) loseTable();
}
void Controller::onSubscribeLobby() {
    needNoBoards();
    if (global.game().kind == session::Game::doors) return search.look();
    host.lobbyScreen().loadDataForCompoListBoard();
}

// --- Variables.

void Controller::onSetRoomVariables(Event& event) {
    if (auto room = global.getRoom(event.data.roomId); people.isMyTable(room)) {
        showMatchId(room);
        completeSetup();
    } else {
        host.lobbyScreen().updateBoardData(event.data.roomId); // "urd" may have come before it
    }
    if (!global.game().ownerSetsLimit || host.isLobby() || !event.data.listVariables) return;
    const Json& bet = event.data.listVariables->getVariable(session::VariableKeys::MAX_BET);
    if (bet.is_number()) global.taiXiuMaxBet = bet;
}

// What the table is played for may come after it. On doors each bets what he likes.
void Controller::completeSetup() {
    if (global.game().kind != session::Game::seats) return;
    auto told = global.getRoomSetup();
    if (!(global.setup.betCoin > 0)) global.setup = told;
    if (global.setup.betTime <= 0) global.setup.betTime = told.betTime;
}

void Controller::onSetUserVariables(Event& event) {
    auto user = global.getUser(event.data.userId);
    double coin = UserInfo(user).coin();
    auto shownBy = global.game().coins;
    if (!user || std::isnan(coin) || shownBy == session::Game::never) return;
    if (shownBy == session::Game::toGame) {
        host.gameScreen().handleUnknownObject("ruib", {{"userId", user->getId()}, {"coin", coin}});
        return;
    }
    if (shownBy == session::Game::atEnd && UserInfo(user).isPlaying()) return;
    if (host.isGame()) return host.gameScreen().updateCompoUserInfoPlay(user->getId());
    if (user == global.Me()) host.lobbyScreen().showMyInfo();
}

// --- Extension messages.

void Controller::onReceiveExtensionData(Event& event) {
    auto& [code, content] = *event.data.command;
    if (isEarly(code)) return early.push_back(*event.data.command);
    // Where none was running, a move belongs to a new match.
    bool isNewMatch = code == Codes::PLAY_MOVE && !global.isPlaying();
    if (code == Codes::RECONNECT || code == Codes::GAME_DATA || isNewMatch) isMatchOld = false;
    if (code == Codes::RECONNECT || code == Codes::END_MATCH) early.clear(); // of how that match stood before
    if (code == Codes::END_MATCH && base::flag(content, Keys::SUCCESS) &&
        global.game().kind == session::Game::seats)
        people.awaitResult();
    if (code == Codes::PLAY_MOVE || code == Codes::END_MATCH) matchBeforeSeats.reset();
    if (code == Codes::RECONNECT && areSeatsOld) matchBeforeSeats = content;
    handlers.handle(code, content);
}

// A server may tell how a table stands before it says that the player is there, or that he only watches now.
bool Controller::isEarly(const std::string& code) const {
    constexpr std::string_view ofTables[]{Codes::PLAY_MOVE, Codes::GAME_DATA,   Codes::RECONNECT,
                                          Codes::END_MATCH, Codes::DEALER_USER, Codes::RESPONSE_START_GAME};
    if (std::ranges::find(ofTables, code) == std::end(ofTables)) return false;
    Room* mine = global.joinedRoom();
    if (!mine || !mine->IsGame() || host.isLobby()) return true;
    return isMatchOld && code == Codes::GAME_DATA && global.MyInfo().isPlaying();
}

} // namespace table
