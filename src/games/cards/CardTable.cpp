#include "games/cards/CardTable.h"
#include "device/Store.h"
#include "session/Global.h"
#include "stage/Input.h"
#include <nlohmann/json.hpp>

namespace cards {

using session::DealCardEvent;
using session::Global;

namespace {

constexpr int cardClassic = 1, cardModern = 2;

// What was chosen for all card games of this device.
Json chosen(const char* key, const Json& otherwise) {
    device::Store style("InterfaceStyle");
    if (style.get(key).is_null()) style.set(key, otherwise);
    return style.get(key);
}
void choose(const char* key, const Json& value) { device::Store("InterfaceStyle").set(key, value); }

} // namespace

CardTable::CardTable(table::IHost& host, const Atlas& atlas, Layout layout)
    : MatchTable(host), atlas(atlas), seats(addNew<Seats>("seats", atlas, std::move(layout))),
      turnBar(addNew<TurnBar>("turnBar", atlas)) {
    seats->onFill = {this, [this](CompoUserInfoPlay& panel) {
                         match->showNumber(panel);
                         furnish(panel);
                     }};
    seats->onPlace = {this, &CardTable::align};
    dealCards_btn->on(stage::Pointer::click, this, [this] {
        this->host.playSoundClick();
        requestStart();
    });
    dealCards_btn->onPause = {this, &CardTable::layNewBoard};
}

CardTable::~CardTable() = default;

void CardTable::setGameConfig(const Json& texts) {
    MatchTable::setGameConfig(texts);
    stage::Clip::prepare("tienlen"); // with what all card tables show
}

void CardTable::requestStart() { raise(DealCardEvent(DealCardEvent::REQUEST_START)); }

// --- People.

void CardTable::updatePosition(const std::vector<Ref<User>>& players, bool hasEffect) {
    seats->updatePosition(players, hasEffect);
    match->showButtons();
}

void CardTable::userLeaveGame(Id user, int seat) {
    seats->userLeaveGame(user, seat);
    match->userExit(user);
}

void CardTable::updateBoardOwner(Id previousOwner, Id newOwner) {
    seats->updateBoardOwner(previousOwner, newOwner);
}

void CardTable::laySeatsOut() {
    if (auto room = Global::getInstance().joinedRoom()) host.gameScreen().updatePosition(room, false);
}

// --- The match.

bool CardTable::isPlaying(Id user) const {
    return Global::getInstance().isPlaying() && match->players.isPlaying(user);
}

// Heard whenever a match is over: from then on nobody is left out.
void CardTable::setDisplayDealerButton(Id user) {
    dealCards_btn->setDisplayDealerButton(user);
    match->showNumbers();
}

int CardTable::getTotalPlayer() const { return match->players.totalPlayer; }

std::string CardTable::updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                                     const std::string& moreInfo) {
    dealCards_btn->matchOver();
    return match->updateInterfaceWhenEndMatchAndGetResultString(resultData, moreInfo);
}

void CardTable::clearUI() {
    waitsForNewBoard = false;
    dealCards_btn->leaveTable();
    match->players.resetBoard();
    match->clearUI();
    seats->RemoveAll();
}

void CardTable::processGameDataForViewer(const Json& data) {
    MatchTable::processGameDataForViewer(data);
    if (!match->players.isAnybodyPlaying()) waitForMatch();
}

void CardTable::waitForMatch() {
    auto& global = Global::getInstance();
    global.setPlaying(false);
    setDisplayDealerButton(global.whoDeals());
}

void CardTable::handleUnknownObject(const std::string& key, const Json& data) {
    if (key == "recodt") match->comeBack(data);
    if (key == "em") match->breakOff();
    if (key == "err") match->onError();
    if (key == "umb") match->onAnswer();
    if (key == "UserWinJackpot")
        showJackpot(base::readId(base::member(data, "uid")).value_or(0), base::number(data, "c"));
    if (key != "isolo") return;
    waitsForNewBoard = true;
    if (!dealCards_btn->isPausing()) layNewBoard();
}

void CardTable::showJackpot(Id user, double coins) {
    auto panel = seats->of(user);
    if (panel && panel->isMe && !std::isnan(coins)) panel->showEffectCoin(coins);
}

void CardTable::resultShows() {
    if (waitsForNewBoard) dealCards_btn->matchOver();
}

// After a match when everybody has had a moment to see how it ended.
void CardTable::layNewBoard() {
    auto& global = Global::getInstance();
    if (global.isPlaying()) return; // the next match was faster: after that one
    if (!std::exchange(waitsForNewBoard, false)) return;
    isSameTable = true;
    clearUI();
    isSameTable = false;
    laySeatsOut();
    setDisplayDealerButton(global.whoDeals());
    if (auto room = global.joinedRoom()) host.lobbyScreen().updateBoardData(room->getId());
}

// --- Looks.

void CardTable::setInterfaceBoard(bool modern) { choose("BoardType", modern); }
bool CardTable::getInterfaceBoard() const { return base::flag(chosen("BoardType", true)); }
void CardTable::setCardStyle(bool modern) { choose("BoBaiID", modern ? cardModern : cardClassic); }
bool CardTable::getCardStyle() const { return base::integer(chosen("BoBaiID", cardModern)) == cardModern; }

} // namespace cards
