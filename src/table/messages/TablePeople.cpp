#include "table/messages/TablePeople.h"
#include "session/Events.h"
#include "table/messages/GameLoaderController.h"

namespace table {

using People = TablePeople;
using session::UserInfo;
using namespace std::chrono_literals;

People::TablePeople(IHost& host, GameLoaderController& controller) : host(host), controller(controller) {
    auto& client = net::VeskClient::getInstance();
    client.on(Event::USER_ENTER_ROOM, this, &People::onEnterRoom);
    client.on(Event::USER_EXIT_ROOM, this, &People::onExitRoom);
    client.on(Event::USER_LOST, this, &People::onUserLost);
    client.on(Event::SPECTATOR_TO_PLAYER, this, &People::onViewerBecomePlayer);
    client.on(Event::PLAYER_TO_SPECTATOR, this, &People::onPlayerBecomeViewer);
    client.on(Event::ROOM_CHANGE_OWNER, this, &People::onRoomChangeOwner);
    host.on(session::ResultEvent::SHOWS, this, &People::onResultShows);
    host.on(session::DealCardEvent::REQUEST_START_GAME_SUCCESSFULLY, this, &People::onNextMatch);
}

bool People::isMyTable(const Room* room) const {
    if (global.hasTakenLeave()) return false;
    Room* mine = global.joinedRoom();
    return room && room->IsGame() && mine && mine->getId() == room->getId();
}

void People::onEnterRoom(Event& event) {
    if (!isMyTable(event.data.room)) return;
    if (event.data.user->getId() == global.MyInfo().userId()) {
        host.gameScreen().updatePosition(event.data.room, false);
        followSeat(global.means());
    } else {
        sitDown(event.data.user);
    }
    takeDeal(event.data.user->getId());
    if (global.game().coins != session::Game::toGame) global.refreshMyInfo();
}

void People::onExitRoom(Event& event) { leaveTable(event.data.room, event.data.user); }
void People::onUserLost(Event& event) {
    if (event.data.user) leaveTable(event.data.user->getJoinedRoom(), event.data.user);
}

void People::leaveTable(Room* room, net::User* user) {
    if (!isMyTable(room)) return;
    host.gameScreen().userLeaveGame(user->getId(), UserInfo(user).position());
    leaveDeal(user->getId());
    if (user == global.Me()) return controller.loseTable();
    askAsOwner(room);
}

void People::onViewerBecomePlayer(Event& event) {
    auto room = global.getRoom(event.data.roomId);
    if (!isMyTable(room)) return;
    if (event.data.userId == global.MyInfo().userId()) {
        hearOfSeat();
        host.gameScreen().updatePosition(room, true);
        host.globalComponents().enableCompoSettings();
    } else {
        sitDown(room->getUserById(event.data.userId));
    }
    takeDeal(event.data.userId);
    askAsOwner(room);
}

// Somebody else comes, perhaps to the seat that the player has lost, and still sees himself on.
void People::sitDown(net::User* user) {
    if (UserInfo(user).position() == mySeat) leaveLostSeat();
    host.gameScreen().addUserSit(user->getId());
}

void People::onPlayerBecomeViewer(Event& event) {
    auto room = global.getRoom(event.data.roomId);
    if (!isMyTable(room)) return;
    bool isMe = event.data.userId == global.MyInfo().userId();
    if (isMe && global.isJoinLobby) return controller.joinLobby();
    // Who can't pay for the next match loses his seat as soon as this one is over: before he has seen it end.
    if (isMe && result.isRunning() && mySeat > 0) {
        isSeatLost = true;
        return global.Me()->setPlayerId(mySeat);
    }
    if (isMe && controller.comesBackToWatch(room)) return;
    leaveSeat(room, event.data.userId, event.data.previousPlayerId);
}

void People::leaveSeat(Room* room, Id user, int seat) {
    double means = global.means(); // also with what he takes along, if his account has it a moment later
    host.gameScreen().userLeaveGame(user, seat);
    leaveDeal(user);
    if (user == global.MyInfo().userId()) {
        host.gameScreen().updatePosition(room, true);
        host.globalComponents().enableCompoSettings();
        host.globalComponents().hideStartQuestion();
        followSeat(means);
        global.isStandUpAfterPlaying = false;
    }
    askAsOwner(room);
}

// --- His own seat.

void People::hearOfSeat() {
    isSeatLost = false;
    followSeat(global.means());
}

// Whoever had a seat and has none is told why, if it was for his coins.
void People::followSeat(double means) {
    int before = std::exchange(mySeat, global.MyInfo().position());
    if (mySeat < 1) global.stopTimerToUpdateTimePlay();
    bool isHisWish = global.isTakingLeave || global.isStandUpAfterPlaying || global.hasDeclined,
         canPay =
             std::isnan(means) ||
             means >= global.getRoomBetCoin() * std::max(1.0, global.getBetCondition(global.getRoomRules()));
    if (before < 1 || mySeat > 0 || isHisWish || canPay) return;
    host.globalComponents().showMissingCoins(
        global.configured(means > 0 ? "RequrireNapGold" : "LoseAllMoney"));
}

void People::leaveLostSeat() {
    if (!std::exchange(isSeatLost, false)) return;
    global.Me()->setPlayerId(-1);
    if (Room* room = global.joinedRoom(); isMyTable(room)) leaveSeat(room, global.MyInfo().userId(), mySeat);
}

void People::forgetSeat() {
    forgetResult();
    mySeat = -1;
}

void People::awaitResult() { result.restart(30s); }
void People::onResultShows() { result.restart(3s); }

void People::forgetResult() {
    result.stop();
    isSeatLost = false;
}

// Perhaps before everybody has seen how the last one ended.
void People::onNextMatch() {
    result.stop();
    leaveLostSeat();
}

// At a board on whose doors all bet nobody has a seat to lose, but he can't bet any more either.
void People::onResultSeen() {
    leaveLostSeat();
    if (global.game().kind == session::Game::doors && host.isGame() && !(global.MyInfo().coin() > 0))
        host.globalComponents().showMissingCoins(global.configured("RequrireNapGold"));
}

// --- Who deals, and whose table it is.

// He may have been named before he had a seat.
void People::takeDeal(Id user) {
    if (global.dealerId == user) host.showDealer();
}

// Unless the server names somebody else, whose table it is deals in his place.
void People::leaveDeal(Id user) {
    if (global.dealerId != user) return;
    global.dealerId = 0;
    host.showDealer();
}

void People::onRoomChangeOwner(Event& event) {
    if (isMyTable(global.getRoom(event.data.roomId)))
        changeOwner(event.data.previousOwnerId, event.data.newOwnerId);
}

void People::changeOwner(std::optional<Id> before, Id owner) {
    auto& components = host.globalComponents();
    Id me = global.MyInfo().userId();
    host.gameScreen().updateBoardOwner(before.value_or(0), owner);
    components.enableCompoSettings();
    if (global.whoDeals() == owner) host.showDealer();
    // What he was about to change is no longer his to change.
    if (before == me) components.updateSettings(global.getRoomSetup());
    if (owner == me) {
        global.setup = global.getRoomSetup(); // what the table shows, whatever he last agreed to
        components.updateSettings(global.setup);
        if (global.isPlaying() || global.MyInfo().isPlaying()) {
            components.isOpenSettingAfterMatch = true;
        } else {
            global.ShowCompoSettingForRoomowner();
            components.isOpenSettingAfterMatch = false;
        }
        if (!global.isRoomDefault()) controller.showLock(global.isLocked); // now he may change it
    }
    controller.getLockBoard();
}

// What only the owner is told about.
void People::askAsOwner(const Room* room) {
    if (room->getUserList().empty() || !global.MyInfo().isRoomOwner()) return;
    controller.getItemBetPath();
    controller.getLockBoard();
}

} // namespace table
