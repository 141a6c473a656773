#include "table/messages/Requests.h"
#include "net/ZVoroExtension.h"
#include "session/GlobalConstants.h"
#include "session/JSONKeys.h"
#include "session/RequestKeys.h"
#include "session/StarConstan.h"
#include "ui/Format.h"

namespace table {

using Keys = session::JSONKeys;
using Codes = session::RequestKeys;
using Constants = session::GlobalConstants;
using Stars = session::StarConstan;

void Requests::send(const char* command, Json body) { client.sendRequest({command, std::move(body)}); }
void Requests::send(const char* command) { send(command, Json::object()); }

// --- Boards.

void Requests::joinLobby() {
    host.lobbyScreen().clear(); // its boards come anew
    host.goToLobbyScreen();
    client.joinLobby();
}

void Requests::joinGroup(const std::string& group) { client.joinGroup(group); }

void Requests::createRoom(const Setup& setup, int maxPlayer) {
    if (global.game().kind == session::Game::doors) return;
    Json body = setup.written();
    body[Keys::CUSTOM_MAX_PLAYER] = maxPlayer;
    send(Codes::CREATE_ROOM, std::move(body));
}

void Requests::joinRoom(Id room, int seat) {
    send(Codes::JOIN_ROOM, {{Keys::ROOM_ID, room}, {Keys::POSITION, global.isAdmin() ? -1 : seat}});
}

void Requests::joinRoomWithPassword(Id room, int seat, const std::string& password) {
    send(Codes::PASSWORD_BOARD, {{Keys::SUB_COMMAND, Codes::JOIN_ROOM_WITH_PASSWORD},
                                 {Keys::ROOM_ID, room},
                                 {Keys::POSITION, seat},
                                 {Keys::PASSWORD, password}});
}

void Requests::sendAutoJoin() { send(Codes::AUTO_JOIN); }

void Requests::leaveRoomByUser() {
    if (global.MyInfo().isPlayer()) send(Codes::LEAVE_ROOM_BY_USER);
}

void Requests::sendUpdateMaxBet() { send(Codes::UPDATE_MAX_BET); }

void Requests::getLockBoard() {
    if (!global.isRoomDefault()) send(Codes::GET_LOCK_BOARD);
}

void Requests::sendLockBoard(bool locked) { send(Codes::LOCK_BOARD, {{Keys::LOCK_BOARD, locked ? 1 : 0}}); }

void Requests::sendSetPasswordBoard(const std::string& password) {
    send(Codes::PASSWORD_BOARD, {{Keys::SUB_COMMAND, Codes::SET_PASS}, {Keys::PASSWORD, password}});
}

void Requests::sendChangeStatusBoard(Id room, const std::string& status) {
    send(Codes::CHANGE_STATUS_BOARD, {{Keys::ROOM_ID, room}, {Keys::BOARD_STATUS, status}});
}

void Requests::sendUpdateCustomMaxPlayer(int count) {
    if (count >= 2) send(Codes::CUSTOM_MAX_PLAYER, {{Keys::CUSTOM_MAX_PLAYER, count}});
}

void Requests::sendSetTaiXiuMaxBet(double bet) {
    send(Keys::GAME, {{Keys::COMMAND, Keys::SET_MAX_BET}, {Keys::TAIXIU_MAX_BET, bet}});
}

void Requests::sendApplySettingsForNextMatch(const Setup& setup) {
    Json body = setup.written();
    if (global.game().choosesSeats) body[Keys::CUSTOM_MAX_PLAYER] = 0; // as many as the game has
    send(Codes::APPLY_SETTINGS_FOR_NEW_MATCH, std::move(body));
}

void Requests::sendGetBoardBlackList() {
    send(Codes::BOARD_BLACKLIST, {{Keys::SUB_COMMAND, Codes::GET_AVATAR_BOARD_BLACKLIST}});
}

void Requests::sendAddIntoBoardBlackList(Id user, const std::string& name, int boardState) {
    send(Codes::BOARD_BLACKLIST, {{Keys::SUB_COMMAND, Codes::ADD_BOARD_BLACKLIST},
                                  {Keys::USER_ID, user},
                                  {Keys::USER_NAME, name},
                                  {Keys::BOARD_STATE, boardState}});
}

void Requests::sendRemoveOutBoardBlackList(Id user) {
    send(Codes::BOARD_BLACKLIST, {{Keys::SUB_COMMAND, Codes::REMOVE_BOARD_BLACKLIST}, {Keys::USER_ID, user}});
}

// --- Matches.

void Requests::requestStartGame(Json body) {
    global.isStartAsked = true;
    if (!net::VeskClient::isConnectLocal) return send(Codes::REQUEST_START_GAME, std::move(body));
    Room* room = net::ZVoroExtension::getInstance().getRoom();
    if (room && global.Me())
        client.sendRequestLocal(global.Me(), {Codes::REQUEST_START_GAME, std::move(body)});
}

void Requests::responseStartGame(bool accept) {
    global.hasDeclined = !accept;
    send(Codes::RESPONSE_START_GAME, {{Keys::CONFIRM_ACCEPT_START_MATCH, accept}});
}

void Requests::sendStandUp(Id user, bool now) {
    global.isStandUpAfterPlaying = !now;
    if (now) client.playerToSpectator(user);
}

void Requests::sendSitDown(Id user, int seat) { client.spectatorToPlayer(user, seat); }

void Requests::sendStandUpByRoomOwner(const std::vector<Id>& users) {
    send(Codes::KICK_USER_AFTER_MATCH,
         {{Keys::LIST_USER_ID, users}, {Keys::SUB_COMMAND, Keys::KICK_BY_OWNER}});
}

void Requests::sendKickBlackList() {
    send(Codes::KICK_USER_AFTER_MATCH, {{Keys::SUB_COMMAND, Keys::KICK_BLACKLIST}});
}

void Requests::sendExtCommandRequest() { send(Codes::GET_EXT_COMMAND_REQUEST); }
void Requests::sendPing() { send(Codes::PING); }
void Requests::sendUpdatePlayTime(int minutes) {
    send(Codes::UPDATE_TIME_PLAY, {{Keys::MINUTE_TO_UPDATE, minutes}});
}

void Requests::sendGetHistoryJackpot() { send(Codes::JACK_POT); }
void Requests::sendGetRateJackpot() { send(Codes::JACKPOT_RATE); }
void Requests::sendUpdateActiveJackpot(bool active) { send(Codes::JACKPOT_ACTIVE, {{"iat", active}}); }
void Requests::sendActiveStar(bool active) {
    send(Codes::STAR_HANDLER, {{Stars::subCommandKey, Stars::subCommand_Apply}, {Stars::isActive, active}});
}

// --- People.

void Requests::sendGetLobbyUsers() { send(Codes::LOBBYUSER); }
void Requests::sendGetFriendsInfo() { send(Codes::FRIENDINFO); }
void Requests::sendGetBangHoiUsers() { send(Codes::ASSUSERS); }
void Requests::sendGetListCaoThu() { send(Codes::GET_TOP_CAO_THU); }
void Requests::sendGetAllInfoUser(Id user) { send(Codes::GET_ALL_INFO_USER, {{Keys::USER_ID, user}}); }

void Requests::inviteJoinBoard(Id user, int seat, const Setup& setup) {
    auto me = global.MyInfo();
    if (host.isLobby() && me.coin() < global.game().coinsToDeal) {
        host.globalComponents().compoNotify().Show(
            ui::captioned("no-coins-to-deal", {ui::Format::MobileCoinFormat(global.game().coinsToDeal)}));
        return;
    }
    Json body = setup.written();
    body.update({{Keys::USER_ID, user},
                 {Keys::POSITION, seat},
                 {Keys::EMOTION_NAME, me.emotionPath()},
                 {Keys::LEVEL_NO, me.levelUser()},
                 {Keys::CUSTOM_MAX_PLAYER, global.players().most}});
    send(Codes::INVITE_JOIN_BOARD, std::move(body));
}

void Requests::confirmInvite(bool accept, Id inviter, int seat, const Setup& setup) {
    Json body = setup.written();
    body.update({{Keys::USER_ID, inviter}, {Keys::POSITION, seat}, {Keys::CONFIRM_STATUS, accept}});
    send(Codes::CONFIRM_INVITE_JOIN_BOARD, std::move(body));
}

void Requests::onSendRequestMakeFriend(Id user) {
    send(Codes::SEND_MAKE_FRIEND, {{Keys::USERID_RECIEVER, user}});
}

void Requests::sendConfirmMakeFriend(Id inviter, bool accept) {
    send(Codes::CONFIRM_MAKE_FRIEND, {{Keys::USER_ID, global.MyInfo().userId()},
                                      {Keys::AGRREE, accept ? "1" : "0"},
                                      {Keys::USERID_RECIEVER, inviter}});
}

void Requests::sendInviteJoinBang(Id user) {
    send(Codes::INVITE_JOIN_ASSOCIATION, {{Keys::USER_ID_SEND, global.MyInfo().userId()},
                                          {Keys::USERID_RECIEVER, user},
                                          {Keys::TYPE_OF_REQUEST, Constants::INVITE}});
}

void Requests::sendConfirmJoinBang(Id inviter, Id guild, bool accept) {
    send(Codes::INVITE_JOIN_ASSOCIATION, {{Keys::USER_ID, inviter},
                                          {Keys::AGRREE, accept ? "1" : "0"},
                                          {Keys::TYPE_OF_REQUEST, Constants::CONFIRM},
                                          {Keys::ASSOCIATION_ID, guild}});
}

void Requests::sendGetBangChuName(Id user) { send(Codes::GET_BANG_CHU_NAME, {{Keys::USER_ID, user}}); }
void Requests::sendGetCoinAndExpForAssociation() { send(Codes::GET_EXPANDCOIN_FOR_ASS); }

void Requests::sendGetUsersInBlackList() {
    send(Codes::USER_BLACKLIST, {{Keys::SUB_COMMAND, Codes::GET_ALL_FROM_USER_BLACKLIST}});
}

void Requests::sendAddIntoBlackListUser(Id user) {
    send(Codes::USER_BLACKLIST, {{Keys::SUB_COMMAND, Codes::ADD_TO_USER_BLACKLIST}, {Keys::USER_ID, user}});
}

void Requests::sendRemoveUserOutBlackList(Id user) {
    send(Codes::USER_BLACKLIST,
         {{Keys::SUB_COMMAND, Codes::REMOVE_FROM_USER_BLACKLIST}, {Keys::USER_ID, user}});
}

void Requests::sendTextChat(const std::string& user, const std::string& nick, const std::string& text) {
    send(Codes::CHAT, {{Keys::USER_ID, user}, {Keys::NICK_NAME, nick}, {Keys::MESSAGE, text}});
}

void Requests::sendBuzzRequest(const std::string& user, const std::string& nick, const std::string& code) {
    send(Codes::BUZZ, {{Keys::USER_ID, user}, {Keys::NICK_NAME, nick}, {Keys::MESSAGE, code}});
}

void Requests::sendPlayEmotion(const std::string& name) {
    send(Codes::PLAY_EMOTION, {{Keys::EMOTION_NAME, name}, {Keys::USER_ID, global.MyInfo().userId()}});
}

void Requests::sendComplain(const std::string& text) { send(Codes::SEND_COMPLAIN, {{Keys::MESSAGE, text}}); }

// --- Things.

void Requests::getItemBetPath() {
    send(Codes::RECEIVE_ITEM_BET, global.isVongGiauMat() ? Json::object() : Json());
}

void Requests::sendGetPersonalInfo() { send(Codes::GET_PERSONAL_INFO); }

void Requests::SendGetPersonalAssets(Id user) {
    send(Codes::GET_PERSONAL_ASSET_LIST, {{Keys::USER_ID, user}});
}

void Requests::sendUserUseAssets(const std::string& imagePath) {
    send(Codes::USER_USE_ASSET, {{Keys::USER_ID, global.MyInfo().userId()}, {Keys::IMAGE_PATH, imagePath}});
}

void Requests::sendBuyAssets(Json body) { send(Codes::BUY_ASSET, std::move(body)); }

void Requests::sendGetItemBarAllCategory(Id user) {
    send(Codes::ITEM_BAR, {{Keys::KIND, Keys::GET_ITEM_BAR_CATEGOGY}, {Keys::USER_ID, user}});
}

void Requests::sendGetSpecificItemBar(int category) {
    send(Codes::ITEM_BAR, {{Keys::ITEM_BAR_CATEGORY_ID, category}, {Keys::KIND, Keys::GET_ITEM_BAR}});
}

void Requests::sendBuyItem(Json body) { send(Codes::ITEM_BAR, std::move(body)); }
void Requests::sendGetNextItem() { send(Codes::GET_NEXT_ITEM); }
void Requests::sendRequestUpdateMyCoin() { send(Codes::UPDATE_COIN_USER); }
void Requests::sendCapturePhoto() { send(Codes::CAPTURE_PHOTO); }

void Requests::sendGetAllAvatar(bool upload) {
    send(Codes::AVATAR_COMMAND, {{Keys::SUB_COMMAND, Codes::GET_ALL_AVATAR},
                                 {Keys::USER_ID, global.MyInfo().userId()},
                                 {Keys::AVATAR_TYPE, Avatar().type},
                                 {Keys::IS_UPLOAD, upload}});
}

void Requests::sendActiveAvatar(Id user, Id avatar, const std::string& path) {
    send(Codes::AVATAR_COMMAND, {{Keys::SUB_COMMAND, Codes::ACTIVE_AVATAR},
                                 {Keys::USER_ID, user},
                                 {Keys::AVATAR_PATH, path},
                                 {Keys::AVATAR_ID, avatar}});
}

void Requests::sendUploadAvatar(const Avatar& avatar) {
    send(Codes::AVATAR_COMMAND, {{Keys::SUB_COMMAND, Codes::UPLOAD_AVATAR},
                                 {Keys::USER_ID, global.MyInfo().userId()},
                                 {Keys::AVATAR_TYPE, avatar.type},
                                 {Keys::AVATAR_PATH, avatar.path},
                                 {Keys::PRICE, avatar.price},
                                 {Keys::ROOT_PRICE, avatar.rootPrice},
                                 {Keys::DESCRIPTION, avatar.description},
                                 {Keys::QUANTITY, avatar.quantity}});
}

// --- The line, and what only staff may do.

void Requests::loginForDebug(const std::string& userName, const std::string& password,
                             const std::string& zone, const Json& loginData) {
    client.login(userName, password, zone, loginData);
}

void Requests::sendCheckConnectionStrength() { send(Codes::CHECK_CONNECTION_STRENGTH); }
void Requests::sendMoveToNewServer(Id user) { send(Codes::MOVE_NEW_SERVER, {{Keys::USER_ID, user}}); }

void Requests::kickBoard(Id room) {
    send(Codes::ADMIN_ACTION, {{Keys::ADMIN_ACTION_TYPE, Codes::ADMIN_KICK_BOARD}, {Keys::ROOM_ID, room}});
}

void Requests::adminKickUser(Id user) {
    send(Codes::ADMIN_ACTION, {{Keys::ADMIN_ACTION_TYPE, Codes::ADMIN_KICK_USER}, {Keys::USER_ID, user}});
}

void Requests::sendNoticeForUserKickedAfterEndMatch(Id user) {
    send(Codes::SYSTEM_NOTICE, {{Keys::USER_ID, user}, {Keys::NOTICE_TYPE, Constants::KICK_OUT}});
}

} // namespace table
