#include "table/lobby/BoardData.h"
#include "base/Text.h"
#include "session/Global.h"
#include "session/RuleTexts.h"
#include "stage/Clip.h"
#include "ui/Format.h"

namespace table {

using session::Global;
using session::RoomInfo;

namespace {
constexpr int xiTo = 42;
} // namespace

BoardData::BoardData(Room* room) : roomId(room->getId()), maxUser(room->maxUser) {
    RoomInfo info(room);
    boardId = std::strtod(base::replaceFirst(room->getName(), "Default_", "").c_str(), nullptr);
    betCoin = std::isnan(info.betCoin()) ? 0 : info.betCoin();
    isLocked = info.oKhoa() == 1;
    hasPassword = info.hasPassword();
    setRules(info.rules());
    isDefaultBoardWithHardMaxTayRule = Global::getInstance().gameID == xiTo && info.isDefault() &&
                                       info.rules().find('3') != std::string::npos;
    readPlayers(room);
}

void BoardData::readPlayers(Room* room) {
    RoomInfo info(room);
    auto players = info.arrNick();
    isSolo = info.isSolo();
    numUser = static_cast<int>(players.size());
    if (players.empty()) ownerName.clear();
    auto owner = std::ranges::find(players, info.ownerId(), &session::UserInBoard::userId);
    if (owner != players.end()) ownerName = ui::StringUtils::trimName(owner->nickName);
}

// How many the game has may only be told at a table.
int BoardData::seats() const {
    int most = Global::getInstance().players().most;
    return isSolo ? 2 : maxUser > 0 ? std::min(maxUser, most) : most;
}

void BoardData::setRules(const std::string& rules) {
    bool isMaxTay = isDefaultBoardWithHardMaxTayRule && std::ranges::count(rules, ',') == 1;
    textRule = isMaxTay ? stage::Clip::caption("rule-largest-stack")
                        : session::ruleTextForList(rules, Global::getInstance().gameID);
}

} // namespace table
