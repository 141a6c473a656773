#include "shell/UserOfflineInfoManager.h"
#include "base/Text.h"
#include "device/Store.h"
#include <nlohmann/json.hpp>

namespace shell {

using Manager = UserOfflineInfoManager;

namespace {
device::Store store() { return device::Store("GameStat"); }
} // namespace

void Manager::addRecentGame(int game) {
    auto recent = getRecentGameList();
    std::erase(recent, game);
    recent.insert(recent.begin(), game);
    std::ranges::reverse(recent);
    base::Json counts = store().get("gac");
    if (!counts.is_object()) counts = base::Json::object();
    std::string key = std::to_string(game);
    counts[key] = base::integer(counts, key) + 1;
    store().set({{"rcg", recent}, {"gac", counts}});
}

std::vector<int> Manager::getRecentGameList() {
    std::vector<int> games;
    device::Store stored = store();
    const base::Json& recent = stored.get("rcg");
    for (std::size_t i = recent.is_array() ? recent.size() : 0; i-- > 0;)
        games.push_back(base::integer(recent[i]));
    return games;
}

std::vector<Manager::Count> Manager::getGameCount() {
    std::vector<Count> games;
    device::Store stored = store();
    const base::Json& counts = stored.get("gac");
    if (counts.is_object()) {
        for (auto& [game, count] : counts.items()) {
            games.push_back({static_cast<int>(base::toNumber(game)), base::integer(count)});
        }
    }
    std::ranges::stable_sort(games, std::greater(), &Count::count);
    return games;
}

void Manager::unlockLocalGame(bool online) { store().set("olc", !online); }
bool Manager::isOnlyLocalGame() { return base::flag(store().get("olc")); }

} // namespace shell
