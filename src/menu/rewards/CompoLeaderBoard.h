#pragma once
#include "menu/MenuHost.h"
#include "ui/PanelGameInfo.h"
#include "ui/Popup.h"
#include "ui/TabBar.h"

namespace menu {

using base::Json;
using stage::Ref;

// The richest players, and the best of each game.
class CompoLeaderBoard : public ui::Popup {
public:
    explicit CompoLeaderBoard(MenuHost& host);
    void show();
    void putAway() override;
    void pauseAnimation() override { tabs->pauseAnimation(); }
    void resumeAnimation() override { tabs->resumeAnimation(); }

private:
    enum Tab { DAI_GIA, CAO_THU };
    // A list that scrolls, and what the club has told for it since the page was opened.
    struct Table {
        Ref<stage::Sprite> page, container;
        Ref<ui::IOSScrollArea> scroll;
        Ref<ui::EmptyNote> note;
        const char* request;
        Json players = {};
    };

    Table addTable(const char* name, float x, float width, const char* request);
    void activeTab(int tab);
    void take(int tab, const Json& answer);
    void showPlayers(Table& table, float width, const Json& players, bool opensProfile);
    void forget();

    MenuHost& host;
    Table tables[2];
    Ref<ui::PanelGameInfo> panelGameInfo;
    Ref<ui::TabBar> tabs;
    Ref<stage::Sprite> trophy; // beside the title
};

} // namespace menu
