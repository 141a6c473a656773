#include "games/xocdia/XocDiaGame.h"
#include "base/Text.h"
#include "games/xocdia/rules/GameConstants.h"
#include "stage/Input.h"
#include "stage/Stage.h"
#include "ui/Format.h"

namespace xocdia {

using namespace std::chrono_literals;
using Doors = GameConstants;
using stage::Align;
using stage::Point;
using stage::TextStyle;

namespace {

// What the server and the program tell each other, under "cmd".
struct GameCommand {
    static constexpr int ERROR = -1, USER_BET = 0, LIST_USER_IN_ROOM = 1, START_GAME = 2,
                         WAITING_BET_TIME_OUT = 3, BAN_CUA = 7, RE_BET = 11, CANCEL_BET = 12,
                         TIME_BET_MORE = 13, BECOME_OWNER = 14, CHANGE_OWNER = 15, TIME_MUA_CUA = 18;
};
constexpr int CAN_HET_END_MATCH = 1; // the dealer takes all bets

constexpr double manyCoins = 100000; // sound like a heap
constexpr int longest = 3600;        // seconds that anything takes
constexpr const char *game = "209", *atlas = "atlasXocDia";
const std::vector<Point> seats{{196, 263}, {287, 102}, {545, 70}, {890, 70}, {1116, 102}};
constexpr Point mySeatPlace{216, 580}, myPurse{296, 572}, tableMiddle{776, 380}, house{760, -50};
constexpr Point peopleKey{112, 130};
constexpr doors::DatCuocLayer::Places selector{.amount = {1050, 645},
                                               .chips = 363,
                                               .buttons = 694,
                                               .amountWidth = 206,
                                               .step = 71,
                                               .unit = 142,
                                               .arrows = 16,
                                               .all = 98,
                                               .clear = 76,
                                               .gap = 12};
constexpr doors::PhinhAnimationHandler::Manner flights{
    .together = 3, .staysTogether = false, .house = house, .purse = house, .collecting = 0ms, .dust = 40};

void send(Json body) { net::VeskClient::getInstance().sendRequest({"g", std::move(body)}); }

Id idOf(const Json& data, const char* key) { return base::readId(base::member(data, key)).value_or(0); }
int doorOf(const Json& data) {
    int door = base::integer(data, "cid");
    return Doors::isDoor(door) ? door : 0;
}
int secondsOf(const Json& data, const char* key) { return std::clamp(base::integer(data, key), 0, longest); }

// Four coins about the point where it is called, white ones first unless most are red.
void drawResult(stage::Sprite& on, const std::vector<int>& result) {
    int red = result.at(0);
    for (int i = 0; i < 4; ++i)
        coin(on, "token", red == Doors::ONE_WHITE ? i < 3 : i >= 4 - red, 25,
             {27 * (static_cast<float>(i) - 1.5f), 0});
}

} // namespace

XocDiaGame::XocDiaGame(table::IHost& host) : DoorTable(host) {
    layerBG->addNew<stage::Clip>("Room", "Room")->spread();
    auto bar = layerBG->addNew<stage::Sprite>("bar");
    bar->drawing().rect({0, 636, stage::screenWidth, 84}, 0x0B1829);
    bar->spread();
    layerBG->touchable = layerBG->childrenTouchable = false;
    compoResult->place(24, 197);
    compoBetBoard->onBet = {this, &XocDiaGame::sendDatCuoc};
    compoBetBoard->onBuy = {this, &XocDiaGame::sendMuaCuoc};

    datCuocLayer = stage::make<doors::DatCuocLayer>(selector);
    listAvatarlayer = stage::make<doors::AvatarUserLayer>(seats);
    add(datCuocLayer, indexOf(md5Info));
    add(listAvatarlayer, indexOf(md5Info));
    mySeat->place(mySeatPlace.x, mySeatPlace.y);
    md5Info->place(100, 14);

    ownerContainer->place(340, 645);
    ownerContainer->addNew<stage::Clip>("OwnerContainerBackground", "Well")->fit(916, 62);
    auto label = ownerContainer->addNew<stage::Text>("label", "", TextStyle{.size = 26, .weight = 800});
    label->setField(400, stage::Overflow::shrink);
    label->place(24, 13);
    lblGoldTraCuoc = stage::make<stage::Text>("", TextStyle{.size = 20, .color = {0xEFC36A}, .weight = 800});
    lblGoldTraCuoc->name = "lblGoldTraCuoc";
    lblGoldTraCuoc->touchable = false;
    add(lblGoldTraCuoc, indexOf(hieuUngXocDia));

    hieuUngXocDia->onFinish = {this, &XocDiaGame::handleResultEffect};
    countDownTimer->place(776, 62);
    countDownTimer->onHide = {this, [this] { hieuUngChu->hideWithEndFrame(); }};
    countDownTimer->onWarning = {this, [this] { playOnce("alarm"); }};

    compoPhinhAnimation = stage::make<doors::PhinhAnimationHandler>(flights);
    compoPhinhAnimation->name = "compoPhinhAnimation";
    compoPhinhAnimation->touchable = compoPhinhAnimation->childrenTouchable = false;
    compoPhinhAnimation->placeOf = [this](int door) { return compoBetBoard->chips(door); };
    // Chips of the others end at the edge of their panels, so that names and coins stay readable.
    auto edgeOf = [this](Id user) {
        auto seat = listAvatarlayer->of(user);
        if (!seat) return listAvatarlayer->findAvatarPoint(user);
        return Point{std::clamp(tableMiddle.x, seat->x, seat->x + seat->WIDTH),
                     std::clamp(tableMiddle.y, seat->y, seat->y + seat->HEIGHT)};
    };
    compoPhinhAnimation->homeOf = [this, edgeOf](Id user) {
        return isMe(user) ? datCuocLayer->purse() : edgeOf(user);
    };
    compoPhinhAnimation->purseOf = [this, edgeOf](Id user) { return isMe(user) ? myPurse : edgeOf(user); };
    compoPhinhAnimation->onBet = {this,
                                  [this](int door, double coins) { compoBetBoard->addBet(door, coins); }};
    add(compoPhinhAnimation, indexOf(compoHistoryBet));

    effectCoinTextFly = stage::make<doors::HieuUngThangThua>(Point{776, 546}, 1.6f);
    effectCoinTextFly->name = "effectCoinTextFly";
    flower = stage::make<stage::Clip>("WinFlower");
    flower->scaleX = flower->scaleY = 0.45f;
    flower->x = -330 * flower->scaleX;
    effectCoinTextFly->add(flower, 0);
    add(effectCoinTextFly, indexOf(compoHistoryBet));

    add(key("btnHistoryBet", {24, 130, 76, 52}, "history", 38), indexOf(compoBetBoard));
    find("btnHistoryBet")->on(stage::Pointer::click, this, [this] {
        if (compoHistoryBet->isOpen()) return compoHistoryBet->hide();
        double total = 0;
        for (auto& match : played.bets) total += match.coinWin;
        compoHistoryBet->setTotal(text("Total"), total);
        this->host.add(compoHistoryBet); // over the host's plate
        compoHistoryBet->show(played);
    });
    add(key("btnOnlineList", {peopleKey.x, peopleKey.y, 76, 52}, "friends", 38), indexOf(compoBetBoard));
    find("btnOnlineList")->on(stage::Pointer::click, this, [this] {
        if (compoListUserInBoard->isOpen()) return compoListUserInBoard->hide();
        this->host.add(compoListUserInBoard);
        compoListUserInBoard->showList(); // as it was, until the answer comes
        send({{"cmd", GameCommand::LIST_USER_IN_ROOM}});
    });
    compoHistoryBet->drawResult = drawResult;
    compoHistoryBet->signsZero = true;
    compoHistoryBet->separator = '.';
    clearUIForNewMatch();
}

void XocDiaGame::setGameConfig(const Json& texts) {
    DoorTable::setGameConfig(texts);
    compoBetBoard->initialize();
    datCuocLayer->refeshGiaTriCoTheCuoc(texts);
    compoResult->setCaptions(text("chan"), text("le"));
    ownerContainer->find<stage::Text>("label")->setText(stage::Clip::caption("you-deal"));
    for (auto page : pages()) page->drawTitle(game, atlas);
    compoHistoryBet->setHeadings(text("Col_BoardID"), text("Col_Result"), text("Col_IDBetType"),
                                 text("Col_Status"));
    showView();
}

// --- People.

void XocDiaGame::showPeople() {
    if (global.Me()) mySeat->show(global.Me());
    for (auto& user : people()) {
        if (!isMe(user->getId())) listAvatarlayer->addUserSitAvatar(user);
    }
}

void XocDiaGame::showMyCoin() {
    double coin = global.MyInfo().coin();
    mySeat->setCoin(std::isnan(coin) ? 0 : coin);
}

void XocDiaGame::updatePosition(const std::vector<Ref<net::User>>&, bool) {
    setLockBoard(false);
    compoBetBoard->setRule(global.setup.rules);
    showPeople();
    if (gameState == NOT_PLAYING)
        setOwner(global.joinedRoom() ? global.joinedRoom()->getOwnerId().value_or(0) : 0);
}

void XocDiaGame::addUserSit(Id user) {
    if (!isMe(user)) listAvatarlayer->addUserSitAvatar(global.getUser(user));
}

void XocDiaGame::userLeaveGame(Id user, int) { listAvatarlayer->removeUserLeave(user); }

// The club's board is nobody's to lock, whoever deals.
void XocDiaGame::setLockBoard(bool) { host.gameScreen().showLock(table::IGameScreen::Lock::Hidden); }

// --- Who deals.

void XocDiaGame::setOwner(Id user) {
    ownerID = user;
    auto dealer = global.getUser(user);
    double coins = dealer ? session::UserInfo(dealer).coin() : 0;
    setGoldTraCuoc(std::isnan(coins) ? 0 : coins);
    showView();
}

// Who deals has no chips to bet, but sees what he has for the winners. Whatever lies on the doors stays.
void XocDiaGame::showView() {
    bool deals = isMeDealing();
    ownerContainer->visible = deals;
    datCuocLayer->visible = !deals;
    lblGoldTraCuoc->visible = global.joinedRoom() && !global.isRoomDefault();
    setGoldTraCuoc(goldTraCuoc);
}

void XocDiaGame::setGoldTraCuoc(double coins) {
    goldTraCuoc = coins;
    lblGoldTraCuoc->setText(stage::Clip::caption("coins-to-pay") + ": " +
                            ui::Format::MobileCoinFormat(std::max(std::round(coins), 0.0)));
    isMeDealing() ? lblGoldTraCuoc->place(1232 - lblGoldTraCuoc->textWidth(), 662)
                  : lblGoldTraCuoc->place(100, 62);
}

void XocDiaGame::becomeOwner(Id user) {
    if (user <= 0) return;
    if (auto room = global.joinedRoom()) room->setOwnerId(user);
    setOwner(user);
}

void XocDiaGame::changeOwner() {
    setState(NOT_PLAYING);
    if (course && hieuUngXocDia->isCovered()) course->stop(); // else the match is paid to its end
    countDownTimer->hide();
    if (auto room = global.joinedRoom()) room->setOwnerId(0);
    setOwner(0);
}

// --- Messages.

void XocDiaGame::playMove(const Json& data) {
    switch (base::integer(data, "cmd")) {
    case GameCommand::ERROR: {
        auto words = base::text(data, "em");
        if (!words.empty()) host.globalComponents().compoNotify().Show(words);
        return;
    }
    case GameCommand::USER_BET: return userBet(data);
    case GameCommand::LIST_USER_IN_ROOM:
        if (compoListUserInBoard->isOpen()) compoListUserInBoard->show(base::listOf(data, "cif"));
        return;
    case GameCommand::START_GAME: return startGame(data);
    case GameCommand::WAITING_BET_TIME_OUT: return receiveResult(data);
    case GameCommand::BAN_CUA: return banCua(data);
    case GameCommand::RE_BET: return reBet(data);
    case GameCommand::CANCEL_BET: return cancelBet(data);
    case GameCommand::TIME_BET_MORE: return timeBetMore(data);
    case GameCommand::BECOME_OWNER: return becomeOwner(idOf(data, "uid"));
    case GameCommand::CHANGE_OWNER: return changeOwner();
    case GameCommand::TIME_MUA_CUA: return timeMuaCua(data);
    default: return;
    }
}

void XocDiaGame::setState(GameState state) {
    gameState = state;
    global.setPlaying(state != NOT_PLAYING);
    for (int door : {Doors::CHAN, Doors::LE})
        compoBetBoard->getBtnBetByBetID(door)->setLocked(state == TIME_BET_MORE && !isMeDealing());
}

void XocDiaGame::showHash(const std::string& hash, const std::string& key) {
    md5Info->show("MD5: " + hash, "Key: " + key);
}

void XocDiaGame::startGame(const Json& data) {
    clearUIForNewMatch();
    setOwner(idOf(data, "oid"));
    listAvatarlayer->reset();
    showPeople();
    showHash(base::text(data, "md5r"));
    global.setup.rules = base::text(data, "rul");
    compoBetBoard->setRule(global.setup.rules);
    setState(WAITING_BET_TIME_OUT);
    hieuUngXocDia->shake();
    int shaking = secondsOf(data, "ts"), betting = secondsOf(data, "wbt") - shaking;
    go({stage::step(std::chrono::seconds(shaking), {this, [this, betting] { openBets(betting); }})});
}

void XocDiaGame::openBets(int seconds) {
    hieuUngXocDia->cancelEffect();
    hieuUngChu->say("place-bets");
    countDownTimer->show(seconds);
}

// --- Bets.

void XocDiaGame::sendDatCuoc(int door) {
    bool isOpen = gameState == WAITING_BET_TIME_OUT || gameState == TIME_BET_MORE;
    if (isOpen && !isMeDealing())
        send({{"cmd", GameCommand::USER_BET}, {"cid", door}, {"bco", datCuocLayer->currentCuocCoin()}});
}

void XocDiaGame::sendMuaCuoc(int door) {
    if (gameState != TIME_BET_MORE || isMeDealing()) return;
    double left = compoBetBoard->buyButton(door)->coinRemainForBuy;
    if (left <= 0) return host.globalComponents().compoNotify().Show(stage::Clip::caption("sold-out"));
    send({{"cmd", GameCommand::TIME_MUA_CUA},
          {"cid", door},
          {"bco", std::min(left, datCuocLayer->currentCuocCoin())}});
}

void XocDiaGame::fly(int door, double coins, Id user) {
    if (isMe(user)) compoBetBoard->addMine(door, coins);
    compoPhinhAnimation->movePhinh(coins, door, user);
    playOnce(coins < manyCoins ? "chips" : "heap");
}

void XocDiaGame::userBet(const Json& data) {
    int door = doorOf(data);
    double coins = base::number(data, "bco");
    if (!door || !(coins > 0)) return;
    showCoinsLeft(data);
    fly(door, coins, idOf(data, "uid"));
}

void XocDiaGame::showCoinsLeft(const Json& data) {
    Id user = idOf(data, "uid");
    double left = base::number(data, "mco");
    auto seat = isMe(user) ? mySeat.get() : listAvatarlayer->of(user);
    if (seat && left >= 0) seat->setCoin(left);
}

std::vector<XocDiaGame::Bet> XocDiaGame::readBets(const std::string& text) {
    std::vector<Bet> bets;
    for (auto& each : base::split(text, "@")) {
        auto pair = base::split(each, ":");
        if (pair.size() != 2) continue;
        int door = base::integer(Json(pair[0]));
        double coins = base::toNumber(pair[1]);
        if ((Doors::isDoor(door) || Doors::isForSale(-door)) && coins > 0) bets.push_back({door, coins});
    }
    return bets;
}

void XocDiaGame::reBet(const Json& data) {
    showCoinsLeft(data);
    double toPay = 0;
    for (auto [door, coins] : readBets(base::text(data, "cif"))) {
        toPay += coins * Doors::getRateByBetID(door);
        fly(door, coins, idOf(data, "uid"));
    }
    setGoldTraCuoc(goldTraCuoc - toPay);
}

void XocDiaGame::cancelBet(const Json& data) {
    showCoinsLeft(data);
    for (auto [door, coins] : readBets(base::text(data, "cif"))) giveBack(door, coins, idOf(data, "uid"));
}

// Chips of the others go to the room, whose list has them all.
void XocDiaGame::giveBack(int door, double coins, Id user) {
    compoPhinhAnimation->returnPhinh(coins, door, user, isMe(user) ? myPurse : peopleKey + Point{38, 26});
    if (isMe(user)) compoBetBoard->addMine(door, -coins);
}

// --- The dealer sells a door.

void XocDiaGame::banCua(const Json& data) {
    setState(BAN_CUA);
    isMe(idOf(data, "oid")) ? countDownTimer->show(secondsOf(data, "wbt")) : countDownTimer->hide();
    hieuUngChu->sayAndWait("dealer-sells");
}

void XocDiaGame::timeBetMore(const Json& data) {
    int door = doorOf(data);
    if (!Doors::isForSale(door)) return;
    setState(TIME_BET_MORE);
    double toPay = 0;
    for (auto& each : base::listOf(data, "lctv")) {
        double coins = base::number(each, "c");
        if (!(coins > 0)) continue;
        toPay += coins * Doors::getRateByBetID(door);
        if (Id user = idOf(each, "uid")) giveBack(door, coins, user);
    }
    setGoldTraCuoc(goldTraCuoc + toPay);
    showMyCoin();
    countDownTimer->show(secondsOf(data, "tmc"));
    sell(door, base::number(data, "c"), true);
}

void XocDiaGame::sell(int door, double coins, bool slides) {
    lockDoor = door;
    bool isEven = door == Doors::CHAN, isSelling = gameState == TIME_BET_MORE;
    if (isSelling) hieuUngChu->say(isEven ? "even-sold" : "odd-sold");
    if (isMeDealing()) return;
    if (isSelling) hieuUngChu->toolTipChatBanCua(text(isEven ? "{BanChan}" : "{BanLe}"), true);
    compoBetBoard->buyButton(door)->showForSale(coins > 0 ? coins : 0, slides);
}

void XocDiaGame::timeMuaCua(const Json& data) {
    int door = doorOf(data);
    double coins = base::number(data, "c");
    if (!Doors::isForSale(door) || !(coins > 0)) return;
    compoBetBoard->buyButton(door)->coinRemainForBuy -= coins;
    showCoinsLeft(data);
    fly(-door, coins, idOf(data, "uid"));
}

// --- The end of a match.

void XocDiaGame::go(std::vector<Ref<stage::Motion>> steps) {
    if (course) course->stop();
    course = stage::sequence(std::move(steps));
    course->play();
}

void XocDiaGame::receiveResult(const Json& data) {
    int result = base::integer(data, "or", -1);
    if (!Doors::isResult(result)) return;
    setState(FINISH_GAME);
    countDownTimer->hide();
    currentResult = result;
    auto open = [this, hash = base::text(data, "md5r"), key = base::text(data, "ek")] {
        openPlate(hash, key);
    };
    if (base::integer(data, "tem") != CAN_HET_END_MATCH) return go({stage::step(0ms, {this, open})});
    hieuUngChu->say("dealer-takes-all");
    if (!isMe(idOf(data, "oid"))) hieuUngChu->toolTipChatBanCua(text("{CanHet}"), false);
    go({stage::step(2s, {this, open})});
}

void XocDiaGame::openPlate(const std::string& hash, const std::string& key) {
    showHash(hash, key);
    showMyCoin();
    hieuUngChu->say("plate-opens");
    hieuUngXocDia->showResult(currentResult);
    compoBetBoard->showHighLine(currentResult);
    compoPhinhAnimation->prepare(winners());
}

// Who has bought of a sold door stands in for the dealer: he wins when the door loses.
std::set<int> XocDiaGame::winners() const {
    auto won = Doors::winners(currentResult);
    if (lockDoor && !won.contains(lockDoor)) won.insert(-lockDoor);
    return won;
}

// The dealer takes what is lost, pays, and the winners collect.
void XocDiaGame::handleResultEffect() {
    compoResult->updateResult(currentResult);
    compoBetBoard->showLosers(currentResult);
    auto won = winners();
    bool isAnyWon = std::ranges::any_of(won, [this](int door) { return compoBetBoard->total(door) > 0; });
    auto& chips = *compoPhinhAnimation;
    chips.moveLosePhinh(won);
    if (!isAnyWon) return go({stage::step(500ms, {this, &XocDiaGame::showWin})});
    go({stage::step(1s, {this, [&chips, won] { chips.moveLosePhinhCuaCai(won); }}),
        stage::step(600ms, {this, &XocDiaGame::showWin}),
        stage::step(400ms, {this, [&chips, won] { chips.moveWinPhinh(won); }})});
}

void XocDiaGame::showWin() {
    showMyCoin();
    effectCoinTextFly->start(coinWinLose);
    flower->visible = coinWinLose > 0;
    auto figures = effectCoinTextFly->child("fontG");
    float rest = figures->height() / 2 - 85 * flower->scaleY;
    stage::stopMotions(flower);
    flower->y = rest + figures->y;
    stage::animate(flower, 3s, {.y = rest});
}

// Rows of players, a field that says nothing here, the result, and the match, joined by "#".
std::string XocDiaGame::updateInterfaceWhenEndMatchAndGetResultString(const Json&,
                                                                      const std::string& moreInfo) {
    auto parts = base::split(moreInfo, "#");
    if (parts.size() < 4) return "";
    double match = base::toNumber(parts.back());
    int result = base::integer(Json(parts[parts.size() - 2]), -1);
    parts.resize(parts.size() - 3);
    auto mine = readMine(base::join(parts, "#"), match);
    coinWinLose = mine.coinWin;
    if (mine.listCuoc.empty() || !Doors::isResult(result)) return "";
    played.add(doors::History::Match{match, "", {result}});
    played.add(std::move(mine));
    return "";
}

// A row has id, name, win, what came back, and the bets, joined by "," and "|". Names may hold any of these
// signs, so it is read from both ends.
doors::History::Bets XocDiaGame::readMine(const std::string& users, double match) const {
    std::string row, start = std::to_string(global.MyInfo().userId()) + ",";
    std::vector<std::string> fields;
    for (auto& piece : base::split(users, "|")) {
        if (row.empty() && !piece.starts_with(start)) continue;
        row += (row.empty() ? "" : "|") + piece;
        fields = base::split(row, ",");
        if (fields.size() >= 5 && !std::isnan(base::toNumber(fields[fields.size() - 3]))) break;
    }
    doors::History::Bets mine{match, 0, {}};
    if (fields.size() < 5) return mine;
    double win = base::toNumber(fields[fields.size() - 3]);
    mine.coinWin = std::isnan(win) ? 0 : win;
    auto deal = base::split(fields.back(), ":");
    if (deal.size() == 4 && fields.back().find('@') == std::string::npos) {
        // He has dealt: the door that he sold, how much of it, its bets, and what was bought.
        int sold = base::integer(Json(deal[0]));
        if (!Doors::isForSale(std::abs(sold))) {
            mine.listCuoc.push_back({stage::Clip::caption("dealer-takes-all")});
            return mine;
        }
        bool isEven = std::abs(sold) == Doors::CHAN;
        std::string names[]{stage::Clip::caption(isEven ? "even-sold" : "odd-sold"),
                            stage::Clip::caption("bets"), stage::Clip::caption("bought")};
        for (int i = 0; i < 3; ++i) mine.listCuoc.push_back({names[i], base::toNumber(deal[i + 1])});
        return mine;
    }
    for (auto [door, coins] : readBets(fields.back())) {
        int red = Doors::redFaces(door);
        std::string name = door == Doors::CHAN       ? text("chan")
                           : door == Doors::LE       ? text("le")
                           : door == Doors::MUA_CHAN ? stage::Clip::caption("buy-even")
                                                     : stage::Clip::caption("buy-odd");
        red < 0 ? mine.listCuoc.push_back({name, coins}) : mine.listCuoc.push_back({"", coins, {red}});
    }
    return mine;
}

// --- A running match, for somebody who comes, or comes back.

void XocDiaGame::processGameDataForViewer(const Json& data) {
    clearUIForNewMatch();
    compoResult->clearAllResult();
    for (auto& code : base::split(base::text(data, "lrm"), ","))
        compoResult->updateResult(base::integer(Json(code), -1));
    if (auto hash = base::text(data, "md5r"); !hash.empty()) showHash(hash);
    setOwner(idOf(data, "oid"));
    setState(
        static_cast<GameState>(std::clamp(base::integer(data, "sta"), 0, static_cast<int>(NOT_PLAYING))));
    if (double match = base::number(data, "mid"); match > 0) global.matchId = match;
    for (auto& person : base::listOf(data, "cif")) {
        Id user = idOf(person, "uid");
        for (auto& bet : base::listOf(person, "cif")) {
            if (int door = doorOf(bet)) lay(door, base::number(bet, "bco"), user);
        }
    }
    switch (gameState) {
    case WAITING_BET_TIME_OUT: hieuUngChu->say("place-bets"); break;
    case BAN_CUA: hieuUngChu->sayAndWait("dealer-sells"); break;
    case FINISH_GAME: hieuUngChu->say("next-match-soon"); break;
    default: break;
    }
    double left = base::number(data, "wbt") / 1000;
    if (left >= 1 && (gameState != BAN_CUA || isMeDealing()))
        countDownTimer->show(static_cast<int>(std::min<double>(left, longest)));
    int sold = base::integer(data, "cil");
    if (!Doors::isForSale(sold)) return;
    // Of what others have bought only the sum is known.
    double bought = std::max(0.0, base::number(data, "tcub")), mine = base::number(data, "mcb");
    sell(sold, base::number(data, "cs") + bought, false);
    compoBetBoard->buyButton(sold)->coinRemainForBuy -= bought;
    lay(-sold, mine, global.MyInfo().userId());
    lay(-sold, bought - (mine > 0 ? mine : 0), 0);
}

void XocDiaGame::lay(int door, double coins, Id user) {
    if (!(coins > 0)) return;
    if (isMe(user)) compoBetBoard->addMine(door, coins);
    compoPhinhAnimation->addBetCoin(door, coins, user);
}

// --- Its end.

void XocDiaGame::clearUIForNewMatch() {
    if (course) course->stop();
    lockDoor = 0;
    ownerID = 0;
    compoPhinhAnimation->clear();
    compoBetBoard->reset();
    setState(NOT_PLAYING);
    countDownTimer->hide();
    hieuUngXocDia->reset();
    hieuUngChu->reset();
    coinWinLose = 0;
    effectCoinTextFly->reset();
    if (compoHistoryBet->isOpen()) compoHistoryBet->hide(); // bets are taken again
    showMyCoin();
}

void XocDiaGame::clearUI() {
    clearUIForNewMatch();
    showView();
    for (auto page : pages()) {
        page->putAway();
        add(page);
    }
    compoResult->clearAllResult();
    listAvatarlayer->reset();
    mySeat->reset();
    md5Info->show("");
    played = {};
}

} // namespace xocdia
