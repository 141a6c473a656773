#include "ui/PlateButton.h"

namespace ui {

namespace {

Ref<stage::Clip> inSize(const std::string& plate, float width, float height) {
    auto face = stage::make<stage::Clip>(plate);
    face->fit(width, height);
    return face;
}

} // namespace

PlateButton::PlateButton(const std::string& plate, float width, float height, float letters)
    : ClipButton(inSize(plate, width, height)) {
    lb = addNew<stage::Text>("lb", "",
                             stage::TextStyle{.size = letters, .weight = 800, .align = stage::Align::center});
    lb->setField(width - 14, stage::Overflow::shrink);
    lb->place(7, (height - letters * 1.36f) / 2);
}

} // namespace ui
