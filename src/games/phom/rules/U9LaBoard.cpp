#include "games/phom/rules/U9LaBoard.h"
#include <nlohmann/json.hpp>

namespace phom {

using Keys = U9LaJSONKeys;
using Rule = U9LaRule;

namespace {

Cards cardsOf(const std::vector<Phom>& melds) {
    Cards all;
    for (auto& phom : melds) all.insert(all.end(), phom.listCards.begin(), phom.listCards.end());
    return all;
}

Cards without(Cards cards, const Cards& taken) {
    std::erase_if(cards, [&](int card) { return Rule::ExistInList(card, taken); });
    return cards;
}

} // namespace

// --- A player.

void U9LaUser::addCardsToListCardPlay(const Cards& cards) {
    for (int card : cards) {
        if (card == cards::back || !Rule::ExistInList(card, listCardPlay)) listCardPlay.push_back(card);
    }
}

void U9LaUser::removeCardFromListCardPlay(const Cards& cards) {
    for (int card : cards)
        Rule::arrRemove(listCardPlay, Rule::ExistInList(card, listCardPlay) ? card : cards::back);
}

void U9LaUser::setPhoms(std::vector<Phom> melds) {
    for (auto& phom : melds) {
        auto old = std::ranges::find_if(
            listPhoms, [&](const Phom& each) { return Rule::ExistInList(each.cardAnId, phom.listCards); });
        if (old != listPhoms.end()) phom.numGa = old->numGa;
    }
    std::ranges::stable_partition(melds, [](const Phom& phom) { return phom.cardAnId > Rule::noCard; });
    listPhoms = std::move(melds);
}

std::optional<std::pair<Cards, Cards>> U9LaUser::hasPhomLongNhau(const Cards& cards) {
    auto runs = Rule::GetDAYs(Rule::sortStyle(cards));
    for (auto& groups : {Rule::GetTuQuys(cards), Rule::GetBas(cards)}) {
        for (auto& group : groups) {
            for (auto& run : runs) {
                if (Rule::hasCardEqualIn2Phom(group, run)) return std::pair(group.listCards, run.listCards);
            }
        }
    }
    return {};
}

// --- The players.

void U9LaBoard::resetBoard() {
    std::string time = startMatchTime;
    *this = {};
    startMatchTime = time;
}

void U9LaBoard::updatePlayerInfo(const Json& records) {
    newMatch(records);
    if (!records.is_array()) return;
    for (auto& record : records) {
        auto user = getUserByPlayerNo(base::integer(record, Keys::PLAYER_NO));
        if (!user || user->playerNo == 0) continue;
        totalPlayer = std::max(totalPlayer, user->playerNo); // free seats may be counted, too
        user->isAvailable = !base::flag(record, Keys::USER_LEAVE);
        user->IsHaPhom = base::flag(record, Keys::IS_DOWNED);
        user->listCardPlay = cards::readCards(base::member(record, Keys::CARDS_REMAIN), true);
        user->listCardsDown = cards::readCards(base::member(record, Keys::CARDS_DOWN));
        int eats = 0;
        for (auto& phom : user->listPhoms = Phom::listFromJSON(base::member(record, Keys::PHOM_LIST)))
            phom.numGa = phom.cardAnId > Rule::noCard ? ++eats : 0;
    }
}

int U9LaBoard::numUserAvailable() const {
    return static_cast<int>(std::ranges::count_if(
        users, [](auto& user) { return user && user->playerNo > 0 && user->isAvailable; }));
}

int U9LaBoard::GetBeforeUserOfPlayer(int playerNo) const {
    if (playerNo > totalPlayer) return -1;
    for (int steps = 0, number = playerNo; steps < totalPlayer; ++steps) {
        number = number > 1 ? number - 1 : totalPlayer;
        auto& user = users[static_cast<std::size_t>(number - 1)];
        if (user && user->playerNo > 0) return number;
    }
    return -1;
}

int U9LaBoard::findChot() {
    auto user = getUserByPlayerNo(GetBeforeUserOfPlayer(userCurrentKeepStar));
    return user && userCurrentKeepStar > 0 && user->hasDiscardedAll() ? user->playerNo : 0;
}

U9LaUser* U9LaBoard::whoDiscarded(int card) {
    auto found = std::ranges::find_if(
        users, [card](auto& user) { return user && Rule::ExistInList(card, user->listCardsDown); });
    return found == users.end() ? nullptr : &**found;
}

bool U9LaBoard::isLastDiscard() const {
    return std::ranges::all_of(users, [](auto& user) {
        return !user || user->playerNo == 0 || !user->isAvailable || user->hasDiscardedAll();
    });
}

// --- Moves.

void U9LaBoard::DownCard(U9LaUser& user, int card) {
    if (Rule::ExistInList(card, user.listCardsDown)) return;
    user.removeCardFromListCardPlay({card});
    user.listCardsDown.push_back(card);
    previousPlayer = user.playerNo;
    previousCard = card;
    for (auto& each : users) {
        if (each) each->JustLeave = false;
    }
}

void U9LaBoard::GetCard(U9LaUser& user, int card) {
    user.addCardsToListCardPlay({cards::isCard(card) ? card : cards::back});
    previousCard = Rule::noCard;
}

bool U9LaBoard::AnPhom(U9LaUser& user, const Phom& phom, int star, int previousStar) {
    Cards own = phom.listCards;
    Rule::arrRemove(own, phom.cardAnId);
    auto known = std::ranges::find(user.listPhoms, phom.cardAnId, &Phom::cardAnId);
    if (known != user.listPhoms.end()) {
        auto isHidden = [](const Phom& meld) { return Rule::ExistInList(cards::back, meld.listCards); };
        if (isHidden(*known) && !isHidden(phom)) {
            known->listCards = phom.listCards;
            Rule::spliceArrFromArr(user.listCardPlay, own);
        }
        return false;
    }
    user.removeCardFromListCardPlay(own);
    user.listPhoms.push_back(phom);
    if (auto owner = getUserByPlayerNo(phom.playerNo)) Rule::arrRemove(owner->listCardsDown, phom.cardAnId);
    MoveCard(previousStar, phom.playerNo);
    userCurrentKeepStar = star;
    userPreviousKeepStar = previousStar;
    previousCard = Rule::noCard;
    return true;
}

// Whoever began the round makes up for the discard that was eaten: so all have made as many when it ends.
void U9LaBoard::MoveCard(int from, int to) {
    auto giver = getUserByPlayerNo(from), taker = getUserByPlayerNo(to);
    if (!giver || !taker || giver == taker || giver->listCardsDown.empty()) return;
    taker->listCardsDown.push_back(giver->listCardsDown.back());
    giver->listCardsDown.pop_back();
}

void U9LaBoard::HaPhom(U9LaUser& user, std::vector<Phom> melds) {
    if (melds.empty()) return;
    Cards before = cardsOf(user.listPhoms), after = cardsOf(melds);
    bool isHidden = Rule::ExistInList(cards::back, user.listCardPlay);
    std::size_t fresh = after.size() - std::min(before.size(), after.size());
    user.removeCardFromListCardPlay(isHidden ? Cards(fresh, cards::back) : without(after, before));
    user.setPhoms(std::move(melds));
    user.IsHaPhom = true;
}

void U9LaBoard::GuiNoi(U9LaUser& user, const std::vector<PhomGuiNoi>& layOffs) {
    for (auto& layOff : layOffs) {
        for (auto& other : users) {
            if (!other || other->playerNo == user.playerNo) continue;
            auto phom = std::ranges::find(other->listPhoms, layOff.id, &Phom::id);
            if (phom == other->listPhoms.end()) continue;
            Cards fresh = without(layOff.listCards, phom->listCards);
            user.removeCardFromListCardPlay(fresh);
            phom->listCards.insert(phom->listCards.end(), fresh.begin(), fresh.end());
        }
    }
}

void U9LaBoard::DoiPhom(U9LaUser& user, std::vector<Phom> melds) {
    Cards before = cardsOf(user.listPhoms), after = cardsOf(melds);
    user.removeCardFromListCardPlay(without(after, before));
    user.addCardsToListCardPlay(without(before, after));
    user.setPhoms(std::move(melds));
}

void U9LaBoard::returnCardBackToUserHand(U9LaUser& user, const Cards& cards) {
    user.addCardsToListCardPlay(cards);
    user.listCardsDown = without(user.listCardsDown, cards);
}

void U9LaBoard::returnCardBackToCardsDown(U9LaUser& user, int eaten, int owner) {
    auto phom = std::ranges::find(user.listPhoms, eaten, &Phom::cardAnId);
    if (phom == user.listPhoms.end()) return;
    user.listPhoms.erase(phom);
    MoveCard(owner, userPreviousKeepStar);
    if (auto previous = getUserByPlayerNo(owner)) previous->listCardsDown.push_back(eaten);
    userCurrentKeepStar = userPreviousKeepStar;
    previousCard = eaten;
}

} // namespace phom
