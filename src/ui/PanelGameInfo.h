#pragma once
#include "stage/Text.h"
#include "ui/IOSScrollArea.h"

namespace ui {

// The column of games at the left of a page, one of which is always chosen. Its origin is the top left of the
// window in which the games scroll; rows are 204 wide.
class PanelGameInfo : public ZVSprite {
public:
    struct Look {
        float height = 380, row = 76;
        bool hasTray = true; // a dark groove behind the games, with their names in its middle
    };
    explicit PanelGameInfo(Look look = {380, 76, true});

    // Lists these games from the top and chooses the first.
    void show(const std::vector<std::string>& names);
    // Marks a game as the chosen one, without a word to anybody.
    void choose(int game);
    int chosen() const { return chosen_; } // its place in the list, -1: there is none

    base::Call<int> onChoose; // another game was tapped, and is the chosen one now

private:
    void addGame(const std::string& name);
    void tap(int game);

    Look look;
    int chosen_ = -1;
    Ref<stage::Sprite> containerGame;
    Ref<IOSScrollArea> scroll;
};

} // namespace ui
