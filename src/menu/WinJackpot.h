#pragma once
#include "menu/DroppingRows.h"
#include "menu/MenuHost.h"

namespace menu {

// Who has won a jackpot, one after the other.
class WinJackpot : public DroppingRows {
public:
    explicit WinJackpot(MenuHost& host);
    void reLoadTopUserWinJackpot();
    base::Call<int> onTap; // with the winner's id

private:
    Ref<stage::Sprite> makeRow(const base::Json& winner);
    void show(const base::Json& answer);

    MenuHost& host;
};

} // namespace menu
