#include "games/phom/rules/GetterFunctionsHandler.h"

namespace phom {

using Rule = U9LaRule;

namespace {

void append(Cards& cards, const Cards& more) { cards.insert(cards.end(), more.begin(), more.end()); }
Cards joined(Cards cards, const Cards& more) {
    append(cards, more);
    return cards;
}
void appendMelds(Cards& cards, const std::vector<Phom>& melds) {
    for (auto& phom : melds) append(cards, phom.listCards);
}

// The cards beginning at that place of a hand that go on with a meld: one for a four, a run for a run.
enum class Kind { four, run };
Cards goesOn(Kind kind, const Cards& phom, const Cards& hand, std::size_t place) {
    Cards added = kind == Kind::four ? Cards{hand[place]} : Rule::GetDAY(hand, static_cast<int>(place));
    Cards longer = cards::sortedDown(joined(phom, added));
    bool isMeld = kind == Kind::four ? Rule::IsTUQUI(longer) : Rule::IsDAY(longer);
    return isMeld ? added : Cards();
}

} // namespace

Cards GetterFunctionsHandler::getPhomForU(Cards& cards, bool runs, bool plusOne, bool plusTwo) {
    if (cards.size() < 3) return {};
    std::size_t least = 3 + (plusOne ? 1 : 0) + (plusTwo ? 2 : 0);
    Cards rest = cards::sortedDown(cards), answer;
    // With three of the highest rank, runs are sought upwards.
    bool isUpward = Rule::DemCard(rest[0], rest) == 3;
    if (isUpward) std::ranges::reverse(rest);
    while (rest.size() >= 3) {
        Cards group{rest[0]};
        for (std::size_t i = 1; i < rest.size(); ++i) {
            int wanted = group.back() + (isUpward ? 4 : -4);
            if (runs && !cards::isCard(wanted)) break;
            if (runs ? rest[i] == wanted : cards::sameRank(rest[i], group.back())) group.push_back(rest[i]);
        }
        if (group.size() < least) {
            rest.erase(rest.begin());
            continue;
        }
        if (plusTwo && group.size() > 5 && group.size() != 8) group.resize(5);
        if (!runs && !plusOne && group.size() > 3) group.resize(3);
        append(answer, group);
        Rule::spliceArrFromArr(rest, group);
    }
    Rule::spliceArrFromArr(cards, answer);
    return answer;
}

Cards GetterFunctionsHandler::getArrCardsCanDown(const Cards& hand, const std::vector<Phom>& melds) {
    auto pass = [&](auto from, auto to) {
        Cards found, rest = cards::sortedDown(hand);
        for (; from != to; ++from) {
            for (bool runs : {true, false}) {
                Cards all = joined(rest, from->listCards);
                found = Rule::AddArrToArr(found, getPhomForU(all, runs, !runs, false));
                Rule::spliceArrFromArr(found, from->listCards);
                Rule::spliceArrFromArr(rest, found);
            }
        }
        return found;
    };
    Cards forward = pass(melds.begin(), melds.end()), backward = pass(melds.rbegin(), melds.rend());
    return forward.size() >= backward.size() ? forward : backward;
}

Cards GetterFunctionsHandler::GetListCardCanDown(const U9LaHand& player) {
    const Cards& hand = player.listCardPlay;
    Cards found = getArrCardsCanDown(hand, player.listPhoms);
    appendMelds(found, Rule::GetBas(hand));
    appendMelds(found, Rule::GetDAYs(Rule::sortStyle(hand)));
    appendMelds(found, Rule::GetTuQuys(hand));
    return Rule::DeleteCardSimilar(found);
}

Cards GetterFunctionsHandler::getListCardsCanHaToPhomAn(const Cards& cards, const std::vector<Phom>& melds) {
    Cards found;
    std::vector<Phom> longer = melds;
    auto addOne = [&] {
        for (std::size_t i = 0; i < cards.size(); ++i) {
            for (auto& phom : longer) {
                for (Kind kind : {Kind::four, Kind::run}) {
                    Cards added = goesOn(kind, phom.listCards, cards, i);
                    if (added.empty()) continue;
                    append(phom.listCards, added);
                    append(found, added);
                    return true;
                }
            }
        }
        return false;
    };
    while (addOne()) {
    }
    return found;
}

Cards GetterFunctionsHandler::getListCardsToHa(const U9LaUser& player) {
    Cards possible = GetListCardCanDown(player), answer;
    if (auto shared = U9LaUser::hasPhomLongNhau(possible)) answer = joined(shared->first, shared->second);
    appendMelds(answer, Rule::GetListPhom(possible));
    appendMelds(answer, player.listPhoms);
    append(answer, getListCardsCanHaToPhomAn(possible, player.listPhoms));
    return answer;
}

std::vector<PhomGuiNoi> GetterFunctionsHandler::getListCardsGui(int senderNo, const Cards& cards) {
    auto sender = board.getUserByPlayerNo(senderNo);
    if (!sender || std::ranges::any_of(sender->listPhoms, &Phom::isLAO)) return {};
    std::vector<int> others;
    for (int number = 1; number <= board.totalPlayer; ++number) {
        auto user = board.getUserByPlayerNo(number);
        if (number != senderNo && user && user->IsHaPhom) others.push_back(number);
    }
    auto collect = [&] {
        Found found;
        Cards hand = cards::sortedDown(cards);
        for (int number : others)
            getListCardsCanSend(board.getUserByPlayerNo(number)->listPhoms, hand, found);
        found.cards = Rule::DeleteCardSimilar(found.cards);
        return found;
    };
    Found up = collect();
    std::ranges::reverse(others);
    Found down = collect();
    bool isUp = Rule::CalculatePointListCard(up.cards) >= Rule::CalculatePointListCard(down.cards);
    return isUp ? up.entries : down.entries;
}

// One player's melds: fours before runs, or the other way round, whichever takes more points.
void GetterFunctionsHandler::getListCardsCanSend(const std::vector<Phom>& melds, Cards& hand, Found& found) {
    auto pass = [&](std::initializer_list<Kind> order) {
        Found all{{}, found.entries};
        std::vector<Phom> longer = melds;
        Cards left = hand;
        auto addOne = [&](Kind kind) {
            for (std::size_t i = 0; i < left.size(); ++i) {
                for (auto& phom : longer) {
                    Cards added = goesOn(kind, phom.listCards, left, i);
                    if (added.empty()) continue;
                    append(phom.listCards, added);
                    append(all.cards, added);
                    Rule::spliceArrFromArr(left, added);
                    auto entry = std::ranges::find(all.entries, phom.id, &PhomGuiNoi::id);
                    entry == all.entries.end() ? all.entries.push_back({phom.id, added})
                                               : entry->updateListCards(added);
                    return true;
                }
            }
            return false;
        };
        for (Kind kind : order) {
            while (addOne(kind)) {
            }
        }
        return all;
    };
    Found foursFirst = pass({Kind::four, Kind::run}), runsFirst = pass({Kind::run, Kind::four});
    auto worth = [](const Found& each) { return Rule::CalculatePointListCard(each.cards); };
    Found& chosen = worth(runsFirst) >= worth(foursFirst) ? runsFirst : foursFirst;
    append(found.cards, chosen.cards);
    Rule::spliceArrFromArr(hand, chosen.cards);
    found.entries = std::move(chosen.entries);
}

} // namespace phom
