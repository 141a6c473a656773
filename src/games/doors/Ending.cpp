#include "games/doors/Ending.h"
#include "base/Json.h"
#include "base/Text.h"
#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

namespace doors {

namespace {

// Large amounts may come as "1.25E7".
constexpr std::string_view signsOfBets = "0123456789.+-eE:@";

bool isNumber(std::string_view text) { return !text.empty() && std::isfinite(base::toNumber(text)); }

// The id with which a row begins, up to its comma; 0 stands for nobody, and for the rest of a name that holds
// "|".
std::int64_t idOf(std::string_view piece) {
    return base::readId(base::Json(piece.substr(0, piece.find(',')))).value_or(0);
}

// From its end, where no name can be. Nothing when more of it is to come.
std::optional<Ending::Row> readRow(const std::string& text) {
    auto fields = base::split(text, ",");
    Ending::Row row{.user = idOf(text)};
    if (!isNumber(fields.back()) && fields.back().find_first_not_of(signsOfBets) == std::string::npos) {
        for (auto& each : base::split(fields.back(), ":")) row.sale.push_back(base::toNumber(each));
        row.hasDealt = row.sale.size() == 4 &&
                       std::ranges::all_of(row.sale, [](double each) { return std::isfinite(each); });
        if (!row.hasDealt) {
            row.sale.clear();
            row.bets = readBets(fields.back());
        }
        fields.pop_back();
    } else {
        row.hasDealt = true;
    }
    auto size = fields.size();
    if (size < 4 || !isNumber(fields[size - 1]) || !isNumber(fields[size - 2])) return {};
    row.win = base::toNumber(fields[size - 2]);
    row.more = base::toNumber(fields[size - 1]);
    return row;
}

// Where one row ends and the next begins, so that as few pieces as possible make no sense.
std::vector<Ending::Row> readRows(const std::vector<std::string>& pieces) {
    constexpr std::size_t most = 30; // pieces, of the longest name
    struct Way {
        std::size_t next = 0; // where the following row begins
        int lost = 0;         // pieces from here on
        std::optional<Ending::Row> row = {};
    };
    auto count = pieces.size();
    std::vector<Way> ways(count + 1);
    for (auto i = count; i-- > 0;) {
        auto& way = ways[i] = {i + 1, ways[i + 1].lost + 1};
        std::string text;
        if (!std::isdigit(static_cast<unsigned char>(pieces[i][0]))) continue;
        for (auto next = i + 1; next <= std::min(count, i + most) && (!way.row || way.lost > 0); ++next) {
            text += (text.empty() ? "" : "|") + pieces[next - 1];
            if (ways[next].lost >= way.lost) continue;
            if (auto row = readRow(text)) way = {next, ways[next].lost, std::move(row)};
        }
    }
    std::vector<Ending::Row> rows;
    for (std::size_t i = 0; i < count; i = ways[i].next) {
        if (ways[i].row && ways[i].row->user) rows.push_back(std::move(*ways[i].row));
    }
    return rows;
}

} // namespace

std::vector<Bet> readBets(const std::string& text) {
    std::vector<Bet> bets;
    for (auto& each : base::split(text, "@")) {
        auto pair = base::split(each, ":");
        if (pair.size() == 2 && isNumber(pair[0]) && isNumber(pair[1]))
            bets.push_back({base::whole(base::toNumber(pair[0])), base::toNumber(pair[1])});
    }
    return bets;
}

std::optional<Ending> Ending::read(const std::string& text) {
    auto parts = base::split(text, "#");
    auto size = parts.size();
    if (size < 4) return {};
    Ending ending{
        .hits = parts[size - 3], .result = parts[size - 2], .match = base::toNumber(parts[size - 1])};
    parts.resize(size - 3);
    ending.rows = readRows(base::split(base::join(parts, "#"), "|"));
    return ending;
}

const Ending::Row* Ending::of(std::int64_t user) const {
    auto found = std::ranges::find(rows, user, &Row::user);
    return found == rows.end() ? nullptr : &*found;
}

} // namespace doors
