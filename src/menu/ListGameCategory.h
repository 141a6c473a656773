#pragma once
#include "stage/Sprite.h"
#include "ui/ZVSprite.h"

namespace menu {

using stage::Ref;

// The tabs above the games: all, kinds of games, and those against bots.
class ListGameCategory : public ui::ZVSprite {
public:
    enum Category {
        GAME_THUONG_ALL = 1,
        GAME_BAI,     // cards
        GAME_CUOC,    // betting
        GAME_KY_NANG, // skill
        GAME_THUONG,
        GAME_SLOT,
        GAME_OFFLINE,
        GAME_MINI // further ones that the club names
    };

    explicit ListGameCategory(base::Call<> onChange);
    int currentCategoryID = GAME_THUONG_ALL;
    void refeshButtonVisibility(const std::function<bool(int)>& isOpen);
    float wide = 0; // of the tabs that show

private:
    struct Tab {
        int category;
        const char* texture;
        Ref<stage::Sprite> button;
    };
    void draw();

    Ref<stage::Sprite> separator = addNew<stage::Sprite>("separator");
    std::vector<Tab> tabs;
    base::Call<> onChange;
};

} // namespace menu
