#include "menu/CompoFunctionInMenu.h"
#include "base/Json.h"
#include "stage/Input.h"
#include "stage/Motion.h"
#include "stage/Stage.h"
#include "ui/TextureButton.h"

namespace menu {

using namespace std::chrono_literals;

namespace {
constexpr float panelWidth = 296, border = 10;
}

CompoFunctionInMenu::CompoFunctionInMenu() {
    setClip(stage::Rect{-30, 0, panelWidth + 60, stage::screenHeight}); // it comes out from under the header
    rows->place(18, border);
}

void CompoFunctionInMenu::Load(const Json& list, base::Call<int> choice) {
    onChoice = std::move(choice);
    if (!open) visible = false;
    if (std::exchange(entries, list) == list) return; // a finger may be on one of them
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
    panel->fit(panelWidth, y - 8 + 2 * border);
}

void CompoFunctionInMenu::show() {
    open = visible = true;
    list->y = -list->height();
    stage::animate(list, 250ms, {.y = 0});
}

void CompoFunctionInMenu::hide() {
    open = false;
    stage::animate(list, 250ms, {.y = -list->height()}, {.onEnd = {this, [this] { visible = open; }}});
}

} // namespace menu
