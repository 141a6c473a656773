#include "games/betting/BettingTable.h"
#include "games/betting/rules/BettingBoard.h"
#include "session/Global.h"

namespace betting {

using cards::CompoUserInfoPlay;
using session::Global;

BettingTable::BettingTable(table::IHost& host, const Atlas& atlas, Form given)
    : CardTable(host, atlas, layoutOf(given)), form(std::move(given)),
      hands(cloth->addNew<stage::Sprite>("hands")), huPhinh(cloth->addNew<HUPhinh>("huPhinh", form.pots)) {
    for (auto& each : {hands, marks}) each->touchable = each->childrenTouchable = false;
    // His turn shows at his own buttons: of its sign only the seconds are left, on the corner of his picture.
    auto sign = turnBar->find<stage::Clip>("yourTurn");
    sign->find<stage::Text>("lb")->visible = false;
    sign->scaleX = sign->scaleY = 0.72f;
    sign->place(form.mine.x + 74, form.mine.y + 60);
}

cards::Layout BettingTable::layoutOf(const Form& places) {
    return {.places = places.seats,
            .mine = places.mine,
            .coins = [this](const session::UserInfo& user) { return stackOf(user.userId()); },
            .opposite = places.opposite,
            .owner = places.owner};
}

void BettingTable::setForm(Form places) {
    form = std::move(places);
    seats->setLayout(layoutOf(form));
}

// --- People.

void BettingTable::updatePosition(const std::vector<cards::Ref<cards::User>>& players, bool hasEffect) {
    CardTable::updatePosition(players, hasEffect);
    // Who has lost his seat while the line was away has taken his coins along.
    std::erase_if(stacks, [this](auto& each) { return !seats->of(each.first); });
    for (auto& [user, view] : views) {
        if (!seats->of(user)) align(view, seats->placeOfSeat(view.seat));
    }
    takeSeat();
}

// What he owns may be told a moment later.
void BettingTable::takeSeat() {
    auto me = Global::getInstance().MyInfo();
    bool sits = me.isPlayer() && (isSeated || !std::isnan(me.coin()));
    if (!std::exchange(isSeated, sits) && sits) satDown();
}

void BettingTable::userLeaveGame(Id user, int seat) {
    stacks.erase(user);
    if (auto view = views.find(user); view != views.end()) view->second.mc->clearPicture();
    if (user == Global::getInstance().MyInfo().userId()) isSeated = false;
    CardTable::userLeaveGame(user, seat);
}

// His account has changed, not what he has brought.
void BettingTable::updateCompoUserInfoPlay(Id user) {
    CardTable::updateCompoUserInfoPlay(user);
    if (seats->of(Global::getInstance().MyInfo().userId())) takeSeat();
}

// After a match that is known before it shows.
double BettingTable::broughtBy(Id user) const {
    auto player = static_cast<Bettor*>(match->players.getUserById(user));
    return player && !player->isExit ? player->coin : stackOf(user);
}

double BettingTable::stackOf(Id user) const {
    auto found = stacks.find(user);
    return found == stacks.end() ? 0 : found->second;
}

void BettingTable::setStack(Id user, double coins) {
    auto panel = seats->of(user);
    if (!panel) return; // he has taken it along
    stacks[user] = coins;
    panel->setCoin(coins);
}

// --- The match.

UserSeat_mc* BettingTable::seatOf(int playerNo) const {
    auto number = numbers.find(playerNo);
    return number == numbers.end() ? nullptr : viewOf(number->second);
}

UserSeat_mc* BettingTable::viewOf(Id user) const {
    auto view = views.find(user);
    return view == views.end() ? nullptr : view->second.mc.get();
}

void BettingTable::layPlayers(const std::vector<Player>& players) {
    clearPlayers();
    host.gameScreen().showLogo(false); // the pots lie there
    for (auto& [number, user] : players) {
        auto panel = seats->of(user);
        if (!panel) continue;
        numbers[number] = user;
        auto made = hands->addNew<UserSeat_mc>("UserSeat_mc_" + std::to_string(number), atlas, form.face,
                                               panel->isMe ? form.own : form.other);
        made->putMarksOn(*marks);
        views[user] = {made, panel->PositionSeat};
        align(*panel);
    }
}

void BettingTable::clearPlayers() {
    host.gameScreen().showLogo(true);
    hands->removeAll();
    marks->removeAll();
    views.clear();
    numbers.clear();
}

void BettingTable::clearUI() {
    if (!isSameTable) {
        isSeated = false;
        stacks.clear();
    }
    CardTable::clearUI();
}

void BettingTable::align(CompoUserInfoPlay& panel) {
    auto view = views.find(panel.UserId);
    if (view != views.end()) align(view->second, panel.IndexStartFromMe);
}

void BettingTable::align(const View& view, int place) const {
    auto at = static_cast<std::size_t>(std::clamp(place, 1, static_cast<int>(form.places.size())) - 1);
    view.mc->alignUI(form.seats[at].panel, form.places[at]);
}

Point BettingTable::pictureOf(const UserSeat_mc& seat) const {
    return {seat.x + CompoUserInfoPlay::WIDTH / 2, seat.y + 75};
}

} // namespace betting
