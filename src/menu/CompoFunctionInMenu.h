#pragma once
#include "net/Message.h"
#include "ui/ZVSprite.h"

namespace menu {

using net::Json;
using stage::Ref;

// The list of functions that slides down under the menu's button.
class CompoFunctionInMenu : public ui::ZVSprite {
public:
    // Entries of {actionId, path: the row's texture}.
    void Load(const Json& entries, base::Call<int> onChoice);
    void show();
    void hide();
    bool isOpen() const { return open; }
    void reLoadGUI();

private:
    Ref<stage::Sprite> rows = addNew<stage::Sprite>("compoFunctionInMenuItemContainer");
    Json entries;
    base::Call<int> onChoice;
    bool open = false;
};

} // namespace menu
