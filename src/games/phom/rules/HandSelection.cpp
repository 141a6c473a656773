#include "games/phom/rules/HandSelection.h"
#include "games/phom/rules/U9LaRule.h"

namespace phom {

using Rule = U9LaRule;

namespace {

void append(Cards& cards, const Cards& more) { cards.insert(cards.end(), more.begin(), more.end()); }

bool isRun(Cards cards) { return Rule::IsDAY(cards::sortedDown(std::move(cards))); }

} // namespace

Cards HandSelection::highlightCardCanAnPhom(int discard, const Cards& hand) {
    Cards all = hand, meld;
    all.push_back(discard);
    auto holdsIt = [discard](const Phom& phom) { return Rule::ExistInList(discard, phom.listCards); };
    auto runs = Rule::GetDAYs2(Rule::TachBai(all, Rule::getStyle(discard)));
    if (auto run = std::ranges::find_if(runs, holdsIt); run != runs.end()) {
        meld = run->listCards;
    } else {
        for (auto& group : Rule::GetBas(all)) {
            if (holdsIt(group)) meld = group.listCards;
        }
    }
    std::erase(meld, discard);
    return meld;
}

Cards HandSelection::autoSelectOtherCardsInPhom(int card, const Cards& hand) {
    auto candidates = Rule::GetListPhom(hand);
    for (auto& groups : {Rule::GetBas(hand), Rule::GetTuQuys(hand)})
        candidates.insert(candidates.end(), groups.begin(), groups.end());
    Cards chosen{card};
    for (auto& phom : candidates) {
        if (!Rule::ExistInList(card, phom.listCards)) continue;
        for (int each : phom.listCards) {
            if (!Rule::ExistInList(each, chosen)) chosen.push_back(each);
        }
    }
    return chosen;
}

Cards ChangePhom::candidates(const Phom& phom, const Cards& hand) {
    const Cards& cards = phom.listCards;
    int eaten = phom.cardAnId;
    Cards free = cards, sameRank, inRuns, found;
    std::erase(free, eaten);
    std::ranges::copy_if(hand, std::back_inserter(sameRank),
                         [eaten](int card) { return cards::sameRank(card, eaten); });
    Cards suit = Rule::TachBai(hand, Rule::getStyle(eaten));
    for (std::size_t i = 1; i < suit.size(); ++i) {
        if (isRun({eaten, suit[i - 1], suit[i]})) append(inRuns, {suit[i - 1], suit[i]});
    }
    bool isGroup = Rule::IsBA(cards);
    for (auto& partners : {sameRank.size() >= (isGroup ? 1 : 2) ? sameRank : Cards(), inRuns}) {
        if (partners.empty()) continue;
        append(found, partners);
        append(found, free);
    }
    // A run of which one end takes the place of the other.
    for (std::size_t i = 0; !isGroup && i < cards.size(); ++i) {
        int one = cards[i], two = cards[(i + 1) % cards.size()], third = cards[(i + 2) % cards.size()];
        if (one != eaten && two != eaten) continue;
        for (int card : hand) {
            if (isRun({one, two, card})) append(found, {card, third});
        }
    }
    return Rule::DeleteCardSimilar(found);
}

std::optional<Cards> ChangePhom::newPhom(const Phom& phom, const Cards& given, const Cards& taken) {
    bool isFair = given.size() == taken.size() && (given.size() == 1 || given.size() == 2);
    if (!isFair || Rule::ExistInList(phom.cardAnId, given)) return {};
    Cards changed = phom.listCards;
    std::erase_if(changed, [&](int card) { return Rule::ExistInList(card, given); });
    append(changed, taken);
    return Rule::IsPhom(changed) ? std::optional(changed) : std::nullopt;
}

} // namespace phom
