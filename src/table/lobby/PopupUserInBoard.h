#pragma once
#include "session/UserInBoard.h"
#include "ui/ZVSprite.h"

namespace table {

// Who sits at a board, with its owner marked.
class PopupUserInBoard : public ui::ZVSprite {
public:
    PopupUserInBoard() { hide(); }
    // False where there is nobody, and in a tournament, which doesn't tell.
    bool show(const std::vector<session::UserInBoard>& players, const std::string& owner);
    void hide() { visible = false; }
};

} // namespace table
