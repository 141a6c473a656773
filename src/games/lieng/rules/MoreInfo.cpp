#include "games/lieng/rules/MoreInfo.h"
#include "base/Text.h"
#include <nlohmann/json.hpp>

namespace lieng {

MoreInfo::MoreInfo(const std::vector<std::string>& fields) {
    auto at = [&](std::size_t place) {
        return place < fields.size() ? base::Json(fields[place]) : base::Json();
    };
    userId = base::readId(at(0)).value_or(0);
    playerNo = base::integer(at(1));
    double stack = base::number(at(2));
    coin = std::isfinite(stack) ? stack : 0;
    typeCard = base::integer(at(3));
    listCard = cards::readCards(base::split(base::text(at(4)), "^"), true);
    point = base::integer(at(5));
}

std::string MoreInfo::getMyMoreInfo(const base::Json& gameConfig) const {
    static constexpr std::array keys{"", "Point", "Anh", "Lieng", "Lieng", "Sap", "UpBai", "Thoat"};
    if (typeCard <= KO_KET_QUA || typeCard > THOAT) return "";
    return base::text(gameConfig, keys[typeCard]);
}

} // namespace lieng
