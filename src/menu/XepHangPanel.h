#pragma once
#include "menu/DroppingRows.h"
#include "menu/MenuHost.h"

namespace menu {

// Who leads in the events that run, one after the other: the first three of each.
class XepHangPanel : public ui::ZVSprite {
public:
    explicit XepHangPanel(MenuHost& host);
    void reLoadTopUserRanking();
    void enable() { rows->enable(); }
    void disable() { rows->disable(); }

private:
    void show(const base::Json& answer);
    Ref<stage::Sprite> makeRow(const std::string& title, const base::Json& player, int rank);

    MenuHost& host;
    Ref<stage::Sprite> background = addNew<stage::Sprite>("background");
    Ref<DroppingRows> rows = addNew<DroppingRows>("rows", 246.0f, 46.0f);
};

} // namespace menu
