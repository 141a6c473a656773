#pragma once
#include "net/Message.h"
#include "stage/Clip.h"
#include "ui/ZVSprite.h"

namespace menu {

using net::Json;
using stage::Ref;

// The list of functions that comes down below the menu's button.
class CompoFunctionInMenu : public ui::ZVSprite {
public:
    CompoFunctionInMenu();
    // Entries of {actionId, path: the row's texture}.
    void Load(const Json& entries, base::Call<int> onChoice);
    void show();
    void hide();
    bool isOpen() const { return open; }

private:
    Ref<stage::Sprite> list = addNew<stage::Sprite>("list");
    Ref<stage::Clip> panel = list->addNew<stage::Clip>("panel", "Panel");
    Ref<stage::Sprite> rows = list->addNew<stage::Sprite>("compoFunctionInMenuItemContainer");
    Json entries;
    base::Call<int> onChoice;
    bool open = false;
};

} // namespace menu
