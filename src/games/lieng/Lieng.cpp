#include "games/lieng/Lieng.h"
#include "games/lieng/rules/LiengProtocol.h"
#include "session/Global.h"
#include "stage/Input.h"
#include "table/seat/CompoTooltipChat.h"
#include "ui/Format.h"
#include <nlohmann/json.hpp>

namespace lieng {

using betting::ChipHeap;
using session::Global;
using Balloon = table::CompoTooltipChat;

namespace {

constexpr double mostBets = 10; // that a player may have at the table

betting::Form layout() {
    betting::Form form{.seats = {{{445, 530}, Balloon::TOP_RIGHT, {}, {}, 0},
                                 {{1090, 385}, Balloon::TOP_LEFT, {}, {}, 0},
                                 {{1090, 135}, Balloon::TOP_LEFT, {}, {}, 0},
                                 {{590, 30}, Balloon::BOTTOM_LEFT, {}, {}, 0},
                                 {{110, 135}, Balloon::BOTTOM_RIGHT, {}, {}, 0},
                                 {{110, 385}, Balloon::BOTTOM_RIGHT, {}, {}, 0}},
                       .mine = {445, 530},
                       .places = {{{150, -25}, {618, 488}, ChipHeap::right},
                                  {{-175, 10}, {888, 484}, ChipHeap::left, true},
                                  {{-175, 23}, {1036, 292}, ChipHeap::left, true},
                                  {{140, 90}, {598, 222}, ChipHeap::right},
                                  {{155, 25}, {284, 292}, ChipHeap::right},
                                  {{155, 10}, {432, 484}, ChipHeap::right}},
                       .face = &LiengRules::getCard,
                       .own = {95, 125, {40, 0}},
                       .other = {80, 105, {30, 0}},
                       .pots = 5};
    form.seats[3].coins = {10, 184};  // beside him lie his cards
    form.seats[4].coins = {106, -50}; // clear of the table's lock
    return form;
}

} // namespace

Lieng::Lieng(table::IHost& host) : BettingTable(host, atlasLieng, layout()), match(play<LiengMatch>(*this)) {
    btnShowHand->place(300, 566);
    btnShowHand->visible = false;
    btnShowHand->on(stage::Pointer::click, &match, &LiengMatch::onShowHand);
    boxTo->onFold = {&match, &LiengMatch::onFold};
    boxTo->onCall = {&match, &LiengMatch::onCall};
    boxTo->onCheck = {&match, &LiengMatch::onCheck};
    boxTo->onAmount = {&match, &LiengMatch::onRaise};
}

Lieng::~Lieng() {
    if (compoTransferMoney) compoTransferMoney->removeFromParent();
}

void Lieng::setGameConfig(const net::Json& texts) {
    BettingTable::setGameConfig(texts);
    boxTo->setWords(text("Theo"), text("To"));
    if (compoTransferMoney) compoTransferMoney->removeFromParent();
    compoTransferMoney = host.addNew<betting::CompoTransferMoney>("compoTransferMoney", text("UserCoin"),
                                                                  text("HelpTranferMoney"));
    compoTransferMoney->on(session::TransferMoneyEvent::TRANSFER_MONEY_TO_ANOTHER_USER, this,
                           &Lieng::bringCoins);
}

void Lieng::clearUI() {
    hideOffer();
    BettingTable::clearUI();
}

// --- The next match.

void Lieng::updateBoardOwner(Id previousOwner, Id newOwner) {
    BettingTable::updateBoardOwner(previousOwner, newOwner);
    hasNewOwner = true;
}

void Lieng::hideStartButton() {
    BettingTable::hideStartButton();
    isMatchAskedFor = true;
}

void Lieng::startNextMatch() {
    auto& global = Global::getInstance();
    if (!isMatchAskedFor && !global.isPlaying() && global.MyInfo().isRoomOwner()) requestStart();
}

// --- Coins.

void Lieng::hideOffer() {
    if (!compoTransferMoney) return;
    compoTransferMoney->visible = false;
    compoTransferMoney->IsTransferAlready = false;
}

void Lieng::offerCoins() {
    auto me = Global::getInstance().MyInfo();
    double bet = Global::getInstance().getRoomBetCoin(), stack = stackOf(me.userId());
    if (!compoTransferMoney || !seats->of(me.userId()) || std::isnan(me.coin())) return;
    double most = std::min(mostBets * bet, Global::getInstance().means()) - stack;
    if (!(most > 0)) {
        host.globalComponents().compoNotify().ShowWithConfirm(text("TranferMoneyError"), {});
        return;
    }
    // The first time he needs a bet to play for.
    bool isShort = !compoTransferMoney->IsTransferAlready && stack < bet &&
                   (stack == 0 || !Global::getInstance().isPlaying());
    compoTransferMoney->setMinMoney(isShort ? bet - stack : 1000);
    compoTransferMoney->setMaxMoney(most);
    compoTransferMoney->setMyMoney(me.coin());
    compoTransferMoney->TransferFromUserID = compoTransferMoney->TransferToUserID = me.userId();
    compoTransferMoney->setDefaultValue(most);
    host.bringToFront(compoTransferMoney);
    compoTransferMoney->appear();
}

void Lieng::offerMissingCoins() {
    auto& global = Global::getInstance();
    auto me = global.MyInfo();
    double bet = global.getRoomBetCoin();
    // Who hasn't got that much is about to lose his seat.
    if (seats->of(me.userId()) && stackOf(me.userId()) < bet && !(global.means() < bet)) offerCoins();
}

void Lieng::bringCoins(session::TransferMoneyEvent& event) {
    if (Global::getInstance().isPlaying() && match.MPlayerNo() > 0)
        host.globalComponents().compoNotify().Show(ui::Format::MobileCoinFormat(event.data.Money) + " " +
                                                   text("TranferMoney"));
    match.ask(LiengRequests::sendDonTay(event.data.Money, event.data.ToUserID));
}

} // namespace lieng
