#include "table/bars/PopupEmotion.h"
#include "session/Events.h"
#include "stage/Input.h"
#include "stage/Motion.h"
#include "stage/Stage.h"
#include "table/seat/CompoUserInfoPlay.h"

namespace table {

using session::EmotionListEvent;

namespace {
constexpr float wide = 450, high = 600, border = 25;
constexpr float cell = 112, usual = 1.75f, pressed = 2; // of a face
} // namespace

PopupEmotion::PopupEmotion() : PopupRed(wide, high, border) {
    visible = false;
    // At the right edge, where it leaves the player's own cards and bar in sight.
    content->x = stage::screenWidth - wide - 2 * border - btnClose->width() / 2;
    area = container->addNew<ui::IOSScrollArea>("area", wide, high, false);
}

void PopupEmotion::Show(const std::vector<std::string>& names) {
    if (visible) return Hide();
    if (list->count() == 0) fill(names);
    visible = true;
    area->reset();
}

void PopupEmotion::fill(const std::vector<std::string>& names) {
    int place = 0;
    for (auto& name : names) {
        auto picture = emotionPicture(name, cell);
        if (!picture) continue;
        auto button = list->addNew<stage::Sprite>(name);
        button->add(picture);
        button->drawing().rect({0, 0, cell, cell}, {0, 0.0f});
        button->place(20 + static_cast<float>(place % 3) * 150, 20 + static_cast<float>(place / 3) * 140);
        button->hand = true;
        button->childrenTouchable = false;
        button->on(stage::Pointer::press, this, [face = picture.get()] {
            stage::animate(face, std::chrono::milliseconds(100),
                           {.x = -8, .y = -8, .scaleX = pressed, .scaleY = pressed});
        });
        button->on(stage::Pointer::leave, this, [face = picture.get()] {
            stage::animate(face, std::chrono::milliseconds(100),
                           {.x = 0, .y = 0, .scaleX = usual, .scaleY = usual});
        });
        button->on(stage::Pointer::click, this, [this, name] {
            Hide();
            raise(EmotionListEvent(EmotionListEvent::USE_EMOTION, {name}));
        });
        ++place;
    }
    area->Initialize(ui::IOSScrollArea::VERTICAL, list);
}

} // namespace table
