#include "table/lobby/ListRoom.h"
#include "base/Text.h"
#include "session/Global.h"
#include "session/VariableKeys.h"
#include "stage/Clip.h"
#include "stage/Input.h"
#include "ui/Format.h"

namespace table {

using session::Global;
using session::LoadNewRoomEvent;

namespace {
constexpr float tabWide = 192, rise = 22;
} // namespace

ListRoomRoomData::ListRoomRoomData(const base::Json& row)
    : roomId(base::readId(base::element(row, 0)).value_or(-1)), roomName(base::name(base::element(row, 1))),
      serverAndPort(base::text(base::element(row, 3))), minJoinRoom(base::number(base::element(row, 5))),
      roomType(base::integer(base::element(row, 7))) {
    auto range = base::split(base::text(base::element(row, 6)), ":");
    range.resize(2);
    MinCoin = std::strtod(range[0].c_str(), nullptr);
    MaxCoin = std::strtod(range[1].c_str(), nullptr);
    if (std::isnan(minJoinRoom)) minJoinRoom = 0;
}

bool ListRoomRoomData::IsJoinable() const {
    auto& global = Global::getInstance();
    if (global.isAdmin()) return true;
    double coin = global.isTourRoom() ? global.MyInfo().realCoin() : global.MyInfo().coin();
    return minJoinRoom >= 0 ? coin >= minJoinRoom : coin < -minJoinRoom;
}

Id groupOf(Room* lobby) {
    return base::readId(lobby->getVariable(session::VariableKeys::ROOM_ID)).value_or(lobby->getId());
}

std::string groupTitle(const std::string& roomName) {
    std::string code = base::lower(roomName);
    if (code == "vip") return "VIP";
    bool isKnown = code == "a" || code == "b" || code == "tournament";
    return isKnown ? stage::Clip::caption("room-" + code) : "";
}

// --- A tab.

ListRoomRoomTitle::ListRoomRoomTitle(ListRoomRoomData data) : group(std::move(data)) {
    name = "lrt";
    hand = true;
    childrenTouchable = false;
    addNew<stage::Clip>("normal", "RoomTitleNormal");
    addNew<stage::Clip>("selected", "RoomTitleSelected")->visible = false;
    bool hasBets = group.MaxCoin > 0; // nobody bets in a tournament
    auto write = [this](const char* field, const std::string& text, float y, float size, int weight) {
        auto line = addNew<stage::Text>(
            field, "", stage::TextStyle{.size = size, .weight = weight, .align = stage::Align::center});
        line->setField(tabWide - 22, stage::Overflow::shrink);
        line->place(8, y);
        line->setText(text);
        return line;
    };
    label = write("label", groupTitle(group.roomName), hasBets ? 5 : 13, hasBets ? 21 : 24, 800);
    if (!hasBets) return;
    bets = write("bets",
                 ui::Format::MobileCoinFormat(group.MinCoin) + " – " +
                     ui::Format::MobileCoinFormat(group.MaxCoin),
                 34, 15, 600);
}

void ListRoomRoomTitle::select(bool on) {
    selected = on;
    child("normal")->visible = !on;
    child("selected")->visible = on;
    label->setColor({on ? 0x10233Au : 0xFBF7EEu});
    if (bets) bets->setColor({on ? 0x4A5B6Cu : 0xDCE6ECu});
    y = on ? -rise : 0;
}

// --- The strip.

void ListRoom::loadRoom(const std::vector<ListRoomRoomData>& groups) {
    removeAll();
    tabs.clear();
    // One group leaves nothing to choose.
    if (groups.size() == 1) return;
    for (auto& group : groups) {
        auto& tab = tabs.emplace_back(stage::make<ListRoomRoomTitle>(group));
        add(tab);
        tab->x = -static_cast<float>(tabs.size()) * (tabWide + 1);
        tab->on(stage::Pointer::click, this, [this, tab = tab.get()] { processRoomSelect(*tab); });
    }
}

void ListRoom::selectRoom(Id group) {
    for (auto& tab : tabs) tab->select(tab->group.roomId == group);
}

void ListRoom::processRoomSelect(const ListRoomRoomTitle& tab) {
    if (tab.isSelected()) return;
    const ListRoomRoomData group = tab.group;
    bool mayJoin = group.IsJoinable();
    if (mayJoin) selectRoom(group.roomId);
    raise(LoadNewRoomEvent(LoadNewRoomEvent::LOAD, {.MinCoin = group.MinCoin,
                                                    .MaxCoin = group.MaxCoin,
                                                    .RoomId = group.roomId,
                                                    .RoomName = group.roomName,
                                                    .RoomType = group.roomType,
                                                    .ServerIP = group.serverAndPort,
                                                    .MinJoinRoom = group.minJoinRoom,
                                                    .Error = !mayJoin}));
}

} // namespace table
