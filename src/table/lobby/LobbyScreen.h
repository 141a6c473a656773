#pragma once
#include "table/Screens.h"
#include "table/lobby/BottomLobbyInfo.h"
#include "table/lobby/ListBoardNew.h"
#include "table/lobby/ListRoom.h"

namespace table {

// The lobby of a game: the boards of the group in which the player is, the other groups, and the ways to a
// board of his own and to the people who wait here. Between a question to the server and its answer it says
// that it loads; then only the way back is open.
class LobbyScreen : public ui::ZVSprite, public ILobbyScreen {
public:
    LobbyScreen();
    // Empty and at rest, while the player is elsewhere.
    void destroy();
    // The server has answered, but no table has come.
    bool isTurnedAway() const { return isLoaded && listBoard->waits == answered; }

    base::Call<const std::string&> onBackToMenu;
    base::Call<> onMyProfile;

    // --- ILobbyScreen.
    void onBack(const std::string& message = "") override { onBackToMenu(message); }
    void clear() override;
    void loadHeaderListRoom(const Json& groups) override;
    void updateUserCount(Id, int) override {} // nothing shows it
    void updateCompMenuListRoom(Room* lobby) override;
    void markOwnGroup() override;
    void showMyInfo() override;
    void showMyProfile() override { onMyProfile(); }
    void loadDataForCompoListBoard() override;
    bool hasBoards() const override { return isLoaded; }
    void addRoomToCompoListBoard(Room* room) override { listBoard->addBoard(room); }
    void removeBoard(Id board) override { listBoard->removeBoard(board); }
    void updateBoardData(Id board) override;
    void updatePasswordBoardStatus(Id board, bool hasPassword) override {
        listBoard->updatePasswordBoardStatus(board, hasPassword);
    }
    void updateLockBoard(Id board, bool locked) override { listBoard->updateLockBoard(board, locked); }
    void updateBoardStatus(Id, const std::string&) override {} // a row doesn't show it
    void updateBetCoin(Id board, double bet) override { listBoard->updateBetCoin(board, bet); }
    void updateRule(Id board, const std::string& rules) override { listBoard->updateRule(board, rules); }
    void showLoading() override { listBoard->showLoading(); }
    void expectTableNow() override;
    void endLoading() override { listBoard->endLoading(); }

private:
    void addHeaderButton(const char* name, const char* texture, float x, std::string_view event);
    void showTitle(bool isLoaded);

    Ref<ListBoardNew> listBoard;
    Ref<BottomLobbyInfo> bottomLobbyInfo;
    Ref<stage::Clip> title;
    Ref<stage::Sprite> header_mc; // what takes taps only once the list is there
    Ref<ListRoom> listRoom;
    std::vector<ListRoomRoomData> listGroupRoom;
    Id ownGroup = -1;
    bool isLoaded = false;
    int answered = -1; // which of the list's waits
};

} // namespace table
