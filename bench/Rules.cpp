#include "Bench.h"
#include "Hands.h"
#include "games/lieng/rules/MoreInfo.h"
#include "games/phom/rules/U9LaRule.h"
#include "games/samloc/rules/SamLocRule.h"
#include "games/taixiu/rules/TaiXiuRules.h"
#include "games/xito/rules/XiToRule.h"
#include <nlohmann/json.hpp>

namespace {

using cards::Cards;

// Laps for a thousand evaluations, each of other cards.
double thousand(int size, const std::function<int(Cards&)>& evaluate) {
    auto hands = bench::hands(1000, size);
    return bench::laps([&] {
        for (auto& hand : hands) {
            int result = evaluate(hand);
            bench::keep(&result);
        }
    });
}

bench::Measure phomSplit("phom-split", bench::atMost, 0.5, [] {
    return thousand(10,
                    [](Cards& hand) { return static_cast<int>(phom::U9LaRule::GetListPhom(hand).size()); });
});

bench::Measure phomChange("phom-change", bench::atMost, 0.25, [] {
    return thousand(12, [](Cards& cards) {
        phom::Phom meld;
        meld.cardAnId = cards[0];
        meld.listCards = {cards[0], cards[1], cards[2]};
        return int{phom::U9LaRule::CanChangePhom(meld, {cards.begin() + 3, cards.end()}, true)};
    });
});

bench::Measure samLoc("samloc-compare", bench::atMost, 0.06, [] {
    return thousand(10, [](Cards& hand) {
        Cards table(hand.begin(), hand.begin() + 5), fresh(hand.begin() + 5, hand.end());
        return int{samloc::SamLocRule::checkToDown(table, fresh)};
    });
});

bench::Measure xiTo("xito-value", bench::atMost, 0.08, [] {
    return thousand(5, [](Cards& hand) { return xito::XiToRule::getGiaTriBai(hand); });
});

bench::Measure liengResult("lieng-result", bench::atMost, 0.12, [] {
    const std::vector<std::string> fields{"1234567", "3", "1500000", "5", "0^1^2", "9"};
    return thousand(3, [&](Cards&) { return lieng::MoreInfo(fields).typeCard; });
});

bench::Measure taiXiu("taixiu-names", bench::atMost, 0.01, [] {
    const base::Json texts{{"lbCouple", "Cặp"}, {"lbPoint", "điểm"}, {"lbTriple", "Ba số"}};
    return thousand(1, [&](Cards& door) {
        return static_cast<int>(taixiu::TaiXiuRules::getTenCuocById(door[0] + 1, texts).size());
    });
});

} // namespace
