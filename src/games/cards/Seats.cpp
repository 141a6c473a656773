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

constexpr Point places[] = {{520, 553}, {1148, 278}, {580, 4}, {19, 278}};
constexpr float myX = 454;
constexpr int balloons[] = {CompoTooltipChat::TOP_RIGHT, CompoTooltipChat::TOP_LEFT,
                            CompoTooltipChat::BOTTOM_RIGHT, CompoTooltipChat::TOP_RIGHT};

std::string nameOf(int seat) { return "compoUserInfoPlay_" + std::to_string(seat); }
int around(int seat) { return (seat - 1 + Seats::count) % Seats::count + 1; }

} // namespace

Seats::Seats(const Atlas& atlas) {
    for (int seat = 1; seat <= count; ++seat) {
        auto& made = buttons[seat - 1];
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
    if (seat < 1 || seat > count) return;
    Ref<CompoUserInfoPlay> panel = at(seat);
    if (!panel) {
        panel = addNew<CompoUserInfoPlay>(nameOf(seat));
        panel->place(button(seat)->x, button(seat)->y);
    }
    panel->show(info);
    onFill(*panel);
}

void Seats::updatePosition(const std::vector<Ref<User>>& players, bool hasEffect) {
    for (int seat = 1; seat <= count; ++seat) {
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
    panel->setCoin(UserInfo(known).coin());
    panel->setLevel(UserInfo(known).levelUser());
}

void Seats::RemoveAll() {
    for (int seat = 1; seat <= count; ++seat) {
        if (auto panel = at(seat)) panel->removeFromParent();
    }
}

void Seats::arrange(bool hasEffect) {
    auto& global = Global::getInstance();
    UserInfo me = global.MyInfo();
    net::Room* room = global.joinedRoom();
    bool isSolo = room && session::RoomInfo(room).isSolo();
    auto state = global.isLocked && !me.isRoomOwner() ? BtnPosition::LOCK
                 : me.isPlayer()                      ? BtnPosition::INVITE
                                                      : BtnPosition::SIT;
    int first = me.isPlayer() && me.position() <= count ? me.position() : 1;
    int taken = 0, lastTaken = 0, lastPlace = 1;
    for (int seat = 1; seat <= count; ++seat) {
        int place = around(seat - first + 1);
        auto panel = at(seat);
        button(seat)->show(state);
        button(seat)->visible = !panel && !isSolo;
        if (panel) {
            bool isBelow = me.isPlayer() ? panel->isMe : room && room->getOwnerId() == panel->UserId;
            if (isSolo) place = isBelow ? 1 : 3;
            panel->IndexStartFromMe = place;
            panel->setTooltipChatPosition(balloons[place - 1]);
            put(panel, place, panel->isMe, hasEffect);
            onPlace(*panel);
            ++taken;
            lastTaken = seat;
            lastPlace = place;
        } else {
            put(button(seat), place, false, hasEffect);
        }
    }
    if (!isSolo || taken > 1) return;
    auto opposite = button(around(lastTaken + 2));
    opposite->visible = true;
    put(opposite, lastPlace == 1 ? 3 : 1, false, hasEffect);
}

void Seats::put(stage::Node* node, int place, bool isMe, bool hasEffect) {
    Point to = places[place - 1];
    animate(node, hasEffect ? 500ms : 0ms, {.x = isMe ? myX : to.x, .y = to.y});
}

void Seats::onPositionClick(int seat) {
    if (button(seat)->shown() == BtnPosition::SIT) {
        raise(session::JoinBoardEvent(session::JoinBoardEvent::USER_SIT_TO_PLAY, {.position = seat}));
    } else if (button(seat)->shown() == BtnPosition::INVITE) {
        raise(session::CompoFriendEvent(session::CompoFriendEvent::SHOW_BOX_FRIEND_TO_INVITE,
                                        {.position = seat}));
    }
}

} // namespace cards
