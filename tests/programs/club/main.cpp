#include "base/Loop.h"
#include "club/PlainClub.h"
#include "club/Portal.h"
#include <filesystem>
#include <fstream>
#include <iostream>

// club [SCRIPT]: a club on this machine. It prints the path of settings that point a program at it, and
// serves until it is ended. With a script, a list of steps in JSON, its game server follows that (see
// GameServer.h).
int main(int count, char** arguments) {
    try {
        base::Loop loop;
        std::optional<club::GameServer> scripted;
        std::optional<club::PlainClub> plain;
        if (count > 1) {
            std::ifstream file(arguments[1]);
            if (!file) throw std::runtime_error(std::string("can't read ") + arguments[1]);
            scripted.emplace(club::Json::parse(file));
        } else {
            plain.emplace();
        }
        club::Portal portal(scripted ? scripted->key() : plain->key());
        for (auto& each : portal.accounts) {
            if (plain) plain->admit({each.id, each.nick, each.coin, "game-" + each.name});
        }
        std::string folder =
            std::filesystem::temp_directory_path() / ("club-" + std::to_string(portal.web.port()));
        std::filesystem::create_directories(folder);
        std::cout << portal.writeSettings(folder) << std::endl;
        loop.run();
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
