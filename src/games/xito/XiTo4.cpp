#include "games/xito/XiTo4.h"
#include "device/Store.h"
#include "games/xito/rules/XiToRule.h"
#include "session/Global.h"
#include "stage/Input.h"
#include "table/seat/CompoTooltipChat.h"
#include <nlohmann/json.hpp>

namespace xito {

using betting::ChipHeap;
using session::Global;
using Balloon = table::CompoTooltipChat;

namespace {

// The styles of the board: the seats of the later two stand a little closer.
constexpr int BOARDTYPE_HIENDAI = 1, BOARDTYPE_V2 = 3;

betting::Form layout(int boardType = BOARDTYPE_HIENDAI) {
    betting::Form form{.seats = {{{414, 553}, Balloon::TOP_RIGHT, {}, {}, 0},
                                 {{1134, 365}, Balloon::TOP_LEFT, {}, {}, 0},
                                 {{1054, 109}, Balloon::BOTTOM_LEFT, {}, {}, 0},
                                 {{105, 109}, Balloon::BOTTOM_RIGHT, {}, {}, 0},
                                 {{30, 365}, Balloon::TOP_RIGHT, {}, {}, 0}},
                       .mine = {414, 553},
                       .places = {{{135, -11}, {600, 502}, ChipHeap::right},
                                  {{-197, 31}, {892, 470}, ChipHeap::left, true},
                                  {{-197, 37}, {812, 220}, ChipHeap::left, true},
                                  {{135, 37}, {461, 220}, ChipHeap::right},
                                  {{135, 31}, {386, 470}, ChipHeap::right}},
                       .face = &XiToRule::getCard,
                       .own = {98, 127, {30, 0}},
                       .other = {75, 100, {25, 0}},
                       .pots = 4,
                       .opposite = 4,
                       .owner = 3};
    form.seats[3].coins = {106, -48}; // clear of the table's lock
    if (boardType == BOARDTYPE_HIENDAI) return form;
    constexpr betting::Point moves[]{{0, 0}, {0, 0}, {0, 0}, {30, 0}, {46, 0}};
    for (std::size_t i = 0; i < std::size(moves); ++i) {
        for (auto place : {&form.seats[i].panel, &form.places[i].stake}) {
            place->x += moves[i].x;
            place->y += moves[i].y;
        }
    }
    return form;
}

} // namespace

XiTo4::XiTo4(table::IHost& host)
    : BettingTable(host, atlasXito, layout()), guiProcess(play<GUIProcess>(*this)) {
    compoChiaBai->putDeck({607, 76}); // the pots are in the middle when the later cards come
    latTay_btn->place(270, 584);
    latTay_btn->visible = false;
    latTay_btn->on(stage::Pointer::click, &guiProcess, &GUIProcess::onShowHoleCard);
    boxTo->onFold = {&guiProcess, &GUIProcess::onFold};
    boxTo->onCall = {&guiProcess, &GUIProcess::onCall};
    boxTo->onCheck = {&guiProcess, &GUIProcess::onCheck};
    boxTo->onAmount = {&guiProcess, &GUIProcess::onRaise};
    host.on(session::SettingEvent::SETUP, this, [this] {
        if (!Global::getInstance().isPlaying()) guiProcess.hideAllClock();
    });
}

void XiTo4::setGameConfig(const net::Json& texts) {
    BettingTable::setGameConfig(texts);
    luat = stage::make<CompoLuatXiTo>();
}

void XiTo4::updatePosition(const std::vector<cards::Ref<cards::User>>& players, bool hasEffect) {
    totalPlayedMatch = 0;
    BettingTable::updatePosition(players, hasEffect);
}

// The server goes on with match after match. Only the first one waits for the dealer, and one at a table that
// all others had left.
void XiTo4::setDisplayDealerButton(Id user) {
    auto& global = Global::getInstance();
    if (!global.isPlaying() && global.getNumPlayer(global.joinedRoom()) == 1) totalPlayedMatch = 0;
    BettingTable::setDisplayDealerButton(totalPlayedMatch == 0 ? user : 0);
}

// The style isn't taken up again with the next start.
void XiTo4::handleUnknownObject(const std::string& key, const net::Json& data) {
    if (key != "updateBoardInterface") return BettingTable::handleUnknownObject(key, data);
    int style = std::clamp(base::integer(data, "value"), BOARDTYPE_HIENDAI, BOARDTYPE_V2);
    device::Store("InterfaceStyle").set("BoardTypeNew", style);
    setForm(layout(style));
}

// Who owns the board from now on has a moment before a match begins.
void XiTo4::updateBoardOwner(Id previousOwner, Id newOwner) {
    BettingTable::updateBoardOwner(previousOwner, newOwner);
    auto panel = seats->of(newOwner);
    if (panel && !Global::getInstance().isPlaying()) panel->StartClock(5, false);
}

void XiTo4::bringCoins() {
    auto me = Global::getInstance().MyInfo();
    double owned = me.coin();
    if (std::isnan(owned)) return;
    guiProcess.ask(XiToRequests::sendDonTay(owned, me.userId()));
}

} // namespace xito
