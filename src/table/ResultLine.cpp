#include "table/ResultLine.h"
#include "base/Text.h"
#include "session/Global.h"
#include "table/dialogs/CompoMatchResult.h"
#include <nlohmann/json.hpp>

namespace table {

using session::Global;

bool ResultLine::isMe() const { return userId == Global::getInstance().MyInfo().userId(); }

std::vector<ResultLine> readResult(const Json& rows) {
    std::vector<ResultLine> lines;
    if (!rows.is_array()) return lines;
    for (auto& each : rows) {
        Json row = each.is_string() ? Json(base::split(base::text(each), ",")) : each;
        double coins = base::number(base::element(row, 1));
        lines.push_back({.userId = base::readId(base::element(row, 0)).value_or(0),
                         .nick = base::name(base::element(row, 5)),
                         .coins = std::isnan(coins) ? 0 : coins});
    }
    return lines;
}

std::string resultText(std::vector<ResultLine> lines) {
    std::ranges::stable_sort(lines, {}, &ResultLine::rank);
    std::vector<std::string> entries;
    for (auto& each : lines) {
        bool isHidden = Global::getInstance().isVongGiauMat() && !each.isMe();
        entries.push_back((isHidden ? Global::defaultNickName : resultName(each.nick)) + "," +
                          base::numberText(each.coins) + "," + each.notes);
    }
    return entries.empty() ? "" : base::join(entries, ";");
}

} // namespace table
