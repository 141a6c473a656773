#include "club/XiToDealer.h"
#include "base/Loop.h"
#include "base/Text.h"
#include "club/Person.h"
#include "games/betting/rules/BettingBoard.h"
#include "games/xito/rules/XiToProtocol.h"

namespace club {

using namespace std::chrono_literals;
using Action = betting::NextAction;
using Command = xito::XiToCommand;
using Keys = xito::XiToJSONKeys;
using Rule = xito::XiToRule;

namespace {

constexpr double mostBets = 50;
constexpr int lastRound = 4;

} // namespace

// --- Coins on the table.

void XiToDealer::satDown(Person& person) {
    if (!person.isGuest) stacks[person.id()] = std::min(person.account.coin, 30 * table.bet());
}

void XiToDealer::takeAside(Person& person, const Json& move) {
    if (base::integer(move, Keys::COMMAND) == Command::DON_TAY)
        topUp(person, base::number(move, Keys::DONTAY_COIN));
}

void XiToDealer::topUp(Person& person, double wanted) {
    double now = stacks[person.id()], most = std::min(mostBets * table.bet(), person.account.coin);
    double more = std::min(std::isnan(wanted) ? 0 : wanted, most - now);
    if (more <= 0) return;
    stacks[person.id()] = now + more;
    table.tell({{"cmd", Command::DON_TAY}, {"uid", person.id()}, {"cdt", more}, {"crt", now + more}});
}

// --- A match.

void XiToDealer::deal() {
    deck = cards::shuffledDeck(base::Loop::current().random);
    hands.assign(static_cast<std::size_t>(table.count()), {});
    brought.clear();
    shown.clear();
    for (int number = 1; number <= table.count(); ++number) {
        auto& player = table.player(number);
        double& stack = stacks[player.id()];
        if (stack < table.bet()) stack = std::min(player.coins(), 30 * table.bet());
        stack = std::min(stack, player.coins());
        brought.push_back(stack);
        for (int i = 0; i < 2; ++i) {
            hands[static_cast<std::size_t>(number - 1)].push_back(deck.back());
            deck.pop_back();
        }
    }
    bets.emplace(brought);
    round = 1;
    turn = leader();
    table.tell([&](int receiver) -> Json {
        Json all = Json::array(), players = Json::array();
        for (int number = 1; number <= table.count(); ++number) {
            auto& player = table.player(number);
            all.push_back(seenBy(receiver, number));
            players.push_back({{"uid", player.id()},
                               {"pn", number},
                               {"pos", player.seat},
                               {"c", brought[static_cast<std::size_t>(number - 1)]}});
        }
        return {{"cmd", Command::RAND_CARD},
                {"upi", players},
                {"lc", all},
                {"pgf", turn},
                {"st", "0:0:0"},
                {"rfp", turn}};
    });
    bets->begin(turn);
    table.ask({turn}, 8s); // his program opens by itself
}

cards::Cards XiToDealer::seenBy(int receiver, int player) const {
    auto cards = hands[static_cast<std::size_t>(player - 1)];
    if (receiver == player) return cards;
    if (cards.size() > 1 && !shown.contains(player)) cards[1] = cards::back;
    if (cards.size() > 4 && hidesLast()) cards[4] = cards::back;
    return cards;
}

int XiToDealer::leader() const {
    auto numbers = bets ? bets->playing() : std::vector<int>();
    if (numbers.empty()) {
        for (int number = 1; number <= table.count(); ++number) numbers.push_back(number);
    }
    return *std::ranges::max_element(numbers, {}, [&](int number) {
        cards::Cards open = hands[static_cast<std::size_t>(number - 1)];
        open.erase(open.begin() + 1);
        int kind = open.size() > 1 ? Rule::getGiaTriBai(open) : 0;
        return kind * 100 + *std::ranges::max_element(open);
    });
}

void XiToDealer::open() {
    int first = turn;
    double put = 0;
    int next = bets->add(first, table.bet(), put);
    table.tell({{"cmd", Command::TO},
                {"pn", first},
                {"rac", put},
                {"np", next},
                {"nac", Action::FOLLOW_OR_NOT},
                {"cfl", bets->toCall(std::max(1, next))}});
    while (next) {
        int player = next;
        next = bets->add(player, 0, put);
        table.tell({{"cmd", Command::THEO},
                    {"pn", player},
                    {"ucc", put},
                    {"np", next},
                    {"nac", next ? Action::FOLLOW_OR_NOT : Action::END_ROUND},
                    {"ccn", next ? bets->toCall(next) : 0}});
    }
    endRound();
}

void XiToDealer::take(int player, const Json& move) {
    int command = base::integer(move, Keys::COMMAND, -1);
    double amount = base::number(move, Keys::RAISING_COIN);
    if (std::isnan(amount)) amount = 0;
    if (command == Command::LAT_BAI_TAY) {
        shown.insert(player);
    } else if (command == Command::DON_TAY) {
        topUp(*table.player(player).person, base::number(move, Keys::DONTAY_COIN));
    } else if (player != turn || !table.isAsked(player)) {
        return;
    } else if (round == 1) {
        if (command == Command::TO) open();
    } else if (command == Command::UP_BO) {
        answer(player, 0, true);
    } else if (command == Command::KHONG_TO && bets->toCall(player) > 0) {
        table.tell(player, {{"cmd", Command::ERROR_MESSAGE}, {"em", "Bạn phải theo hoặc bỏ bài"}});
    } else if (command == Command::KHONG_TO || command == Command::THEO_VA_KHONG_TO) {
        answer(player, 0, false);
    } else if (command == Command::TO || command == Command::THEO_VA_TO) {
        answer(player, amount, false);
    }
}

void XiToDealer::answer(int player, double raise, bool folds, bool isLate) {
    table.answered(player);
    if (round == 1) return open();
    double called = bets->toCall(player), put = 0;
    folds |= isLate && called > 0;
    int next = folds ? bets->fold(player) : bets->add(player, raise, put);
    Json message{{"pn", player},
                 {"np", next},
                 {"nac", !next                    ? Action::END_ROUND
                         : bets->toCall(next) > 0 ? Action::FOLLOW_OR_NOT
                                                  : Action::TO_OR_NOT}};
    double follows = next ? bets->toCall(next) : 0;
    if (folds) {
        message.update({{"cmd", Command::UP_BO}, {"ucc", follows}});
    } else if (put > called) {
        message.update({{"cmd", Command::TO}, {"rac", put}, {"cfl", follows}});
    } else if (put > 0) {
        message.update({{"cmd", Command::THEO}, {"ucc", put}, {"ccn", follows}});
    } else {
        message.update({{"cmd", Command::KHONG_TO}, {"cfl", follows}});
    }
    table.tell(message);
    goOn(next);
}

void XiToDealer::goOn(int next) {
    turn = next;
    next ? table.ask(next) : endRound();
}

void XiToDealer::endRound() {
    turn = 0;
    for (auto& [player, amount] : bets->giveBack())
        table.tell({{"cmd", Command::RETURN_COIN}, {"pn", player}, {"c", amount}});
    table.tell({{"cmd", Command::LIST_COIN_GROUP}, {"gdt", potList(true)}});
    bool isOver = round == lastRound || bets->playing().size() < 2;
    pause.count = 1;
    pause.call = {this, isOver ? &XiToDealer::settle : &XiToDealer::dealCard};
    pause.restart(1500ms);
}

void XiToDealer::dealCard() {
    ++round;
    for (int number : bets->playing()) {
        hands[static_cast<std::size_t>(number - 1)].push_back(deck.back());
        deck.pop_back();
    }
    int first = leader();
    bool isAllIn = !bets->canBet();
    table.tell([&](int receiver) -> Json {
        Json fresh = Json::array();
        bool isHidden = round == lastRound && hidesLast();
        for (int number : bets->playing()) {
            if (!isHidden || number == receiver) fresh.push_back(seenBy(receiver, number).back());
        }
        return {{"cmd", Command::DEAL_NEXT_CARD},
                {"lc", fresh},
                {"rfp", first},
                {"pgf", first},
                {"jouhc", isAllIn}};
    });
    int next = bets->begin(first);
    if (next == 0) return endRound();
    turn = next;
    table.ask({next}, table.turnTime() + 2s); // with the deal
}

void XiToDealer::playerLeft(int player) {
    if (!bets || bets->player(player).hasFolded) return;
    bool hadTurn = turn == player;
    int next = bets->fold(player);
    if (hadTurn) table.answered(player);
    table.tell({{"cmd", Command::USER_LEAVE},
                {"pn", player},
                {"np", hadTurn ? next : turn},
                {"nac", next ? Action::FOLLOW_OR_NOT : Action::END_ROUND},
                {"cfl", next ? bets->toCall(next) : 0},
                {"ier", next == 0}});
    if (hadTurn) goOn(next);
}

// --- Bots go by what they hold, and now and then by their mood.

void XiToDealer::playFor(int player) {
    if (round == 1) return open();
    int kind = Rule::getGiaTriBai(hands[static_cast<std::size_t>(player - 1)]);
    int mood = base::Loop::current().random.between(0, 9);
    double bet = table.bet(), called = bets->toCall(player);
    bool isWeak = kind == Rule::MAU_THAU;
    if (called > 3 * bet && isWeak && mood < 8) return answer(player, 0, true);
    if (called > 0 && isWeak && mood < 3) return answer(player, 0, true);
    if (mood == 9 && kind >= Rule::THU) return answer(player, bets->player(player).stack, false);
    if (mood > 6 && !isWeak) return answer(player, bet * (mood - 6), false);
    answer(player, 0, false);
}

// --- The end.

void XiToDealer::settle() {
    int count = table.count();
    std::vector<double> won(static_cast<std::size_t>(count), 0);
    auto worth = [&](int number) {
        auto hand = cards::sortedDown(hands[static_cast<std::size_t>(number - 1)]);
        double value = Rule::getGiaTriBai(hand);
        auto made = Rule::getCompoCardlist(hand, static_cast<int>(value));
        if (!made.empty()) value += *std::ranges::max_element(made) / 100.0;
        return value + hand.front() / 10000.0;
    };
    int best = 0;
    for (auto& pot : bets->pots()) {
        int winner = *std::ranges::max_element(pot.players, {}, worth);
        won[static_cast<std::size_t>(winner - 1)] += pot.amount;
        if (!best) best = winner;
    }
    bool isShowDown = bets->playing().size() > 1;
    Json rows = Json::array(), opened{{"lc", Json::array()}, {"lpn", Json::array()}};
    std::string records;
    for (int number = 1; number <= count; ++number) {
        auto& player = table.player(number);
        auto& staked = bets->player(number);
        auto place = static_cast<std::size_t>(number - 1);
        double gain = won[place] - staked.all, stack = staked.stack + won[place];
        stacks[player.id()] = stack;
        table.pay(number, gain);
        int type = player.hasLeft     ? 11
                   : staked.hasFolded ? 0
                   : isShowDown       ? Rule::getGiaTriBai(hands[place])
                                      : 10;
        rows.push_back({player.id(), gain, 0, 0, 0, player.nick()});
        records += (records.empty() ? "" : "|") + std::to_string(player.id()) + "," + std::to_string(number) +
                   "," + base::numberText(stack) + "," + std::to_string(type);
        if (isShowDown && !staked.hasFolded) {
            opened["lc"].push_back(hands[place][1]);
            opened["lpn"].push_back(number);
        }
    }
    std::string reveal = isShowDown ? opened.dump() : "{}";
    Id winner = table.player(best).id();
    bets.reset();
    table.end(rows, records + "#" + std::to_string(winner) + "#" + reveal);
}

// --- The match as it stands.

Json XiToDealer::potList(bool stakes) const {
    Json list = Json::array();
    int id = 0;
    for (auto& pot : bets->pots(stakes))
        list.push_back({{"gci", id++}, {"c", pot.amount}, {"lpn", pot.players}});
    return list;
}

Json XiToDealer::data(int receiver) const {
    if (!bets) return nullptr;
    Json players = Json::array();
    for (int number = 1; number <= table.count(); ++number) {
        auto& player = table.player(number);
        auto& staked = bets->player(number);
        players.push_back({{"uid", player.id()},
                           {"pn", number},
                           {"pos", player.seat},
                           {"c", staked.stack},
                           {"cfl", turn ? staked.stake : 0},
                           {"dc", seenBy(receiver, number)},
                           {"pst", staked.hasFolded ? 1 : 0}});
    }
    return {{"mt", players}, {"st", "0:0:0"}, {"gdt", potList(false)}};
}

Json XiToDealer::snapshot(int player) {
    if (!bets) return {{"iem", true}};
    Json mine = Json::object();
    if (player) {
        mine = {{"dc", hands[static_cast<std::size_t>(player - 1)]},
                {"cp", turn},
                {"np", turn},
                {"nac", !turn                    ? Action::NO_ACTION
                        : bets->toCall(turn) > 0 ? Action::FOLLOW_OR_NOT
                                                 : Action::TO_OR_NOT},
                {"cfl", turn ? bets->toCall(turn) : 0},
                {"ia", !bets->player(player).hasFolded}};
    }
    return {{"iem", false}, {"md", mine}, {"dau", data(player)}};
}

} // namespace club
