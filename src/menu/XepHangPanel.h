#pragma once
#include "menu/DroppingRows.h"
#include "menu/MenuHost.h"
#include "stage/Clip.h"
#include "stage/Text.h"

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
    // What it opens, while nobody leads.
    Ref<stage::Text> idle = addNew<stage::Text>(
        "idle", stage::Clip::caption("events"),
        stage::TextStyle{.size = 18, .color = {0xC4D0DC}, .weight = 700, .align = stage::Align::center});
    Ref<DroppingRows> rows = addNew<DroppingRows>("rows", 246.0f, 46.0f);
};

} // namespace menu
