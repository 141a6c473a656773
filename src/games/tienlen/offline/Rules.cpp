/*
 * Recognises hands that win at the deal and plays that close a round at once. Both tests work on
 * counts per rank, where index 0 holds the 3s and 12 the 2s, and on the combination searches of
 * TienLenMNRule.
 */
#include "games/tienlen/offline/Rules.h"
#include "games/tienlen/rules/TLMNProtocol.h"

namespace tienlen::offline {

namespace {

using Rule = TienLenMNRule;
constexpr int aceOfHearts = 47;

} // namespace

std::vector<int> Rules::checkAutoWin(const Cards& hand, bool firstMatch) {
    auto ranks = cards::countRanks(hand);
    bool dragon = std::all_of(ranks.begin(), ranks.end(), [](int count) { return count == 1; });
    int pairs = 0;
    // Four of a kind makes two pairs: counts of 4, 2, 2, 2, 2 and 1 give 2+1+1+1+1 = 6.
    for (int count : ranks) pairs += count / 2;
    bool fivePairs = !Rule::get5DoiThong(hand, true).empty();
    std::vector<int> kinds;
    auto take = [&](bool holds, int kind) {
        if (holds) kinds.push_back(kind);
    };
    if (firstMatch && Rule::isExistInThisArr(0, hand)) {
        // Runs of three or four pairs win only in a first match, and only when they begin with
        // card 0 itself.
        auto startsWithThree = [](const Cards& run) { return !run.empty() && run[0] == 0; };
        take(ranks[12] == 4, FinishType::TU_QUI_2_3_BICH);
        take(ranks[0] == 4, FinishType::TU_QUI_3);
        take(dragon, FinishType::SANh_RONG_3_BICH);
        take(pairs == 6, FinishType::SAU_DOI_3_BICH);
        take(fivePairs, FinishType::NAM_DOI_THONG_3_BICH);
        take(startsWithThree(Rule::get4DoiThong(hand, false)), FinishType::BON_DOI_THONG_3_BICH);
        take(startsWithThree(Rule::get3DoiThong(hand, false)), FinishType::BA_DOI_THONG_3_BICH);
    } else {
        take(ranks[12] == 4, FinishType::TU_QUY_2);
        take(dragon, FinishType::SANH_RONG);
        take(pairs == 6, FinishType::SAU_DOI);
        take(fivePairs, FinishType::NAM_DOI_THONG);
    }
    return kinds;
}

bool Rules::checkMultiPass(const Cards& cards) {
    int type = Rule::getType(cards);
    if (type == Rule::BAHAI) return true;
    if (!Rule::isExistInThisArr(aceOfHearts, cards)) return false;
    // A straight with the ace of hearts closes the round, one with another ace doesn't;
    // consecutive pairs need at least four pairs as well.
    return type == Rule::SANH || (type == Rule::DOITHONG && cards.size() >= 8);
}

} // namespace tienlen::offline
