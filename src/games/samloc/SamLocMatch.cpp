#include "games/samloc/SamLocMatch.h"
#include "games/samloc/SamLoc.h"
#include "games/samloc/rules/SamLocProtocol.h"
#include "games/samloc/rules/SmartSelection.h"
#include "session/Global.h"
#include "stage/Stage.h"
#include <nlohmann/json.hpp>

namespace samloc {

using Keys = SamLocJSONKeys;
using Rule = SamLocRule;
using Constants = SamLocConstants;
using cards::SheddingPlayer;
using session::Global;

namespace {

constexpr int cardsEach = 10;

} // namespace

SamLocMatch::SamLocMatch(SamLoc& samLoc)
    : SheddingMatch(samLoc, std::make_unique<SamLocBoard>(),
                    {*samLoc.CardOwner, *samLoc.downCardLayer, *samLoc.openHands}, cardsEach),
      samLoc(samLoc) {
    hear(SamLocCommand::SAM, &SamLocMatch::ReceiveSam);
}

UserSeat_mc* SamLocMatch::overlayOf(int playerNo) {
    auto panel = panelOf(playerNo);
    return panel ? panel->find<UserSeat_mc>("UserSeat_mc") : nullptr;
}

void SamLocMatch::clearUI() {
    samLoc.compoBaoSam->hideAll();
    samLoc.seats->each([](Panel& panel) {
        if (auto overlay = panel.find<UserSeat_mc>("UserSeat_mc")) overlay->reset();
    });
    SheddingMatch::clearUI();
}

void SamLocMatch::userExit(Id user) {
    if (user == Global::getInstance().MyInfo().userId()) samLoc.compoBaoSam->hideAll();
    SheddingMatch::userExit(user);
}

void SamLocMatch::breakOff() {
    samLoc.compoBaoSam->hideAll();
    SheddingMatch::breakOff();
}

// --- A call of Sâm. The server decides how long it comes in time.

void SamLocMatch::dealt() {
    SheddingMatch::dealt();
    samLoc.showHeldJackpot();
    int company = 0;
    for (int n = 1; n <= mainBoard.totalPlayer; ++n) company += mainBoard.getUserByPlayerNo(n)->isAvailable;
    // Somebody may have played by the time that a program which was put aside shows the cards.
    bool mayCall = !mainBoard.isAutoWin && !mainBoard.haveUserSam() && mainBoard.previousCardsDown.empty();
    if (MPlayerNo() == 0 || company < 2 || !mayCall) return;
    samLoc.compoBaoSam->show();
    if (isReadLate()) samLoc.compoBaoSam->hideSeconds();
}

void SamLocMatch::sendBaoSam(bool isSam) {
    if (MPlayerNo() > 0) send(SamLocRequests::sam(isSam));
}

void SamLocMatch::ReceiveSam(const Json& message) {
    std::string reason = base::text(message, Keys::ERROR_MSG);
    if (!reason.empty()) return samLoc.host.globalComponents().compoNotify().Show(reason);
    auto user = userOf(message);
    if (!user || user->playerNo == mainBoard.samUserNo) return;
    // A call needn't say that it is one. But only one can call: where a second does, the club tells of those
    // who decline, too, and leaves out that it is false.
    auto& isSam = base::member(message, Keys::IS_SAM);
    bool isSecond = isSam.is_null() && mainBoard.haveUserSam() && !tellsWhoDeclines;
    if (isSecond) mainBoard.samUserNo = -1;
    if (isSecond || !isSam.is_null()) tellsWhoDeclines = true;
    if (isSam.is_null() ? tellsWhoDeclines : !base::flag(isSam)) return;
    samLoc.compoBaoSam->hideAll();
    mainBoard.samUserNo = user->playerNo;
    announce(user->playerNo, Constants::SAM);
}

void SamLocMatch::announce(int playerNo, int kind) {
    stage::Stage::current().speaker.play("call");
    if (auto overlay = overlayOf(playerNo)) overlay->playEffectSam_Bao_Cong(kind, playerNo == MPlayerNo());
}

// --- Turns.

void SamLocMatch::ReceiveNextPlayer(const Json& message) {
    if (userOf(message)) samLoc.compoBaoSam->hideSeconds();
    SheddingMatch::ReceiveNextPlayer(message);
}

void SamLocMatch::playTurnSound() { samLoc.playSound(Constants::SOUND_TOI_LUOT); }

void SamLocMatch::ReceiveDownCard(const Json& message) {
    SheddingMatch::ReceiveDownCard(message);
    auto user = userOf(message);
    if (user && base::flag(message, Keys::IS_BAO) && !mainBoard.haveUserSam())
        announce(user->playerNo, Constants::BAO);
}

void SamLocMatch::played(SheddingPlayer& player, const Cards& cards) {
    samLoc.compoBaoSam->hideAll();
    bool isSecond = base::Loop::current().random.below(2) == 1;
    samLoc.playSound(cards.size() > 1 ? Constants::SOUND_DOWN_CARD1
                     : isSecond       ? Constants::SOUND_DOWN_CARD3
                                      : Constants::SOUND_DOWN_CARD2);
    if (player.playerNo == MPlayerNo()) return;
    int before = Rule::getType(mainBoard.currentCards), type = Rule::getType(cards);
    bool isFour = type == Rule::TUQUY || type == Rule::HAITUQUY;
    bool cuts = isFour && (before == Rule::COCHAI || before == Rule::DOIHAI || before == Rule::TUQUY);
    if (cuts || (type == Rule::SANH && before == Rule::SANH && cards.size() >= 5))
        samLoc.playSound(Constants::SOUND_CHAT_DUNG_LAI);
}

void SamLocMatch::passed(SheddingPlayer&) { samLoc.playSound(Constants::SOUND_BO_QUA); }

// In a straight with a 2 the ace and the 2 stand before the 3.
Cards SamLocMatch::asShown(Cards cards) const {
    if (!Rule::checkHaveSanh12(cards)) return cards;
    std::ranges::stable_partition(cards, [](int card) { return Rule::getCardValue(card) <= 2; });
    return cards;
}

// --- What the player can do.

// A selection that can't be played has no button.
void SamLocMatch::showButtons() {
    bool acts = isMyTurn();
    Cards picked = hand.selectedCards();
    bool fits = acts && mainBoard.checkCardsToDown(picked, me());
    bool mayPass = acts && !mainBoard.currentCards.empty();
    samLoc.turnBar->show(
        acts, {fits ? samLoc.play_btn.get() : nullptr, mayPass ? samLoc.pass_btn.get() : nullptr}, isWaiting);
    makeRoomForHand(!hand.Cards().empty());
}

void SamLocMatch::refuse(const Cards& cards) {
    samLoc.refusal->say(cards.empty() ? samLoc.text("SelectBai") : textOfRefusal());
}
std::string SamLocMatch::textOfRefusal() const { return samLoc.text("SelectBaiInvalid"); }

std::optional<Cards> SamLocMatch::complete(const Cards& picked) {
    if (!isMyTurn() || mainBoard.currentCards.empty()) return {};
    Cards found = SmartSelection::selectCardAutomatically(picked, mainBoard.currentCards, hand.Cards(),
                                                          me()->isInRound);
    return found.empty() ? std::nullopt : std::optional(found);
}

// --- Back after a cut line.

void SamLocMatch::processGameDataForReconnect(const Json& data) {
    if (!data.is_object()) return;
    auto& global = Global::getInstance();
    Id ownerBefore = samLoc.owner();
    samLoc.clearUI();
    samLoc.laySeatsOut();
    takePlayers(base::member(data, Keys::MATCH_DATA));
    global.setPlaying(!base::flag(data, Keys::IS_END_MATCH) && players.isAnybodyPlaying());
    if (!global.isPlaying()) {
        // Nobody has told him that the table has another owner by now.
        if (samLoc.owner() != ownerBefore) global.dealerId = 0;
        return samLoc.setDisplayDealerButton(global.whoDeals());
    }
    takeStartTime(data);
    if (MPlayerNo() > 0) {
        hand.AddCards(cards::readCards(base::member(data, Keys::CARDS)));
        hand.Sort(false);
        hand.showAll();
    }
    auto last = userOf(data, Keys::PREV_PLAYER_NO), next = userOf(data, Keys::CURRENT_PLAYER_NO);
    Cards cards = cards::readCards(base::member(data, Keys::LIST_DOWN_CARDS));
    std::ranges::sort(cards);
    if (last && !cards.empty()) {
        layDown(cards, last->playerNo);
        mainBoard.previousCardsDown = cards;
        if (last != next) mainBoard.currentCards = cards; // else he leads
    }
    if (next) resumeTurn(next->playerNo, base::member(data, Keys::TIME_OUT));
    showButtons();
}

} // namespace samloc
