#include "menu/ListGameCategory.h"
#include "stage/Clip.h"
#include "stage/Input.h"
#include "ui/AssetsLoader.h"
#include "ui/Root.h"

namespace menu {

ListGameCategory::ListGameCategory(base::Call<> onChange) : onChange(std::move(onChange)) {
    tabs = {{GAME_THUONG_ALL, "BtnTatCaGame", {}}, {GAME_BAI, "BtnGameBai", {}},
            {GAME_CUOC, "BtnGameCuoc", {}},        {GAME_KY_NANG, "BtnGameKyNang", {}},
            {GAME_THUONG, "BtnGameThuong", {}},    {GAME_SLOT, "BtnGameSlot", {}},
            {GAME_MINI, "BtnGameMini", {}},        {GAME_OFFLINE, "BtnGameOffline", {}}};
    for (auto& tab : tabs) {
        tab.button = addNew<stage::Sprite>(tab.texture);
        tab.button->hand = true;
        tab.button->on(stage::Pointer::click, this, [this, category = tab.category] {
            ui::Root::current().playSoundClick();
            currentCategoryID = category;
            draw();
            this->onChange();
        });
    }
    draw();
}

void ListGameCategory::refeshButtonVisibility(const std::function<bool(int)>& isOpen) {
    for (auto& tab : tabs) tab.button->visible = isOpen(tab.category);
    draw();
}

void ListGameCategory::draw() {
    constexpr float step = 144, gap = 12;
    float x = 0;
    for (auto& tab : tabs) {
        std::string texture = tab.texture;
        if (tab.category == currentCategoryID) texture += "Active";
        tab.button->drawing().clear();
        tab.button->x = tab.button->visible ? x : 0;
        if (!tab.button->visible) continue;
        if (tab.category == GAME_MINI) {
            tab.button->removeAll();
            tab.button->addNew<stage::Clip>("face", texture)->place(4, 2); // as textures lie
        } else {
            ui::AssetsLoader::drawTextureOfAtlas(texture, *tab.button, "0", "atlasGeneral");
        }
        x += step;
    }
    wide = x - gap;
    separator->drawing().clear();
    ui::AssetsLoader::drawTextureOfAtlas("SplitColumnGameCategory", *separator, "0", "atlasGeneral");
    separator->setClip(stage::Rect{0, 0, wide, 46}); // a line between two tabs
}

} // namespace menu
