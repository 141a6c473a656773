/*
 * Builds the table around the doors and passes events between the room and the match. The room's
 * calls about people, owners and configuration come in here; guiProcess decides what a match does
 * and calls back to show coins, stakes, dealer, captions and match number. The mask over the board
 * is state they share: while it is visible, the coin count isn't renewed.
 */
#include "games/taixiu/TaiXiu.h"
#include "base/Text.h"
#include "games/taixiu/GUIProcess.h"
#include "stage/Picture.h"
#include "stage/Stage.h"
#include "ui/AssetsLoader.h"
#include "ui/Format.h"

namespace taixiu {

using stage::Align;
using stage::TextStyle;

namespace {

constexpr const char *game = "48", *atlas = "atlasTaiXiu";
// An index into the six seats of layout(), so it must follow if their number changes.
constexpr std::size_t lastPlace = 5; // around the table

doors::Layout layout() {
    return {
        .game = game,
        .atlas = atlas,
        .selector = {{250, 646}, 480, 826},
        .seats = {{10, 144.8f}, {10, 304.8f}, {10, 464.8f}, {1174, 144.8f}, {1174, 304.8f}, {1174, 464.8f}},
        .flights = {},
        .purse = {160, 678},
        .result = {640, 345}, // between two rows of doors
        .resultSize = 1.5f};
}

// Pictures in a match of its history.
void drawDice(stage::Sprite& on, const std::vector<int>& faces) {
    // Three dice, 34 wide and 39 apart, start at -56, -17 and 22. The last ends at 56, so the row
    // is centred on zero.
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

// The base comes first because guiProcess hooks itself to the doors and the history, which the
// base has made.
TaiXiu::TaiXiu(table::IHost& host) : DoorTable(host, layout()), guiProcess(play<GUIProcess>(*this)) {
    auto board = stage::make<stage::Clip>("BoardMC");
    board->touchable = board->childrenTouchable = false;
    // Put in at the doors' own index, the board pushes them up by one and so lies right beneath
    // them.
    cloth->add(board, cloth->indexOf(betGroup));

    auto purse = cloth->addNew<stage::Sprite>("goldUser");
    purse->touchable = purse->childrenTouchable = false;
    auto coin = purse->addNew<stage::Clip>("coin", "GoldIcon");
    coin->scaleX = coin->scaleY = 28 / coin->height();
    coin->place(28, 650);
    coinTxt =
        purse->addNew<stage::Text>("coinTxt", "", TextStyle{.size = 26, .color = {0xEFC36A}, .weight = 800});
    coinTxt->setField(176, stage::Overflow::shrink);
    coinTxt->place(66, 646);
    dealer = purse->addNew<stage::Clip>("dealer", "Dealer");
    dealer->place(226, 662);
    dealer->visible = false;
    goldCuocUsercoinTxt =
        purse->addNew<stage::Text>("goldCuocUsercoinTxt", "", TextStyle{.size = 16, .color = {0xF8DC9A}});
    goldCuocUsercoinTxt->setField(214, stage::Overflow::shrink);
    goldCuocUsercoinTxt->place(28, 685);

    clockTX->place(912, 54);
    clockTX->onWarning = {this, [this] { playOnce("alarm"); }};
    phase =
        cloth->addNew<stage::Text>("phase", "", TextStyle{.size = 20, .weight = 800, .align = Align::right});

    auto online = addPeopleKey("txtOnline", {1040, 16, 144, 52}, "user", 26);
    lblTotalUserOnline =
        online->addNew<stage::Text>("lblTotalUserOnline", "", TextStyle{.size = 20, .weight = 800});
    lblTotalUserOnline->setField(92, stage::Overflow::shrink);
    lblTotalUserOnline->place(44, 11);
    lichSuCuoc_btn = addHistoryKey("lichSuCuoc_btn", {1200, 16, 56, 52}, 28);
    compoHistoryBet->drawResult = drawDice;

    for (stage::Sprite* each : std::initializer_list<stage::Sprite*>{hayDatCuocMC, textLacXucXac_mc, hopLac})
        each->touchable = each->childrenTouchable = false;
    // Stays last: it writes to the stake text and the phase caption, which are created above.
    guiProcess.clearUI();
}

void TaiXiu::setGameConfig(const Json& texts) {
    DoorTable::setGameConfig(texts);
    // Besides resetting the match this writes the stake line again, now with the new texts.
    guiProcess.clearUI();
    betGroup->initialize(texts);
    for (auto [banner, texture, y] :
         {std::tuple{hayDatCuocMC, "BettingNow", 340.0f}, {textLacXucXac_mc, "RollingDice", 500.0f}}) {
        // The configuration may be set more than once, so the old drawing goes first. The size is
        // known only after the texture is drawn, hence placing comes last: a banner 80 high at 340
        // gets its top at 300.
        banner->drawing().clear();
        ui::AssetsLoader::drawTextureOfAtlas(texture, *banner, game, atlas);
        banner->place((stage::screenWidth - banner->width()) / 2, y - banner->height() / 2);
    }
    showMyCoin();
}

// --- People.

void TaiXiu::showOnline(int count) { lblTotalUserOnline->setText(std::to_string(count) + " online"); }

void TaiXiu::showPeople() {
    auto all = people();
    showOnline(static_cast<int>(all.size()));
    for (auto& each : all) avatarUserLayer->addUserSitAvatar(each);
}

void TaiXiu::askForPeople() { guiProcess.askForPeople(); }

// The list that is passed in is ignored; people() is asked instead, and the coins are renewed
// along with the seats.
void TaiXiu::updatePosition(const std::vector<Ref<net::User>>&, bool) {
    showPeople();
    showMyCoin();
}

void TaiXiu::addUserSit(Id user) {
    showOnline(static_cast<int>(people().size()));
    avatarUserLayer->addUserSitAvatar(session::Global::getInstance().getUser(user));
}

void TaiXiu::userLeaveGame(Id user, int) {
    guiProcess.userExit(user);
    auto others = people();
    // Whoever is leaving may still be among the people at this moment, so he is taken out before
    // they are counted.
    std::erase_if(others, [user](auto& each) { return each->getId() == user; });
    showOnline(static_cast<int>(others.size()));
    avatarUserLayer->removeUserLeave(user);
}

// Who owns the board deals from the next match on.
void TaiXiu::updateBoardOwner(Id, Id newOwner) {
    // During a match the change is left aside; startGame reads the owner anew from the server's
    // message.
    if (!session::Global::getInstance().isPlaying()) guiProcess.setDealer(newOwner);
}

void TaiXiu::handleUnknownObject(const std::string& name, const Json& data) {
    if (name == "ruib") updateCompoUserInfoPlay(base::readId(base::member(data, "userId")).value_or(0));
    if (name == "MID") showMatchNumber(base::number(data));
}

void TaiXiu::clearUI() {
    DoorTable::clearUI();
    // Setting no dealer also makes guiProcess forget that the player dealt, so he is told again if
    // he deals at the next table.
    guiProcess.setDealer(0);
    showMatchNumber(0);
}

// --- What the player has.

void TaiXiu::showMyCoin() {
    if (maskBoard->visible) return; // they would tell how the dice fall
    double coin = session::Global::getInstance().MyInfo().coin();
    coinTxt->setText(std::isnan(coin) ? "" : ui::Format::MobileCoinFormat(coin)); // not known yet
}

void TaiXiu::showTienDaDat(double coins) {
    goldCuocUsercoinTxt->setText(text("userBet") + " : " + ui::Format::MobileCoinFormat(coins));
}

// The richest show, and whoever deals, however little he has.
void TaiXiu::showDealer(Id user) {
    auto& global = session::Global::getInstance();
    dealer->visible = user && user == global.MyInfo().userId();
    auto other = dealer->visible ? nullptr : global.getUser(user);
    // A dealer other than the player who has no seat yet is given the last place, so that the sign
    // has somebody to stand by.
    if (other && !avatarUserLayer->of(user)) avatarUserLayer->seatAt(lastPlace, other);
    avatarUserLayer->showDealer(user);
    // The count begins at 66. At full width it would reach 242 and run under the sign at 226; at
    // 140 it ends at 206.
    coinTxt->setField(dealer->visible ? 140 : 176, stage::Overflow::shrink);
}

// --- The match.

void TaiXiu::showMatchNumber(double match) {
    std::string label = session::Global::getInstance().configured("lbBoardID");
    // Zero stands for no match and empties the line.
    md5TextField->showMatch(match > 0 ? label + ": " + base::numberText(match) : "");
}

// Between the plate and the clock, or in place of the clock.
void TaiXiu::showPhase(const std::string& caption) {
    constexpr float left = 742;
    // The clock has to be shown or hidden before this is called: the field is 120 wide beside a
    // visible clock and 213 without one.
    phase->setField((clockTX->visible ? 862 : 955) - left, stage::Overflow::shrink);
    phase->setText(caption.empty() ? "" : stage::Clip::caption(caption));
    // The height depends on the text just set, so placing comes after it.
    phase->place(left, clockTX->y - phase->textHeight() / 2);
}

} // namespace taixiu
