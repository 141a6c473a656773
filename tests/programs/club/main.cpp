#include "base/Loop.h"
#include "club/Portal.h"
#include "club/TienLenClub.h"
#include "device/Files.h"
#include "shell/InfoStoredOnClientManager.h"
#include "shell/Settings.h"
#include <filesystem>
#include <fstream>
#include <iostream>

namespace {

// A program that starts with this home is signed in with the first account.
void signIn(const club::Portal::Account& account, const std::string& home, const std::string& settings) {
    device::setHome(home);
    shell::Settings::load(settings);
    shell::LoginInfo info;
    info.userId = account.id;
    info.nickName = info.email = account.name;
    info.displayName = account.nick;
    info.pass = club::Portal::gamePassword(account);
    info.rawPass = account.password;
    info.coin = account.coin;
    info.message = "[]";
    shell::InfoStoredOnClientManager::saveInfoLoginByEmailAndPass(info);
}

} // namespace

// club [SCRIPT] [--home DIR] [--seed N]: a club on this machine. It prints the path of settings that point a
// program at it, and serves until it is ended. With a script, a list of steps in JSON, its game server
// follows that (see GameServer.h). With a home, a program that starts there is signed in. With a seed it
// deals the same cards each time.
int main(int count, char** arguments) {
    try {
        std::vector<std::string> words(arguments + 1, arguments + count);
        auto option = [&](const std::string& name) {
            auto found = std::ranges::find(words, name);
            if (found == words.end()) return std::string();
            if (found + 1 == words.end()) throw std::runtime_error(name + " needs a value");
            std::string value = *(found + 1);
            words.erase(found, found + 2);
            return value;
        };
        std::string home = option("--home"), seed = option("--seed");
        base::Loop loop;
        if (!seed.empty()) loop.random.seed(std::stoull(seed));
        std::optional<club::GameServer> scripted;
        std::optional<club::TienLenClub> tienLen;
        if (!words.empty()) {
            std::ifstream file(words[0]);
            if (!file) throw std::runtime_error("can't read " + words[0]);
            scripted.emplace(club::Json::parse(file));
        } else {
            tienLen.emplace();
        }
        club::Portal portal(scripted ? scripted->key() : tienLen->key());
        if (tienLen) {
            for (auto& each : portal.accounts)
                tienLen->admit({each.id, each.nick, each.coin, club::Portal::gamePassword(each)});
            tienLen->onCoins = [&](auto id, double coin) { portal.setCoin(id, coin); };
        }
        std::string folder = home;
        if (folder.empty())
            folder = std::filesystem::temp_directory_path() / ("club-" + std::to_string(portal.web.port()));
        std::filesystem::create_directories(folder);
        std::string settings = portal.writeSettings(folder);
        if (!home.empty()) signIn(portal.accounts[0], home, settings);
        std::cout << settings << std::endl;
        loop.run();
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
