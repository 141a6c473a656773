#pragma once
#include "menu/CompoEventHighLight.h"
#include "menu/ProfilePanel.h"
#include "menu/VipInfoPanel.h"
#include "menu/XepHangPanel.h"
#include "ui/TextureButton.h"

namespace menu {

// The bar at the bottom of the menu: buttons that lead to other parts of the club, its banners, the player,
// his level and who leads in the events. The menu hears the taps and finds what they open by the buttons'
// names.
class BottomPanel : public ui::ZVSprite {
public:
    explicit BottomPanel(MenuHost& host);
    // A button that opens nothing doesn't show, and its neighbours take its place.
    void showButtons(const std::function<bool(std::string_view)>& opens);
    void enable();
    void disable();

    Ref<CompoEventHighLight> eventHighLight;
    Ref<ProfilePanel> profilePanel;
    Ref<XepHangPanel> btnXepHang;
    Ref<VipInfoPanel> vipInfo;

private:
    struct Row {
        float x, width;
        std::vector<Ref<ui::TextureButton>> buttons;
    };
    Row leftRow, rightRow;
};

} // namespace menu
