#include "club/Bets.h"
#include <algorithm>
#include <set>

namespace club {

Bets::Bets(const std::vector<double>& stacks) {
    for (double stack : stacks) players.push_back({stack});
}

std::vector<int> Bets::playing() const {
    std::vector<int> numbers;
    for (int number = 1; number <= count(); ++number) {
        if (!player(number).hasFolded) numbers.push_back(number);
    }
    return numbers;
}

bool Bets::canBet() const {
    return std::ranges::count_if(players, [](auto& each) { return !each.hasFolded && each.stack > 0; }) > 1;
}

void Bets::ante(double coins) {
    for (auto& each : players) {
        double paid = std::min(coins, each.stack);
        each.stack -= paid;
        each.all += paid;
    }
}

int Bets::begin(int first) {
    highest = 0;
    for (auto& each : players) {
        each.stake = 0;
        each.isAsked = !each.hasFolded && each.stack > 0;
    }
    if (!canBet()) {
        for (auto& each : players) each.isAsked = false;
    }
    return next(first - 1);
}

int Bets::next(int after) const {
    if (playing().size() < 2) return 0;
    for (int i = 0; i < count(); ++i) {
        int number = (after + i) % count() + 1;
        if (player(number).isAsked) return number;
    }
    return 0;
}

double Bets::toCall(int number) const {
    auto& each = player(number);
    return std::min(highest - each.stake, each.stack);
}

int Bets::fold(int number) {
    at(number).hasFolded = true;
    at(number).isAsked = false;
    return next(number);
}

int Bets::add(int number, double raise, double& put) {
    auto& each = at(number);
    put = std::min(toCall(number) + std::max(0.0, raise), each.stack);
    each.stack -= put;
    each.stake += put;
    each.all += put;
    each.isAsked = false;
    if (each.stake > highest) {
        highest = each.stake;
        for (auto& other : players) {
            if (&other != &each) other.isAsked = !other.hasFolded && other.stack > 0;
        }
    }
    return next(number);
}

std::vector<Bets::Pot> Bets::pots(bool stakes) const {
    auto in = [stakes](const Player& each) { return stakes ? each.all : each.all - each.stake; };
    std::set<double> levels; // of those who can still win
    for (auto& each : players) {
        if (!each.hasFolded && in(each) > 0) levels.insert(in(each));
    }
    std::vector<Pot> pots;
    double below = 0, counted = 0, everything = 0;
    for (auto& each : players) everything += in(each);
    for (double level : levels) {
        Pot pot{0, {}};
        for (int number = 1; number <= count(); ++number) {
            auto& each = player(number);
            pot.amount += std::clamp(in(each)-below, 0.0, level - below);
            if (!each.hasFolded && in(each) >= level) pot.players.push_back(number);
        }
        below = level;
        counted += pot.amount;
        pots.push_back(std::move(pot));
    }
    if (!pots.empty()) pots.back().amount += everything - counted; // of those who folded after more
    return pots;
}

std::vector<Bets::Return> Bets::giveBack() {
    int most = 1;
    double second = 0;
    for (int number = 1; number <= count(); ++number) {
        if (player(number).all > player(most).all) most = number;
    }
    for (int number = 1; number <= count(); ++number) {
        if (number != most) second = std::max(second, player(number).all);
    }
    double amount = player(most).all - second;
    if (amount <= 0) return {};
    at(most).all -= amount;
    at(most).stack += amount;
    return {{most, amount}};
}

} // namespace club
