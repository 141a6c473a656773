#include "games/phom/rules/Phom.h"
#include "games/phom/rules/U9LaRule.h"
#include <nlohmann/json.hpp>

namespace phom {

namespace {

template <class Record> std::vector<Record> readAll(const Json& list) {
    std::vector<Record> records;
    if (!list.is_array()) return records;
    for (auto& each : list) records.push_back(Record::fromJSON(each));
    return records;
}

} // namespace

Phom Phom::fromJSON(const Json& object) {
    Phom phom;
    if (!object.is_object()) return phom;
    phom.id = base::integer(object, "id");
    phom.playerNo = base::integer(object, "pn");
    phom.listCards = cards::readCards(base::member(object, "lc"), true);
    auto& eaten = base::member(object, "eac");
    bool isLowest = eaten.is_null() && U9LaRule::ExistInList(0, phom.listCards); // 0 may be left out
    if (isLowest || cards::isCard(base::integer(eaten, -1))) phom.cardAnId = base::integer(eaten);
    phom.isLAO = base::flag(object, "il");
    phom.appendCards = cards::readCards(base::member(object, "ac"), true);
    return phom;
}
std::vector<Phom> Phom::listFromJSON(const Json& list) { return readAll<Phom>(list); }

void Phom::moveCardAn(std::size_t place) {
    auto card = std::ranges::find(listCards, cardAnId);
    if (cardAnId < 0 || card == listCards.end()) return;
    listCards.erase(card);
    place = std::min(place, listCards.size());
    listCards.insert(listCards.begin() + static_cast<long>(place), cardAnId);
}

PhomGuiNoi PhomGuiNoi::fromJSON(const Json& object) {
    return {base::integer(object, "ph"), cards::readCards(base::member(object, "lc"), true)};
}
std::vector<PhomGuiNoi> PhomGuiNoi::listFromJSON(const Json& list) { return readAll<PhomGuiNoi>(list); }
Json PhomGuiNoi::getJSONObject() const { return {{"ph", id}, {"lc", listCards}}; }

void PhomGuiNoi::updateListCards(const Cards& cards) { listCards = U9LaRule::AddArrToArr(listCards, cards); }

} // namespace phom
