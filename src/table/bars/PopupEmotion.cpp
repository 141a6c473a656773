#include "table/bars/PopupEmotion.h"
#include "session/Events.h"
#include "stage/Input.h"
#include "stage/Motion.h"
#include "stage/Stage.h"
#include "table/seat/CompoUserInfoPlay.h"
#include "ui/PlateButton.h"

namespace table {

using session::BuzzEvent;
using session::EmotionListEvent;

namespace {
constexpr float remarkWidth = 320, remarkHeight = 60, gap = 14;
constexpr float facesLeft = remarkWidth + gap, facesWidth = 450; // three in a row
constexpr float wide = facesLeft + facesWidth, high = 560, border = 25;
constexpr float cell = 112, usual = 1.75f, pressed = 2; // of a face
} // namespace

PopupEmotion::PopupEmotion() : PopupRed(wide, high, border) {
    visible = false;
    // At the right edge, where it leaves the player's own bar in sight.
    content->x = stage::screenWidth - wide - 2 * border - btnClose->width() / 2 - 16;
    list->x = facesLeft;
    remarksArea = container->addNew<ui::IOSScrollArea>("remarksArea", remarkWidth, high, false);
    area = container->addNew<ui::IOSScrollArea>("area", facesWidth, high, false);
    area->x = facesLeft;
}

void PopupEmotion::Show(const std::vector<std::string>& names, const std::vector<std::string>& titles) {
    if (visible) return Hide();
    if (list->count() == 0) fill(names);
    fillRemarks(titles); // perhaps in another language than last time
    appear();
    area->reset();
}

void PopupEmotion::fillRemarks(const std::vector<std::string>& titles) {
    remarks->removeAll();
    remarks->y = 0;
    for (int group = 0; group < static_cast<int>(titles.size()); ++group) {
        auto button = remarks->addNew<ui::PlateButton>("remark" + std::to_string(group), "InkButton",
                                                       remarkWidth, remarkHeight);
        button->y = static_cast<float>(group) * (remarkHeight + gap);
        button->setText(titles[static_cast<std::size_t>(group)]);
        button->on(stage::Pointer::click, this, [this, group] {
            Hide();
            raise(BuzzEvent(BuzzEvent::BUZZ, {group}));
        });
    }
    remarksArea->Initialize(ui::IOSScrollArea::VERTICAL, remarks);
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
