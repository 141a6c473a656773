#include "club/BettingDealer.h"
#include "base/Loop.h"
#include "club/Foreign.h"
#include "club/Person.h"
#include "games/betting/rules/BettingBoard.h"

namespace club {

using Action = betting::NextAction;

namespace {

// The same in every betting game.
constexpr int listCoinGroup = 23, returnCoin = 24, donTay = 28, userLeave = 50, roundEnded = 53;

} // namespace

// --- Coins on the table.

void BettingDealer::satDown(Person& person) { stacks.erase(person.id()); }

void BettingDealer::takeAside(Person& person, const Json& move) {
    if (base::integer(move, "cmd") == donTay) topUp(person, base::number(move, "dtc"));
}

// Who has left the match and sits here again brings them for the next one.
void BettingDealer::topUp(Person& person, double wanted) {
    int number = 0;
    for (int each = 1; bets && each <= table.count(); ++each) {
        if (table.player(each).person == &person && !table.player(each).hasLeft) number = each;
    }
    double now = number ? bets->player(number).stack : stacks[person.id()];
    double most = std::min(mostBets * table.bet(), person.account.coin);
    double more = std::min(std::isnan(wanted) ? 0 : std::floor(wanted), most - now);
    if (more <= 0) return;
    number ? bets->bring(number, more) : void(stacks[person.id()] = now + more);
    table.tell({{"cmd", donTay}, {"uid", person.id()}, {"cdt", more}, {"crt", now + more}});
    if (!bets) lay(person, now + more); // in a match players see their accounts change when it is over
}

void BettingDealer::lay(Person& person, double coins) {
    bool sits = person.table == &table && person.seat > 0; // he may have gone since he asked
    if (!sits || !hasHabit("what lies at a table has left the account")) return;
    person.brought = coins;
    table.showCoin(person);
}

// --- A match.

// Who has too little before him gets more from his account.
void BettingDealer::begin(int cards) {
    std::vector<double> brought;
    deck = cards::shuffledDeck(base::Loop::current().random);
    hands.assign(static_cast<std::size_t>(table.count()), {});
    for (int number = 1; number <= table.count(); ++number) {
        auto& player = table.player(number);
        double& stack = stacks[player.id()];
        if (stack < 2 * table.bet()) stack = 0.6 * mostBets * table.bet();
        stack = std::min(stack, player.coins());
        brought.push_back(stack);
        lay(*player.person, stack);
        for (int i = 0; i < cards; ++i) giveCard(number);
    }
    bets.emplace(brought);
}

void BettingDealer::giveCard(int player) {
    hands[static_cast<std::size_t>(player - 1)].push_back(deck.back());
    deck.pop_back();
}

Json BettingDealer::record(int number) const {
    auto& player = table.player(number);
    auto& staked = bets->player(number);
    return {{"uid", player.id()},
            {"pn", number},
            {"pos", player.seat},
            {"c", staked.stack},
            {"cfl", turn ? staked.stake : 0},
            {"pst", staked.hasFolded ? 1 : 0},
            {"plv", player.hasLeft ? 1 : 0}};
}

Json BettingDealer::seatedAtRest() const {
    if (!hasHabit("lists who sits at a table between two matches")) return nullptr;
    Json all = Json::array();
    for (auto each : table.seated()) {
        auto stack = stacks.find(each->id());
        all.push_back({{"uid", each->id()},
                       {"pn", all.size() + 1},
                       {"pos", each->seat},
                       {"c", stack == stacks.end() ? 0 : stack->second},
                       {"cfl", 0},
                       {"pst", 1},
                       {"plv", 0}});
    }
    return all;
}

Json BettingDealer::holding(int player) {
    if (!bets) return Json::object();
    double pot = 0;
    for (auto& each : bets->pots(false)) pot += each.amount;
    Json stakes = Json::object();
    for (int each : bets->playing()) {
        if (!table.player(each).hasLeft)
            stakes[std::to_string(table.player(each).id())] = bets->player(each).stake;
    }
    return {{"cards", handOf(player)},
            {"stack", bets->player(player).stack},
            {"turn", turn},
            {"pot", pot},
            {"stakes", stakes}};
}

// --- Turns.

int BettingDealer::actionOf(int player) const {
    return !player ? Action::END_ROUND : bets->toCall(player) > 0 ? Action::FOLLOW_OR_NOT : Action::TO_OR_NOT;
}

void BettingDealer::answer(int player, double raise, bool folds) {
    double called = bets->toCall(player), put = 0;
    int next = folds ? bets->fold(player) : bets->add(player, raise, put);
    Move move = folds ? Move::fold : put > called ? Move::raise : put > 0 ? Move::call : Move::check;
    tellMove({player, move, put, next, actionOf(next), next ? bets->toCall(next) : 0});
    goOn(next);
}

void BettingDealer::tellMove(Answer answer) {
    if (answer.move == Move::call && hasHabit("tells a call, and then that nobody raises")) {
        table.tell(write({answer.player, Move::call, answer.put, answer.player, Action::TO_OR_NOT, 0}));
        answer.move = Move::check;
    }
    for (int times = hasHabit("tells moves twice") ? 2 : 1; times > 0; --times) table.tell(write(answer));
}

bool BettingDealer::refuses(int player) {
    if (!isForeign || ++asked % 7 != 0) return false;
    const char* reason = "Xin thử lại";
    if (hasHabit("refuses moves in the match")) {
        table.tell(player, {{"cmd", -1}, {"em", reason}});
    } else if (hasHabit("refuses moves with a word")) {
        table.player(player).person->say("err", {{"ec", 0}, {"msg", reason}});
    }
    return true;
}

void BettingDealer::timeIsUp(int player) { answer(player, 0, bets->toCall(player) > 0); }

void BettingDealer::goOn(int next) {
    table.answered(turn);
    turn = next;
    next ? table.ask(next) : endRound();
}

void BettingDealer::endRound() {
    turn = 0;
    if (isForeign) table.tell({{"cmd", roundEnded}}); // which says nothing new
    for (auto& [player, amount] : bets->giveBack())
        table.tell({{"cmd", returnCoin}, {"pn", player}, {"c", amount}});
    table.tell({{"cmd", listCoinGroup}, {"gdt", potList(true)}});
    roundOver();
}

// The last one has won, and stays the winner when he leaves as well.
void BettingDealer::playerLeft(int player) {
    if (!bets || bets->player(player).hasFolded || bets->playing().size() < 2) return;
    bool hadTurn = turn == player;
    if (!hadTurn && hasHabit("folds for who has left when his turn comes")) return;
    int after = bets->fold(player), next = hadTurn ? after : bets->playing().size() < 2 ? 0 : turn;
    bool isDealing = next && table.timeLeft() > table.turnTime();
    int named = next && hasHabit("names who sits behind him") ? after : next;
    table.tell(
        {{"cmd", userLeave},
         {"pn", player},
         {"np", named},
         {"nac", isDealing && hasHabit("nobody acts while cards fly") ? Action::NO_ACTION : actionOf(named)},
         {"cfl", named ? bets->toCall(named) : 0},
         {"ier", next == 0}});
    if (next != turn) goOn(next);
}

// --- The end.

Json BettingDealer::potList(bool stakes) const {
    Json list = Json::array();
    int id = 0;
    for (auto& pot : bets->pots(stakes))
        list.push_back({{"gci", id++}, {"c", pot.amount}, {"lpn", pot.players}});
    return list;
}

std::vector<BettingDealer::Win> BettingDealer::settle(const std::function<double(int)>& worth) {
    std::vector<Win> wins;
    gains.clear();
    for (int number = 1; number <= table.count(); ++number) gains.push_back(-bets->player(number).all);
    for (auto& pot : bets->pots()) {
        int winner = *std::ranges::max_element(pot.players, {}, worth);
        wins.push_back({static_cast<int>(wins.size()), winner, pot.amount});
        gains[static_cast<std::size_t>(winner - 1)] += pot.amount;
    }
    for (int number = 1; number <= table.count(); ++number) {
        auto& staked = bets->player(number);
        auto& player = table.player(number);
        table.pay(number, gainOf(number));
        if (player.hasLeft) continue;
        stacks[player.id()] = staked.stack + staked.all + gainOf(number);
        lay(*player.person, stackOf(number));
    }
    return wins;
}

} // namespace club
