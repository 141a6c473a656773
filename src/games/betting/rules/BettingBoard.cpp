#include "games/betting/rules/BettingBoard.h"
#include <cmath>
#include <nlohmann/json.hpp>

namespace betting {

namespace {

double amount(const Json& record, const char* key) {
    double value = base::number(record, key);
    return std::isnan(value) ? 0 : value;
}

} // namespace

void Pots::reset() {
    std::ranges::fill(coins, 0);
    current = 1;
}

void Pots::set(double amount) { coins[static_cast<std::size_t>(current - 1)] = amount; }

double Pots::of(int pot) const {
    return pot < 1 || pot > most() ? 0 : coins[static_cast<std::size_t>(pot - 1)];
}

int Pots::count() const {
    return static_cast<int>(std::ranges::count_if(coins, [](double each) { return each > 0; }));
}

std::vector<Pots::Share> Pots::take(const Json& list) {
    std::vector<Share> shares;
    if (!list.is_array()) return shares;
    for (auto& record : list) {
        if (!record.is_object()) continue;
        int index = base::integer(record, "gci");             // the first may come without it
        if (index < current - 1 || index >= most()) continue; // closed, or none that can be
        int pot = current = index + 1;
        set(amount(record, "c"));
        if (list.size() < 2) continue;
        shares.push_back({pot, {}});
        for (auto& player : base::listOf(record, "lpn"))
            shares.back().players.push_back(base::integer(player));
    }
    return shares;
}

void BettingBoard::resetBoard() {
    MatchPlayers::resetBoard();
    pots.reset();
    currentPlayer = 0;
}

void BettingBoard::updatePlayerInfo(const Json& records) {
    if (!records.is_array()) return;
    resetBoard();
    setPlayers(records);
    for (auto& record : records) {
        Bettor* player = getUserByPlayerNo(base::integer(record, "pn"));
        if (!player) continue;
        player->coin = amount(record, "c");
        player->coinFollow = amount(record, "cfl");
        player->isExit = base::integer(record, "plv") == 1;
        player->hasFolded = base::integer(record, "pst") == 1;
        player->isAvailable = !player->isExit && !player->hasFolded;
    }
}

std::vector<int> BettingBoard::playing(int first) const {
    std::vector<int> numbers;
    for (int number = 1; number <= std::min(totalPlayer, seats); ++number) {
        auto& player = users[static_cast<std::size_t>(number - 1)];
        if (player && player->isAvailable) numbers.push_back(number);
    }
    std::ranges::rotate(numbers, std::ranges::lower_bound(numbers, first));
    return numbers;
}

std::vector<int> BettingBoard::receivers(std::size_t cards) const {
    auto numbers = playing();
    return cards <= numbers.size() ? numbers : inHand();
}

std::vector<int> BettingBoard::inHand() const {
    std::vector<int> numbers;
    for (auto& player : users) {
        if (player && player->playerNo > 0 && !player->hasFolded) numbers.push_back(player->playerNo);
    }
    return numbers;
}

} // namespace betting
