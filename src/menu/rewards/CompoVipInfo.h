#pragma once
#include "menu/MenuHost.h"
#include "ui/IOSScrollArea.h"
#include "ui/Popup.h"
#include "ui/TextureButton.h"

namespace menu {

using base::Json;
using stage::Ref;

// The club's VIP levels side by side, with what each brings, and how far the player has come.
class CompoVipInfo : public ui::Popup {
public:
    explicit CompoVipInfo(MenuHost& host);
    void show(bool hasShop);
    void fill(); // with what is known by now
    void putAway() override;

    base::Call<> onBuy;
    base::Call<const Json&> onLevels; // the club has told them

private:
    void showOwnLevel(const Json& levels, int level);
    void showLevels(const Json& levels, int level);
    void addBadge(stage::Sprite* to, int level, float middle, float centre, float scale);

    MenuHost& host;
    Ref<stage::Text> title;
    Ref<stage::Sprite> ground, own, grid, table;
    Ref<ui::EmptyNote> note;
    Ref<ui::IOSScrollArea> scroll;
    Ref<ui::TextureButton> btnBuyNow;
};

} // namespace menu
