#include "ui/PopupRed.h"
#include "stage/Effects.h"
#include "stage/Stage.h"
#include "stage/TextInput.h"
#include "ui/Root.h"

namespace ui {

PopupRed::PopupRed(float width, float height, float border, base::Call<> onHide, bool tapOutsideCloses)
    : isMaskClick(tapOutsideCloses), callBackHideFunction(std::move(onHide)) {
    overlay->on(stage::Pointer::click, this, [this] {
        if (isMaskClick && !justShown.isRunning()) Hide();
    });
    btnClose->on(stage::Pointer::click, this, [this] {
        Root::current().playSoundClick();
        Hide();
    });
    resize(width, height, border);
    setEffects(stage::Effects{.fadesInAndOut = true});
}

void PopupRed::resize(float width, float height, float border) {
    float inner = std::trunc(width + 2 * border), tall = std::trunc(height + 2 * border);
    container->place(border, border);
    backgroundSpite->resize(inner, tall);
    btnClose->place(inner - btnClose->width() / 2, -btnClose->height() / 2);
    content->place(std::floor((stage::screenWidth - inner) / 2),
                   std::floor((stage::screenHeight - tall) / 2));
}

void PopupRed::makeMovable() {
    content->on(stage::Pointer::press, this, [this](base::Event& event) {
        for (auto node = dynamic_cast<stage::Node*>(event.target.get()); node && node != content;
             node = node->parent()) {
            if (node->hand || dynamic_cast<stage::TextInput*>(node)) return;
        }
        content->startDrag();
    });
    for (auto type : {stage::Pointer::release, stage::Pointer::releaseOutside})
        content->on(type, this, [this] { content->stopDrag(); });
}

void PopupRed::appear() {
    if (!std::exchange(visible, true)) {
        Root::current().playSoundShowPopup();
        justShown.restart();
    }
    raise(OPENED, true);
}

void PopupRed::Close() {
    if (btnClose->visible) Hide();
}

void PopupRed::Hide() {
    if (std::exchange(visible, false)) raise(CLOSING, true);
    raise(CLOSED, true);
    callBackHideFunction();
}

} // namespace ui
