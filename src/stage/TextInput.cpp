/*
 * Edits a text by keys, pointer, clipboard and input method, and draws it. The text is divided
 * into stops, the places where the caret may stand, and caret_ and anchor hold two of them. What a
 * person enters goes through insert(), which filters and limits it, and then replace(), which
 * rebuilds the stops and raises `changed`; setText() goes round both. A word still being composed
 * stays outside text_ until insert() gets it. Changes to text, caret or look end in show(), which
 * lays out a single line itself and leaves several to showLines().
 */
#include "stage/TextInput.h"
#include "base/Text.h"
#include "stage/Picture.h"
#include "stage/Stage.h"
#include <SDL_clipboard.h>
#include <SDL_stdinc.h>
#include <pango/pango.h>

namespace stage {

namespace {

constexpr float inset = 20, edge = 2.5f, radius = 16, barWidth = 2.5f, barGap = 1;
constexpr std::uint32_t quiet = 0xA9B5C0, ground = 0x06101D, ink = 0x214364, gold = 0xEFC36A, red = 0xDE5242;
constexpr int endOfText = 1 << 30;

// One string for each code point. A last character that is cut short claims more bytes than there
// are, so its end is held at the end of the text.
std::vector<std::string> charactersOf(const std::string& text) {
    std::vector<std::string> all;
    for (const char *at = text.c_str(), *end = at + text.size(); at < end;) {
        const char* next = g_utf8_next_char(at);
        all.emplace_back(at, std::min(next, end));
        at = next;
    }
    return all;
}

// The last range that holds the letter decides. With "a-z^x" an "x" is first let in by a-z, then
// refused behind the "^". A letter in no range is refused, unless the filter begins with "^": then
// it starts as allowed.
bool allows(const std::string& filter, const std::string& letter) {
    if (filter.empty()) return true;
    auto marks = charactersOf(filter);
    auto code = [](const std::string& each) { return g_utf8_get_char(each.c_str()); };
    gunichar wanted = code(letter);
    bool letIn = true, result = marks.front() == "^";
    for (std::size_t i = 0; i < marks.size(); ++i) {
        if (marks[i] == "^") {
            letIn = !letIn;
            continue;
        }
        auto take = [&] {
            if (marks[i] == "\\" && i + 1 < marks.size()) ++i;
            return code(marks[i]);
        };
        gunichar first = take(), last = first;
        // A dash makes a range only with something behind it: in "a-" it stands for itself.
        if (i + 2 < marks.size() && marks[i + 1] == "-") {
            i += 2;
            last = take();
        }
        if (wanted >= first && wanted <= last) result = letIn;
    }
    return result;
}

std::string clipboardText() {
    char* text = SDL_GetClipboardText();
    std::string result = text ? text : "";
    SDL_free(text);
    return result;
}

// Takes the prefix off only if a key remains behind it, so "Shift+" alone stays whole.
bool cut(std::string_view& key, std::string_view start) {
    if (!key.starts_with(start) || key.size() == start.size()) return false;
    key.remove_prefix(start.size());
    return true;
}

} // namespace

TextInput::TextInput(float width, float height, TextStyle style) : size{width, height} {
    childrenTouchable = false;
    // Even an empty text has one stop, at 0. Other methods call stops.back() without asking, so
    // the list must never be empty.
    stops = stopsIn(text_);
    setStyle(style);
    on(Focus::in, this, &TextInput::onFocus);
    on(Focus::out, this, &TextInput::onBlur);
    on(Keys::down, this, &TextInput::onKey);
    on(Keys::typed, this, &TextInput::onTyped);
    on(Keys::composing, this, &TextInput::onComposing);
    on(Pointer::press, this, &TextInput::onPress);
}

void TextInput::setText(std::string text) {
    if (text == text_) return;
    // Dropped before the text changes, or show() would put the old unfinished word into the new
    // text. The word itself isn't kept.
    takeComposed();
    text_ = base::mended(std::move(text));
    stops = stopsIn(text_);
    caret_ = anchor = stops.back().unit;
    show();
}

void TextInput::setStyle(const TextStyle& wanted) {
    style = wanted;
    TextStyle plain = style;
    // On a single line show() aligns by moving the whole line, so the line itself is laid out from
    // the left.
    plain.align = Align::left;
    line->setStyle(plain);
    plain.color = {quiet};
    placeholder->setStyle(plain);
    drawFrame();
}

void TextInput::setWidth(float width) {
    size.x = width;
    drawFrame();
}

void TextInput::setHeight(float height) {
    size.y = height;
    drawFrame();
}

void TextInput::setIcon(const Ref<Image>& picture) {
    auto icon = make<Picture>(picture);
    add(icon, 0);
    // Centred on x = 32: a picture 24 wide stands at 20 and ends at 44, well before the text at
    // 64.
    icon->place(32 - picture->width() / 2, (size.y - picture->height()) / 2);
    icon->alpha = 0.7f;
    setStart(64);
}

void TextInput::setStart(float x) {
    start = x;
    show();
}

void TextInput::setMasked(bool value) {
    masked = value;
    show();
}

void TextInput::setWrapping(bool value) {
    wrapping = value;
    show();
}

void TextInput::setWrong(bool value) {
    if (wrong == value) return;
    wrong = value;
    drawFrame();
}

void TextInput::setEnabled(bool enabled) {
    touchable = enabled;
    if (!enabled && hasFocus()) stage()->setFocus(nullptr);
}

std::string TextInput::selectedText() const {
    return base::part(text_, std::min(caret_, anchor), std::max(caret_, anchor));
}

// Takes any numbers: snapped() turns a negative one into 0 and one behind the end into the last
// stop. `from` becomes the anchor and `to` the caret, so `from` may be the larger.
void TextInput::select(int from, int to) {
    anchor = snapped(from);
    caret_ = snapped(to);
    show();
}

void TextInput::focus() {
    if (stage()) stage()->setFocus(this);
}

bool TextInput::hasFocus() const { return stage() && stage()->focus() == this; }

void TextInput::left() {
    // Stands for what it was before it left.
    if (Stage::current().focus() == this) Stage::current().setFocus(nullptr);
}

// --- The text ---

std::vector<TextInput::Stop> TextInput::stopsIn(const std::string& text) {
    auto letters = charactersOf(text);
    // Pango describes the places around the characters, one more than there are characters: "ab"
    // has three.
    std::vector<PangoLogAttr> attributes(letters.size() + 1);
    pango_get_log_attrs(text.c_str(), static_cast<int>(text.size()), -1, pango_language_get_default(),
                        attributes.data(), static_cast<int>(attributes.size()));
    std::vector<Stop> stops;
    int unit = 0;
    for (std::size_t i = 0; i <= letters.size(); ++i) {
        const PangoLogAttr& at = attributes[i];
        bool isEnd = i == 0 || i == letters.size();
        bool isBound = i > 0 && letters[i - 1] == "\u17D2"; // Khmer: the next consonant hangs below
        if ((at.is_cursor_position && !isBound) || isEnd) {
            stops.push_back({unit, at.is_word_start || isEnd, bool(at.backspace_deletes_character)});
        }
        // Pango counts code points but stops count UTF-16 units, so an emoji beyond U+FFFF moves
        // the unit on by two.
        if (i < letters.size()) unit += base::length(letters[i]);
    }
    return stops;
}

// No emoji is cut in the middle of its signs: the rest may be another one.
std::string TextInput::fitting(const std::string& more, int replaced) const {
    if (limit <= 0) return more;
    // What is replaced makes room again: with a limit of 10, a text of 8 and 3 selected, 5 units
    // fit. If the program has set a text beyond the limit, room can be negative, and then nothing
    // fits.
    int room = limit - stops.back().unit + replaced, fits = 0;
    for (const Stop& stop : stopsIn(more)) {
        if (stop.unit <= room) fits = stop.unit;
    }
    return base::part(more, 0, fits);
}

int TextInput::snapped(int unit) const {
    int result = 0;
    for (const Stop& stop : stops) {
        if (stop.unit <= unit) result = stop.unit;
    }
    return result;
}

// The nearest stop strictly before or after the unit, or the start or end of the text if there is
// none. In "ab cd" the word stops are 0, 3 and 5: from 4, a step by word goes left to 3 or right
// to 5.
int TextInput::beside(int unit, int direction, bool word) const {
    int before = 0;
    for (const Stop& stop : stops) {
        if (word && !stop.word) continue;
        if (direction > 0 && stop.unit > unit) return stop.unit;
        if (stop.unit < unit) before = stop.unit;
    }
    return direction > 0 ? stops.back().unit : before;
}

void TextInput::insert(const std::string& typed) {
    std::string taken;
    for (auto& letter : charactersOf(base::mended(typed))) {
        // Control characters are dropped before the filter is asked; a line pasted as "a\nb"
        // becomes "ab" unless the field wraps.
        bool isCommand = g_unichar_iscntrl(g_utf8_get_char(letter.c_str())) && !(wrapping && letter == "\n");
        if (!isCommand && allows(filter, letter)) taken += letter;
    }
    int from = std::min(caret_, anchor), to = std::max(caret_, anchor);
    taken = fitting(taken, to - from);
    composed.clear();
    // When nothing passes, the selection stays and `changed` isn't raised, but the composed word
    // is gone and has to vanish from the screen.
    if (taken.empty()) {
        show();
    } else {
        replace(from, to, taken);
    }
}

void TextInput::erase(int from, int to) {
    if (from != to) replace(std::min(from, to), std::max(from, to), "");
}

// Needs from <= to. The stops are rebuilt before the caret is set, because snapped() and beside()
// read them: "ab" put in at 3 asks for the first stop behind 4, which is 5 or, if a following mark
// joins the "b", a later one. Listeners are told last, when text, caret and drawing agree.
void TextInput::replace(int from, int to, const std::string& by) {
    text_ = base::part(text_, 0, from) + by + base::part(text_, to, endOfText);
    stops = stopsIn(text_);
    // A mark joins the letter before it: the caret stands behind both.
    caret_ = anchor = by.empty() ? snapped(from) : beside(from + base::length(by) - 1, 1, false);
    setWrong(false);
    show();
    raise(changed);
}

// --- Keys and pointer ---

void TextInput::onFocus() {
    Stage::current().wantsText = true;
    blinking.restart();
    drawFrame();
}

void TextInput::onBlur() {
    Stage::current().wantsText = false;
    lastPress = -1s; // the next press is a first one
    blinking.stop();
    // An unfinished word is kept as if it had been typed. With none, this only draws again. The
    // selection is dropped afterwards, since insert() still needs it.
    insert(takeComposed());
    anchor = caret_;
    drawFrame();
}

void TextInput::onKey(KeyEvent& event) {
    std::string_view key = event.key;
    // The prefixes are read in this order, so a key with both has to come as "Shift+Ctrl+Left".
    bool extend = cut(key, "Shift+"), control = cut(key, "Ctrl+");
    // What is typed here is no command to anyone else.
    if (doKey(key, extend, control) || key.size() == 1 || key == "Space") event.stop();
}

bool TextInput::doKey(std::string_view key, bool extend, bool control) {
    int from = std::min(caret_, anchor), to = std::max(caret_, anchor);
    auto go = [&](int place) {
        select(extend ? anchor : place, place);
        return true;
    };
    // A plain arrow doesn't step from the caret while something is selected, but goes to that
    // edge: with 2 to 6 selected, Left gives 2 and Right 6.
    bool jumps = from != to && !extend && !control;
    if (key == "Left") return go(jumps ? from : beside(caret_, -1, control));
    if (key == "Right") return go(jumps ? to : beside(caret_, 1, control));
    if (key == "Home") return go(0);
    if (key == "End") return go(stops.back().unit);
    if (key == "Delete") {
        erase(from, from == to ? beside(to, 1, control) : to);
        return true;
    }
    if (key == "Backspace") {
        int start = from;
        if (from == to && from > 0) {
            // With nothing selected, backspace asks the stop at the caret. If that one peels, only
            // the last unit goes: of a letter with a combining mark, ending at 2, the letter stays
            // up to 1. Otherwise the whole letter goes, or with Ctrl everything back to the start
            // of the word.
            auto here = std::find_if(stops.begin(), stops.end(), [&](auto& each) { return each.unit == to; });
            bool peels = here != stops.end() && here->peels && !control;
            start = peels ? base::length(base::part(text_, 0, to - 1)) : beside(to, -1, control);
        }
        erase(start, to);
        return true;
    }
    if (key == "Tab") {
        leaveByTab(extend);
        return true;
    }
    if (wrapping && (key == "Up" || key == "Down")) return go(besideLine(key == "Up" ? -1 : 1));
    if (wrapping && (key == "Return" || key == "Keypad Enter")) {
        insert("\n");
        return true;
    }
    if (key == "Return" || key == "Keypad Enter") {
        raise(entered);
        // The event isn't stopped, so others can still use the return key.
        return false;
    }
    if (!control) return false;
    if (key == "A") selectAll();
    if (key == "V") insert(clipboardText());
    // A masked text is neither copied nor cut, though the key still counts as handled below.
    if ((key == "C" || key == "X") && from != to && !masked) {
        SDL_SetClipboardText(selectedText().c_str());
        if (key == "X") erase(from, to);
    }
    return key == "A" || key == "V" || key == "C" || key == "X";
}

void TextInput::onComposing(KeyEvent& event) {
    composed = base::mended(event.key);
    // The first composed letters replace the selection as typed ones would. That leaves caret and
    // anchor together, so further steps of the same word erase nothing.
    if (!composed.empty()) erase(anchor, caret_);
    show();
}

// Input methods hold a word back until it ends, and know nothing of fields.
std::string TextInput::takeComposed() {
    std::string word = std::exchange(composed, "");
    if (!word.empty()) Stage::current().composedIsTaken(word);
    return word;
}

void TextInput::onPress() {
    focus();
    // Has to come before unitAt(): only when the line shows text_ alone do its units match those
    // of text_.
    insert(takeComposed());
    base::Time now = base::Loop::current().now();
    // lastPress begins at -1s and returns there on blur, so a press at time 0 is still a whole
    // second after it and can't count as a second one.
    bool again = now - lastPress < 400ms;
    lastPress = now;
    int unit = unitAt(pointer());
    again ? selectAll() : select(unit, unit);
    // The pointer may leave the field while it selects.
    if (!again && stage()) stage()->on(Pointer::move, this, &TextInput::onDrag);
}

void TextInput::onDrag() {
    Stage& root = Stage::current();
    if (root.isPressed() && hasFocus()) {
        select(anchor, unitAt(pointer()));
    } else {
        // The release itself isn't heard; the first move after it ends the drag.
        root.off(Pointer::move, this, &TextInput::onDrag);
    }
}

// Collects the visible, touchable fields in the order of the tree and goes round in it: of three,
// going back from place 0 gives (0 + 2) % 3 = 2. If no group up to the root holds a second field,
// the focus stays.
void TextInput::leaveByTab(bool back) {
    std::vector<TextInput*> all;
    auto collect = [&](auto& self, const Sprite& inside) -> void {
        for (Node* each : inside.children()) {
            if (!each->visible) continue;
            if (auto* input = dynamic_cast<TextInput*>(each)) {
                if (input->touchable) all.push_back(input);
            } else if (auto* sprite = dynamic_cast<Sprite*>(each)) {
                self(self, *sprite);
            }
        }
    };
    // Only those that stand with it in the smallest group that has another one.
    for (const Sprite* group = parent(); group && all.size() < 2; group = group->parent()) {
        all.clear();
        collect(collect, *group);
    }
    auto here = std::find(all.begin(), all.end(), this);
    if (all.size() < 2 || here == all.end()) return;
    auto place = static_cast<std::size_t>(here - all.begin());
    Ref<TextInput> next = all[(place + (back ? all.size() - 1 : 1)) % all.size()];
    next->focus();
    next->selectAll();
}

// --- The look ---

// Dots stand as far apart as in the drawings of the house, where letters are 20 high.
static float dotStep(const TextStyle& style) { return style.size * 0.9f; }

float TextInput::placeOf(int unit) const {
    if (!masked) return line->placeOf(unit).x;
    // A masked line is empty and can't be asked, so the stops before the unit are counted: with
    // letters of 20 a dot takes 18, and the place behind three letters is 54.
    auto before = std::count_if(stops.begin(), stops.end(), [&](auto& each) { return each.unit < unit; });
    return static_cast<float>(before) * dotStep(style);
}

int TextInput::unitAt(Point place) const {
    place.x -= window->x + line->x;
    // A single line is asked at a fixed height, so a pointer above or below it still finds the
    // letter at its x.
    if (!masked) return line->unitAt({place.x, wrapping ? place.y - line->y : 1});
    // Rounds to the nearer gap between dots: with a step of 18, x = 30 is 1.67 steps and gives
    // stop 2. Beyond the last dot it is the last stop.
    auto index = static_cast<int>(std::lround(std::max(0.0f, place.x) / dotStep(style)));
    return stops[static_cast<std::size_t>(std::min(index, static_cast<int>(stops.size()) - 1))].unit;
}

int TextInput::besideLine(int direction) const {
    Point here = line->placeOf(caret_);
    float high = line->textHeight() / static_cast<float>(line->lines());
    // Aims at the middle of the neighbouring line: from a line at y = 24 that is 24 high, up asks
    // at 12 and down at 60.
    return line->unitAt({here.x, here.y + high * (0.5f + static_cast<float>(direction))});
}

void TextInput::drawFrame() {
    Rect area{0, 0, size.x, size.y};
    drawing().clear();
    drawing().round(area, radius, wrong ? red : hasFocus() ? gold : ink);
    // Covers all but the outer 2.5 units of the first shape, which remain as the frame.
    drawing().round({edge, edge, size.x - 2 * edge, size.y - 2 * edge}, radius - edge, ground);
    show();
}

void TextInput::show() {
    int from = std::min(caret_, anchor), to = std::max(caret_, anchor);
    // What wouldn't be taken doesn't show.
    std::string held = fitting(composed);
    std::string shown = base::part(text_, 0, caret_) + held + base::part(text_, caret_, endOfText);
    line->setText(masked ? "" : shown);
    placeholder->visible = shown.empty();
    int last = masked ? stops.back().unit : base::length(shown);
    int caret = masked ? caret_ : caret_ + base::length(held);
    // Marks either the selection or the composed word: with the caret at 3 and two composed units
    // it is 3 to 5. In a masked field both ends are the caret then, so no word is underlined.
    int markFrom = from, markTo = composed.empty() ? to : caret;
    if (wrapping) return showLines(markFrom, markTo, caret);
    // One dot is like the other: those of the composed letters may as well stand at the end.
    std::size_t dotCount = masked ? stops.size() - 1 + charactersOf(held).size() : 0;
    float composedDots = masked ? static_cast<float>(dotCount + 1 - stops.size()) * dotStep(style) : 0;

    float room = size.x - start - inset, middle = size.y / 2;
    window->x = start;
    window->setClip(Rect{-2, 0, room + 4, size.y});
    float share = style.align == Align::left ? 0 : style.align == Align::center ? 0.5f : 1;
    float whole = placeOf(last) + composedDots + barGap + barWidth;
    float barPlace = placeOf(caret) + composedDots + barGap;
    // A text that fits is aligned in the spare room: 200 of 260, centred, starts at 30. A longer
    // one moves only as far as the caret needs: with 400 in 260 and the caret at 300, x must lie
    // between -140 and -42.5, so 0 becomes -42.5 and the bar just touches the right edge.
    line->x = whole <= room ? (room - whole) * share
                            : std::clamp(line->x, std::max(room - whole, -barPlace),
                                         std::min(0.0f, room - barWidth - barPlace));
    placeholder->x = (room - placeholder->textWidth()) * share;
    float baseline = middle + style.size * 0.375f;
    line->y = baseline - line->baseline();
    placeholder->y = baseline - placeholder->baseline();

    dots->x = marks->x = line->x;
    dots->drawing().clear();
    for (std::size_t i = 0; i < dotCount; ++i) {
        dots->drawing().circle({(static_cast<float>(i) + 0.45f) * dotStep(style), middle}, style.size / 4,
                               style.color);
    }

    float high = style.size * 1.2f;
    marks->drawing().clear();
    marks->visible = hasFocus() && markFrom != markTo;
    if (marks->visible) {
        float first = placeOf(markFrom), width = placeOf(markTo) - first;
        if (composed.empty()) {
            marks->drawing().rect({first, middle - high / 2, width, high}, 0x315A80);
        } else {
            marks->drawing().rect({first, baseline + 3, width, 1.5f}, style.color);
        }
    }
    bar->drawing().clear();
    bar->drawing().rect({0, 0, barWidth, high}, gold);
    bar->place(line->x + barPlace, middle - high / 2);
    bar->visible = hasFocus();
    // Beyond this stage() isn't null, since hasFocus() has asked for it. Restarting the timer
    // keeps the caret lit while someone types.
    if (!hasFocus()) return;
    blinking.restart();
    stage()->textPlace = boundsIn(stage());
}

void TextInput::showLines(int markFrom, int markTo, int caret) {
    constexpr float margin = 16;
    float room = size.x - start - inset, seen = size.y - 2 * margin;
    line->setField(room);
    placeholder->setField(room);
    window->x = start;
    window->setClip(Rect{-2, margin - 4, room + 4, seen + 8});
    float all = line->textHeight(), high = all / static_cast<float>(line->lines());
    Point place = line->placeOf(caret);
    line->y = std::clamp(line->y, margin + std::max(-place.y, std::min(0.0f, seen - all)),
                         margin + std::min(0.0f, seen - place.y - high));
    placeholder->y = margin;

    marks->y = line->y;
    marks->drawing().clear();
    marks->visible = hasFocus() && markFrom != markTo;
    for (std::size_t i = 0; marks->visible && i + 1 < stops.size(); ++i) {
        if (stops[i].unit < markFrom || stops[i].unit >= markTo) continue;
        Point from = line->placeOf(stops[i].unit), to = line->placeOf(stops[i + 1].unit);
        // The last letter of a line has its next stop on the line below, so their difference is no
        // width; a strip a third of the letter size stands for it.
        marks->drawing().rect({from.x, from.y, to.y > from.y ? style.size / 3 : to.x - from.x, high},
                              0x315A80);
    }
    bar->drawing().clear();
    bar->drawing().rect({0, 0, barWidth, style.size * 1.2f}, gold);
    bar->place(place.x + barGap, line->y + place.y + (high - style.size * 1.2f) / 2);
    bar->visible = hasFocus();
    if (!hasFocus()) return;
    blinking.restart();
    stage()->textPlace = boundsIn(stage());
}

// The timer also notices when the field has been hidden while it holds the focus, as no event here
// tells of it.
void TextInput::blink() {
    if (isShown()) {
        bar->visible = !bar->visible;
    } else {
        Stage::current().setFocus(nullptr); // something hid it: the phone's keyboard goes too
    }
}

} // namespace stage
