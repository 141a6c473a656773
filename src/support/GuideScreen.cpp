#include "support/GuideScreen.h"
#include "device/Device.h"
#include "shell/URLGamePath.h"
#include <nlohmann/json.hpp>

namespace support {

namespace {
constexpr ui::WebViewController::Area area{396, 140, 840, 480};
constexpr auto stranger = "11348"; // who isn't signed in asks as this one
} // namespace

GuideScreen::GuideScreen(account::AccountHost& host)
    : WebPage(static_cast<int>(shell::Action::GUIDE), area), host(host) {
    auto clouds = stage::make<stage::Clip>("PageClouds");
    clouds->place(119, 628);
    content->add(clouds, 0);
    panelGameInfo->place(162, 146);
    panelGameInfo->onChoose = {this, &GuideScreen::loadPage};
    panelGameInfo->visible = webPagePanel->visible = false;
    webPagePanel->fit(area.width + 12, area.height + 12);
    webPagePanel->place(area.x - 6, area.y - 6);
    note = content->addNew<ui::EmptyNote>("note", stage::Rect{156, area.y, 1096, area.height});
}

void GuideScreen::show() { slideIn({this, &GuideScreen::onArrival}); }

void GuideScreen::onArrival() {
    if (!games.empty()) return showGames();
    std::string me = host.account().loginInfo ? host.account().getUserLoginID() : stranger;
    host.load(*this, "GUIDE_GAME", {me}, {this, &GuideScreen::onList}, {.note = note});
}

void GuideScreen::onList(const base::Json& answer) {
    if (base::integer(answer, "status") != 1) return host.refuse(*note, base::text(answer, "message"));
    games.clear();
    for (auto& each : base::listOf(answer, "data"))
        games.push_back({base::integer(each, "gid"), base::name(each, "gname"), base::text(each, "glink")});
    showGames();
}

void GuideScreen::showGames() {
    std::vector<std::string> names;
    for (auto& each : games) names.push_back(each.name);
    panelGameInfo->show(names);
    panelGameInfo->visible = !games.empty();
    webPagePanel->visible = !games.empty() && device::kind().isPhone(); // elsewhere the page has its own
    games.empty() ? note->say(stage::Clip::caption("no-guides")) : loadPage(0);
}

void GuideScreen::loadPage(int game) {
    ui::WebViewController::getInstance().hide(); // the page about another game
    loadURL(games[static_cast<std::size_t>(game)].link);
}

} // namespace support
