#include "games/tienlen/TienLenMN.h"
#include "device/Store.h"
#include "games/tienlen/Sounds.h"
#include "net/VeskClient.h"
#include "session/Global.h"
#include "session/VariableKeys.h"
#include "stage/Stage.h"
#include <nlohmann/json.hpp>

namespace tienlen {

using namespace std::chrono_literals;
using net::VeskClient;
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

TienLenMN::TienLenMN(table::IHost& host)
    : host(host), downCardLayer(addNew<cards::ThrownPile>("downCardLayer", &TienLenMNRule::getCard)),
      layLuot_btn(button("LayLuot_btn", "BtnLayLuot", 580)), pass_btn(button("Pass_btn", "BtnPass", 800)),
      play_btn(button("Play_btn", "BtnPlay", 1030)), gameConfig(std::make_unique<Json>()) {
    for (int id = 0; id <= 52; ++id) deck->addNew<cards::Card>("", id, &TienLenMNRule::getCard);
    deck->scaleX = deck->scaleY = 0.001f;
    hieuUngGiaTriBai->place(640, 280);
    CardOwner->y = 493;
    CardOwner->onTouch = {this, [this] {
                              refusal->visible = false;
                              PlaySound(TLMNConstants::TOUCH_BAI);
                          }};
    CardOwner->onSelection = {&guiProcess, &GUIProcess::showButtons};
    CardOwner->situation = [this] { return guiProcess.situation(); };
    hieuUngLayLuot_mc->place(500, 434);
    yourTurn->place(523, 651);
    for (auto& each : {hieuUngLayLuot_mc, yourTurn}) each->visible = false;
    seats->onFill = {this, [this](table::CompoUserInfoPlay& panel) {
                         if (!panel.child("UserSeat_mc")) panel.add(stage::make<UserSeat_mc>(), 0);
                         auto user = guiProcess.mainBoard.getUserById(panel.UserId);
                         panel.setNoPlayer(user ? user->playerNo : 0);
                     }};
    seats->onPlace = {this, [](table::CompoUserInfoPlay& panel) {
                          panel.find<UserSeat_mc>("UserSeat_mc")->alignUI(panel.IndexStartFromMe, panel.isMe);
                      }};
    layLuot_btn->on(stage::Pointer::click, &guiProcess, &GUIProcess::LayLuot_btn_Click);
    pass_btn->on(stage::Pointer::click, &guiProcess, &GUIProcess::Pass_btn_Click);
    play_btn->on(stage::Pointer::click, &guiProcess, &GUIProcess::Play_btn_Click);
    dealCards_btn->on(stage::Pointer::click, this, &TienLenMN::onClickDealCards);
    dealCards_btn->onPause = {this, &TienLenMN::layNewBoard};
    on(DealCardEvent::FINISH, &guiProcess, &GUIProcess::onFinishDealCards);
    on(DealCardEvent::FINISH_ALL, &guiProcess, &GUIProcess::processAfterDealCard);
    on(session::TimeOverEvent::TIME_OUT, &guiProcess, &GUIProcess::onTimeOut);
}

TienLenMN::~TienLenMN() = default;

Ref<cards::ActionButton> TienLenMN::button(const std::string& childName, const std::string& texture,
                                           float x) {
    auto made = addNew<cards::ActionButton>(childName, atlasTLMN, texture + "Active", texture + "Disable");
    made->place(x, 646);
    made->visible = false;
    return made;
}

void TienLenMN::setGameConfig(const Json& texts) {
    *gameConfig = texts;
    luat = stage::make<CompoLuatTienLen>(texts);
}

void TienLenMN::reloadGUI() {
    for (auto& each : {layLuot_btn, pass_btn, play_btn}) each->reLoadGUI();
    dealCards_btn->reLoadGUI();
}

std::string TienLenMN::text(const std::string& key) const { return base::text(*gameConfig, key); }
bool TienLenMN::isCheckAutoChooseCard() const { return luat && luat->isCheckAutoChooseCard; }

// --- Seats.

void TienLenMN::updatePosition(const std::vector<Ref<User>>& players, bool hasEffect) {
    if (!Global::getInstance().isPlaying()) openHands->removeAll();
    seats->updatePosition(players, hasEffect);
    guiProcess.showButtons();
    if (!VeskClient::isConnectLocal || std::exchange(isEntered, true)) return;
    if (!server) server = std::unique_ptr<offline::Server>(new offline::Server(*this));
    auto& global = Global::getInstance();
    server->people[0].coins = global.MyInfo().coin();
    // The board says what is played for.
    global.joinedRoom()->setVariable(session::VariableKeys::BET_COIN, server->betCoin);
    server->initInfoMatch();
}

void TienLenMN::laySeatsOut() {
    if (auto room = Global::getInstance().joinedRoom()) host.gameScreen().updatePosition(room, false);
}

void TienLenMN::userLeaveGame(Id user, int seat) {
    seats->userLeaveGame(user, seat);
    if (user == Global::getInstance().MyInfo().userId()) CardOwner->RemoveAll();
    guiProcess.mainBoard.userExit(user);
    guiProcess.showButtons();
}

void TienLenMN::updateBoardOwner(Id previousOwner, Id newOwner) {
    seats->updateBoardOwner(previousOwner, newOwner);
}

void TienLenMN::setLockBoard(bool locked) { seats->setLockBoard(locked); }

void TienLenMN::clearUI() {
    resultBox.stop();
    if (server) server->cancelMatch();
    isEntered = waitsForNewBoard = false;
    dealCards_btn->leaveTable();
    guiProcess.mainBoard.resetBoard();
    guiProcess.clearUI();
    seats->RemoveAll();
}

// --- The match.

bool TienLenMN::isPlaying(Id user) const {
    return Global::getInstance().isPlaying() && guiProcess.mainBoard.isPlaying(user);
}

std::string TienLenMN::updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                                     const std::string& moreInfo) {
    dealCards_btn->matchOver();
    return guiProcess.updateInterfaceWhenEndMatchAndGetResultString(resultData, moreInfo);
}

