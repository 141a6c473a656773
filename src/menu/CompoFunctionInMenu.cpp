#include "menu/CompoFunctionInMenu.h"
#include "base/Json.h"
#include "stage/Input.h"
#include "stage/Motion.h"
#include "ui/TextureButton.h"

namespace menu {

using namespace std::chrono_literals;

void CompoFunctionInMenu::Load(const Json& list, base::Call<int> choice) {
    entries = list;
    onChoice = std::move(choice);
    reLoadGUI();
    if (!open) visible = false;
}

void CompoFunctionInMenu::reLoadGUI() {
    rows->removeAll();
    float y = 0;
    for (auto& entry : entries) {
        int action = base::integer(entry, "actionId");
        auto row = rows->addNew<ui::TextureButton>("compoFunctionInMenuItem_" + std::to_string(action),
                                                   base::text(entry, "path"));
        row->y = y;
        row->on(stage::Pointer::click, this, [this, action] { onChoice(action); });
        y += row->height() + 8;
    }
    rows->drawing().clear();
    rows->drawing().round({-14, -6, rows->width() + 28, y + 14}, {0, 0, 14, 14}, {0x17314E});
}

void CompoFunctionInMenu::show() {
    open = visible = true;
    rows->y = -rows->height() - y;
    stage::animate(rows, 500ms, {.y = 0});
}

void CompoFunctionInMenu::hide() {
    open = false;
    stage::animate(rows, 500ms, {.y = -rows->height() - y}, {.onEnd = {this, [this] { visible = open; }}});
}

} // namespace menu
