#include "games/phom/U9La.h"
#include "games/phom/rules/GetterFunctionsHandler.h"
#include "session/Global.h"
#include <nlohmann/json.hpp>

// What the player can do, and what he does.
namespace phom {

using Command = U9LaCommand;
using Keys = U9LaJSONKeys;
using Rule = U9LaRule;
using Action = U9LaConstants;
using session::Global;

namespace {

bool fits(int card, const std::vector<PhomGuiNoi>& targets) {
    return std::ranges::any_of(targets,
                               [card](auto& each) { return Rule::ExistInList(card, each.listCards); });
}

// Whoever chooses between two melds lays down, and whoever asks for a U is told what it is.
int answerTo(int command) {
    return command == Command::LIST_PHOM_SELECT ? Command::HA_PHOM
           : command == Command::USER_REQUEST_U ? Command::USER_U
                                                : command;
}

} // namespace

bool U9LaMatch::isMyTurn() {
    return MPlayerNo() > 0 && mainBoard.currentPlayer == MPlayerNo() && !isDealing && !mainBoard.isEndGame &&
           Global::getInstance().isPlaying();
}

// Each action has its buttons; all follow from whose turn it is, what he has to do, and what he has picked.
void U9LaMatch::showActions() {
    auto& hand = *u9la.CardOwner;
    hand.isCompleted = false;
    auto own = me();
    bool acts = isMyTurn();
    auto has = [&](int action) { return acts && mainBoard.nextAction == action; };
    Cards picked = hand.selectedCards(), eaten = picked;
    eaten.push_back(mainBoard.previousCard);
    // The discard of somebody further away, because the player before has just left, is no longer his.
    auto before = mainBoard.getUserByPlayerNo(mainBoard.GetBeforeUserOfPlayer(MPlayerNo()));
    bool isTooFar = before && before->JustLeave && before->playerNo != mainBoard.previousPlayer;
    bool mayEat = has(Action::EAT_OR_GET) && picked.size() == 2 && Rule::IsPhom(eaten) && !isTooFar;
    bool mayLayOff =
        has(Action::GUI_NOI) &&
        !CompoLuatPhom::hasRule(Global::getInstance().getRoomRules(), CompoLuatPhom::LUAT_KHONG_GUI) &&
        std::ranges::any_of(picked, [&](int card) { return fits(card, mainBoard.listCardsCanGuiNoi); });
    auto only = [](bool holds, auto& button) { return holds ? button.get() : nullptr; };
    u9la.turnBar->show(acts,
                       {only(has(Action::DOWN_CARD) && picked.size() == 1, u9la.play_btn),
                        only(mayEat, u9la.anphom_btn), only(has(Action::HA_PHOM), u9la.haphom_btn),
                        only(mayLayOff, u9la.guiNoi_btn), only(has(Action::GUI_NOI), u9la.skip_btn),
                        only(mainBoard.haveU && own && !isDealing, u9la.U_Btn)},
                       isWaiting);
    u9la.cardRemain_btn->offer(has(Action::EAT_OR_GET) && !isWaiting);
    u9la.showCardWaiting(isWaiting && asked == Command::GET_CARD);
    u9la.doiphom_btn->visible =
        own && !isDealing && !isWaiting && !mainBoard.isEndGame && Rule::checkCanChangePhom(own);
    hand.touchable = hand.childrenTouchable = acts && !isWaiting;
}

// The player's next move is picked for him.
void U9LaMatch::select() {
    Cards wanted;
    const Cards& own = u9la.CardOwner->Cards();
    if (isMyTurn()) {
        switch (mainBoard.nextAction) {
        case Action::EAT_OR_GET:
            if (mainBoard.previousCard > Rule::noCard)
                wanted = HandSelection::highlightCardCanAnPhom(mainBoard.previousCard, own);
            break;
        case Action::HA_PHOM: wanted = canLayDown(); break;
        case Action::GUI_NOI:
            for (auto& each : mainBoard.listCardsCanGuiNoi)
                wanted.insert(wanted.end(), each.listCards.begin(), each.listCards.end());
            break;
        }
    }
    Cards picked = own;
    std::erase_if(picked, [&](int card) { return !Rule::ExistInList(card, wanted); });
    if (picked != u9la.CardOwner->selectedCards()) u9la.CardOwner->select(picked);
}

// What the server doesn't list is found in his hand.
Cards U9LaMatch::canLayDown() {
    auto own = me();
    bool isListed = !own || !mainBoard.listCardPhomToDown.empty();
    return isListed ? mainBoard.listCardPhomToDown : GetterFunctionsHandler::GetListCardCanDown(*own);
}

std::optional<Cards> U9LaMatch::complete(const Cards& picked) {
    if (mainBoard.nextAction != Action::HA_PHOM || picked.size() != 1) return {};
    return HandSelection::autoSelectOtherCardsInPhom(picked[0], u9la.CardOwner->Cards());
}

// --- His moves.

void U9LaMatch::ask(const Json& request) {
    u9la.host.playSoundClick();
    asked = answerTo(base::integer(request, Keys::COMMAND));
    sendMove(request);
}

void U9LaMatch::answered(const U9LaUser* mover, int command) {
    if (mover && mover == me() && command == asked) isWaiting = false;
}

void U9LaMatch::refused() {
    if (isWaiting && asked == Command::AN_PHOM && hadU) mainBoard.haveU = true;
    CardMatch::refused();
}

void U9LaMatch::Play_btn_Click() {
    auto& picked = u9la.CardOwner->selectedCards();
    if (isMyTurn() && picked.size() == 1) ask(U9LaRequests::sendDownCard(picked[0]));
}

void U9LaMatch::nhanbai_btn_Click() { ask(U9LaRequests::sendGetCard()); }

// Whether it makes a U the server says anew, perhaps before it tells of the eat.
void U9LaMatch::anphom_btn_Click() {
    hadU = std::exchange(mainBoard.haveU, false);
    ask(U9LaRequests::sendAnPhom(MPlayerNo(), mainBoard.previousPlayer, u9la.CardOwner->selectedCards(),
                                 mainBoard.previousCard, mainBoard.startMatchTime));
}

// Both of two melds that share a card can't be laid down.
void U9LaMatch::haphom_btn_Click() {
    auto own = me();
    if (!own) return;
    Cards picked = u9la.CardOwner->selectedCards(), possible = canLayDown(), laid;
    if (auto shared = U9LaUser::hasPhomLongNhau(picked)) {
        phomLongNhau = *shared;
        return u9la.selectPhomBox->Show(shared->first, shared->second);
    }
    std::ranges::copy_if(picked, std::back_inserter(laid),
                         [&](int card) { return Rule::ExistInList(card, possible); });
    for (auto& phom : own->listPhoms) laid.insert(laid.end(), phom.listCards.begin(), phom.listCards.end());
    ask(U9LaRequests::sendHaPhom(laid));
}

void U9LaMatch::onSelectPhom(DialogSelect::Choice choice) {
    auto own = me();
    if (!own || !isMyTurn()) return;
    auto& [group, run] = phomLongNhau;
    bool isGroup = choice == DialogSelect::DONG_HANG;
    std::vector<Cards> eaten;
    for (auto& phom : own->listPhoms) eaten.push_back(phom.listCards);
    ask(U9LaRequests::sendSelectPhomLong(
        MPlayerNo(), {isGroup ? group : run, isGroup ? run : group, u9la.CardOwner->selectedCards(), eaten},
        mainBoard.startMatchTime));
}

// Each card on the first meld that takes it.
void U9LaMatch::guiNoi_btn_Click() {
    std::vector<PhomGuiNoi> layOffs;
    auto& targets = mainBoard.listCardsCanGuiNoi;
    for (int card : u9la.CardOwner->selectedCards()) {
        auto target = std::ranges::find_if(
            targets, [card](auto& each) { return Rule::ExistInList(card, each.listCards); });
        if (target != targets.end()) layOffs.push_back({target->id, {card}});
    }
    u9la.playSound(U9LaConstants::SOUND_GUI_BAI);
    ask(U9LaRequests::sendGuiNoi(layOffs));
}

void U9LaMatch::skip_btn_Click() { ask(U9LaRequests::sendSkipSendCard(mainBoard.startMatchTime)); }

void U9LaMatch::U_btn_Click() {
    if (isMyTurn()) ask(U9LaRequests::sendRequestU());
}

void U9LaMatch::doiphom_btn_Click() {
    auto own = me();
    if (!own) return;
    u9la.host.playSoundClick();
    u9la.boxChangePhom_mc->show(own->listPhoms, own->listCardPlay);
}

void U9LaMatch::onChangePhom(const Phom& phom, const Cards& cards) {
    ask(U9LaRequests::sendDoiPhom(phom.id, cards, mainBoard.startMatchTime));
}

} // namespace phom
