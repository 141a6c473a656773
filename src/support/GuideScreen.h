#pragma once
#include "account/AccountHost.h"
#include "ui/PanelGameInfo.h"
#include "ui/WebPage.h"

namespace support {

using stage::Ref;

// How each game is played: the games at the left, and beside them the club's page about the chosen one.
class GuideScreen : public ui::WebPage {
public:
    explicit GuideScreen(account::AccountHost& host);
    void show();

private:
    struct ItemGuide {
        int gameID;
        std::string name, link;
    };
    void onArrival();
    void onList(const base::Json& answer);
    void showGames();
    void loadPage(int game);

    account::AccountHost& host;
    std::vector<ItemGuide> games; // as the club told them once
    Ref<ui::PanelGameInfo> panelGameInfo =
        content->addNew<ui::PanelGameInfo>("panelGameInfo", ui::PanelGameInfo::Look{468, 58.5f});
    Ref<stage::Clip> webPagePanel = content->addNew<stage::Clip>("WebPagePanel", "Well");
    Ref<ui::EmptyNote> note;
};

} // namespace support
