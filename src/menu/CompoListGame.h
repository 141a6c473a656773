#pragma once
#include "menu/ItemGame.h"
#include "stage/Tick.h"
#include "ui/ClipButton.h"
#include "ui/IPhonePageScroller.h"
#include "ui/TextureButton.h"

namespace menu {

// The games, ten a page in two rows of five, with an arrow at each side when there are more. Each game has one
// icon for all lists.
class CompoListGame : public ui::ZVSprite {
public:
    explicit CompoListGame(base::Call<int> onLaunch);

    void Load(const std::vector<Json>& list);
    void forgetIcons(); // the club may have other pictures
    void updateLockIconGame(const Json& lock);
    void swichPage(int way);
    // Whether it may be swiped, and whether its icons move.
    void enable(bool scrolls);
    void disable();

private:
    void put(ItemGame* icon, std::array<bool, 10>& taken, stage::Sprite* page);
    void centre(stage::Sprite& page);
    void showArrows();
    void pulse(ui::TextureButton* arrow, float x, float side);
    void follow();
    void animatePage();

    base::Call<int> onLaunch;
    Ref<stage::Sprite> strip = addNew<stage::Sprite>("strip");
    Ref<ui::TextureButton> btnCategoryBack, btnCategoryNext;
    std::map<int, Ref<ItemGame>> icons;
    std::map<int, Json> locks;
    Ref<ui::IPhonePageScroller> scroller;
    bool isActive = false, isMoving = false; // it may be swiped; nothing covers it
    base::Time lastFrame{0};
    stage::Tick tick{this, &CompoListGame::follow};
};

} // namespace menu
