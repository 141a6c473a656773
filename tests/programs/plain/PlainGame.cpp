/*
 * Keeps a table of four seats in step with the people who sit there and with a match that is only
 * a clock and a coin count. A seat's panel is held in no field: it is a child found by name, and
 * its presence decides whether the plate for a free seat shows. Every change of seats ends in
 * placeSeats(), which turns the table so that the player's own seat comes first. The ids in
 * `playing` run from the "start" message to the result, and they decide who counts as playing and
 * whether a match can be started. Offline, Engine makes both messages itself.
 */
#include "plain/PlainGame.h"
#include "session/Events.h"
#include "session/Global.h"
#include "stage/Input.h"
#include "stage/Stage.h"
#include "stage/Text.h"
#include "table/ResultLine.h"

namespace plain {

using namespace session;
using table::CompoUserInfoPlay;

namespace {

// From the player's own place on.
constexpr stage::Point places[]{{582, 440}, {1030, 230}, {582, 60}, {134, 230}};

// The name is the only link between a seat and its panel, so whoever adds, finds or removes a
// panel has to build it here.
std::string nameOf(int seat) { return "compoUserInfoPlay_" + std::to_string(seat); }

Ref<stage::Sprite> plate(const std::string& text, float width, float height, stage::Color color) {
    auto made = stage::make<stage::Sprite>();
    made->drawing().round({0, 0, width, height}, 14, color);
    auto caption =
        made->addNew<stage::Text>("text", text, stage::TextStyle{.size = 26, .align = stage::Align::center});
    caption->place(width / 2, (height - caption->height()) / 2);
    made->hand = true;
    made->childrenTouchable = false;
    return made;
}

} // namespace

PlainGame::PlainGame() {
    for (int i = 0; i < seats; ++i) {
        freeSeats[i] = plate("+", CompoUserInfoPlay::WIDTH, CompoUserInfoPlay::HEIGHT, {0x10233A, 0.6f});
        freeSeats[i]->name = "free_" + std::to_string(i + 1);
        // Seats count from 1 and the array from 0: freeSeats[0] is "free_1" and asks for seat 1.
        freeSeats[i]->on(stage::Pointer::click, this, [this, i] { onFreeSeat(i + 1); });
        add(freeSeats[i]);
    }
    startButton->add(plate("OK", 120, 64, {0xB9282A}));
    startButton->place(580, 330);
    startButton->childrenTouchable = false;
    startButton->hand = true;
    startButton->visible = false;
    startButton->on(stage::Pointer::click, this,
                    [this] { raise(DealCardEvent(DealCardEvent::REQUEST_START)); });
}

// --- People.

CompoUserInfoPlay* PlainGame::panel(int seat) const {
    // Null for a free seat, and also if the child of that name is of another type.
    return dynamic_cast<CompoUserInfoPlay*>(child(nameOf(seat)));
}

CompoUserInfoPlay* PlainGame::panelOf(Id user) const {
    for (int seat = 1; seat <= seats; ++seat) {
        if (auto found = panel(seat); found && found->UserId == user) return found;
    }
    return nullptr;
}

// All seats are emptied first, so whoever is missing from the new list loses his panel.
void PlainGame::updatePosition(const std::vector<Ref<net::User>>& players, bool) {
    for (int seat = 1; seat <= seats; ++seat) clearSeat(seat);
    for (auto& each : players) take(UserInfo(each));
}

void PlainGame::addUserSit(Id user) {
    UserInfo info(Global::getInstance().getUser(user));
    if (info.isPlayer()) take(info);
}

void PlainGame::take(const UserInfo& user) {
    if (user.position() > seats) return;
    // Whoever had the seat goes first; otherwise two children would share a name, and panel()
    // could find the wrong one.
    clearSeat(user.position());
    auto made = addNew<CompoUserInfoPlay>(nameOf(user.position()));
    made->show(user);
    made->setNoPlayer(isPlaying(user.userId()));
    // clearSeat() has placed the seats while this one was still free. Only this second pass hides
    // its plate and gives the new panel its place.
    placeSeats();
}

void PlainGame::userLeaveGame(Id user, int seat) {
    playing.erase(user);
    clearSeat(seat);
}

void PlainGame::clearSeat(int seat) {
    if (auto left = child(nameOf(seat))) left->removeFromParent();
    placeSeats();
}

void PlainGame::placeSeats() {
    // Somebody without a seat has a position below 1 and sees the table as from seat 1.
    int own = std::max(1, Global::getInstance().MyInfo().position());
    for (int seat = 1; seat <= seats; ++seat) {
        // With own = 3, seats 3, 4, 1 and 2 get the indexes 0, 1, 2 and 3. Adding `seats` keeps
        // the left side from going negative, as % would then give a negative index: seat 1 is (1 -
        // 3 + 4) % 4 = 2.
        int index = (seat - own + seats) % seats;
        freeSeats[seat - 1]->place(places[index].x, places[index].y);
        auto taken = panel(seat);
        freeSeats[seat - 1]->visible = !taken;
        if (!taken) continue;
        taken->place(places[index].x, places[index].y);
        taken->IndexStartFromMe = index + 1;
        taken->setTooltipChatPosition(index == 1 ? table::CompoTooltipChat::TOP_LEFT
                                                 : table::CompoTooltipChat::TOP_RIGHT);
    }
}

void PlainGame::updateCompoUserInfoPlay(Id user) {
    auto found = panelOf(user);
    auto info = UserInfo(Global::getInstance().getUser(user));
    if (found && info.isSet()) found->setCoin(info.coin());
}

void PlainGame::updateBoardOwner(Id previousOwner, Id newOwner) {
    // The mark is taken away before it is given, so that equal ids leave the owner marked.
    if (auto before = panelOf(previousOwner)) before->setIsOwner(false);
    if (auto now = panelOf(newOwner)) now->setIsOwner(true);
}

// To sit down or, for somebody who sits, to invite.
void PlainGame::onFreeSeat(int seat) {
    if (Global::getInstance().MyInfo().isPlayer()) {
        raise(CompoFriendEvent(CompoFriendEvent::SHOW_BOX_FRIEND_TO_INVITE, {seat}));
    } else {
        raise(JoinBoardEvent(JoinBoardEvent::USER_SIT_TO_PLAY, {.position = seat}));
    }
}

void PlainGame::setDisplayDealerButton(Id user) {
    auto me = Global::getInstance().MyInfo();
    // `playing` must be empty, so during a match the button stays hidden even from the dealer.
    startButton->visible = playing.empty() && me.isPlayer() && me.userId() == user;
    bringToFront(startButton);
}

// --- A match.

void PlainGame::playMove(const Json& data) {
    if (base::text(data, "cmd") != "start") return;
    for (auto& each : base::listOf(data, "pl")) {
        auto id = base::readId(each);
        auto found = id ? panelOf(*id) : nullptr;
        // An id that can't be read, or that has no panel here, doesn't count as playing.
        if (!found) continue;
        playing.insert(*id);
        found->resetNewMatch();
        found->setNoPlayer(found->PositionSeat);
        found->StartClock(base::integer(data, "to"), false);
    }
    hideStartButton();
    Global::getInstance().setPlaying(true);
    raise(DealCardEvent(DealCardEvent::REQUEST_START_GAME_SUCCESSFULLY));
}

std::string PlainGame::updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                                     const std::string&) {
    playing.clear();
    auto lines = table::readResult(resultData);
    // From here on each line has a panel, which is why the loop below uses panelOf() without a
    // check. Whoever left during the match is not in the result.
    std::erase_if(lines, [this](auto& line) { return !panelOf(line.userId); });
    for (auto& line : lines) {
        auto panel = panelOf(line.userId);
        panel->StopClock();
        panel->setNoPlayer(0);
        panel->showEffectCoin(line.coins);
        panel->showRankEffect(line.coins > 0 ? 1 : 2);
        line.nick = panel->NickName();
        line.notes = line.coins > 0 ? "Nhất" : "Nhì";
    }
    return table::resultText(std::move(lines));
}

void PlainGame::clearUI() {
    playing.clear();
    hideStartButton();
    for (int seat = 1; seat <= seats; ++seat) clearSeat(seat);
}

// --- Offline.

Json PlainGame::Engine::everybody() const {
    Json ids = Json::array();
    for (auto& each : net::ZVoroExtension::getInstance().getRoom()->getPlayerList())
        ids.push_back(each->getId());
    return ids;
}

void PlainGame::Engine::startGame(net::User*, const Json&) {
    match.restart();
    net::ZVoroExtension::getInstance().handleResponseRequest(
        {{"c", "pm"}, {"p", {{"cmd", "start"}, {"pl", everybody()}, {"to", 6}}}});
}

void PlainGame::Engine::end() {
    Json rows = Json::array(), ids = everybody();
    // The first in the room wins: four people get 300, -100, -100 and -100, which adds up to 0.
    // `rows` is still empty when the first row is built.
    for (auto& id : ids) rows.push_back({id, rows.empty() ? 300 : -100});
    net::ZVoroExtension::getInstance().handleResponseRequest(
        {{"c", "em"}, {"p", {{"suc", true}, {"rd", rows}, {"rmi", ""}, {"du", ids[0]}}}});
}

} // namespace plain
