#include "games/doors/DoorTable.h"
#include "base/Text.h"
#include "device/Device.h"
#include "device/Http.h"
#include "ui/Format.h"

namespace doors {

std::vector<Ref<net::User>> DoorTable::people() const {
    auto room = global.joinedRoom();
    if (!room) return {};
    auto users = room->getUserList();
    std::vector<Ref<net::User>> all(users.begin(), users.end());
    std::ranges::stable_sort(all, std::ranges::greater(), [](auto& each) {
        double coin = session::UserInfo(each).coin();
        return std::isnan(coin) ? 0 : coin;
    });
    return all;
}

bool DoorTable::isNhaCai() const { return !global.isRoomDefault() && global.MyInfo().isRoomOwner(); }

double DoorTable::matchId() const {
    return global.joinedRoom() ? session::RoomInfo(global.joinedRoom()).matchId() : 0;
}

std::string DoorTable::hashLine(const std::string& hash) const {
    return global.hashCheck.isShown ? ui::StringUtils::formatString(global.hashCheck.hash, {hash}) : "";
}
std::string DoorTable::keyLine(const std::string& key) const {
    return global.hashCheck.isShown ? ui::StringUtils::formatString(global.hashCheck.key, {key}) : "";
}

void DoorTable::openLink(double match, const History::Hash& hash) const {
    device::openAddress(ui::StringUtils::formatString(
        global.hashCheck.link, {device::urlEncode(base::numberText(match)), device::urlEncode(hash.rawMd5),
                                device::urlEncode(hash.rawKey)}));
}

} // namespace doors
