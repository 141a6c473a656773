#include "base/Random.h"
#include "games/lieng/rules/MoreInfo.h"
#include "games/phom/rules/U9LaRule.h"
#include "games/samloc/rules/SamLocRule.h"
#include "games/taixiu/rules/TaiXiuRules.h"
#include "games/xito/rules/XiToRule.h"
#include "kit/Kit.h"
#include <nlohmann/json.hpp>

namespace {

using cards::Cards;

void throwAtPhom(Cards a, Cards b, int number) {
    using Rule = phom::U9LaRule;
    phom::Phom meld = phom::Phom::fromJSON({{"eac", number}, {"lc", a}}), other;
    other.cardAnId = number;
    other.listCards = b;
    other.changeCardAnToThirdPosition();
    other.changeCardAnToFirstPosition();
    Rule::IsSameColor(number, Rule::getCard(number));
    Rule::IsSameStyle(number, Rule::GetCard(number));
    Rule::getType(a);
    Rule::IsTUQUI(a);
    Rule::IsPhom(a);
    Rule::is2PhomSimilar(meld, other);
    Rule::hasCardEqualIn2Phom(meld, other);
    Rule::GetDAYs(a);
    Rule::GetDAY(a, number);
    Rule::GetQuantityPhom(a);
    Rule::GetListPhom(a);
    for (bool anLao : {false, true}) {
        Rule::CanChangePhom(other, a, anLao);
        phom::U9LaHand player{a, {meld, other}};
        Rule::checkCanChangePhom(&player, anLao);
    }
    Rule::DemCard(number, a);
    Rule::GetCardNotInPhom("1,,x", "2", a);
    Rule::CountArr(a, b);
    Rule::MoveCardToFirst(a, number);
    Rule::MoveCardToLast(a, number);
    phom::PhomGuiNoi{number, a}.updateListCards(b);
}

void throwAtSamLoc(Cards a, Cards b, int number) {
    using Rule = samloc::SamLocRule;
    Rule::getColor(Rule::getCard(number));
    Rule::isDoiHai(a);
    Rule::getType(a);
    Rule::isSanhHaveDzachInValue(a);
    Rule::checkHaveSanh12(a);
    Rule::isExistInThisArr(number, a);
    Rule::getTuQuy(a, number);
    Rule::isSamGiau_SamNgheo(a);
    Rule::checkToDown(a, b);
    Rule::getXamCo(a);
}

void throwAtXiTo(const Cards& a, int number) {
    using Rule = xito::XiToRule;
    Rule::getCard(number);
    Rule::getGiaTriBai(a);
    Rule::getCompoCardlist(a, number);
    Rule::getTuQui(a);
    Rule::getXam(a);
    Rule::getThu(a);
    Rule::getDzach(a);
}

void throwAtLieng(const Cards& a, int number) {
    lieng::LiengRules::getCard(number);
    std::vector<std::string> fields;
    for (int card : a) fields.push_back(std::to_string(card));
    lieng::MoreInfo(fields).getMyMoreInfo({{"Sap", "Sáp"}});
}

// Nothing but the sanitizers looks at the answers.
TEST(RandomListsTest, KeepTheRulesInsideTheirTables) {
    base::Random random(1);
    auto list = [&] {
        Cards cards(static_cast<std::size_t>(random.below(21)));
        for (int& card : cards) card = random.between(-5, 60);
        return cards;
    };
    for (int i = 0; i < 100'000; ++i) {
        Cards a = list(), b = list();
        int number = random.between(-5, 60);
        throwAtPhom(a, b, number);
        throwAtSamLoc(a, b, number);
        throwAtXiTo(a, number);
        throwAtLieng(a, number);
        taixiu::TaiXiuRules::getTenCuocById(number, {});
    }
}

} // namespace
