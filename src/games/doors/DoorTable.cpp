#include "games/doors/DoorTable.h"
#include "base/Text.h"
#include "device/Device.h"
#include "device/Http.h"
#include "stage/Stage.h"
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

void DoorTable::playOnce(const std::string& sound) {
    constexpr base::Time frame(16'000);
    auto now = base::Loop::current().now();
    auto last = lastPlayed.find(sound);
    if (last != lastPlayed.end() && now - last->second < frame) return;
    lastPlayed[sound] = now;
    stage::Stage::current().speaker.play(sound);
}

Ref<ui::ClipButton> DoorTable::key(const std::string& name, const stage::Rect& area, const std::string& icon,
                                   float middle) {
    auto face = stage::make<stage::Clip>("InkButton");
    face->fit(area.width, area.height);
    auto made = stage::make<ui::ClipButton>(face);
    made->name = name;
    made->place(area.x, area.y);
    auto picture = made->addNew<stage::Picture>(icon, stage::Clip::picture("Icons", icon));
    picture->scaleX = picture->scaleY = 28 / picture->height();
    picture->place(middle - picture->width() / 2, (area.height - 28) / 2);
    return made;
}

bool DoorTable::closeFirst(std::span<TablePage* const> pages) {
    auto open = std::ranges::find_if(pages, [](auto* page) { return page->isOpen(); });
    if (open == pages.end()) return false;
    (*open)->hide();
    return true;
}

void DoorTable::openLink(double match, const History::Hash& hash) const {
    device::openAddress(ui::StringUtils::formatString(
        global.hashCheck.link, {device::urlEncode(base::numberText(match)), device::urlEncode(hash.rawMd5),
                                device::urlEncode(hash.rawKey)}));
}

} // namespace doors
