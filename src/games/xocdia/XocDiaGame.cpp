#include "games/xocdia/XocDiaGame.h"
#include "games/xocdia/GameBoard.h"
#include "games/xocdia/rules/GameConstants.h"
#include "stage/Stage.h"
#include "ui/Format.h"

namespace xocdia {

using namespace std::chrono_literals;
using session::Global;
using stage::Point;
using stage::TextStyle;

namespace {

constexpr Point mySeatPlace{216, 580}, tableMiddle{776, 380}, house{760, -50};
constexpr stage::Rect peopleKey{112, 130, 76, 52};

doors::Layout layout() {
    return {.game = "209",
            .atlas = "atlasXocDia",
            .selector = {.amount = {1050, 645},
                         .chips = 363,
                         .buttons = 694,
                         .amountWidth = 206,
                         .step = 71,
                         .unit = 142,
                         .arrows = 16,
                         .all = 98,
                         .clear = 76,
                         .gap = 12},
            .seats = {{196, 263}, {287, 102}, {545, 70}, {890, 70}, {1116, 102}},
            .flights = {.together = 3,
                        .staysTogether = false,
                        .house = house,
                        .purse = house,
                        .collecting = 0ms,
                        .dust = 40},
            .purse = {296, 572},
            .result = {776, 546},
            .resultSize = 1.6f};
}

// Four coins about the point where it is called, white ones first unless most are red.
void drawResult(stage::Sprite& on, const std::vector<int>& result) {
    int red = result.at(0);
    for (int i = 0; i < 4; ++i)
        coin(on, "token", red == GameConstants::ONE_WHITE ? i < 3 : i >= 4 - red, 25,
             {27 * (static_cast<float>(i) - 1.5f), 0});
}

bool isMe(Id user) { return user == Global::getInstance().MyInfo().userId(); }

} // namespace

XocDiaGame::XocDiaGame(table::IHost& host) : DoorTable(host, layout()), mainBoard(play<GameBoard>(*this)) {
    compoResult->place(24, 197);
    addHistoryKey("btnHistoryBet", {24, 130, 76, 52}, 38);
    addPeopleKey("btnOnlineList", peopleKey, "friends", 38);
    compoHistoryBet->drawResult = drawResult;
    compoHistoryBet->signsZero = true;
    compoHistoryBet->separator = '.';

    ownerContainer = stage::make<stage::Sprite>();
    ownerContainer->name = "ownerContainer";
    ownerContainer->place(340, 645);
    ownerContainer->addNew<stage::Clip>("OwnerContainerBackground", "Well")->fit(916, 62);
    auto label = ownerContainer->addNew<stage::Text>("label", "", TextStyle{.size = 26, .weight = 800});
    label->setField(400, stage::Overflow::shrink);
    label->place(24, 13);
    mySeat = stage::make<doors::AvatarUserTX>();
    mySeat->name = "mySeat";
    mySeat->place(mySeatPlace.x, mySeatPlace.y);
    lblGoldTraCuoc = stage::make<stage::Text>("", TextStyle{.size = 20, .color = {0xEFC36A}, .weight = 800});
    lblGoldTraCuoc->name = "lblGoldTraCuoc";
    lblGoldTraCuoc->touchable = false;
    for (stage::Node* each : std::initializer_list<stage::Node*>{ownerContainer, mySeat, lblGoldTraCuoc})
        add(each, indexOf(underChips));

    countDownTimer->place(776, 62);
    countDownTimer->onHide = {this, [this] { hieuUngChu->hideWithEndFrame(); }};
    countDownTimer->onWarning = {this, [this] { playOnce("alarm"); }};

    flower = stage::make<stage::Clip>("WinFlower");
    flower->scaleX = flower->scaleY = 0.45f;
    flower->x = -330 * flower->scaleX;
    hieuUngThangThua->add(flower, 0);
    mainBoard.clearUI();
}

void XocDiaGame::setGameConfig(const Json& texts) {
    DoorTable::setGameConfig(texts);
    compoBetBoard->initialize();
    compoResult->setCaptions(text("chan"), text("le"));
    ownerContainer->find<stage::Text>("label")->setText(stage::Clip::caption("you-deal"));
    mainBoard.showView();
}

void XocDiaGame::clearUI() {
    DoorTable::clearUI();
    mainBoard.showView();
    compoResult->clearAllResult();
    mySeat->reset();
}

// --- People.

void XocDiaGame::showPeople() {
    if (auto me = Global::getInstance().Me()) mySeat->show(me);
    for (auto& user : people()) {
        if (!isMe(user->getId())) avatarUserLayer->addUserSitAvatar(user);
    }
}

void XocDiaGame::updatePosition(const std::vector<Ref<net::User>>&, bool) {
    setLockBoard(false);
    setRule(Global::getInstance().setup.rules);
    showPeople();
    mainBoard.enter();
}

void XocDiaGame::addUserSit(Id user) {
    if (!isMe(user)) avatarUserLayer->addUserSitAvatar(Global::getInstance().getUser(user));
}

void XocDiaGame::userLeaveGame(Id user, int) { avatarUserLayer->removeUserLeave(user); }

// The club's board is nobody's to lock, whoever deals.
void XocDiaGame::setLockBoard(bool) { host.gameScreen().showLock(table::IGameScreen::Lock::Hidden); }

void XocDiaGame::showMyCoin() {
    double coin = Global::getInstance().MyInfo().coin();
    mySeat->setCoin(std::isnan(coin) ? 0 : coin);
}

void XocDiaGame::showCoin(Id user, double coins) {
    auto seat = isMe(user) ? mySeat.get() : avatarUserLayer->of(user);
    if (seat) seat->setCoin(coins);
}

// Chips end at the edge of a panel, so that names and coins stay readable.
Point XocDiaGame::edgeOf(Id user) const {
    auto seat = avatarUserLayer->of(user);
    if (!seat) return DoorTable::edgeOf(user);
    return {std::clamp(tableMiddle.x, seat->x, seat->x + seat->WIDTH),
            std::clamp(tableMiddle.y, seat->y, seat->y + seat->HEIGHT)};
}

// Those of the others go to the room, whose list has them all.
Point XocDiaGame::returned(Id user) const {
    return isMe(user) ? phinhAnimation->purseOf(user)
                      : Point{peopleKey.x + peopleKey.width / 2, peopleKey.y + peopleKey.height / 2};
}

// --- Pages.

void XocDiaGame::showHistory() {
    double total = 0;
    for (auto& match : history().bets) total += match.coinWin;
    compoHistoryBet->setTotal(text("Total"), total);
    DoorTable::showHistory();
}

void XocDiaGame::askForPeople() {
    compoListUserInBoard->showList(); // as it was, until the answer comes
    mainBoard.askForPeople();
}

// --- The match.

void XocDiaGame::setRule(const std::string& rules) {
    bool hadAll = compoBetBoard->hasAll();
    compoBetBoard->setRule(rules);
    if (compoBetBoard->hasAll() == hadAll) return;
    hadAll ? hieuUngXocDia->setPlace({776, 408}, 1.25f) : hieuUngXocDia->setPlace({776, 300}, 1);
}

void XocDiaGame::showView(bool deals) {
    auto& global = Global::getInstance();
    ownerContainer->visible = deals;
    datCuocLayer->visible = !deals;
    lblGoldTraCuoc->visible = global.joinedRoom() && !global.isRoomDefault();
}

void XocDiaGame::showGoldTraCuoc(double coins) {
    lblGoldTraCuoc->setText(stage::Clip::caption("coins-to-pay") + ": " +
                            ui::Format::MobileCoinFormat(std::max(std::round(coins), 0.0)));
    ownerContainer->visible ? lblGoldTraCuoc->place(1232 - lblGoldTraCuoc->textWidth(), 662)
                            : lblGoldTraCuoc->place(100, 62);
}

void XocDiaGame::showHash(const std::string& hash, const std::string& key) {
    md5TextField->show("MD5: " + hash, key.empty() ? "" : "Key: " + key);
}

// Beside a gain a flower rises.
void XocDiaGame::showWin(double coins) {
    flower->visible = coins > 0;
    auto figures = hieuUngThangThua->child("fontG");
    float rest = figures->height() / 2 - 85 * flower->scaleY;
    stage::stopMotions(flower);
    flower->y = rest + figures->y;
    stage::animate(flower, 3s, {.y = rest});
}

} // namespace xocdia
