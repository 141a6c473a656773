#include "ui/Toggles.h"
#include "stage/Input.h"
#include "ui/RichFontHelper.h"

namespace ui {

using stage::Pointer;

OnOffController::OnOffController(const std::string& label) {
    hand = true;
    text->setText(label);
    text->touchable = false;
    face->childrenTouchable = false;
    face->on(Pointer::press, this, &OnOffController::onPress);
    face->on(Pointer::move, this, &OnOffController::onMove);
    for (auto end : {Pointer::release, Pointer::releaseOutside}) {
        face->on(end, this, [this] { isHeld = false; });
    }
    // A tap flips it, but not at the end of a drag that already has.
    face->on(Pointer::click, this, [this] {
        if (!hasChange) flip();
    });
}

void OnOffController::onPress() {
    lastMouseX = pointer().x;
    isHeld = true;
    hasChange = false;
}

void OnOffController::onMove() {
    if (!isHeld) return;
    float now = pointer().x;
    if (isON() ? now < lastMouseX : now > lastMouseX) {
        hasChange = true;
        flip();
    }
    lastMouseX = now;
}

void OnOffController::flip() {
    setON(!isON());
    raise(EVENT_CHANGE, true);
}

CheckBox::CheckBox(const std::string& label, const std::string& art)
    : resource(addNew<stage::Clip>("resource", art)), text(addNew<stage::Text>("text")) {
    hand = true;
    childrenTouchable = false; // its label takes the tap as well
    on(Pointer::click, this, [this] { onClick(); });
    text->place(50, 3);
    RichFontHelper::updateRichFormat(text, "", 28, text->style().color);
    setLabel(label);
}

void CheckBox::setLabel(const std::string& label) {
    text->setText(label);
    drawing().clear();
    if (!label.empty()) drawing().rect({0, 0, text->x, resource->height()}, {0, 0.0f}); // up to the label
}

// A finger needs more than shows. The areas of rows, which stand 60 apart, meet in the middle.
stage::Node* CheckBox::hit(stage::Point point, bool anything) {
    constexpr float reach = 30;
    float middle = resource->height() / 2;
    if (std::abs(point.y - middle) < reach) point.y = middle;
    return ZVSprite::hit(point, anything);
}

void CheckBox::setSelected(bool selected) {
    resource->gotoAndStop(selected ? 2 : 1);
    onSelected();
}

void CheckBox::setEnabled(bool enabled) {
    touchable = hand = enabled;
    alpha = enabled ? 1 : 0.5f;
}

RadioButton::RadioButton(Ref<GroupRadio> group, const std::string& label)
    : CheckBox(label, "Radio_mc"), groupRadio(std::move(group)) {
    text->y = 0;
    groupRadio->SetGroupRadio(this);
}

void RadioButton::onSelected() {
    if (!isSelected()) return;
    groupRadio->ChangeSelectedItem();
    resource->gotoAndStop(2);
    raise(EVENT_CHANGE, true);
}

void GroupRadio::ChangeSelectedItem() {
    for (auto& each : listChild) {
        if (each) each->setSelected(false);
    }
}

} // namespace ui
