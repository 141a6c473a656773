#pragma once
#include <vector>

namespace shell {

// What has been played on this device, and whether the account may play only against bots.
struct UserOfflineInfoManager {
    static void addRecentGame(int game);
    static std::vector<int> getRecentGameList(); // the last one first
    struct Count {
        int gameid, count;
    };
    static std::vector<Count> getGameCount(); // the most played first
    static void unlockLocalGame(bool online);
    static bool isOnlyLocalGame();
};

} // namespace shell
