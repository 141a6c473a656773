#include "session/Global.h"
#include "base/Text.h"
#include "session/GlobalConstants.h"
#include "stage/Clip.h"
#include "ui/Format.h"
#include <nlohmann/json.hpp>

namespace session {

using Constants = GlobalConstants;

namespace {

Global* current = nullptr;

} // namespace

Global::Global() {
    if (current) throw std::logic_error("Cannot instance more than once");
    current = this;
}

Global::~Global() { current = nullptr; }

Global& Global::getInstance() {
    assert(current);
    return *current;
}

void Global::updateConfig(const Json& newConfig) { config = base::member(newConfig, "config"); }

void Global::updateWebConfig(const Json& webConfig) {
    myUserId = base::readId(base::member(webConfig, "userId")).value_or(0);
    myEmail = base::text(webConfig, "email");
    myPassword = base::text(webConfig, "pass");
    gameID = base::integer(webConfig, "gameId");
    socketKey = base::text(webConfig, "serverAndPort");
    zoneName = "ZVoro";
    hashCheck = {base::flag(webConfig, "IsShowEncrypt45"), base::text(webConfig, "EncryptText"),
                 base::text(webConfig, "KeyEncryptText"), base::text(webConfig, "LinkCheckEncrypt45")};
    table->refreshComponents();
}

void Global::updateBuzz(const Json& groups) {
    listBuzzText.clear();
    listBuzzTextAll.clear();
    for (auto& group : groups) {
        listBuzzText.push_back(base::text(group, "title"));
        listBuzzTextAll.emplace_back();
        for (auto& text : base::listOf(group, "texts")) listBuzzTextAll.back().push_back(base::text(text));
    }
}

const Json& Global::configuration() const { return config; }
const Json& Global::WS_API() const { return base::member(config, "APIServiceTemplate"); }
std::string Global::configured(std::string_view key) const { return base::text(config, key); }
std::string Global::configured(std::string_view key, const std::vector<std::string>& values) const {
    return ui::StringUtils::formatString(configured(key), values);
}
int Global::configuredNumber(std::string_view key) const { return base::integer(config, key); }
std::string Global::huongDanChoiGameURL() const {
    return base::text(base::member(config, "HuongDanChoiGameURL"), std::to_string(gameID));
}

bool Global::isFriend(Id user) const {
    return ListFriendID.find("," + std::to_string(user) + ",") != std::string::npos;
}

void Global::addFriend(Id user) {
    if (ListFriendID.empty()) ListFriendID = ",";
    ListFriendID += std::to_string(user) + ",";
}

double Global::GetNextExp(int level) const {
    auto next = levelListInfo.find(level + 1);
    return next == levelListInfo.end() ? 0 : next->second;
}

User* Global::Me() const { return net::VeskClient::getInstance().getME(); }
Room* Global::joinedRoom() const { return Me() ? Me()->getJoinedRoom() : nullptr; }
Ref<User> Global::getUser(Id user) const { return joinedRoom() ? joinedRoom()->getUserById(user) : nullptr; }
Ref<Room> Global::getRoom(Id room) const {
    return net::VeskClient::getInstance().getRoomManager().getRoomById(room);
}
Id Global::whoDeals() const {
    if (UserInfo(getUser(dealerId)).isPlayer()) return dealerId;
    return joinedRoom() ? joinedRoom()->getOwnerId().value_or(0) : 0;
}
int Global::getNumPlayer(const Room* room) const {
    return room ? static_cast<int>(room->getPlayerList().size()) : 0;
}
std::string Global::getRoomRules() const { return joinedRoom() ? RoomInfo(joinedRoom()).rules() : ""; }
Setup Global::getRoomSetup() const { return joinedRoom() ? RoomInfo(joinedRoom()).setup() : Setup(); }
double Global::getRoomBetCoin() const { return joinedRoom() ? RoomInfo(joinedRoom()).betCoin() : 0; }
int Global::getRoomBetTime() const {
    return joinedRoom() ? base::whole(RoomInfo(joinedRoom()).timeOut()) : 0;
}
int Global::roomType() const { return joinedRoom() ? RoomInfo(joinedRoom()).roomType() : 0; }
double Global::getRoomTaiXiuMaxBet() const {
    return joinedRoom() ? RoomInfo(joinedRoom()).getTaiXiuMaxBet() : 0;
}
bool Global::isRoomDefault() const { return joinedRoom() && RoomInfo(joinedRoom()).isDefault(); }
bool Global::isTourRoom() const { return roomType() == Constants::RoomType_Tournament; }

bool Global::isVongGiauMat() const {
    return isTourRoom() && tourId >= Constants::TOUR_ID_VONG_LOAI && tourId <= Constants::TOUR_ID_CHUNG_KET_3;
}

std::string Global::defaultAvatar() const {
    if (tourId < Constants::TOUR_ID_VONG_LOAI || tourId > Constants::TOUR_ID_CHUNG_KET_3) return "matna.jpg";
    return "matna" + std::to_string(std::min(tourId, 5)) + ".jpg"; // the finals share one
}

void Global::refreshMyInfo() {
    if (Me()) table->updateCompoUserInfoPlay(Me()->getId());
}

std::string Global::GetGameName(int game) const {
    auto& known = gameOf(game);
    if (known.id == 0) return std::to_string(game);
    return *known.title ? configured(known.title) : known.name;
}

std::string Global::getNameOfRoomType(int type) const {
    switch (type) {
    case Constants::RoomType_B: return configured("lbRoomBinhDan");
    case Constants::RoomType_A: return configured("lbRoomDaiGia");
    case Constants::RoomType_VIP: return "VIP";
    case Constants::RoomType_Tournament: return configured("lbRoomThiDau");
    }
    return "";
}

bool Global::isMaintaining() {
    if (!isCanPlay) table->showNotice(configured("MaintainDialog"));
    return isCanPlay;
}

bool Global::isTourRoomAndShowMessage() {
    if (isTourRoom()) table->showNotice(stage::Clip::caption("not-in-tournament"));
    return isTourRoom();
}

void Global::resetBoardInfo() {
    setPlaying(false);
    setup = {.betTime = game().turnTime ? game().turnTime : 10, .rules = table->defaultRule()};
    boardStatus.clear();
    matchId = 0;
    isLocked = false;
    isStandUpAfterPlaying = isJoinLobby = isTakingLeave = hasDeclined = isStartAsked = false;
    listUserWillBeStandUp.clear();
    dealerId = 0;
}

void Global::resetForJoinNewGroup() {
    isCanPlay = true;
    tourId = 0;
    table->clearLobby();
}

void Global::clearListUserInvite() {
    listUserInviteMeMakeFriend.clear();
    listUserInviteMeJoinBang.clear();
}

void Global::startTimerToUpdateTimePlay() { timerToUpdateTimePlay.start(); }
void Global::stopTimerToUpdateTimePlay() { timerToUpdateTimePlay.stop(); }

void Global::countTimePlay() {
    int minutes = configuredNumber("TimeToUpdateTimePlay");
    if (minutes <= 0 || !Me() || !MyInfo().isPlaying()) return;
    if (++secondsPlayed < minutes * 60) return;
    secondsPlayed = 0;
    table->sendUpdatePlayTime(minutes);
}

bool Global::hasInvalidText(const std::string& text) {
    static const char* const arrInvalidText[]{
        ".com",    ".vn",          ".net",      ".org",    "http:/",  "liberty", "hosonhangiai",
        "xe may",  "xe máy",       "hoso",      "thu tuc", "thủ tục", "thu tục", "thủ tuc",
        "website", "đăng nhập",    "giải nhất", "piag00",  "h0s0",    "h0so",    "hos0",
        "hồsơ",    "hồsơnhậngiải", "nhậngiải",  "nhanqua"};
    std::string line = base::lowerAll(text);
    return std::ranges::any_of(arrInvalidText,
                               [&](auto part) { return line.find(part) != std::string::npos; });
}

std::string Global::findEmotion(const std::string& file) const {
    auto stem = [](const std::string& name) { return name.substr(0, name.rfind('.')); };
    for (auto& each : base::listOf(config, "ListEmotionList")) {
        if (stem(base::text(each)) == stem(file)) return base::text(each);
    }
    return "";
}

void Global::playEmotionByUserId(Id user, const std::string& emotion) {
    auto found = getUser(user);
    std::string name = findEmotion(emotion);
    if (found && !name.empty()) table->playEmotion(found->getPlayerId(), name);
}

} // namespace session
