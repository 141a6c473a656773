#pragma once
#include "menu/rewards/TableRankingItem.h"
#include "ui/Popup.h"
#include "ui/TabButton.h"

namespace menu {

// Who leads in the club's events: those that run, and those that are over.
class CompoEvent : public ui::Popup {
public:
    explicit CompoEvent(MenuHost& host);
    void show();
    void hide() override;
    void putAway() override;
    void reLoadGUI() override;
    void pauseAnimation() override;
    void resumeAnimation() override;

private:
    enum Tab { TODAY, YESTERDAY };

    Ref<ui::TabButton> addTab(const char* name, const char* texture, float x, Tab tab);
    void take(const Json& answer);
    void activeTab(Tab tab);
    Ref<stage::Sprite> addEvent(const Json& event, int place, float x);
    void choose(int event);
    void forget();

    MenuHost& host;
    std::vector<Json> events[2]; // of each tab
    std::optional<shell::WebServiceControler> asked;
    Ref<ui::TabButton> todayColumn, yesterdayColumn;
    Ref<stage::Clip> groove;
    Ref<stage::Sprite> strip, tables;
};

} // namespace menu
