/*
 * Runs one match of the table from the server's commands: bets open, dice shake, the result lies
 * open, and the winnings are paid. Each command heard leads to a handler, which changes the state
 * kept here and tells the table what to show. Bets travel the other way, from a tapped door
 * through sendDatCuoc to the server, and count once they come back. Results reach the match in two
 * ways: processResult plays them live, while awaitDice and showMissed catch up for a player who
 * was away. clearUI has to run before a match's data is taken over, since it wipes the owner, the
 * stakes and the winning doors.
 */
#include "games/taixiu/GUIProcess.h"
#include "base/Text.h"
#include "device/Device.h"
#include "device/Http.h"
#include "games/taixiu/TaiXiu.h"
#include "games/taixiu/rules/TaiXiuRules.h"
#include "net/VF.h"
#include "stage/Stage.h"
#include "ui/Format.h"

namespace taixiu {

using namespace std::chrono_literals;
using doors::History;

namespace {

// What the server and the program tell each other, under "cmd".
enum TaiXiuCommand {
    // DAT_CUOC and LIST_USER_IN_ROOM go both ways: they are sent from here and heard again as
    // answers. The others are just heard in this class.
    DAT_CUOC = 0,
    GET_LIST_CUOC = 1,
    START_GAME = 2,
    WAITING_BET_TIME_OUT = 3,
    CANCEL_GAME = 6,
    LIST_USER_IN_ROOM = 10,
    LIST_5_RECENT_RESULT = 99,
    BUY_ITEM = 2000
};

// take() cuts the history to this length after each ending, once the new match has been added.
constexpr std::size_t mostResults = 10;
constexpr double manyCoins = 10000;

} // namespace

// The table hands itself over while it is still being built, so this may touch what its base has
// already made, such as betGroup and compoHistoryBet, but none of the table's own texts.
GUIProcess::GUIProcess(TaiXiu& table) : DoorMatch(table, manyCoins), table(table) {
    hear(DAT_CUOC, &GUIProcess::processReceiveDatCuoc);
    hear(GET_LIST_CUOC, &GUIProcess::processGetListBet);
    hear(START_GAME, &GUIProcess::startGame);
    hear(WAITING_BET_TIME_OUT, &GUIProcess::processResult);
    hear(CANCEL_GAME, &GUIProcess::cancelGame);
    hear(LIST_USER_IN_ROOM, &GUIProcess::processListUserInRoom);
    hear(LIST_5_RECENT_RESULT, &GUIProcess::processHistoryResult);
    hear(BUY_ITEM, &GUIProcess::buyItem);
    table.betGroup->onBet = {this, &GUIProcess::sendDatCuoc};
    table.compoHistoryBet->openLink = {this, &GUIProcess::openLink};
}

// The order matters. clearUI hides the mask, without which showMyCoin does something, and it
// zeroes ownerId, so the new owner is read after it.
void GUIProcess::startGame(const Json& data) {
    clearUI();
    table.showMyCoin();
    setPlaying(true);
    global.isStandUpAfterPlaying = false;
    global.listUserWillBeStandUp.clear();
    table.md5TextField->show(hashLine(base::text(data, "md5r")));
    openBets(base::integer(data, "wbt"));
    if (base::Loop::current().hasJustStoodStill())
        table.clockTX->hide(); // nobody knows how long they have been
    ownerId = idOf(data, "oid");
    table.avatarUserLayer->reset();
    table.showPeople();
    setDealer(ownerId);
}

void GUIProcess::setPlaying(bool isOn) {
    global.setPlaying(isOn);
    table.host.globalComponents().enableCompoSettings();
}

// Of the time that the server waits the last second is for what is still on its way.
void GUIProcess::openBets(int seconds) {
    // Clamping comes before the second is taken off, so the clock gets 0 to 3599: a wait of 20
    // shows 19, and 0 or a negative number shows 0.
    int open = std::clamp(seconds, 1, 3600) - 1;
    // The clock comes first because showPhase measures its room by whether the clock is visible.
    table.clockTX->show(open);
    table.showPhase("bets-open");
    table.hayDatCuocMC->visible = open > 0;
    // The invitation to bet goes by itself when this timer has run its three seconds. Restarting
    // gives a new match its full time even if the last one's timer is still running.
    inviting.restart();
}

void GUIProcess::hideInvitation() {
    inviting.stop();
    table.hayDatCuocMC->visible = false;
}

void GUIProcess::cancelGame(const Json&) {
    hideInvitation();
    table.showPhase("next-match-soon");
}

// A running match, for somebody who comes, or comes back. Bets may be closed, and he may have seen it all.
void GUIProcess::processGameDataForViewer(const Json& data) {
    int left = base::integer(data, "wbt");
    // This must stand before clearUI, which would wipe the result that is just being shown to him.
    if (left <= 0 && phase == ending) return; // he sees it end
    clearUI();
    global.setPlaying(true);
    ownerId = idOf(data, "oid");
    setDealer(ownerId);
    table.showMatchNumber(matchId());
    // With time left he can still bet. Otherwise awaitDice looks for a result, and it can do so
    // because clearUI has emptied the plate.
    left > 0 ? openBets(left) : awaitDice();
    isNhaCaiLeave = base::flag(data, "incl");
    table.md5TextField->show(hashLine(base::text(data, "md5r")));
    table.showMyCoin();
    double before = base::number(data, "ab");
    // What he had bet before he came back replaces the zero that clearUI set. Later stakes are
    // added to it.
    if (isMe(idOf(data, "uid")) && before > 0) setTienDaDat(before);
    DoorMatch::processGameDataForViewer(data);
}

// --- People.

void GUIProcess::userExit(Id user) {
    if (user == ownerId) isNhaCaiLeave = true;
}

// In a default room the dealer is 0, whoever is named as owner. The exchange stores the new state
// on every call, so the notice comes when he turns into the dealer and not again at each match he
// goes on dealing; clearUI leaves knowsHeDeals alone for that reason.
void GUIProcess::setDealer(Id user) {
    Id dealer = global.isRoomDefault() ? 0 : user;
    table.showDealer(dealer);
    bool deals = dealer && isMe(dealer), isNews = !std::exchange(knowsHeDeals, deals);
    if (deals && isNews)
        table.host.globalComponents().compoNotify().ShowNormal(stage::Clip::caption("you-deal-now"), {});
}

void GUIProcess::askForPeople() { send({{"cmd", static_cast<int>(LIST_USER_IN_ROOM)}}); }

void GUIProcess::processListUserInRoom(const Json& data) {
    table.compoListUserInBoard->show(base::member(data, "aru"));
}

bool GUIProcess::isNhaCai() const { return !global.isRoomDefault() && global.MyInfo().isRoomOwner(); }

void GUIProcess::buyItem(const Json&) { table.showMyCoin(); }

// --- Bets.

void GUIProcess::setTienDaDat(double coins) {
    tienDaDat = coins;
    table.showTienDaDat(coins);
}

double GUIProcess::matchId() const {
    return global.joinedRoom() ? session::RoomInfo(global.joinedRoom()).matchId() : 0;
}

void GUIProcess::sendDatCuoc(int door) {
    double coin = global.MyInfo().coin(), bet = table.datCuocLayer->currentCuocCoin();
    // Written as a negation so that a coin count that isn't a number, which is how an unknown one
    // looks, is refused as well as zero.
    if (!(coin > 0)) return table.notice(table.text("warning_NotEnoughCoin"));
    if (knowsHeDeals) return table.notice(stage::Clip::caption("dealer-cannot-bet"));
    if (bet <= 0) return table.notice(table.text("warning_SelectBetCoin"));
    // The stake isn't added up here. That happens in processReceiveDatCuoc, when the server sends
    // the bet back, so a refused one leaves no trace in the total.
    send({{"cmd", static_cast<int>(DAT_CUOC)}, {"cid", door}, {"bco", bet}, {"MID", matchId()}});
}

void GUIProcess::processReceiveDatCuoc(const Json& data) {
    auto stake = readStake(data);
    if (!stake) return;
    table.showMyCoin();
    // Everybody's stakes arrive here and fly to their doors, but just the player's own are summed:
    // 500 and then 1000 make 1500.
    if (isMe(stake->user)) setTienDaDat(tienDaDat + stake->coins);
    fly(*stake);
}

// The answer to a bet that doesn't count: the player is told why.
void GUIProcess::processGetListBet(const Json&) {
    if (!table.betGroup->EnableBetGroup) return;
    if (!(global.MyInfo().coin() > 0)) return table.notice(table.text("warning_NotEnoughCoin"));
    if (isNhaCai()) {
        // An owner id of zero or less means that no dealer has been named, and the room's owner is
        // then taken for the dealer unless userExit or the server's "incl" has said that the
        // dealer left.
        bool deals = !isNhaCaiLeave && (isMe(ownerId) || ownerId <= 0);
        table.notice(stage::Clip::caption(deals ? "dealer-cannot-bet" : "dealer-has-left"));
    } else if (table.datCuocLayer->currentCuocCoin() > global.MyInfo().coin()) {
        table.notice(table.text("warning_NotEnoughCoin"));
    }
}

void GUIProcess::endBetting() {
    hideInvitation();
    table.clockTX->hide();
    table.showPhase("");
}

// --- The dice.

void GUIProcess::processResult(const Json& data) {
    net::VF::showLog("WAITING_BET_TIME_OUT: " + base::text(data));
    dice = Dice::read(base::text(data, "or"));
    std::string hash = base::text(data, "md5r"), proof = base::text(data, "ek");
    // Kept under the match's number, raw and as shown, so that the history can offer the check
    // later. Nothing is kept while the configuration hides hashes.
    if (global.hashCheck.isShown) played.hashes[matchId()] = {hash, proof, hashLine(hash), keyLine(proof)};
    endBetting();
    shake();
    // Three seconds of shaking, three with the dice open, and the payout a second after that. The
    // hash and the key are captured by value because the steps run long after this message is
    // gone.
    end(stage::sequence(
        {stage::step(3s, {this, [this, hash, proof] { showResult(hashLine(hash), keyLine(proof)); }}),
         afterTheDice()}));
}

// When they have been read.
Ref<stage::Motion> GUIProcess::afterTheDice() {
    // Shared by the live result and by showMissed, so both close the match and pay in the same
    // order.
    return stage::sequence(
        {stage::step(3s, {this, &GUIProcess::endMatch}),
         stage::step(
             1s, {this, [this] {
                      pay({.pays = 1500ms, .collects = 3s, .shows = 4500ms, .alone = 1s, .sound = "heap"});
                  }})});
}

void GUIProcess::shake() {
    if (shaking) shaking->stop(); // the same result may come twice
    table.resultDicesMc->visible = false;
    // While the mask is visible showMyCoin leaves the old count standing. endMatch or clearUI must
    // hide it again, or the purse stays frozen.
    table.maskBoard->visible = table.hopLac->visible = table.textLacXucXac_mc->visible = true;
    stage::Stage::current().speaker.play("dice");
    table.hopLac->scaleX = table.hopLac->scaleY = 2;
    table.hopLac->place(stage::screenWidth / 2 - 160, 190);
    shaking = stage::tween(0, 1, 120ms,
                           {this,
                            [this](float way) {
                                // One full sine wave in each round of 120 ms: a quarter of the way
                                // through, the cup is 14 to the right and turned by 3. It ends
                                // where it began, so the endless repetition shows no jump.
                                float swing = std::sin(way * 6.2832f);
                                table.hopLac->x = stage::screenWidth / 2 - 160 + 14 * swing;
                                table.hopLac->rotation = 3 * swing;
                            }},
                           {.ease = stage::Ease::linear(), .repeat = -1});
    shaking->play();
}

// The key would tell how they fall.
void GUIProcess::showResult(const std::string& hash, const std::string& key) {
    // Needs shake() to have run, which processResult sees to before it schedules this step.
    shaking->stop();
    table.md5TextField->show(hash, key);
    table.hopLac->visible = table.textLacXucXac_mc->visible = false;
    table.resultDicesMc->showResult(dice, table.texts());
}

void GUIProcess::endMatch() {
    // The mask goes before showMyCoin is called, which would otherwise return without writing the
    // new count.
    table.maskBoard->visible = false;
    table.lichSuCuoc_btn->visible = true;
    table.resultDicesMc->moveEffect();
    table.showMyCoin();
    setPlaying(false);
    // The doors come from take(), and may not be there yet. showWin lights them once more for that
    // case.
    table.betGroup->turnOnHighLightDiceCuoc(listCuocIdOfDice);
    table.phinhAnimation->prepare(winners());
}

void GUIProcess::showWin() {
    DoorMatch::showWin();
    table.betGroup->turnOnHighLightDiceCuoc(listCuocIdOfDice); // they may have come late
    if (coinWin != 0) stage::Stage::current().speaker.play(coinWin > 0 ? "win" : "lose");
}

// --- What has been played.

std::string GUIProcess::hashLine(const std::string& hash) const {
    return global.hashCheck.isShown ? ui::StringUtils::formatString(global.hashCheck.hash, {hash}) : "";
}
std::string GUIProcess::keyLine(const std::string& key) const {
    return global.hashCheck.isShown ? ui::StringUtils::formatString(global.hashCheck.key, {key}) : "";
}

void GUIProcess::openLink(double match, const History::Hash& hash) const {
    // The page gets the raw hash and key, not the lines made for display, and each part is encoded
    // so that its characters can't break up the address.
    device::openAddress(ui::StringUtils::formatString(
        global.hashCheck.link, {device::urlEncode(base::numberText(match)), device::urlEncode(hash.rawMd5),
                                device::urlEncode(hash.rawKey)}));
}

// A set, so a door named twice counts once. Numbers for which the table has no bet place are
// dropped, which lets callers use the result without checking again.
std::set<int> GUIProcess::doorsOf(const std::string& text) const {
    std::set<int> doors;
    for (auto& each : base::split(text, ",")) {
        int door = base::integer(Json(each));
        if (table.betPlace(door)) doors.insert(door);
    }
    return doors;
}

std::string GUIProcess::describe(const Dice& result) const {
    auto text = [this](const char* key) { return table.text(key); };
    int total = result.total();
    // A triple is asked for first because it overrides the sum: 4,4,4 makes 12 but reads "lbBao",
    // while 4,3,5, also 12, reads "tai / chan".
    std::string kind = result.isTriple()
                           ? text("lbBao")
                           : text(total > 10 ? "tai" : "xiu") + " / " + text(total % 2 ? "le" : "chan");
    return text("lbTotal") + " " + std::to_string(total) + " - " + kind;
}

void GUIProcess::take(const doors::Ending& ending) {
    Dice thrown = Dice::read(ending.result);
    // An unreadable result doesn't overwrite the dice that processResult has already read.
    if (thrown.areThere()) dice = thrown;
    listCuocIdOfDice = doorsOf(ending.hits);
    listCuocIDWin.clear();
    for (auto& row : ending.rows) {
        for (auto& bet : row.bets) {
            // Doors on which anybody in the room gained, not just the player. winners() hands them
            // on.
            if (bet.coins > 0 && table.betPlace(bet.door)) listCuocIDWin.insert(bet.door);
        }
    }
    if (auto mine = ending.of(global.MyInfo().userId())) {
        // The extra counts on a gain alone, and never lowers it: 900 with 100 more makes 1000, but
        // -500 with 100 more stays -500. The history entry below keeps the plain win.
        coinWin = mine->win + (mine->win > 0 ? std::max(mine->more, 0.0) : 0);
        History::Bets match{ending.match, mine->win, {}};
        if (mine->hasDealt) {
            const char* outcome = mine->win > 0 ? "caiThang" : mine->win < 0 ? "caiThua" : "caiHoa";
            match.listCuoc.push_back({table.text(outcome)});
        }
        // Several bets on one door are summed first, so the history has one line for each door.
        std::map<int, double> amounts;
        for (auto& bet : mine->bets) {
            if (table.betPlace(bet.door)) amounts[bet.door] += bet.coins;
        }
        for (auto& [door, amount] : amounts) {
            // The door's own figure is preferred while it is above zero. Without one, the size of
            // the summed amount stands in, its sign dropped because it may be a loss.
            double bet = table.betPlace(door)->mine();
            match.listCuoc.push_back(
                {TaiXiuRules::getTenCuocById(door, table.texts()), bet > 0 ? bet : std::abs(amount)});
        }
        if (!match.listCuoc.empty()) played.add(std::move(match));
    }
    list(thrown, ending.hits, ending.match);
    played.limit(mostResults);
}

void GUIProcess::processHistoryResult(const Json& data) {
    for (auto& each : base::listOf(data, "l5rr")) {
        // An entry has three parts: the doors hit, the dice, and the match number, as in
        // "3,17|4,3,5|812". Entries with another number of parts are skipped.
        auto parts = base::split(base::text(each), "|");
        if (parts.size() == 3) list(Dice::read(parts[1]), parts[0], base::toNumber(parts[2]));
    }
    table.lichSuCuoc_btn->visible = !played.results.empty();
}

void GUIProcess::list(const Dice& thrown, const std::string& hits, double match) {
    if (!thrown.areThere()) return;
    // The next match may have begun before the room has its number.
    bool isNews = match == matchId() &&
                  std::ranges::find(played.results, match, &History::Match::matchId) == played.results.end();
    // Adding comes after isNews is settled, since the search for the match would find it from here
    // on. It comes before awaitDice, whose later step looks for the dice in this very list.
    played.add(History::Match{match, describe(thrown), thrown.faces, doorsOf(hits)});
    if (isNews) awaitDice();
}

// Bets are closed, or the result is told. The dice fall now, or have fallen while the player was away.
void GUIProcess::awaitDice() {
    // Does nothing while another sequence is going or dice already lie on the plate, so a live
    // result isn't shown a second time.
    if (!isGoing() && !table.resultDicesMc->hasResult())
        go(stage::step(moment, {this, &GUIProcess::showMissed}));
}

// He finds how they lie, until the next match begins, and sees what that means if he hasn't missed that too.
void GUIProcess::showMissed() {
    auto match = std::ranges::find(played.results, matchId(), &History::Match::matchId);
    // The result isn't known yet. When it is listed later, list() calls awaitDice again.
    if (match == played.results.end()) return;
    endBetting();
    listCuocIdOfDice = match->hits;
    table.resultDicesMc->showResult({match->result}, table.texts());
    // With isJudged set the usual ending runs, with its pauses and payout. Otherwise the match is
    // closed at once, with no payout shown.
    if (isJudged) return end(afterTheDice());
    endMatch();
    showWin();
}

// --- Its end.

void GUIProcess::clearUI() {
    DoorMatch::clearUI();
    // The shaking repeats without end, so it has to be stopped here if the match is dropped before
    // showResult.
    if (shaking) shaking->stop();
    hideInvitation();
    table.clockTX->hide();
    table.betGroup->reset();
    ownerId = 0;
    isNhaCaiLeave = false;
    listCuocIdOfDice.clear();
    listCuocIDWin.clear();
    setTienDaDat(0);
    table.resultDicesMc->clear();
    table.md5TextField->show("");
    for (stage::Node* each :
         std::initializer_list<stage::Node*>{table.maskBoard, table.hopLac, table.textLacXucXac_mc})
        each->visible = false;
    // Comes after the clock is hidden, so that the caption gets the wider field.
    table.showPhase("next-match-soon");
}

} // namespace taixiu
