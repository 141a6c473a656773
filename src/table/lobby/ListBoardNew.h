#pragma once
#include "table/lobby/ListBoardNewItem.h"
#include "ui/CompoWithLoading.h"
#include "ui/IOSScrollArea.h"

namespace table {

// The boards of a group, a row each: those with players first, then by bet or by the number of players, as
// the player chooses above. It follows the news of single boards. A row's button raises
// JoinBoardEvent::VIEWER_JOIN_BOARD.
class ListBoardNew : public ui::CompoWithLoading {
public:
    explicit ListBoardNew(float height);

    void LoadListBoard(const std::vector<Ref<Room>>& rooms);
    void clear();
    void showLoading();
    void endLoading();

    // --- News of one board; of one that isn't listed they change nothing.
    void addBoard(Room* room);
    void removeBoard(Id board);
    void updateBetCoin(Id board, double bet);
    void updateRule(Id board, const std::string& rules);
    void updateArrNick(Room* room);
    void updateLockBoard(Id board, bool locked);
    void updatePasswordBoardStatus(Id board, bool hasPassword);

private:
    enum Key { SORT_BET, SORT_NUMBERUSER };
    struct SortButton {
        Ref<stage::Sprite> node;
        bool smallFirst = false;
    };

    void addSortButton(Key key, const char* name, float x, float width);
    void showHeader();
    void sortBy(Key key);
    void drawData();
    void onClickBoard(const BoardData& board);
    ListBoardNewItem* append(Room* room);
    ListBoardNewItem* rowOf(Id board) const;
    void change(Id board, const std::function<void(BoardData&)>& change);
    void onFrame();
    void bindRowsInSight();

    const float height;
    Key currentSortType = SORT_BET;
    SortButton sorts[2];
    std::vector<Ref<ListBoardNewItem>> rows; // as they are sorted
    Ref<stage::Sprite> boardContainer = addNew<stage::Sprite>("boards");
    Ref<ui::IOSScrollArea> area;
    Ref<stage::Text> empty;
    stage::Tick frames{this, &ListBoardNew::onFrame};
};

} // namespace table
