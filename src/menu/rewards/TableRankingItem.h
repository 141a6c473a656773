#pragma once
#include "menu/MenuHost.h"
#include "ui/IOSScrollArea.h"

namespace menu {

using base::Json;
using stage::Ref;

// The standings of one event: the three best side by side, everybody else in rows, and at the foot the
// player's own place, if he has one.
class TableRankingItem : public ui::ZVSprite {
public:
    TableRankingItem(MenuHost& host, const Json& players);
    void enable();
    void disable() { visible = false; }

private:
    void addHeadings();
    void addMedal(const Json& player, int place);
    Ref<ui::ZVSprite> addRow(stage::Sprite* to, const Json& player, int place, bool isMine);
    std::string addressOf(const Json& player) const;
    void opens(stage::Sprite* node, const Json& player);

    MenuHost& host;
    Ref<stage::Sprite> container = addNew<stage::Sprite>("container");
    Ref<ui::IOSScrollArea> scroll;
};

} // namespace menu
