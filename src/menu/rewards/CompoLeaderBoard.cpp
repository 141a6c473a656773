/*
 * Lists the leading players under two tabs, one of which is split by game. activeTab() shows a
 * tab's page and loads its players unless it has them; take() stores them and either lists them
 * directly or fills the panel of games, whose choice lists the players of that game. showPlayers()
 * builds the rows for both. Loaded players are kept until forget(), which runs when the popup is
 * opened and when it is put away.
 */
#include "menu/rewards/CompoLeaderBoard.h"
#include "account/Profiles.h"
#include "menu/rewards/PlayerRow.h"
#include "stage/Input.h"
#include "ui/Root.h"
#include <nlohmann/json.hpp>

namespace menu {

namespace {
constexpr float listY = 116, windowHigh = 604, richWide = 882, bestWide = 848;
constexpr const char* howMany = "20";
} // namespace

// addTable() already adds to the popup's content here, so the pages come before the clouds among
// its children.
CompoLeaderBoard::CompoLeaderBoard(MenuHost& host)
    : host(host), tables{addTable("tabDaiGia", 257, richWide, "TOP_DAIGIA"),
                         addTable("tabCaoThu", 392, bestWide, "TOP_USER")} {
    auto clouds = content->addNew<stage::Clip>("clouds", "PageClouds");
    clouds->place(119, 690);
    // They lie over the lower end of the lists, which reaches to 720, and let taps through.
    clouds->touchable = false;
    addHeader(8);
    trophy = header->addNew<stage::Sprite>("trophy");
    trophy->drawing().image(stage::Clip::picture("Icons", "rank"), {0, 0, 52, 52});
    tabs = header->addNew<ui::TabBar>("tabs");
    tabs->place(716, 22);
    tabs->addTab("btnDaiGia", "HeaderDaiGia");
    tabs->addTab("btnCaoThu", "HeaderCaoThu");
    tabs->onTap = {this, &CompoLeaderBoard::activeTab};
    panelGameInfo = tables[CAO_THU].page->addNew<ui::PanelGameInfo>(
        "panelGameInfo", ui::PanelGameInfo::Look{windowHigh, PlayerRow::HIGH, false});
    panelGameInfo->place(156, listY);
    auto title = header->child("popupTitle");
    trophy->place(title->x + title->width() + 16, 26);
    panelGameInfo->onChoose = {
        this, [this](int game) {
            // The index is that of the game in the stored answer, as take() passes the names on in
            // the same order.
            auto& best = tables[CAO_THU];
            showPlayers(best, bestWide, base::listOf(base::element(best.players, game), "list"), false);
        }};
}

CompoLeaderBoard::Table CompoLeaderBoard::addTable(const char* tab, float x, float width,
                                                   const char* request) {
    auto page = content->addNew<stage::Sprite>(tab);
    page->visible = false;
    auto container = page->addNew<stage::Sprite>("container");
    container->place(x, listY);
    auto scroll = page->addNew<ui::IOSScrollArea>("scroll", width, windowHigh, false);
    scroll->place(x, listY);
    scroll->Initialize(ui::IOSScrollArea::VERTICAL, container);
    auto note = page->addNew<ui::EmptyNote>("note", stage::Rect{x, listY, width, windowHigh});
    return {page, container, scroll, note, request};
}

void CompoLeaderBoard::show() {
    forget();
    tabs->choose(DAI_GIA);
    slideIn({this, [this] {
                 // The player may have tapped the other tab during the slide; its page is then
                 // visible and stays.
                 if (!tables[CAO_THU].page->visible) activeTab(DAI_GIA);
             }});
}

void CompoLeaderBoard::putAway() {
    forget();
    Popup::putAway();
}

// Each opening asks anew.
void CompoLeaderBoard::forget() {
    for (auto& table : tables) {
        table.players = Json();
        table.container->removeAll();
        table.page->visible = false;
        table.note->clear();
    }
    panelGameInfo->show({});
}

void CompoLeaderBoard::activeTab(int tab) {
    tabs->choose(tab);
    for (auto each : {DAI_GIA, CAO_THU}) tables[each].page->visible = each == tab;
    auto& table = tables[tab];
    // A refused or empty answer leaves nothing here, so coming back to the tab asks anew.
    if (!table.players.empty()) return;
    // The tab is captured, so an answer that comes after a switch still lands in its own table.
    host.load(*this, table.request, {howMany}, {this, [this, tab](const Json& answer) { take(tab, answer); }},
              {.note = table.note});
}

void CompoLeaderBoard::take(int tab, const Json& answer) {
    auto& table = tables[tab];
    if (base::integer(answer, "status") != 1) return host.refuse(*table.note, base::text(answer, "message"));
    table.players = base::listOf(answer, "data");
    if (table.players.empty()) table.note->say(stage::Clip::caption("no-ranking"));
    if (tab == DAI_GIA) return showPlayers(table, richWide, table.players, true);
    std::vector<std::string> games;
    for (auto& game : table.players) games.push_back(base::name(game, "gamename"));
    panelGameInfo->show(games);
    // Calls the handler itself, so that the first game's players appear without a tap.
    if (!games.empty()) panelGameInfo->onChoose(0);
}

void CompoLeaderBoard::showPlayers(Table& table, float width, const Json& players, bool opensProfile) {
    table.container->removeAll();
    int rank = 0;
    for (auto& player : players) {
        auto row =
            table.container->addNew<PlayerRow>("userDaiGia_" + base::text(player, "uid"), width, rank + 1,
                                               base::name(player, "nickname"), base::number(player, "gold"));
        row->y = static_cast<float>(rank++) * PlayerRow::HIGH;
        auto id = base::readId(base::member(player, "uid"));
        // A row without a readable uid is listed but can't be tapped.
        row->hand = opensProfile && id;
        if (row->hand)
            row->on(stage::Pointer::click, this, [this, id] { host.profiles().showPopupUserInfo(*id); });
    }
    table.scroll->reset();
    // Measured after the rows are in: a list that fits into 604 doesn't scroll.
    table.scroll->isActive = table.container->height() > windowHigh;
}

} // namespace menu
