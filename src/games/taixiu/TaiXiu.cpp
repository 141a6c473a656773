#include "games/taixiu/TaiXiu.h"
#include "base/Text.h"
#include "games/taixiu/rules/TaiXiuRules.h"
#include "net/VF.h"
#include "stage/Clip.h"
#include "stage/Input.h"
#include "stage/Picture.h"
#include "stage/Stage.h"
#include "ui/AssetsLoader.h"
#include "ui/Format.h"
#include "ui/Root.h"

namespace taixiu {

using namespace std::chrono_literals;
using stage::Align;
using stage::TextStyle;

namespace {

// What the server and the program tell each other, under "cmd".
enum TaiXiuCommand {
    DAT_CUOC = 0,
    GET_LIST_CUOC = 1,
    START_GAME = 2,
    WAITING_BET_TIME_OUT = 3,
    CANCEL_GAME = 6,
    LIST_USER_IN_ROOM = 10,
    LIST_5_RECENT_RESULT = 99,
    BUY_ITEM = 2000
};

constexpr int doorCount = 52;
constexpr std::size_t mostResults = 10;
constexpr double manyCoins = 10000; // sound like a heap
constexpr const char *game = "48", *atlas = "atlasTaiXiu";
const std::vector<stage::Point> seats{{10, 144.8f},   {10, 304.8f},   {10, 464.8f},
                                      {1174, 144.8f}, {1174, 304.8f}, {1174, 464.8f}};
constexpr stage::Point purse{160, 678}; // of the player, in the bar

void send(Json body) { net::VeskClient::getInstance().sendRequest({"g", std::move(body)}); }

int doorOf(const Json& value) {
    int door = base::integer(value);
    return door >= 1 && door <= doorCount ? door : 0;
}

std::set<int> doorsOf(const std::string& text) {
    std::set<int> doors;
    for (auto& each : base::split(text, ",")) {
        if (int door = doorOf(Json(each))) doors.insert(door);
    }
    return doors;
}

// Pictures in a match of its history.
void drawDice(stage::Sprite& on, const std::vector<int>& faces) {
    float x = -56;
    for (int face : faces) {
        auto die =
            on.addNew<stage::Picture>("die", stage::Clip::picture("Dice", "die-" + std::to_string(face)));
        die->fit(34, 34 * die->height() / die->width());
        die->place(x, -17);
        x += 39;
    }
}

} // namespace

TaiXiu::TaiXiu(table::IHost& host) : DoorTable(host) {
    auto room = stage::make<stage::Clip>("Room");
    room->spread();
    board_mc->add(room);
    board_mc->addNew<stage::Clip>("BoardTX", "BoardMC");
    auto bar = board_mc->addNew<stage::Sprite>("bar");
    bar->drawing().rect({0, 636, stage::screenWidth, 84}, 0x0B1829);
    bar->spread();
    board_mc->childrenTouchable = board_mc->touchable = false;
    auto coin = board_mc->addNew<stage::Clip>("coin", "GoldIcon");
    coin->scaleX = coin->scaleY = 28 / coin->height();
    coin->place(28, 650);
    coinTxt = board_mc->addNew<stage::Text>("coinTxt", "",
                                            TextStyle{.size = 26, .color = {0xEFC36A}, .weight = 800});
    coinTxt->setField(176, stage::Overflow::shrink);
    coinTxt->place(66, 646);
    goldCuocUsercoinTxt =
        board_mc->addNew<stage::Text>("goldCuocUsercoinTxt", "", TextStyle{.size = 16, .color = {0xF8DC9A}});
    goldCuocUsercoinTxt->setField(214, stage::Overflow::shrink);
    goldCuocUsercoinTxt->place(28, 685);

    md5TextField->place(100, 14);
    clockTX->place(912, 54);
    phase = addNew<stage::Text>("phase", "", TextStyle{.size = 20, .weight = 800, .align = Align::right});
    phase->setField(126, stage::Overflow::wrap, 56);
    add(phase, indexOf(clockTX));

    datCuocLayer = stage::make<doors::DatCuocLayer>(doors::DatCuocLayer::Places{{250, 646}, 480, 826});
    avatarUserLayer = stage::make<doors::AvatarUserLayer>(seats);
    add(datCuocLayer, indexOf(phinhAnimation));
    add(avatarUserLayer, indexOf(phinhAnimation));

    phinhAnimation->touchable = phinhAnimation->childrenTouchable = false;
    phinhAnimation->placeOf = [this](int door) {
        auto found = betGroup->door(door);
        return found ? found->chips() : doors::PhinhAnimationHandler::Place{};
    };
    phinhAnimation->homeOf = [this](Id user) {
        return user == global.MyInfo().userId() ? datCuocLayer->purse()
                                                : avatarUserLayer->findAvatarPoint(user);
    };
    phinhAnimation->purseOf = [this](Id user) {
        return user == global.MyInfo().userId() ? purse : avatarUserLayer->findAvatarPoint(user);
    };
    phinhAnimation->onBet = {this, [this](int door, double coins) {
                                 if (auto found = betGroup->door(door)) found->addTotal(coins);
                             }};
    betGroup->onBet = {this, &TaiXiu::sendDatCuoc};

    auto online = addKey("txtOnline", 1040, 144, "user");
    lblTotalUserOnline =
        online->addNew<stage::Text>("lblTotalUserOnline", "", TextStyle{.size = 20, .weight = 800});
    lblTotalUserOnline->setField(92, stage::Overflow::shrink);
    lblTotalUserOnline->place(44, 11);
    online->on(stage::Pointer::click, this, [this] {
        this->host.playSoundClick();
        if (compoListUserInBoard->isOpen()) return compoListUserInBoard->hide();
        send({{"cmd", static_cast<int>(LIST_USER_IN_ROOM)}});
    });
    lichSuCuoc_btn = addKey("lichSuCuoc_btn", 1200, 56, "history");
    lichSuCuoc_btn->on(stage::Pointer::click, this, [this] {
        this->host.playSoundClick();
        compoHistoryBet->isOpen() ? compoHistoryBet->hide() : compoHistoryBet->show(played);
    });
    compoHistoryBet->drawResult = drawDice;
    compoHistoryBet->openLink = {this, &TaiXiu::openLink};

    for (auto& each : {hayDatCuocMC, textLacXucXac_mc}) each->touchable = each->childrenTouchable = false;
    hopLac->touchable = hopLac->childrenTouchable = false;
    clearBoard();
}

Ref<ui::ClipButton> TaiXiu::addKey(const std::string& name, float x, float width, const char* icon) {
    auto made = key(name, {x, 16, width, 52}, icon, width > 60 ? 26 : width / 2);
    add(made, indexOf(datCuocLayer));
    return made;
}

void TaiXiu::setGameConfig(const Json& texts) {
    DoorTable::setGameConfig(texts);
    clearBoard();
    betGroup->initialize(texts);
    datCuocLayer->refeshGiaTriCoTheCuoc(texts);
    for (auto page : pages()) page->drawTitle(game, atlas);
    compoHistoryBet->setHeadings(text("Col_BoardID"), text("Col_Result"), text("Col_IDBetType"));
    for (auto [banner, texture, y] :
         {std::tuple{hayDatCuocMC, "BettingNow", 340.0f}, {textLacXucXac_mc, "RollingDice", 500.0f}}) {
        banner->drawing().clear();
        ui::AssetsLoader::drawTextureOfAtlas(texture, *banner, game, atlas);
        banner->place((stage::screenWidth - banner->width()) / 2, y - banner->height() / 2);
    }
    refreshAllInfo();
    setTienDaDat(0);
}

// --- People.

void TaiXiu::showOnline(int count) { lblTotalUserOnline->setText(std::to_string(count) + " online"); }

void TaiXiu::showPeople() {
    auto all = people();
    showOnline(static_cast<int>(all.size()));
    for (std::size_t i = 0; i < std::min(all.size(), seats.size()); ++i)
        avatarUserLayer->addUserSitAvatar(all[i]);
}

void TaiXiu::showMatchNumber(double match) {
    md5TextField->showMatch(match > 0 ? global.configured("lbBoardID") + ": " + base::numberText(match) : "");
}

void TaiXiu::updatePosition(const std::vector<Ref<net::User>>&, bool) {
    showPeople();
    refreshAllInfo();
}

void TaiXiu::addUserSit(Id user) {
    showOnline(static_cast<int>(people().size()));
    avatarUserLayer->addUserSitAvatar(global.getUser(user));
}

void TaiXiu::userLeaveGame(Id user, int) {
    if (user == ownerId) isNhaCaiLeave = true;
    auto others = people();
    std::erase_if(others, [user](auto& each) { return each->getId() == user; });
    showOnline(static_cast<int>(others.size()));
    avatarUserLayer->removeUserLeave(user);
}

// The player's own coins follow at once, those of the others with the next match.
void TaiXiu::handleUnknownObject(const std::string& name, const Json& data) {
    if (name == "ruib" && base::readId(base::member(data, "userId")) == global.MyInfo().userId())
        refreshAllInfo();
    if (name == "MID") showMatchNumber(base::number(data));
}

void TaiXiu::refreshAllInfo() {
    if (maskBoard->visible) return; // they would tell how the dice fall
    double coin = global.MyInfo().coin();
    coinTxt->setText(std::isnan(coin) ? "" : ui::Format::MobileCoinFormat(coin)); // not known yet
}

void TaiXiu::showPhase(const std::string& caption) {
    phase->setText(caption.empty() ? "" : stage::Clip::caption(caption));
    phase->place(732, clockTX->y - phase->textHeight() / 2);
}

void TaiXiu::setTienDaDat(double coins) {
    tienDaDat = coins;
    goldCuocUsercoinTxt->setText(text("userBet") + " : " + ui::Format::MobileCoinFormat(coins));
}

// --- Messages.

void TaiXiu::playMove(const Json& data) {
    switch (base::integer(data, "cmd", -1)) {
    case START_GAME: return startGame(data);
    case WAITING_BET_TIME_OUT:
        net::VF::showLog("WAITING_BET_TIME_OUT: " + base::text(data));
        return processResult(data);
    case DAT_CUOC: return processReceiveDatCuoc(data);
    case GET_LIST_CUOC: return processGetListBet();
    case CANCEL_GAME: hayDatCuocMC->visible = false; return showPhase("next-match-soon");
    case LIST_5_RECENT_RESULT: return processHistoryResult(data);
    case LIST_USER_IN_ROOM: return compoListUserInBoard->show(base::member(data, "aru"));
    case BUY_ITEM: return refreshAllInfo();
    default: return;
    }
}

void TaiXiu::startGame(const Json& data) {
    clearBoard();
    setTienDaDat(0);
    refreshAllInfo();
    global.setPlaying(true);
    global.isStandUpAfterPlaying = false;
    global.listUserWillBeStandUp.clear();
    host.globalComponents().enableCompoSettings();
    md5TextField->show(hashLine(base::text(data, "md5r")));
    initTimers(base::integer(data, "wbt"));
    ownerId = base::readId(base::member(data, "oid")).value_or(-1);
    avatarUserLayer->reset();
    showPeople();
}

void TaiXiu::initTimers(int seconds) {
    timerWaitingBetConfig = std::clamp(seconds, 1, 3600);
    clockTX->totalTime = timerWaitingBetConfig - 1;
    timerWaitingBet.count = timerWaitingBetConfig - 1;
    clockTX->visible = true;
    showPhase("bets-open");
    clockTX->tick(timerWaitingBet.count);
    hayDatCuocMC->visible = timerWaitingBet.count > 0;
    if (timerWaitingBet.count > 0) timerWaitingBet.restart();
}

void TaiXiu::onSecond() {
    int left = timerWaitingBetConfig - timerWaitingBet.rounds() - 1;
    clockTX->tick(left);
    if (left >= 1 && left <= 5) stage()->speaker.play("alarm");
    if (timerWaitingBet.rounds() >= 3 || left <= 0) hayDatCuocMC->visible = false;
}

// --- Bets.

void TaiXiu::sendDatCuoc(int door) {
    auto& notify = host.globalComponents().compoNotify();
    double coin = global.MyInfo().coin();
    if (datCuocLayer->currentCuocCoin() <= 0) return notify.Show(text("warning_SelectBetCoin"));
    if (!(coin > 0)) return notify.Show(text("warning_NotEnoughCoin"));
    send({{"cmd", static_cast<int>(DAT_CUOC)},
          {"cid", door},
          {"bco", datCuocLayer->currentCuocCoin()},
          {"MID", matchId()}});
}

void TaiXiu::processReceiveDatCuoc(const Json& data) {
    int door = doorOf(base::member(data, "cid"));
    double coins = base::number(data, "bco");
    Id user = base::readId(base::member(data, "uid")).value_or(0);
    if (!door || !(coins > 0)) return;
    refreshAllInfo();
    if (user == global.MyInfo().userId()) {
        setTienDaDat(tienDaDat + coins);
        betGroup->door(door)->addMine(coins);
    }
    phinhAnimation->movePhinh(coins, door, user);
    playOnce(coins < manyCoins ? "chips" : "heap");
}

// The answer to a bet that doesn't count: the player is told why.
void TaiXiu::processGetListBet() {
    if (!betGroup->EnableBetGroup) return;
    auto& notify = host.globalComponents().compoNotify();
    if (!(global.MyInfo().coin() > 0)) return notify.Show(text("warning_NotEnoughCoin"));
    if (!isNhaCai()) return;
    bool deals = !isNhaCaiLeave && (ownerId == global.MyInfo().userId() || ownerId == -1);
    notify.Show(stage::Clip::caption(deals ? "dealer-cannot-bet" : "dealer-has-left"));
}

// A running match, for somebody who comes, or comes back.
void TaiXiu::processGameDataForViewer(const Json& data) {
    clearBoard();
    global.setPlaying(true);
    ownerId = base::readId(base::member(data, "oid")).value_or(-1);
    showMatchNumber(matchId());
    initTimers(base::integer(data, "wbt"));
    isNhaCaiLeave = base::flag(data, "incl");
    md5TextField->show(hashLine(base::text(data, "md5r")));
    refreshAllInfo();
    Id me = global.MyInfo().userId();
    double before = base::number(data, "ab");
    setTienDaDat(base::readId(base::member(data, "uid")) == me && before > 0 ? before : 0);
    for (auto& person : base::listOf(data, "cif")) {
        Id user = base::readId(base::member(person, "uid")).value_or(0);
        for (auto& bet : base::listOf(person, "cif")) {
            int door = doorOf(base::member(bet, "cid"));
            double coins = base::number(bet, "bco");
            if (!door || !(coins > 0)) continue;
            if (user == me) betGroup->door(door)->addMine(coins);
            phinhAnimation->addBetCoin(door, coins, user);
        }
    }
}

// --- The dice.

void TaiXiu::endBetting() {
    timerWaitingBet.stop();
    hayDatCuocMC->visible = clockTX->visible = false;
    showPhase("");
}

void TaiXiu::processResult(const Json& data) {
    dice = Dice::read(base::text(data, "or"));
    std::string hash = base::text(data, "md5r"), proof = base::text(data, "ek");
    if (global.hashCheck.isShown) {
        played.hashes[matchId()] = {hash, proof, hashLine(hash), keyLine(proof)};
        md5TextField->show(hashLine(hash), keyLine(proof));
    }
    stopShowDown(); // the same result may come twice
    endBetting();
    resultDicesMc->visible = false;
    maskBoard->visible = hopLac->visible = textLacXucXac_mc->visible = true;
    stage()->speaker.play("dice");
    hopLac->scaleX = hopLac->scaleY = 2;
    hopLac->place(stage::screenWidth / 2 - 160, 190);
    shaking = stage::tween(0, 1, 120ms,
                           {this,
                            [this](float way) {
                                float swing = std::sin(way * 6.2832f);
                                hopLac->x = stage::screenWidth / 2 - 160 + 14 * swing;
                                hopLac->rotation = 3 * swing;
                            }},
                           {.ease = stage::Ease::linear(), .repeat = -1});
    shaking->play();
    showDown =
        stage::sequence({stage::step(3s, {this, &TaiXiu::showResult}),
                         stage::step(3s, {this, &TaiXiu::endMatch}), stage::step(1s, {this, &TaiXiu::pay})});
    showDown->play();
}

void TaiXiu::showResult() {
    shaking->stop();
    hopLac->visible = textLacXucXac_mc->visible = false;
    resultDicesMc->showResult(dice, *gameConfig);
}

void TaiXiu::endMatch() {
    maskBoard->visible = false;
    lichSuCuoc_btn->visible = true;
    resultDicesMc->moveEffect();
    refreshAllInfo();
    global.setPlaying(false);
    host.globalComponents().enableCompoSettings();
    betGroup->turnOnHighLightDiceCuoc(listCuocIdOfDice);
    phinhAnimation->prepare(listCuocIDWin);
}

// The house takes what is lost, pays, and the winners collect.
void TaiXiu::pay() {
    auto sweep = [this](void (doors::PhinhAnimationHandler::*way)(const std::set<int>&)) {
        return base::Call<>{this, [this, way] {
                                (phinhAnimation.get()->*way)(listCuocIDWin);
                                stage()->speaker.play("heap");
                            }};
    };
    using Chips = doors::PhinhAnimationHandler;
    sweep (&Chips::moveLosePhinh)();
    base::Call<> end{this, [this] {
                         refreshAllInfo();
                         hieuUngThangThua->start(coinWin > 0 ? coinWin + extraWin : coinWin);
                         if (coinWin != 0) stage()->speaker.play(coinWin > 0 ? "win" : "lose");
                     }};
    showDown =
        listCuocIDWin.empty()
            ? stage::sequence({stage::step(1s, end)})
            : stage::sequence({stage::step(1500ms, sweep(&Chips::moveLosePhinhCuaCai)),
                               stage::step(1500ms, sweep(&Chips::moveWinPhinh)), stage::step(1500ms, end)});
    showDown->play();
}

doors::History::Match TaiXiu::read(const Dice& result, double match) const {
    int total = result.total();
    std::string kind = result.isTriple()
                           ? text("lbBao")
                           : text(total > 10 ? "tai" : "xiu") + " / " + text(total % 2 ? "le" : "chan");
    return {match, text("lbTotal") + " " + std::to_string(total) + " - " + kind, result.faces};
}

// Rows of players, the doors that the dice have hit, the dice, and the match, joined by "#". A row has id,
// name, gain and an extra one; who isn't the dealer has a list of doors and amounts besides. Names may hold
// any of these signs, so each row is read from both ends.
std::string TaiXiu::updateInterfaceWhenEndMatchAndGetResultString(const Json&, const std::string& moreInfo) {
    auto parts = base::split(moreInfo, "#");
    if (parts.size() < 4) return "";
    double match = base::toNumber(parts.back());
    Dice thrown = Dice::read(parts[parts.size() - 2]);
    listCuocIdOfDice = doorsOf(parts[parts.size() - 3]);
    parts.resize(parts.size() - 3);
    if (thrown.areThere()) dice = thrown;
    listCuocIDWin.clear();
    for (auto& row : base::split(base::join(parts, "#"), "|")) {
        auto fields = base::split(row, ",");
        Id user = base::readId(Json(fields[0])).value_or(0);
        if (user == 0 || fields.size() < 4) continue;
        bool deals = !fields.back().empty() && fields.back().find(':') == std::string::npos;
        std::string bets = deals ? "" : fields.back();
        if (!deals) fields.pop_back();
        if (fields.size() < 4) continue;
        double extra = base::toNumber(fields.back()), win = base::toNumber(fields[fields.size() - 2]);
        bool isMe = user == global.MyInfo().userId();
        doors::History::Bets mine{match, win, {}};
        if (deals) mine.listCuoc.emplace_back(text(win > 0 ? "caiThang" : win < 0 ? "caiThua" : "caiHoa"), 0);
        std::map<int, double> amounts;
        for (auto& each : base::split(bets, "@")) {
            auto pair = base::split(each, ":");
            int door = pair.size() == 2 ? doorOf(Json(pair[0])) : 0;
            if (!door) continue;
            double amount = base::toNumber(pair[1]);
            if (amount > 0) listCuocIDWin.insert(door);
            amounts[door] += amount;
        }
        if (!isMe || std::isnan(win)) continue;
        coinWin = win;
        extraWin = extra > 0 ? extra : 0;
        for (auto& [door, amount] : amounts) {
            double bet = betGroup->door(door)->mine();
            mine.listCuoc.emplace_back(TaiXiuRules::getTenCuocById(door, *gameConfig),
                                       bet > 0 ? bet : std::abs(amount));
        }
        if (!mine.listCuoc.empty()) played.add(std::move(mine));
    }
    if (thrown.areThere()) played.add(read(thrown, match));
    played.limit(mostResults);
    return "";
}

void TaiXiu::processHistoryResult(const Json& data) {
    for (auto& each : base::listOf(data, "l5rr")) {
        auto parts = base::split(base::text(each), "|");
        Dice thrown = Dice::read(parts.size() == 3 ? parts[1] : "");
        if (!thrown.areThere()) continue;
        double match = base::toNumber(parts[2]);
        bool isKnown = std::ranges::any_of(played.results, [=](auto& seen) { return seen.matchId == match; });
        played.add(read(thrown, match));
        if (match == matchId() && !isKnown && !(showDown && showDown->isPlaying()))
            showMissed(thrown, parts[0]);
    }
    lichSuCuoc_btn->visible = !played.results.empty();
}

// The match at the table has ended while the player was away: he finds how, until the next one begins.
void TaiXiu::showMissed(const Dice& thrown, const std::string& hits) {
    endBetting();
    listCuocIdOfDice = doorsOf(hits);
    resultDicesMc->showResult(thrown, *gameConfig);
    endMatch();
}

// --- Its end.

void TaiXiu::stopShowDown() {
    for (auto& each : {showDown, shaking}) {
        if (each) each->stop();
    }
}

void TaiXiu::clearBoard() {
    stopShowDown();
    timerWaitingBet.stop();
    phinhAnimation->clear();
    betGroup->reset();
    isNhaCaiLeave = false;
    coinWin = extraWin = 0;
    listCuocIdOfDice.clear();
    listCuocIDWin.clear();
    hieuUngThangThua->reset();
    resultDicesMc->clear();
    md5TextField->show("");
    showPhase("next-match-soon");
    for (stage::Node* each :
         std::initializer_list<stage::Node*>{hayDatCuocMC, maskBoard, hopLac, clockTX, textLacXucXac_mc})
        each->visible = false;
}

void TaiXiu::clearUI() {
    clearBoard();
    played = {};
    for (auto page : pages()) page->putAway();
    avatarUserLayer->reset();
    showMatchNumber(0);
    ownerId = -1;
    setTienDaDat(0);
}

} // namespace taixiu
