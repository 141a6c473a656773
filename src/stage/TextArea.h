#pragma once
#include "stage/Input.h"
#include "stage/Text.h"

namespace stage {

// Several lines of text in a box of fixed size. What doesn't fit is reached with the wheel or by dragging.
class TextArea : public Text {
public:
    TextArea(float width, float height, TextStyle style = {});

    // Adds to the text, and goes to its end.
    void append(const std::string& more);

private:
    void onPress();
    void onDrag();
    void onWheel(PointerEvent& event);

    float grip = 0; // where the text was taken hold of, from its top
};

} // namespace stage
