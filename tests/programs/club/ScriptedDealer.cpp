/*
 * Plays a match from a script instead of rules. goOn runs the steps one after the other until the
 * match ends, a pause runs or a step expects a move, and take goes on from there once that move
 * has come. fill puts the real players into the script's texts.
 */
#include "club/ScriptedDealer.h"
#include "base/Text.h"
#include "club/GameServer.h"
#include <iostream>

namespace club {

Game ScriptedDealer::play(const Json& script) {
    Game game = gameOf(base::integer(script, "game"));
    game.setup = wished(game.setup, base::member(script, "setup"));
    // The steps are copied into the maker, so the script needn't outlive this call.
    game.makeTable = [steps = script["steps"]](Hall& hall, Group& group, base::Id id) {
        return std::make_unique<CardClub>(hall, group, id, [steps](CardClub& table) {
            return std::make_unique<ScriptedDealer>(table, steps);
        });
    };
    return game;
}

void ScriptedDealer::deal() {
    place = 0;
    match = {{"isp", false}, {"dl", false}};
    goOn();
}

void ScriptedDealer::goOn() {
    // place moves on before act runs, so whatever a step sets off finds the next one.
    while (table.isPlaying() && !pause.isRunning() && place < steps.size() &&
           !steps[place].contains("expect"))
        act(steps[place++]);
}

// One step may hold several keys, done in this order. A wait holds back only the steps after it,
// not the rest of its own.
void ScriptedDealer::act(const Json& step) {
    if (step.contains("wait")) pause.restart(std::chrono::milliseconds(step["wait"].get<int>()));
    if (step.contains("match")) match = fill(step["match"]);
    if (step.contains("say")) {
        Json message = fill(step["say"]);
        int to = base::integer(step, "to", -1);
        table.tell([&](int receiver) { return to < 0 || to == receiver ? message : Json(); });
    }
    const Json& coins = base::listOf(step, "pay");
    for (int number = 1; number <= std::min(table.count(), static_cast<int>(coins.size())); ++number)
        table.pay(number, base::number(coins[static_cast<std::size_t>(number - 1)]));
    if (step.contains("leave")) table.leave(*table.player(step["leave"]).person);
    if (step.contains("cut")) table.player(step["cut"]).person->line->cut();
    if (step.contains("stand")) table.standUp(*table.player(step["stand"]).person);
    if (step.contains("end")) table.end(fill(step["end"]), base::text(fill(base::member(step, "more"))));
}

void ScriptedDealer::take(int, const Json& move) {
    const Json& wanted = place < steps.size() ? base::member(steps[place], "expect") : Json();
    if (!wanted.is_object()) return;
    // A wrong move is printed and the step goes on waiting. Who sent it isn't looked at.
    if (!holds(move, wanted)) {
        std::cerr << base::stringify(move) << " instead of " << base::stringify(wanted) << "\n";
        return;
    }
    ++place;
    goOn();
}

Json ScriptedDealer::fill(const Json& text) const {
    std::string all = text.dump();
    for (int number = 1; number <= table.count(); ++number) {
        std::string sign = "$" + std::to_string(number), id = std::to_string(table.player(number).id());
        // The order matters: $1n goes before $1, and the quoted "$1" before the bare one, so that
        // it becomes a number. With id 17 and nick an, ["$1", "$1n", "p$1"] becomes [17, "an",
        // "p17"].
        all = base::replaceAll(all, sign + "n", table.player(number).nick());
        all = base::replaceAll(all, "\"" + sign + "\"", id);
        all = base::replaceAll(all, sign, id);
    }
    return Json::parse(all);
}

} // namespace club
