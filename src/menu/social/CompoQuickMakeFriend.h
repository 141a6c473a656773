#pragma once
#include "menu/social/CompoMessageMakeFriend.h"
#include "stage/TextInput.h"

namespace menu {

// Asks a player to be a friend by his number.
class CompoQuickMakeFriend : public FriendDialog {
public:
    explicit CompoQuickMakeFriend(MenuHost& host);
    void show();

private:
    void send();

    Ref<stage::Clip> panel = container->addNew<stage::Clip>("panelQuickMakeFriend", "PanelQuickMakeFriend");
    Ref<stage::TextInput> txtInput =
        container->addNew<stage::TextInput>("txtInput", 378.0f, 68.0f, stage::TextStyle{.size = 25});
};

} // namespace menu
