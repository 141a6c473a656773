#pragma once
#include "stage/Clip.h"
#include "table/lobby/BoardData.h"
#include "ui/TextureButton.h"
#include "ui/ZVSprite.h"

namespace table {

// A board's row in the lobby's list. It is drawn when it first comes into sight, and again when its board has
// changed since: most of a long list is never looked at.
class ListBoardNewItem : public ui::ZVSprite {
public:
    static constexpr float wide = 1256, high = 82, step = 87;

    explicit ListBoardNewItem(Room* room);

    BoardData board;
    base::Call<const BoardData&> functionClickBoard;
    void change(); // the board isn't what it was
    void bindingData();

private:
    void build();
    void drawNumUser(int maxPlayer);
    void showButton(const std::string& texture);

    bool isStale = true;
    Ref<stage::Clip> card;
    Ref<stage::Sprite> seats;
    Ref<ui::TextureButton> button;
};

} // namespace table
