#include "games/cards/rules/MatchPlayers.h"
#include <nlohmann/json.hpp>

namespace cards {

std::vector<MatchPlayer> readPlayers(const base::Json& records) {
    std::vector<MatchPlayer> players;
    for (auto& record : records) {
        players.push_back({base::readId(base::member(record, "uid")).value_or(0), base::integer(record, "pn"),
                           base::integer(record, "pos")});
    }
    return players;
}

} // namespace cards
