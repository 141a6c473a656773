#pragma once
#include "table/Screens.h"

namespace table {

// The lobby of a game's server. It has no screen yet: joining a game leads straight to a table.
class LobbyScreen : public ILobbyScreen {
public:
    base::Call<const std::string&> onBackToMenu;

    void onBack(const std::string& message) override { onBackToMenu(message); }
    void clear() override {}
    void loadHeaderListRoom(const Json&) override {}
    void updateUserCount(Id, int) override {}
    void updateCompMenuListRoom(Room*) override {}
    void updateHeaderLobbyInfoListRoom(Room*) override {}
    void showMyInfo() override {}
    void showMyProfile() override {}
    void loadDataForCompoListBoard() override {}
    void addRoomToCompoListBoard(Room*) override {}
    void removeBoard(Id) override {}
    void updateBoardData(Id) override {}
    void updatePasswordBoardStatus(Id, bool) override {}
    void updateLockBoard(Id, bool) override {}
    void updateBoardStatus(Id, const std::string&) override {}
    void updateBetCoin(Id, double) override {}
    void updateRule(Id, const std::string&) override {}
    void endLoading() override {}
};

} // namespace table
