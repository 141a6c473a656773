#include "menu/BottomPanel.h"
#include "stage/Clip.h"

namespace menu {

namespace {
// The plates below the rows of buttons, and where they stand without one.
constexpr float plateY = 92, middleY = 50, buttonsY = 8;
} // namespace

BottomPanel::BottomPanel(MenuHost& host) {
    addNew<stage::Clip>("background", "BgBottomBar")->spread();
    addNew<stage::Clip>("logo", "Logo")->place(379, 46); // until there are banners
    eventHighLight = addNew<CompoEventHighLight>("eventHighLight", host);
    eventHighLight->place(296, 13);
    profilePanel = addNew<ProfilePanel>("ProfilePanel");
    profilePanel->place(714, 10);
    btnXepHang = addNew<XepHangPanel>("XepHangPanel", host);
    btnXepHang->x = 20;
    vipInfo = addNew<VipInfoPanel>("VipInfoPanel");
    vipInfo->x = 870;
    auto row = [this](float x, float width,
                      std::initializer_list<std::pair<const char*, const char*>> buttons) {
        Row made{x, width, {}};
        for (auto& [name, texture] : buttons)
            made.buttons.push_back(addNew<ui::TextureButton>(name, texture));
        return made;
    };
    leftRow = row(24, 256, {{"BtnQuest", "BtnQuest"}, {"BtnFriends", "BgBottomFriends"}});
    rightRow = row(
        874, 382,
        {{"BtnDienDan", "BgBottomForum"}, {"BtnBangHoi", "BgBottomBangHoi"}, {"BtnShop", "BtnBottomShop"}});
}

void BottomPanel::showButtons(const std::function<bool(std::string_view)>& opens) {
    for (auto& [row, plate] :
         {std::pair{&leftRow, static_cast<stage::Node*>(btnXepHang)}, {&rightRow, vipInfo}}) {
        std::vector<ui::TextureButton*> shown;
        for (auto& button : row->buttons) {
            button->visible = opens(button->name);
            if (button->visible) shown.push_back(button);
        }
        float each = row->width / static_cast<float>(std::max<std::size_t>(shown.size(), 1)), x = row->x;
        for (auto button : shown) {
            button->place(x + (each - button->width()) / 2, buttonsY);
            x += each;
        }
        plate->y = shown.empty() ? middleY : plateY;
    }
    profilePanel->hand = opens(profilePanel->name);
    btnXepHang->hand = opens(btnXepHang->name);
    vipInfo->setOpens(opens(vipInfo->name));
}

void BottomPanel::enable() {
    eventHighLight->enable();
    btnXepHang->enable();
    profilePanel->enable();
}

void BottomPanel::disable() {
    eventHighLight->disable();
    btnXepHang->disable();
    profilePanel->disable();
}

} // namespace menu
