#include "games/doors/DoorMatch.h"
#include "games/doors/DoorTable.h"
#include "net/VeskClient.h"
#include "stage/Stage.h"
#include <nlohmann/json.hpp>

namespace doors {

void DoorMatch::send(Json body) { net::VeskClient::getInstance().sendRequest({"g", std::move(body)}); }

Id DoorMatch::idOf(const Json& data, const char* key) {
    return base::readId(base::member(data, key)).value_or(0);
}

void DoorMatch::clearUI() {
    stop();
    table.phinhAnimation->clear();
    table.hieuUngThangThua->reset();
    coinWin = 0;
    isJudged = false;
}

void DoorMatch::processGameDataForViewer(const Json& data) {
    for (auto& person : base::listOf(data, "cif")) {
        Id user = idOf(person, "uid");
        for (auto& bet : base::listOf(person, "cif")) {
            if (auto stake = readStake(bet)) lay({user, stake->door, stake->coins});
        }
    }
}

// --- Bets.

std::optional<DoorMatch::Stake> DoorMatch::readStake(const Json& data) {
    Stake stake{idOf(data, "uid"), base::integer(data, "cid"), base::number(data, "bco")};
    bool counts = stake.door > 0 && stake.coins > 0 && placeOf(stake.door);
    return counts ? std::optional(stake) : std::nullopt;
}

BetPlace* DoorMatch::placeOf(int door) { return table.betPlace(door); }

void DoorMatch::fly(const Stake& stake) {
    auto& [user, door, coins] = stake;
    if (isMe(user)) table.betPlace(door)->addMine(coins);
    table.phinhAnimation->movePhinh(coins, door, user);
    table.playOnce(coins < heap ? "chips" : "heap");
}

void DoorMatch::lay(const Stake& stake) {
    auto& [user, door, coins] = stake;
    if (isMe(user)) table.betPlace(door)->addMine(coins);
    table.phinhAnimation->addBetCoin(door, coins, user);
}

// --- The end of a match.

void DoorMatch::judge(const std::string& moreInfo) {
    auto ending = Ending::read(moreInfo);
    if (!ending) return;
    take(*ending);
    bool isNews = !std::exchange(isJudged, true);
    if (isNews && phase == over) showWin();
}

void DoorMatch::followCoins() { newCoins.restart(); }

void DoorMatch::showCoins() {
    if (phase != ending) table.showMyCoin();
}

void DoorMatch::pay(const Pace& pace) {
    auto won = winners();
    auto sweep = [&](void (PhinhAnimationHandler::*way)(const std::set<int>&)) {
        return base::Call<>{this, [this, way, won, sound = pace.sound] {
                                (table.phinhAnimation.get()->*way)(won);
                                if (sound) stage::Stage::current().speaker.play(sound);
                            }};
    };
    using Chips = PhinhAnimationHandler;
    sweep (&Chips::moveLosePhinh)();
    base::Call<> show{this, &DoorMatch::showWin};
    go(won.empty() ? stage::step(pace.alone, show)
                   : stage::together({stage::step(pace.pays, sweep(&Chips::moveLosePhinhCuaCai)),
                                      stage::step(pace.collects, sweep(&Chips::moveWinPhinh)),
                                      stage::step(pace.shows, show)}));
}

void DoorMatch::showWin() {
    phase = over;
    table.showMyCoin();
    table.hieuUngThangThua->start(coinWin);
    if (coinWin < 0) table.host.raise(session::ResultEvent(session::ResultEvent::SHOWS));
}

void DoorMatch::go(Ref<stage::Motion> steps) {
    if (course) course->stop();
    course = std::move(steps);
    course->play();
}

void DoorMatch::end(Ref<stage::Motion> steps) {
    phase = ending;
    go(std::move(steps));
}

void DoorMatch::stop() {
    if (course) course->stop();
    phase = running;
}

} // namespace doors
