#include "games/phom/rules/U9LaRule.h"
#include "base/Text.h"

namespace phom {

namespace {

// One rank down in the same suit.
bool follows(int high, int low) { return cards::isCard(high) && cards::isCard(low) && high - low == 4; }

Phom meld(Cards cards) {
    Phom phom;
    phom.listCards = std::move(cards);
    return phom;
}

// All neighbours, so many at a time, that pass.
template <class Test> std::vector<Phom> windows(const Cards& cards, std::size_t length, Test passes) {
    std::vector<Phom> found;
    for (std::size_t i = 0; i + length <= cards.size(); ++i) {
        Cards window(&cards[i], &cards[i] + length);
        if (passes(window)) found.push_back(meld(std::move(window)));
    }
    return found;
}

Cards joined(Cards cards, const Cards& more) {
    cards.insert(cards.end(), more.begin(), more.end());
    return cards;
}

} // namespace

bool U9LaRule::IsDAY(const Cards& cards) {
    return cards.size() >= 3 && std::ranges::adjacent_find(cards, std::not_fn(follows)) == cards.end();
}
int U9LaRule::getType(const Cards& cards) { return IsDAY(cards) ? _DAY : IsBA(cards) ? _BA : 0; }
bool U9LaRule::IsPhom(const Cards& cards) { return getType(cards::sortedDown(cards)) != 0; }

bool U9LaRule::is2PhomSimilar(const Phom& a, const Phom& b) {
    Cards first = cards::sortedDown(a.listCards), second = cards::sortedDown(b.listCards);
    first.resize(std::min<std::size_t>(first.size(), 3));
    second.resize(std::min<std::size_t>(second.size(), 3));
    return first == second;
}
bool U9LaRule::hasCardEqualIn2Phom(const Phom& a, const Phom& b) {
    return std::ranges::any_of(a.listCards, [&](int card) { return ExistInList(card, b.listCards); });
}

std::vector<Phom> U9LaRule::GetBas(const Cards& cards) { return windows(cards::sortedDown(cards), 3, IsBA); }
std::vector<Phom> U9LaRule::GetTuQuys(const Cards& cards) {
    return windows(cards::sortedDown(cards), 4, IsTUQUI);
}
std::vector<Phom> U9LaRule::GetDAYs2(const Cards& cards) { return windows(cards, 3, IsDAY); }

std::vector<Phom> U9LaRule::GetDAYs(const Cards& cards) {
    std::vector<Phom> runs;
    for (std::size_t i = 0; i < cards.size();) {
        Cards run = GetDAY(cards, static_cast<int>(i));
        i += run.size();
        if (run.size() >= 3) runs.push_back(meld(std::move(run)));
    }
    return runs;
}

Cards U9LaRule::GetDAY(const Cards& cards, int place) {
    if (place < 0 || place >= static_cast<int>(cards.size())) return {};
    auto from = cards.begin() + place;
    auto last = std::adjacent_find(from, cards.end(), std::not_fn(follows));
    return {from, last == cards.end() ? last : last + 1};
}

int U9LaRule::GetQuantityPhom(const Cards& cards) {
    return static_cast<int>(windows(cards, 3, [](auto& window) { return getType(window) != 0; }).size());
}

std::vector<Phom> U9LaRule::GetListPhom(const Cards& hand) {
    struct Split {
        Cards rest;
        std::vector<Phom> melds;
        int points = 0;

        void take(const std::vector<Phom>& found) {
            for (auto& phom : found) {
                spliceArrFromArr(rest, phom.listCards);
                points += CalculatePointListCard(phom.listCards);
                melds.push_back(phom);
            }
        }
        void takeRuns() { take(GetDAYs(sortStyle(rest))); }
        void takeRanks() {
            take(GetTuQuys(rest));
            take(GetBas(rest));
        }
    };
    Split runsFirst{hand}, runsLast{hand};
    runsFirst.takeRuns();
    runsFirst.takeRanks();
    runsLast.takeRanks();
    runsLast.takeRuns();
    auto worth = [](const Split& split) { return std::pair(split.melds.size(), split.points); };
    return worth(runsFirst) >= worth(runsLast) ? runsFirst.melds : runsLast.melds;
}

bool U9LaRule::CanChangePhom(const Phom& phom, Cards hand, bool anLao) {
    const Cards& cards = phom.listCards;
    int eaten = phom.cardAnId;
    if (cards.size() == 3 && IsBA(cards) && DemCard(cards[0], hand) > 0) return true;

    if (anLao) {
        hand = joined(std::move(hand), cards);
        std::erase(hand, eaten);
    }
    Cards sorted = cards::sortedDown(cards);
    auto isAnother = [&](const Phom& found) {
        return ExistInList(eaten, found.listCards) && !IsEqualPhom(found.listCards, sorted);
    };
    // A run that only goes on below the meld's three cards is no other.
    auto isAnotherRun = [&](const Phom& run) { return isAnother(run) && !is2PhomSimilar(run, phom); };
    Cards suit = TachBai(hand, getStyle(eaten));
    return std::ranges::any_of(GetDAYs(DeleteCardSimilar(joined(suit, {eaten}))), isAnotherRun) ||
           std::ranges::any_of(GetDAYs2(DeleteCardSimilar(joined(suit, cards))), isAnother) ||
           std::ranges::any_of(GetBas(joined(hand, {eaten})), isAnother);
}

bool U9LaRule::checkCanChangePhom(const U9LaHand* player, bool anLao) {
    return player && !player->IsHaPhom && std::ranges::any_of(player->listPhoms, [&](const Phom& phom) {
               return phom.cardAnId > noCard && CanChangePhom(phom, player->listCardPlay, anLao);
           });
}

Cards U9LaRule::TachBai(const Cards& cards, int suit) {
    Cards found;
    std::ranges::copy_if(cards, std::back_inserter(found), [&](int card) { return getStyle(card) == suit; });
    cards::sortDown(found);
    return found;
}

Cards U9LaRule::sortStyle(const Cards& cards) {
    Cards sorted;
    for (int suit : {_CO, _RO, _CHUON, _BICH}) sorted = joined(std::move(sorted), TachBai(cards, suit));
    return sorted;
}

Cards U9LaRule::DeleteCardSimilar(const Cards& cards) {
    Cards sorted = cards::sortedDown(cards);
    sorted.erase(std::unique(sorted.begin(), sorted.end()), sorted.end());
    return sorted;
}

int U9LaRule::CalculatePointListCard(const Cards& cards) {
    int points = 0;
    for (int card : cards) points += GetCard(card);
    return points;
}

int U9LaRule::DemCard(int card, const Cards& cards) {
    return static_cast<int>(
        std::ranges::count_if(cards, [&](int other) { return cards::sameRank(card, other); }));
}

Cards U9LaRule::GetCardNotInPhom(const std::string& first, const std::string& second, const Cards& cards) {
    std::vector<std::string> taken = base::split(first + "," + second, ",");
    Cards rest = cards;
    std::erase_if(rest, [&](int card) { return std::ranges::count(taken, std::to_string(card)) > 0; });
    return rest;
}

int U9LaRule::CountArr(const Cards& a, const Cards& b) {
    int count = 0;
    for (int card : a) {
        for (int other : b) {
            if (card == other && ++count >= 3) break;
        }
    }
    return count;
}

void U9LaRule::arrRemove(Cards& cards, int card) {
    auto place = std::ranges::find(cards, card);
    if (place != cards.end()) cards.erase(place);
}
void U9LaRule::spliceArrFromArr(Cards& cards, const Cards& taken) {
    for (int card : taken) arrRemove(cards, card);
}
Cards U9LaRule::AddArrToArr(Cards& cards, const Cards& added) {
    spliceArrFromArr(cards, added);
    return joined(cards, added);
}

void U9LaRule::MoveCardToFirst(Cards& cards, int card) {
    auto place = std::ranges::find(cards, card);
    if (place != cards.end()) std::iter_swap(place, cards.begin());
}
void U9LaRule::MoveCardToLast(Cards& cards, int card) {
    auto place = std::ranges::find(cards, card);
    if (place != cards.end()) std::iter_swap(place, cards.end() - 1);
}

} // namespace phom
