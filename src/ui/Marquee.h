#pragma once
#include "stage/Button.h"
#include "stage/Motion.h"
#include "stage/Text.h"
#include "ui/ZVSprite.h"

// Texts that move because they don't fit.
namespace ui {

// One line in a window: a text that fits stands still in its middle, one that is a little too wide does so in
// smaller letters, and a long one slides to its end and back for as long as it is on the stage.
class MarqueeTextField : public ZVSprite {
public:
    MarqueeTextField(stage::TextStyle style, float width = 100, float height = 50);
    const std::string& text() const { return textField->text(); }
    void setText(const std::string& text);
    // A wide text goes on sliding, or stands still meanwhile.
    void enable();
    void disable();

    const Ref<stage::Text> textField;

protected:
    void reached() override;
    void left() override;

private:
    void run(bool forward);
    bool fits() const { return textField->textWidth() <= windowWidth; }
    float windowWidth;
    const float usualSize = textField->style().size;
    bool isResting = false;
    Ref<stage::Motion> tween;
};

// The ticker: announcements run through it one after the other, each a number of times.
class ScrollingMessage : public ZVSprite {
public:
    ScrollingMessage();
    // Waits for its turn while another runs. A text that the player has closed isn't shown again until
    // another was.
    void showMessage(const std::string& text);
    void stop();

    int repeat = 3; // further runs

private:
    void start(const std::string& text);
    void next();

    Ref<stage::Sprite> window;
    Ref<stage::Text> txt;
    Ref<stage::Button> btnClose;
    std::vector<std::string> arrMessage;
    std::string lastMessage; // the one that was closed
    bool isPlaying = false;
};

} // namespace ui
