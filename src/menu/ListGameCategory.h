#pragma once
#include "ui/Choices.h"

namespace menu {

// The tabs above the games: all, kinds of games, and those against bots.
class ListGameCategory : public ui::Choices {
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

private:
    std::vector<int> shown;
};

} // namespace menu
