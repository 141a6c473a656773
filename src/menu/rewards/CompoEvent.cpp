/*
 * Shows the rankings of the club's events under two tabs, filled by one request. show() asks once
 * the popup has slid in; take() sorts the events into one list per tab, and activeTab() rebuilds
 * the strip of titles and the tables from the chosen list. A title and its table are added
 * together, so both containers hold the same events in the same order, and choose() relies on that
 * index. forget() empties the lists when the popup is put away, so the next opening starts blank.
 */
#include "menu/rewards/CompoEvent.h"
#include "ui/Format.h"
#include "ui/Root.h"
#include <nlohmann/json.hpp>

namespace menu {

namespace {
constexpr std::size_t most = 4; // events that a tab shows
constexpr int longestTitle = 60;
constexpr float begin = 156, stripY = 108, tablesY = 176, plateHigh = 44, gap = 5, padding = 26, widest = 264;
constexpr stage::Color onPlate{0x10233A}, plain{0xFBF7EE};
} // namespace

CompoEvent::CompoEvent(MenuHost& host) : host(host) {
    addHeader(22);
    tabs = header->addNew<ui::TabBar>("tabs");
    tabs->place(716, 22);
    tabs->addTab("todayColumn", "HeaderEventInfoToDay");
    tabs->addTab("yesterdayColumn", "HeaderEventInfoYesterday");
    tabs->onTap = {this, &CompoEvent::activeTab};
    content->addNew<stage::Clip>("clouds", "PageClouds")->place(119, 628);
    groove = content->addNew<stage::Clip>("groove", "Well");
    groove->place(begin, stripY - 4);
    strip = content->addNew<stage::Sprite>("strip");
    strip->place(begin + 4, stripY);
    tables = content->addNew<stage::Sprite>("tables");
    tables->place(begin, tablesY);
    note = content->addNew<ui::EmptyNote>("note", stage::Rect{begin, tablesY, 1096, 440},
                                          [this] { return tables->count() == 0; });
    // Has to come last: activeTab() uses the tabs, the groove, both containers and the note.
    forget();
}

void CompoEvent::show() {
    slideIn({this, [this] {
                 host.load(*this, "GET_TOP_USER_RANKING", {}, {this, &CompoEvent::take}, {.note = note});
             }});
}

void CompoEvent::putAway() {
    forget();
    Popup::putAway();
}

void CompoEvent::forget() {
    for (auto& list : events) list.clear();
    activeTab(TODAY);
    note->clear();
}

void CompoEvent::take(const Json& answer) {
    if (base::integer(answer, "Result") != 1) return host.refuse(*note, base::text(answer, "Message"));
    for (auto& each : events) each.clear();
    const Json& list = base::listOf(answer, "Data");
    for (auto& event : list) events[base::flag(event, "IsActive") ? TODAY : YESTERDAY].push_back(event);
    activeTab(TODAY);
    // activeTab() stays silent when both lists are empty, as before an answer; an answer without
    // events has to say so here.
    if (list.empty()) note->say(stage::Clip::caption("no-events"));
}

void CompoEvent::activeTab(int tab) {
    tabs->choose(tab);
    strip->removeAll();
    tables->removeAll();
    float x = 0;
    for (auto& event : events[tab]) {
        int place = tables->count();
        if (place == static_cast<int>(most)) break;
        // Widths of 200 and 264 bring x to 205 and then 474.
        x += addEvent(event, place, x) + gap;
        tables->addNew<TableRankingItem>("TableRankingMC_" + std::to_string(place), host,
                                         base::listOf(event, "Data"));
    }
    groove->visible = x > 0;
    // The last gap goes and 4 stay free on both sides: 474 - 5 + 8 = 477.
    if (x > 0) groove->fit(x - gap + 8, plateHigh + 12);
    choose(0);
    if (!events[TODAY].empty() || !events[YESTERDAY].empty()) note->say(stage::Clip::caption("no-events"));
}

// Its width.
float CompoEvent::addEvent(const Json& event, int place, float x) {
    auto item = strip->addNew<stage::Sprite>("EventItemMC_" + std::to_string(place));
    item->childrenTouchable = false;
    item->x = x;
    auto plate = item->addNew<stage::Clip>("bgMC", "PearlButton");
    auto title = item->addNew<stage::Text>(
        "lbTitle", ui::StringUtils::trimName(base::name(event, "Title"), longestTitle),
        stage::TextStyle{.weight = 800, .align = stage::Align::center});
    // A title 180 wide gets a plate of 232; one of 250 would need 302, is held at 264 and shrinks
    // into a field of 240.
    float wide = std::min(title->textWidth() + 2 * padding, widest);
    title->setField(wide - 24, stage::Overflow::shrink);
    title->place(12, 29 - title->baseline());
    plate->fit(wide, plateHigh);
    // Transparent, so that a tap anywhere on the item counts, even while its plate is hidden.
    item->drawing().rect({0, 0, wide, plateHigh + 4}, {0x000000, 0});
    item->on(stage::Pointer::click, this, [this, place] { choose(place); });
    return wide;
}

void CompoEvent::choose(int event) {
    for (int i = 0; i < tables->count(); ++i) {
        bool isChosen = i == event;
        auto& item = static_cast<stage::Sprite&>(*strip->children()[i]);
        // The chosen title takes no taps, as its table is already shown.
        item.touchable = item.hand = !isChosen;
        item.child("bgMC")->visible = isChosen;
        item.find<stage::Text>("lbTitle")->setColor(isChosen ? onPlate : plain);
        auto& table = static_cast<TableRankingItem&>(*tables->children()[i]);
        isChosen ? table.enable() : table.disable();
    }
}

} // namespace menu
