#include "ui/PanelGameInfo.h"
#include "stage/Clip.h"
#include "ui/Root.h"

namespace ui {

using namespace stage;

namespace {
constexpr float wide = 204;
constexpr float slack = 20; // a list that is longer by no more than this stands still
constexpr Color onPlate{0x10233A}, plain{0xFBF7EE};
} // namespace

PanelGameInfo::PanelGameInfo(Look look) : look(look) {
    if (look.hasTray) {
        auto tray = addNew<Clip>("tray", "Well");
        tray->fit(wide + 12, look.height + 12);
        tray->place(-6, -6);
    }
    containerGame = addNew<Sprite>("containerGame");
    scroll = addNew<IOSScrollArea>("scroll", wide, look.height, false);
    scroll->Initialize(IOSScrollArea::VERTICAL, containerGame);
}

void PanelGameInfo::show(const std::vector<std::string>& names) {
    containerGame->removeAll();
    for (auto& each : names) addGame(each);
    scroll->reset();
    scroll->isActive = containerGame->height() > look.height + slack;
    choose(names.empty() ? -1 : 0);
}

void PanelGameInfo::addGame(const std::string& name) {
    int place = containerGame->count();
    auto row = containerGame->addNew<Sprite>("GameItemMC");
    row->y = static_cast<float>(place) * look.row;
    row->hand = true;
    row->childrenTouchable = false;
    row->drawing().rect({0, 0, wide, look.row}, {0x000000, 0});
    auto plate = row->addNew<Clip>("bgActive", "PearlButton");
    plate->fit(wide, look.row - 4);
    float margin = look.hasTray ? 12 : 24;
    auto label =
        row->addNew<Text>("lbText", name.empty() ? Clip::caption("unknown-game") : name,
                          TextStyle{.weight = 800, .align = look.hasTray ? Align::center : Align::left});
    label->setField(wide - 2 * margin, Overflow::shrink);
    label->place(margin, (look.row - 4 - label->height()) / 2);
    row->on(Pointer::click, this, [this, place] { tap(place); });
}

void PanelGameInfo::choose(int game) {
    chosen_ = game;
    for (int i = 0; i < containerGame->count(); ++i) {
        auto& row = static_cast<Sprite&>(*containerGame->children()[i]);
        row.child("bgActive")->visible = i == game;
        row.find<Text>("lbText")->setColor(i == game ? onPlate : plain);
    }
}

void PanelGameInfo::tap(int game) {
    if (game == chosen_) return;
    Root::current().playSoundClick();
    choose(game);
    onChoose(game);
}

} // namespace ui
