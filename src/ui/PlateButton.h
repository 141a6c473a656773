#pragma once
#include "stage/Text.h"
#include "ui/ClipButton.h"

namespace ui {

// A plate that is drawn in any size, such as "InkButton", with words in its middle.
class PlateButton : public ClipButton {
public:
    PlateButton(const std::string& plate, float width, float height, float letters = 20);
    void setText(const std::string& text) { lb->setText(text); }

private:
    Ref<stage::Text> lb;
};

} // namespace ui
