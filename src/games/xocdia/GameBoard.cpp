#include "games/xocdia/GameBoard.h"
#include "base/Text.h"
#include "games/xocdia/XocDiaGame.h"
#include "games/xocdia/rules/GameConstants.h"
#include "session/VariableKeys.h"

namespace xocdia {

using namespace std::chrono_literals;
using Doors = GameConstants;
using doors::History;

namespace {

// What the server and the program tell each other, under "cmd".
struct GameCommand {
    static constexpr int ERROR = -1, USER_BET = 0, LIST_USER_IN_ROOM = 1, START_GAME = 2,
                         WAITING_BET_TIME_OUT = 3, BAN_CUA = 7, RE_BET = 11, CANCEL_BET = 12,
                         TIME_BET_MORE = 13, BECOME_OWNER = 14, CHANGE_OWNER = 15, TIME_MUA_CUA = 18;
};
constexpr int CAN_HET_END_MATCH = 1; // the dealer takes all bets

constexpr double manyCoins = 100000;
constexpr int longest = 3600; // seconds that anything takes

int secondsOf(const Json& data, const char* key) { return std::clamp(base::integer(data, key), 0, longest); }

} // namespace

GameBoard::GameBoard(XocDiaGame& table) : DoorMatch(table, manyCoins), table(table) {
    hear(GameCommand::ERROR, &GameBoard::showError);
    hear(GameCommand::USER_BET, &GameBoard::userBet);
    hear(GameCommand::LIST_USER_IN_ROOM, &GameBoard::processListUserInRoom);
    hear(GameCommand::START_GAME, &GameBoard::startGame);
    hear(GameCommand::WAITING_BET_TIME_OUT, &GameBoard::receiveResult);
    hear(GameCommand::BAN_CUA, &GameBoard::banCua);
    hear(GameCommand::RE_BET, &GameBoard::reBet);
    hear(GameCommand::CANCEL_BET, &GameBoard::cancelBet);
    hear(GameCommand::TIME_BET_MORE, &GameBoard::timeBetMore);
    hear(GameCommand::BECOME_OWNER, &GameBoard::becomeOwner);
    hear(GameCommand::CHANGE_OWNER, &GameBoard::changeOwner);
    hear(GameCommand::TIME_MUA_CUA, &GameBoard::timeMuaCua);
    table.compoBetBoard->onBet = {this, &GameBoard::sendDatCuoc};
    table.compoBetBoard->onBuy = {this, &GameBoard::sendMuaCuoc};
    table.hieuUngXocDia->onFinish = {this, &GameBoard::handleResultEffect};
}

void GameBoard::showError(const Json& data) {
    auto words = base::text(data, "em");
    if (!words.empty()) table.notice(words);
}

void GameBoard::setState(GameState state) {
    gameState = state;
    global.setPlaying(state != NOT_PLAYING);
    for (int door : {Doors::CHAN, Doors::LE})
        table.compoBetBoard->getBtnBetByBetID(door)->setLocked(state == TIME_BET_MORE && !isMeDealing());
}

void GameBoard::startGame(const Json& data) {
    listResult();
    clearUI();
    table.avatarUserLayer->reset();
    setOwner(idOf(data, "oid"));
    table.showPeople();
    table.showHash(base::text(data, "md5r"));
    if (auto& rules = base::member(data, "rul"); !rules.is_null()) global.setup.rules = base::text(rules);
    table.setRule(global.setup.rules);
    setState(WAITING_BET_TIME_OUT);
    table.hieuUngXocDia->shake();
    auto end = endOf(secondsOf(data, "wbt"));
    go(stage::step(std::chrono::seconds(secondsOf(data, "ts")), {this, [this, end] { openBets(end); }}));
}

void GameBoard::openBets(std::optional<base::Time> end) {
    table.hieuUngXocDia->cancelEffect();
    countDown(end);
    table.hieuUngChu->say("place-bets");
}

std::optional<base::Time> GameBoard::endOf(int seconds) {
    auto& loop = base::Loop::current();
    return loop.hasJustStoodStill() ? std::nullopt
                                    : std::optional(loop.now() + std::chrono::seconds(seconds));
}

void GameBoard::countDown(std::optional<base::Time> end) {
    end ? table.countDownTimer->show(base::secondsUntil(*end)) : table.countDownTimer->hide();
}

void GameBoard::askForPeople() { send({{"cmd", GameCommand::LIST_USER_IN_ROOM}}); }

void GameBoard::processListUserInRoom(const Json& data) {
    auto& page = *table.compoListUserInBoard;
    if (page.isOpen()) page.show(base::listOf(data, base::member(data, "cif").is_null() ? "aru" : "cif"));
}

// --- Bets.

// Where nobody says which doors there are, the first bet on another than even and odd does.
doors::BetPlace* GameBoard::placeOf(int door) {
    bool isNew = Doors::redFaces(door) >= 0 && !table.betPlace(door);
    if (isNew && global.setup.rules.empty()) showAllDoors();
    return table.betPlace(door);
}

// What lies on even and odd moves with them, and a sold one of them is still for sale.
void GameBoard::showAllDoors() {
    std::vector<Stake> bets;
    double left = lockDoor ? table.compoBetBoard->buyButton(lockDoor)->coinRemainForBuy : 0, bought = 0;
    for (int door : {Doors::CHAN, Doors::LE, Doors::MUA_CHAN, Doors::MUA_LE}) {
        for (auto& [user, coins] : table.phinhAnimation->betsOn(door)) {
            bets.push_back({user, door, coins});
            bought += door < 0 ? coins : 0;
        }
    }
    table.phinhAnimation->clear();
    table.setRule(global.setup.rules = "1");
    setState(gameState); // closed doors are so again
    if (lockDoor) {
        sell(lockDoor, left + bought, false);
        table.compoBetBoard->buyButton(lockDoor)->coinRemainForBuy = left;
    }
    for (auto& each : bets) lay(each);
}

void GameBoard::sendDatCuoc(int door) {
    bool isOpen = gameState == WAITING_BET_TIME_OUT || gameState == TIME_BET_MORE;
    if (isOpen && !isMeDealing())
        send({{"cmd", GameCommand::USER_BET}, {"cid", door}, {"bco", table.datCuocLayer->currentCuocCoin()}});
}

void GameBoard::userBet(const Json& data) {
    auto stake = readStake(data);
    if (!stake) return;
    showCoinsLeft(data);
    fly(*stake);
}

// Until the match is over this may be all that is told of them.
void GameBoard::showCoinsLeft(const Json& data) {
    double left = base::number(data, "mco");
    if (!(left >= 0)) return;
    Id id = idOf(data, "uid");
    if (auto user = global.getUser(id)) user->setVariable(session::VariableKeys::COIN, left);
    table.showCoin(id, left);
}

std::vector<GameBoard::Stake> GameBoard::readStakes(const Json& data) {
    std::vector<Stake> stakes;
    for (auto& [door, coins] : doors::readBets(base::text(data, "cif"))) {
        if (coins > 0 && placeOf(door)) stakes.push_back({idOf(data, "uid"), door, coins});
    }
    return stakes;
}

void GameBoard::reBet(const Json& data) {
    showCoinsLeft(data);
    double toPay = 0;
    for (auto& stake : readStakes(data)) {
        toPay += stake.coins * Doors::getRateByBetID(stake.door);
        fly(stake);
    }
    setGoldTraCuoc(goldTraCuoc - toPay);
}

void GameBoard::cancelBet(const Json& data) {
    showCoinsLeft(data);
    for (auto& stake : readStakes(data)) giveBack(stake);
}

void GameBoard::giveBack(const Stake& stake) {
    auto& [user, door, coins] = stake;
    table.phinhAnimation->returnPhinh(coins, door, user, table.returned(user));
    if (isMe(user)) table.betPlace(door)->addMine(-coins);
}

// --- Who deals.

bool GameBoard::isMeDealing() const { return ownerId > 0 && !global.isRoomDefault() && isMe(ownerId); }

void GameBoard::enter() {
    if (gameState == NOT_PLAYING)
        setOwner(global.joinedRoom() ? global.joinedRoom()->getOwnerId().value_or(0) : 0);
}

void GameBoard::setOwner(Id user) {
    ownerId = user;
    auto dealer = global.getUser(user);
    double coins = dealer ? session::UserInfo(dealer).coin() : 0;
    goldTraCuoc = std::isnan(coins) ? 0 : coins;
    if (dealer && !isMe(user)) table.avatarUserLayer->seatAt(XocDiaGame::dealersPlace, dealer);
    showView();
}

// Whatever lies on the doors stays.
void GameBoard::showView() {
    table.showView(isMeDealing());
    table.showGoldTraCuoc(goldTraCuoc);
}

void GameBoard::setGoldTraCuoc(double coins) {
    goldTraCuoc = coins;
    table.showGoldTraCuoc(coins);
}

void GameBoard::becomeOwner(const Json& data) {
    Id user = idOf(data, "uid");
    if (user <= 0) return;
    if (auto room = global.joinedRoom()) room->setOwnerId(user);
    setOwner(user);
}

void GameBoard::changeOwner(const Json&) {
    setState(NOT_PLAYING);
    if (table.hieuUngXocDia->isCovered()) stop(); // else the match is paid to its end
    table.countDownTimer->hide();
    if (auto room = global.joinedRoom()) room->setOwnerId(0);
    setOwner(0);
}

// --- He sells a door.

void GameBoard::banCua(const Json& data) {
    setState(BAN_CUA);
    countDown(isMe(idOf(data, "oid")) ? endOf(secondsOf(data, "wbt")) : std::nullopt);
    table.hieuUngChu->sayAndWait("dealer-sells");
}

void GameBoard::timeBetMore(const Json& data) {
    int door = base::integer(data, "cid");
    if (!Doors::isForSale(door)) return;
    setState(TIME_BET_MORE);
    double toPay = 0, nameless = 0;
    for (auto& each : base::listOf(data, "lctv")) {
        double coins = base::number(each, "c");
        if (!(coins > 0)) continue;
        toPay += coins * Doors::getRateByBetID(door);
        Id user = idOf(each, "uid");
        user ? giveBack({user, door, coins}) : void(nameless += coins);
    }
    if (nameless > 0) giveAllBack(door, nameless);
    setGoldTraCuoc(goldTraCuoc + toPay);
    table.showMyCoin();
    countDown(endOf(secondsOf(data, "tmc")));
    sell(door, base::number(data, "c"), true);
}

// Not every server says whose bets go back. When they are all that lies there, the chips tell.
void GameBoard::giveAllBack(int door, double coins) {
    auto bets = table.phinhAnimation->betsOn(door);
    for (auto& [user, bet] : bets) coins -= bet;
    if (coins != 0) return;
    for (auto& [user, bet] : bets) giveBack({user, door, bet});
}

void GameBoard::sell(int door, double coins, bool slides) {
    lockDoor = door;
    bool isEven = door == Doors::CHAN, isSelling = gameState == TIME_BET_MORE;
    if (isSelling) table.hieuUngChu->say(isEven ? "even-sold" : "odd-sold");
    if (isMeDealing()) return;
    if (isSelling) table.hieuUngChu->toolTipChatBanCua(table.text(isEven ? "{BanChan}" : "{BanLe}"), true);
    table.compoBetBoard->buyButton(door)->showForSale(coins > 0 ? coins : 0, slides);
}

void GameBoard::sendMuaCuoc(int door) {
    if (gameState != TIME_BET_MORE || isMeDealing()) return;
    double left = table.compoBetBoard->buyButton(door)->coinRemainForBuy;
    if (left <= 0) return table.notice(stage::Clip::caption("sold-out"));
    send({{"cmd", GameCommand::TIME_MUA_CUA},
          {"cid", door},
          {"bco", std::min(left, table.datCuocLayer->currentCuocCoin())}});
}

void GameBoard::timeMuaCua(const Json& data) {
    int door = base::integer(data, "cid");
    double coins = base::number(data, "c");
    if (!Doors::isForSale(door) || !(coins > 0)) return;
    table.compoBetBoard->buyButton(door)->coinRemainForBuy -= coins;
    showCoinsLeft(data);
    fly({idOf(data, "uid"), -door, coins});
}

// --- The end of a match.

void GameBoard::receiveResult(const Json& data) {
    int result = base::integer(data, "or");
    if (!Doors::isResult(result)) return;
    setState(FINISH_GAME);
    table.countDownTimer->hide();
    unlisted = currentResult = result;
    bool takesAll = base::integer(data, "tem") == CAN_HET_END_MATCH;
    if (takesAll) {
        table.hieuUngChu->say("dealer-takes-all");
        if (!isMe(idOf(data, "oid"))) table.hieuUngChu->toolTipChatBanCua(table.text("{CanHet}"), false);
    }
    end(stage::step(takesAll ? 2s : 0s, {this, [this, hash = base::text(data, "md5r"),
                                                key = base::text(data, "ek")] { openPlate(hash, key); }}));
}

void GameBoard::openPlate(const std::string& hash, const std::string& key) {
    table.showHash(hash, key);
    table.showMyCoin();
    table.hieuUngChu->say("plate-opens");
    table.hieuUngXocDia->showResult(currentResult);
    table.compoBetBoard->showHighLine(currentResult);
    table.phinhAnimation->prepare(winners());
}

// Who has bought of a sold door stands in for the dealer: he wins when the door loses.
std::set<int> GameBoard::winners() const {
    auto won = Doors::winners(currentResult);
    if (lockDoor && !won.contains(lockDoor)) won.insert(-lockDoor);
    std::erase_if(won, [this](int door) {
        auto place = table.betPlace(door);
        return !place || place->total() <= 0;
    });
    return won;
}

// The end of a match may have been cut short, as when the program was put aside.
void GameBoard::listResult() {
    if (auto result = std::exchange(unlisted, {})) table.compoResult->updateResult(*result);
}

void GameBoard::handleResultEffect() {
    listResult();
    table.compoBetBoard->showLosers(currentResult);
    pay({.pays = 1s, .collects = 2s, .shows = 1600ms, .alone = 500ms});
}

void GameBoard::showWin() {
    DoorMatch::showWin();
    table.showWin(coinWin);
}

void GameBoard::take(const doors::Ending& ending) {
    auto mine = ending.of(global.MyInfo().userId());
    coinWin = mine ? mine->win : 0;
    int result = base::integer(Json(ending.result), -1);
    auto bets = mine ? describe(*mine) : std::vector<History::Bet>();
    if (bets.empty() || !Doors::isResult(result)) return;
    played.add(History::Match{ending.match, "", {result}});
    played.add(History::Bets{ending.match, coinWin, std::move(bets)});
}

std::vector<History::Bet> GameBoard::describe(const doors::Ending::Row& mine) const {
    std::vector<History::Bet> lines;
    if (mine.sale.size() == 4) {
        int sold = std::abs(base::whole(mine.sale[0]));
        if (!Doors::isForSale(sold)) return {{stage::Clip::caption("dealer-takes-all")}};
        return {{stage::Clip::caption(sold == Doors::CHAN ? "even-sold" : "odd-sold"), mine.sale[1]},
                {stage::Clip::caption("bets"), mine.sale[2]},
                {stage::Clip::caption("bought"), mine.sale[3]}};
    }
    for (auto& [door, coins] : mine.bets) {
        if (!table.betPlace(door) || coins <= 0) continue;
        if (int red = Doors::redFaces(door); red >= 0) {
            lines.push_back({"", coins, {red}});
            continue;
        }
        lines.push_back({door == Doors::CHAN       ? table.text("chan")
                         : door == Doors::LE       ? table.text("le")
                         : door == Doors::MUA_CHAN ? stage::Clip::caption("buy-even")
                                                   : stage::Clip::caption("buy-odd"),
                         coins});
    }
    return lines;
}

// --- A running match, for somebody who comes, or comes back.

void GameBoard::processGameDataForViewer(const Json& data) {
    clearUI();
    table.compoResult->clearAllResult();
    for (auto& code : base::split(base::text(data, "lrm"), ","))
        table.compoResult->updateResult(base::integer(Json(code), -1));
    if (auto hash = base::text(data, "md5r"); !hash.empty()) table.showHash(hash);
    setOwner(idOf(data, "oid"));
    setState(
        static_cast<GameState>(std::clamp(base::integer(data, "sta"), 0, static_cast<int>(NOT_PLAYING))));
    if (double match = base::number(data, "mid"); match > 0) global.matchId = match;
    DoorMatch::processGameDataForViewer(data);
    switch (gameState) {
    case WAITING_BET_TIME_OUT: table.hieuUngChu->say("place-bets"); break;
    case BAN_CUA: table.hieuUngChu->sayAndWait("dealer-sells"); break;
    case FINISH_GAME:
        phase = over; // as far as he sees it
        table.hieuUngChu->say("next-match-soon");
        break;
    default: break;
    }
    double left = base::number(data, "wbt") / 1000;
    if (left >= 1 && (gameState != BAN_CUA || isMeDealing()))
        table.countDownTimer->show(static_cast<int>(std::min<double>(left, longest)));
    int sold = base::integer(data, "cil");
    if (!Doors::isForSale(sold)) return;
    // Of what others have bought only the sum is known.
    double bought = std::max(0.0, base::number(data, "tcub")),
           mine = std::max(0.0, base::number(data, "mcb"));
    sell(sold, base::number(data, "cs") + bought, false);
    table.compoBetBoard->buyButton(sold)->coinRemainForBuy -= bought;
    if (mine > 0) lay({global.MyInfo().userId(), -sold, mine});
    if (bought > mine) lay({0, -sold, bought - mine});
}

// --- Its end.

void GameBoard::clearUI() {
    DoorMatch::clearUI();
    unlisted.reset();
    lockDoor = 0;
    ownerId = 0;
    table.compoBetBoard->reset();
    setState(NOT_PLAYING);
    table.countDownTimer->hide();
    table.hieuUngXocDia->reset();
    table.hieuUngChu->reset();
    table.closeHistory(); // bets are taken again
    table.showMyCoin();
}

} // namespace xocdia
