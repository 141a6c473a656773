#include "table/bars/PopupEmotion.h"
#include "session/Events.h"
#include "stage/Input.h"
#include "stage/Motion.h"
#include "table/seat/CompoUserInfoPlay.h"

namespace table {

using session::EmotionListEvent;

namespace {
constexpr float cell = 110, wide = 5 * cell, high = 4 * cell;
} // namespace

PopupEmotion::PopupEmotion() : PopupRed(wide, high) {
    visible = false;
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
        auto picture = emotionPicture(name);
        if (!picture) continue;
        auto button = list->addNew<stage::Sprite>(name);
        button->add(picture);
        picture->scaleX = picture->scaleY = 1.25f;
        picture->place(15, 15);
        button->drawing().rect({0, 0, cell, cell}, {0, 0.0f});
        button->place(static_cast<float>(place % 5) * cell, static_cast<float>(place / 5) * cell);
        button->hand = true;
        button->childrenTouchable = false;
        button->on(stage::Pointer::press, this, [face = picture.get()] {
            stage::animate(face, std::chrono::milliseconds(100),
                           {.x = 7, .y = 7, .scaleX = 1.5f, .scaleY = 1.5f});
        });
        button->on(stage::Pointer::leave, this, [face = picture.get()] {
            stage::animate(face, std::chrono::milliseconds(100),
                           {.x = 15, .y = 15, .scaleX = 1.25f, .scaleY = 1.25f});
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
