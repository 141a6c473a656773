#pragma once
#include "base/Timer.h"
#include "stage/Input.h"
#include "stage/Sprite.h"
#include "stage/Text.h"

namespace stage {

// A line that a person can type into, drawn in the house's frame or, over a drawing that has its own, without
// one. Its events are those below; Focus::in and Focus::out tell when it is entered and left, and
// Keys::closed when a phone's keyboard was put away. The filter and the limit hold for what is typed or
// pasted, not for what the program sets. Places in the text count UTF-16 units.
class TextInput : public Sprite {
public:
    static constexpr std::string_view changed = "changed"; // by the person, not by setText()
    static constexpr std::string_view entered = "entered"; // with the return key

    explicit TextInput(float width = 300, float height = 56, TextStyle style = {});

    const std::string& text() const { return text_; }
    void setText(std::string text);
    void setStyle(const TextStyle& style);
    // Neither stretches the letters.
    void setWidth(float width) override;
    void setHeight(float height) override;
    // Shown while nothing is typed.
    void setPlaceholder(std::string text) { placeholder->setText(std::move(text)); }
    // Stands at the left, before the text.
    void setIcon(const Ref<Image>& picture);
    // Where the text begins, for who puts something else before it.
    void setStart(float x);
    // Dots in place of the letters.
    void setMasked(bool masked);
    // Several lines: words wrap at its edge, the return key begins a new line instead of raising `entered`,
    // and a long text moves with the caret.
    void setWrapping(bool wrapping);
    bool isMasked() const { return masked; }
    // A red frame, until the text changes.
    void setWrong(bool wrong);
    // Off, it shows its text but can't be entered.
    void setEnabled(bool enabled);

    // The letters that can be typed, as "0-9," or "A-Za-z"; behind a "^" stand those that can't, and a "\"
    // goes before a "-", "^" or "\" that is meant itself. Empty: all.
    std::string filter;
    int limit = 0; // units, 0: none

    int caret() const { return caret_; }
    std::string selectedText() const;
    void select(int from, int to);
    void selectAll() { select(0, stops.back().unit); }
    void focus();

protected:
    Rect content() const override { return {0, 0, size.x, size.y}; }
    void left() override;

private:
    // Between two letters, where the caret may stand.
    struct Stop {
        int unit;
        bool word;  // a word begins here
        bool peels; // backspace takes only the last mark of the letter before it
    };

    static std::vector<Stop> stopsIn(const std::string& text);
    // As much of it as the limit lets in.
    std::string fitting(const std::string& more, int replaced = 0) const;
    int snapped(int unit) const;
    int beside(int unit, int direction, bool word) const;
    void insert(const std::string& typed);
    void erase(int from, int to);
    void replace(int from, int to, const std::string& by);

    void onFocus();
    void onBlur();
    void onKey(KeyEvent& event);
    bool doKey(std::string_view key, bool extend, bool control);
    void onTyped(KeyEvent& event) { insert(event.key); }
    void onComposing(KeyEvent& event);
    std::string takeComposed();
    void onPress();
    void onDrag();
    void leaveByTab(bool back);

    bool hasFocus() const;
    float placeOf(int unit) const;
    int unitAt(Point place) const;
    int besideLine(int direction) const;
    void drawFrame();
    void show();
    void showLines(int markFrom, int markTo, int caret);
    void blink();

    std::string text_;
    std::string composed; // what an input method hasn't settled yet, shown at the caret
    std::vector<Stop> stops;
    int caret_ = 0, anchor = 0; // what lies between them is selected
    TextStyle style;
    Point size;
    float start = 20; // where the text begins
    bool masked = false, wrapping = false, wrong = false;
    base::Time lastPress{-1s};

    Ref<Sprite> window = addNew<Sprite>("window"); // clips what is longer than the field
    Ref<Sprite> marks = window->addNew<Sprite>("marks");
    Ref<Text> placeholder = window->addNew<Text>("placeholder");
    Ref<Text> line = window->addNew<Text>("line");
    Ref<Sprite> dots = window->addNew<Sprite>("dots");
    Ref<Sprite> bar = window->addNew<Sprite>("caret");
    base::Timer blinking{500ms, this, &TextInput::blink};
};

} // namespace stage
