#pragma once
#include "stage/Clip.h"
#include "stage/Text.h"
#include "ui/ZVSprite.h"

namespace ui {

// Words side by side in one groove. The chosen one stands on a pearl key, and takes no taps.
class Choices : public ZVSprite {
public:
    struct Choice {
        int value;
        std::string name; // of its part on the screen
        std::string text;
    };
    Choices(float high, float letters) : high(high), letters(letters) {}

    // In a groove as wide as the words want, or of the whole width.
    void show(const std::vector<Choice>& all, float width, bool isWhole = false);
    void choose(int value); // raises nothing; an unknown one leaves none chosen
    float wide() const { return groove; }
    base::Call<int> onChoose;

private:
    struct Part {
        int value;
        Ref<stage::Sprite> area;
        Ref<stage::Text> text;
        float width;
    };
    Part made(const Choice& choice);

    const float high, letters;
    float groove = 0;
    Ref<stage::Clip> key;
    std::vector<Part> parts;
};

} // namespace ui