void TienLenMN::handleUnknownObject(const std::string& key, const Json& data) {
    if (key == TLMNJSONKeys::RECONNECT) guiProcess.processGameDataForReconnect(data);
    if (key != "isolo") return;
    waitsForNewBoard = true;
    if (!Global::getInstance().isPlaying()) layNewBoard();
}

// A moment after a match, when everybody has seen how it ended.
void TienLenMN::layNewBoard() {
    if (!std::exchange(waitsForNewBoard, false)) return;
    auto& global = Global::getInstance();
    Id dealer = global.dealerId;
    clearUI();
    laySeatsOut();
    setDisplayDealerButton(dealer);
    if (auto room = global.joinedRoom()) host.lobbyScreen().updateBoardData(room->getId());
}

void TienLenMN::onClickDealCards() {
    host.playSoundClick();
    resultBox.stop();
    if (VeskClient::isConnectLocal) return server->aiStartGame();
    raise(DealCardEvent(DealCardEvent::REQUEST_START));
}

void TienLenMN::send(const Json& body) {
    if (VeskClient::isConnectLocal) return server->handlePlayMoveRequest(guiProcess.MPlayerNo(), body);
    VeskClient::getInstance().sendRequest({TLMNCommand::GAME, body});
}

// Who has passed hears nothing until the round is over.
void TienLenMN::PlaySound(int id) {
    const char* sound = TLMNConstants::sound(id);
    if (!sound || CardOwner->isPassPlay) return;
    if (id != TLMNConstants::TOI_LUOT) {
        stage::Stage::current().speaker.play(sound);
        return;
    }
    turnSound.count = 1;
    turnSound.call = {this, [sound] { stage::Stage::current().speaker.play(sound); }};
    turnSound.restart(800ms);
}

// --- Looks.

void TienLenMN::setInterfaceBoard(bool modern) { choose("BoardType", modern); }
bool TienLenMN::getInterfaceBoard() const { return base::flag(chosen("BoardType", true)); }
void TienLenMN::setCardStyle(bool modern) { choose("BoBaiID", modern ? cardModern : cardClassic); }
bool TienLenMN::getCardStyle() const { return base::integer(chosen("BoBaiID", cardModern)) == cardModern; }

// --- The offline table.

void TienLenMN::showCoins(base::Id userId, double coins) {
    if (auto user = Global::getInstance().getUser(userId))
        user->setVariable(session::VariableKeys::COIN, coins);
    seats->updateCompoUserInfoPlay(userId);
}

void TienLenMN::showResult(const Json& rows, const std::string& moreInfo) {
    Global::getInstance().setPlaying(false);
    host.globalComponents().setMatchResult(updateInterfaceWhenEndMatchAndGetResultString(rows, moreInfo));
    resultBox.restart();
    host.raise(session::KickUserEvent(session::KickUserEvent::STAND_UP));
}

std::string TienLenMN::playerName() const { return Global::getInstance().MyInfo().nickName(); }

} // namespace tienlen
