#include "games/cards/Seats.h"
#include "session/Events.h"
#include "session/Global.h"
#include "stage/Input.h"
#include "stage/Motion.h"

namespace cards {

using namespace std::chrono_literals;
using session::Global, session::UserInfo;
using table::CompoTooltipChat;

namespace {

std::string nameOf(int seat) { return "compoUserInfoPlay_" + std::to_string(seat); }

// Who sits at the bottom of a board for two: the player. Who watches sees the owner there, or who sits first.
CompoUserInfoPlay* atTheBottom(const Seats& seats) {
    auto& global = Global::getInstance();
    if (global.MyInfo().isPlayer()) return seats.of(global.MyInfo().userId());
    auto room = global.joinedRoom();
    auto found = room ? seats.of(room->getOwnerId().value_or(0)) : nullptr;
    for (int seat = 1; seat <= seats.count() && !found; ++seat) found = seats.at(seat);
    return found;
}

} // namespace

Layout fourPlaces() {
    Layout all{
        .places = {{{520, 553}, CompoTooltipChat::TOP_RIGHT, {-131, 70}, {15, 0}, -180, {640, 440}, 0.5f},
                   {{1148, 278}, CompoTooltipChat::TOP_LEFT, {-70, 55}, {0, 15}, -90, {1128, 288}, 1},
                   {{580, 4}, CompoTooltipChat::BOTTOM_RIGHT, {55, 70}, {15, 0}, -180, {720, 74}},
                   {{19, 278}, CompoTooltipChat::TOP_RIGHT, {-10, 55}, {0, 15}, -90, {160, 228}}},
        .mine = {454, 553}};
    all.places[0].coins = {-88, 45}; // above his panel lies his open hand
    all.places[3].coins = {58, -76}; // beside it
    return all;
}

Seats::Seats(const Atlas& atlas, Layout places) : layout(std::move(places)) {
    for (int seat = 1; seat <= static_cast<int>(layout.places.size()); ++seat) {
        auto& made = buttons.emplace_back();
        made = addNew<BtnPosition>("position_" + std::to_string(seat), atlas);
        made->visible = false;
        made->on(stage::Pointer::click, this, [this, seat] { onPositionClick(seat); });
    }
}

CompoUserInfoPlay* Seats::at(int seat) const { return static_cast<CompoUserInfoPlay*>(child(nameOf(seat))); }

CompoUserInfoPlay* Seats::of(Id user) const {
    CompoUserInfoPlay* found = nullptr;
    each([&](CompoUserInfoPlay& panel) {
        if (panel.UserId == user) found = &panel;
    });
    return found;
}

void Seats::fill(User* user) {
    UserInfo info(user);
    int seat = info.position();
    if (seat < 1 || seat > count()) return;
    Ref<CompoUserInfoPlay> panel = at(seat);
    if (!panel) {
        panel = addNew<CompoUserInfoPlay>(nameOf(seat));
        panel->place(button(seat)->x, button(seat)->y);
    }
    panel->show(info);
    panel->setCoin(layout.coins(info));
    onFill(*panel);
}

void Seats::updatePosition(const std::vector<Ref<User>>& players, bool hasEffect) {
    for (int seat = 1; seat <= count(); ++seat) {
        auto sitsHere = [seat](auto& user) { return UserInfo(user).position() == seat; };
        if (std::none_of(players.begin(), players.end(), sitsHere) && at(seat)) at(seat)->removeFromParent();
    }
    for (auto& user : players) fill(user);
    arrange(hasEffect);
}

void Seats::addUserSit(Id user) {
    Ref<User> known = Global::getInstance().getUser(user);
    if (!known) return;
    int seat = UserInfo(known).position();
    if (!at(seat)) fill(known);
    arrange(false);
}

void Seats::userLeaveGame(Id user, int seat) {
    Ref<CompoUserInfoPlay> panel = of(user);
    if (!panel) panel = at(seat);
    if (panel) panel->removeFromParent();
    arrange(false);
}

void Seats::setLockBoard(bool locked) {
    Global::getInstance().isLocked = locked;
    arrange(false);
}

void Seats::updateBoardOwner(Id previousOwner, Id newOwner) {
    if (auto panel = of(previousOwner)) panel->setIsOwner(false);
    if (auto panel = of(newOwner)) panel->setIsOwner(true);
    arrange(false); // a locked board isn't locked for its owner
}

void Seats::updateCompoUserInfoPlay(Id user) {
    Ref<User> known = Global::getInstance().getUser(user);
    auto panel = of(user);
    if (!known || !panel) return;
    if (panel->NickName().empty()) fill(known); // who he is may be told after his coming
    panel->setCoin(layout.coins(UserInfo(known)));
    panel->setLevel(UserInfo(known).levelUser());
}

void Seats::RemoveAll() {
    for (int seat = 1; seat <= count(); ++seat) {
        if (auto panel = at(seat)) panel->removeFromParent();
    }
}

void Seats::setVeiled(bool isVeiled) {
    each([=](CompoUserInfoPlay& panel) { panel.setVeiled(isVeiled); });
    for (auto& free : buttons) free->setEffects(CompoUserInfoPlay::veil(isVeiled));
}

int Seats::placeOfSeat(int seat) const {
    UserInfo me = Global::getInstance().MyInfo();
    int first = me.isPlayer() && me.position() <= count() ? me.position() : 1;
    if (!isSolo()) return around(seat % count() - first + 1); // a server may name any seat
    auto bottom = atTheBottom(*this), panel = at(seat);
    if (bottom && bottom == panel) return 1;
    bool ownsIt = panel && panel->UserId == Global::getInstance().joinedRoom()->getOwnerId();
    return ownsIt && layout.owner ? layout.owner : opposite();
}

bool Seats::isSolo() const {
    auto room = Global::getInstance().joinedRoom();
    return room && session::RoomInfo(room).isSolo();
}

void Seats::setLayout(Layout places) {
    layout = std::move(places);
    arrange(false);
}

void Seats::arrange(bool hasEffect) {
    auto& global = Global::getInstance();
    UserInfo me = global.MyInfo();
    auto state = global.isLocked && !me.isRoomOwner() ? BtnPosition::LOCK
                 : me.isPlayer()                      ? BtnPosition::INVITE
                                                      : BtnPosition::SIT;
    int taken = 0, lastTaken = 0, lastPlace = 1;
    for (int seat = 1; seat <= count(); ++seat) {
        int place = placeOfSeat(seat);
        auto panel = at(seat);
        button(seat)->show(state);
        button(seat)->visible = !panel && !isSolo();
        if (panel) {
            panel->IndexStartFromMe = place;
            panel->setTooltipChatPosition(layout.at(place).balloon);
            panel->setCoinPlace(layout.at(place).coins);
            put(panel, place, panel->isMe, hasEffect);
            onPlace(*panel);
            ++taken;
            lastTaken = seat;
            lastPlace = place;
        } else {
            put(button(seat), place, false, hasEffect);
        }
    }
    if (!isSolo() || taken > 1) return;
    auto free = button(around(lastTaken + opposite() - 1));
    free->visible = true;
    put(free, lastPlace == 1 ? opposite() : 1, false, hasEffect);
}

void Seats::put(stage::Node* node, int place, bool isMe, bool hasEffect) {
    Point to = isMe ? layout.mine : layout.at(place).panel;
    animate(node, hasEffect ? 500ms : 0ms, {.x = to.x, .y = to.y});
}

void Seats::onPositionClick(int seat) {
    // A locked board may have a password.
    if (!Global::getInstance().MyInfo().isPlayer()) {
        raise(session::JoinBoardEvent(session::JoinBoardEvent::USER_SIT_TO_PLAY, {.position = seat}));
    } else if (button(seat)->shown() == BtnPosition::INVITE) {
        raise(session::CompoFriendEvent(session::CompoFriendEvent::SHOW_BOX_FRIEND_TO_INVITE,
                                        {.position = seat}));
    }
}

} // namespace cards
