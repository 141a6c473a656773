#pragma once
#include "menu/rewards/TableRankingItem.h"
#include "ui/Popup.h"
#include "ui/TabBar.h"

namespace menu {

// Who leads in the club's events: those that run, and those that are over.
class CompoEvent : public ui::Popup {
public:
    explicit CompoEvent(MenuHost& host);
    void show();
    void putAway() override;
    void pauseAnimation() override { tabs->pauseAnimation(); }
    void resumeAnimation() override { tabs->resumeAnimation(); }

private:
    enum Tab { TODAY, YESTERDAY };

    void take(const Json& answer);
    void activeTab(int tab);
    float addEvent(const Json& event, int place, float x);
    void choose(int event);
    void forget();

    MenuHost& host;
    std::vector<Json> events[2]; // of each tab
    Ref<ui::TabBar> tabs;
    Ref<stage::Clip> groove;
    Ref<stage::Sprite> strip, tables;
    Ref<ui::EmptyNote> note;
};

} // namespace menu
