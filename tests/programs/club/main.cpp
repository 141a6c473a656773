/*
 * Runs a whole club in one process: options are taken out of the command line, one hall is built
 * for each game around a shared list of members, and a portal is put in front of them. Accounts
 * and gifts go from the portal to the members as tasks posted to the loop, while changed purses
 * and new friendships go back by direct calls. Globals such as the round trip and the foreign flag
 * are set before halls and portal exist. The path of the settings is printed after the homes are
 * signed in and just before the loop starts to serve.
 */
#include "base/Loop.h"
#include "club/Foreign.h"
#include "club/Hall.h"
#include "club/Portal.h"
#include "club/ScriptedDealer.h"
#include "device/Files.h"
#include "shell/InfoStoredOnClientManager.h"
#include "shell/Settings.h"
#include <filesystem>
#include <fstream>
#include <iostream>

namespace {

constexpr const char* usage =
    R"(club [SCRIPT] [--home DIR]... [--seed N] [--greet] [--busy N] [--refuse API]... [--lose API]... [--country VN]
     [--coins N] [--slow MS] [--foreign]

A club on this machine. It prints the path of settings that point a program at it, and serves until it is ended.
A program that starts with one of the homes is signed in there, each with another account. With a seed the club
deals the same cards each time, and has nothing that comes up over the menu by itself, unless it greets; a busy one
refuses the first N sign-ins. Each --refuse refuses one call of that API of the web, and each --lose loses an
answer. With a country, in which all its players are then, only those in Vietnam find what costs money. With
coins, everybody with an account begins with so many. A slow club is as far away as the round trip says. A foreign
one is run by others: it does what it may do otherwise than the club at home, each seed in another way. With a
script, a list of steps in JSON, its game's server follows that instead (see tests/programs/club/ScriptedDealer.h).
)";

// A program that starts with this home is signed in with that account.
void signIn(const club::Portal::Account& account, const std::string& home, const std::string& settings) {
    // The home is switched first, since each call signs in another one and what follows is loaded
    // and saved for it.
    device::setHome(home);
    shell::Settings::load(settings);
    shell::LoginInfo info;
    info.userId = account.id;
    info.nickName = info.email = account.name;
    info.displayName = account.nick;
    info.pass = club::Portal::gamePassword(account);
    info.rawPass = account.password;
    info.coin = account.coin;
    // No guild gives 0, and a guild of whatever name gives 7.
    info.associationId = account.guild.empty() ? 0 : 7; // as the portal tells it
    info.associationName = account.guild;
    info.message = "[]";
    shell::InfoStoredOnClientManager::saveInfoLoginByEmailAndPass(info);
}

} // namespace

// Ends with 2 after printing the usage, with 1 after an exception, and with 0 when the loop
// returns.
int main(int count, char** arguments) {
    try {
        std::vector<std::string> words(arguments + 1, arguments + count);
        // Takes an option and its value out of the words, so that "--seed 7 a.json" leaves just
        // "a.json". An absent option gives an empty string, which ends the loops below that
        // collect repeated ones.
        auto option = [&](const std::string& name) {
            auto found = std::ranges::find(words, name);
            if (found == words.end()) return std::string();
            if (found + 1 == words.end()) throw std::runtime_error(name + " needs a value");
            // Copied before the erase, which invalidates the iterator.
            std::string value = *(found + 1);
            words.erase(found, found + 2);
            return value;
        };
        std::vector<std::string> homes;
        for (std::string home; !(home = option("--home")).empty();) homes.push_back(home);
        std::string seed = option("--seed"), busy = option("--busy"), country = option("--country"),
                    owned = option("--coins"), slow = option("--slow");
        if (!slow.empty()) club::roundTrip = std::chrono::milliseconds(std::stoi(slow));
        bool greets = std::erase(words, "--greet") > 0;
        club::isForeign = std::erase(words, "--foreign") > 0;
        std::vector<std::string> refused, lost;
        for (std::string api; !(api = option("--refuse")).empty();) refused.push_back(api);
        for (std::string api; !(api = option("--lose")).empty();) lost.push_back(api);
        // With all options taken out, one word may be left, the script. A second word or an
        // unknown option brings up the usage.
        if (words.size() > 1 || (!words.empty() && words[0].starts_with("--"))) {
            std::cerr << usage;
            return 2;
        }
        base::Loop loop;
        if (!seed.empty()) loop.random.seed(club::foreignSeed = std::stoull(seed));

        auto games = club::games();
        if (!words.empty()) {
            std::ifstream file(words[0]);
            if (!file) throw std::runtime_error("can't read " + words[0]);
            auto script = club::Json::parse(file);
            // The game with the script's id is swapped for the scripted one. If no game has that
            // id, nothing is replaced.
            std::ranges::replace(games, base::integer(script, "game"), club::ScriptedDealer::play(script),
                                 &club::Game::id);
        }
        auto members = std::make_shared<club::Members>();
        // A list doesn't move its elements, so references to a hall stay valid while more are
        // added.
        std::list<club::Hall> halls;
        std::map<int, std::string> servers;
        for (auto& game : games) servers[game.id] = halls.emplace_back(game, members).key();
        club::Portal portal(servers);
        portal.greets = seed.empty();
        // With a seed, --greet brings back these two, but not portal.greets.
        portal.promotes = portal.gives = seed.empty() || greets;
        auto admit = [members](const club::Portal::Account& each) {
            // The password comes from the same function as in signIn(), so what a home has saved
            // matches what the members know.
            members->admit({each.id, each.nick, each.coin, club::Portal::gamePassword(each)});
        };
        if (!busy.empty()) portal.busy = std::stoi(busy);
        for (auto& api : refused) portal.refuse(api);
        for (auto& api : lost) portal.lose(api);
        if (!country.empty()) portal.checkCountry(country);
        // Must come before the accounts are admitted, because members take their coins from here.
        for (auto& each : portal.accounts) each.coin = owned.empty() ? each.coin : std::stod(owned);
        std::ranges::for_each(portal.accounts, admit);
        // The task holds a copy of the account, as it runs after this call has returned.
        portal.onAccount = [&](auto& each) { loop.post([=] { admit(each); }); };
        portal.onGift = [&](auto id, double coins) {
            loop.post([=] {
                if (auto member = members->find(id)) members->setCoin(*member, member->coin + coins);
            });
        };
        // Posted first, so that the timer is started from within the loop.
        portal.later = [&](auto act) {
            loop.post([&loop, act] { loop.after(std::chrono::seconds(5), act); });
        };
        members->onCoins = [&](auto id, double coin) { portal.setCoin(id, coin); };
        members->onFriends = [&](auto one, auto other) { portal.befriend(one, other); };

        if (homes.size() > portal.accounts.size()) throw std::runtime_error("there are fewer accounts");
        // The port in the name keeps clubs that run side by side apart. With homes, the first one
        // holds the settings.
        auto folder = std::filesystem::temp_directory_path() / ("club-" + std::to_string(portal.web.port()));
        if (!homes.empty()) folder = homes[0];
        std::filesystem::create_directories(folder);
        std::string settings = portal.writeSettings(folder);
        for (std::size_t i = 0; i < homes.size(); ++i) signIn(portal.accounts[i], homes[i], settings);
        // The flush matters: the loop runs on from here, and a reader at a pipe would wait for the
        // path.
        std::cout << settings << std::endl;
        loop.run();
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
