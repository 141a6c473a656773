/*
 * Replays the SDL events of input methods into a real window and checks what ends up in two
 * fields, a plain one and a masked one. Composing events carry the word as it stands so far, and
 * typed events carry finished text. The events pass through SDL's queue to the window, then to the
 * stage and the focused field. What matters is the order and the pauses: a word may come after the
 * key that ended it, may come twice, or may not come at all.
 */
#include "kit/Kit.h"
#include "stage/TextInput.h"
#include "stage/Window.h"
#include <SDL.h>

using namespace stage;

namespace {

// What reached the window of people who typed Vietnamese with ibus-unikey and with fcitx5-unikey. Both hold a
// word back until it ends, and the key that ends it comes before the word.
class TypingTest : public LoopTest {
protected:
    using Events = std::vector<SDL_Event>;

    TypingTest() {
        // The driver must be set before the window exists. That is why the window is an optional
        // that is filled here, while the stage and its fields are made before this body runs.
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        window.emplace(*root, "test");
        password->place(0, 100);
        password->setMasked(true);
        name->on(TextInput::entered, root.get(), [this] { sent = name->text(); });
    }

    static SDL_Event composing(std::string_view word) {
        SDL_Event event{.edit = {.type = SDL_TEXTEDITING}};
        // Leaves the last byte as the zero it was set to, so a long word is cut but still ends.
        word.copy(event.edit.text, sizeof(event.edit.text) - 1);
        return event;
    }
    static SDL_Event typed(std::string_view text) {
        SDL_Event event{.text = {.type = SDL_TEXTINPUT}};
        text.copy(event.text.text, sizeof(event.text.text) - 1);
        return event;
    }
    static SDL_Event key(SDL_Keycode code) { return {.key = {.type = SDL_KEYDOWN, .keysym = {.sym = code}}}; }
    static SDL_Event press(int x, int y) {
        return {.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = x, .y = y}};
    }
    static SDL_Event leave() {
        return {.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}};
    }
    static SDL_Event comeBack() {
        return {.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_GAINED}};
    }

    // Events of one call arrive with no time between them; the wait afterwards lets postponed work
    // run. Two calls therefore mean an answer that comes late. The loop hands on whatever SDL has
    // queued, including events of its own.
    void send(Events events) {
        for (SDL_Event& each : events) SDL_PushEvent(&each);
        for (SDL_Event event; SDL_PollEvent(&event);) window->handle(event);
        advance(20ms);
    }

    // Into the empty field of the name.
    void sendAnew(const Events& events) {
        for (auto& field : {name, password}) field->setText("");
        sent.clear();
        // The field has to be focused before the events come, for composing goes to the focused
        // field.
        name->focus();
        advance(20ms);
        send(events);
    }

    Ref<Stage> root = make<Stage>();
    Ref<TextInput> name = root->addNew<TextInput>("name"), password = root->addNew<TextInput>("password");
    std::optional<Window> window;
    std::string sent;
};

TEST_F(TypingTest, AFieldThatIsLeftKeepsTheWordThatWasBeingComposed) {
    // "left" takes the user away from the name, and the word must be there directly afterwards.
    // "then" holds what still comes in late: a repeated word must neither double in the name nor
    // land in the password. Where no typed event comes, the word is known just from the last
    // composing event.
    struct {
        const char* what;
        Events left, then;
    } cases[] = {
        {"ibus, press", {press(100, 130)}, {composing(""), typed("bình")}},
        {"fcitx5, press", {press(100, 130)}, {composing("")}},
        {"both, tab", {key(SDLK_TAB), typed("bình"), composing("")}, {}},
        {"tab with a late answer", {key(SDLK_TAB)}, {typed("bình"), composing("")}},
        // The word comes once more when the next field is entered.
        {"ibus, press elsewhere", {press(900, 600)}, {press(100, 130), composing(""), typed("bình")}},
        {"ibus, another window", {leave(), composing(""), typed("bình")}, {press(100, 130)}},
        {"fcitx5, another window", {leave(), composing("")}, {press(100, 130)}},
        {"ibus, and back", {leave(), comeBack(), composing(""), typed("bình")}, {press(100, 130)}},
    };
    for (auto& each : cases) {
        SCOPED_TRACE(each.what);
        sendAnew({composing("b"), composing("bi"), composing("bin"), composing("binh"), composing("bình")});
        EXPECT_EQ(name->text(), "");
        send(each.left);
        EXPECT_EQ(name->text(), "bình");
        send(each.then);
        // Typed into the password as usual, to show that dropping the late word did not swallow
        // the next one.
        send({composing("m"), composing("ma"), key(SDLK_RETURN), typed("ma"), composing("")});
        EXPECT_EQ(name->text(), "bình");
        EXPECT_EQ(password->text(), "ma");
    }
}

TEST_F(TypingTest, TheReturnKeySendsTheLastWordToo) {
    // Return arrives before "bạn" does, so the field must hold back its entered event until the
    // word is in.
    sendAnew({composing("chào"), typed("chào "), composing(""), composing("các"), typed("các "),
              composing(""), composing("ban"), composing("bạn"), key(SDLK_RETURN), typed("bạn"),
              composing("")});
    EXPECT_EQ(sent, "chào các bạn");
    // What is typed at last counts, not what was shown while composing.
    sendAnew({composing("ưindows"), key(SDLK_RETURN), typed("windows"), composing("")}); // no Vietnamese word
    EXPECT_EQ(sent, "windows");
    // Left has to wait for the word as well: it steps back from behind "bạn" to before the n, and
    // the next word goes in there.
    sendAnew({composing("bạn"), key(SDLK_LEFT), typed("bạn"), composing(""), composing("tôi"),
              key(SDLK_RETURN), typed("tôi"), composing("")});
    EXPECT_EQ(sent, "bạtôin");
}

TEST_F(TypingTest, TheSameWordCanBeTypedAgain) {
    // The name keeps "a" from composing alone, so a repeat of it may still be expected. The same
    // letter typed on purpose must not be taken for that repeat.
    sendAnew({composing("a"), press(100, 130), composing("")});
    send({composing("a"), key(SDLK_RETURN), typed("a"), composing("")});
    EXPECT_EQ(password->text(), "a");
    sendAnew({composing("a"), press(100, 130), composing("")});
    send({key(SDLK_a), typed("a")}); // with the method switched off
    EXPECT_EQ(password->text(), "a");
}

TEST_F(TypingTest, AWordIsComposedOnlyAsFarAsTheFieldTakesIt) {
    // "đi " uses three of the six units, which leaves room for "ngh". The line already shows the
    // cut while composing, so nothing disappears when the word is typed.
    name->limit = 6;
    sendAnew({typed("đi "), composing("nghiêng")});
    EXPECT_EQ(name->find<Text>("line")->text(), "đi ngh");
    send({key(SDLK_RETURN), typed("nghiêng"), composing("")});
    EXPECT_EQ(sent, "đi ngh");
}

TEST_F(TypingTest, WhoComesBackGoesOnWhereHeTyped) {
    // Text that comes while the window is away is dropped, and the caret is still at the start
    // afterwards.
    sendAnew({typed("Thu Hà"), key(SDLK_HOME), leave(), typed("lost"), comeBack(), typed("Lê ")});
    EXPECT_EQ(name->text(), "Lê Thu Hà");
    send({leave()});
    // A field that was disabled meanwhile does not get the focus back.
    name->setEnabled(false);
    send({comeBack()});
    EXPECT_EQ(root->focus(), nullptr);
}

TEST_F(TypingTest, CommandsAreWhereTheLayoutHasTheirLetters) {
    // The letter of the layout names the command if it is a Latin one, so the French A works at
    // the place of Q. Otherwise the place of the key decides, as for Khmer and Greek. A key mapped
    // to something that is no letter keeps its new meaning.
    struct {
        SDL_Scancode place;
        SDL_Keycode code;
        const char* name;
    } cases[] = {
        {SDL_SCANCODE_C, 0x1785, "Ctrl+C"},             // Khmer
        {SDL_SCANCODE_V, 0x3C9, "Ctrl+V"},              // Greek
        {SDL_SCANCODE_X, SDLK_SCANCODE_MASK, "Ctrl+X"}, // a vowel of two signs
        {SDL_SCANCODE_Q, SDLK_a, "Ctrl+A"},             // French
        {SDL_SCANCODE_A, SDLK_q, "Ctrl+Q"},
        {SDL_SCANCODE_C, SDLK_LEFT, "Ctrl+Left"}, // somebody's own
    };
    std::string heard;
    root->on(Keys::down, root.get(), [&](Event& event) { heard = static_cast<KeyEvent&>(event).key; });
    for (auto& each : cases) {
        send({{.key = {.type = SDL_KEYDOWN,
                       .keysym = {.scancode = each.place, .sym = each.code, .mod = KMOD_LCTRL}}}});
        EXPECT_EQ(heard, each.name);
    }
}

TEST_F(TypingTest, ACommandTypesNoLetter) {
    auto change = [](Uint32 type, SDL_Keycode code, SDL_Scancode place, int modifiers) {
        return SDL_Event{
            .key = {.type = type, .keysym = {.scancode = place, .sym = code, .mod = Uint16(modifiers)}}};
    };
    // With Ctrl held, the key selects everything, and the vowel that comes along must not replace
    // the selection. Once Ctrl is up, typing replaces it again.
    sendAnew({typed("ភ្នំពេញ"), change(SDL_KEYDOWN, 0x17B6, SDL_SCANCODE_A, KMOD_LCTRL), typed("ា")});
    EXPECT_EQ(name->selectedText(), "ភ្នំពេញ");
    send({change(SDL_KEYUP, SDLK_LCTRL, SDL_SCANCODE_LCTRL, 0), typed("ក")});
    EXPECT_EQ(name->text(), "ក");
}

// On Wayland.
TEST_F(TypingTest, MethodsStayOutOfAPassword) {
    // Into the password by the Tab key or by a press, as the end of composing looks different in
    // the two.
    Events ways[] = {{typed("bình"), composing(""), composing(""), key(SDLK_TAB)},
                     {press(100, 130), composing("")}};
    for (auto& way : ways) {
        sendAnew({composing("binh"), composing("bình")});
        send(way);
        // Without a method, but the keys go on making text.
        EXPECT_TRUE(SDL_IsTextInputActive());
        // The second "a" is meant, so equal letters in a row must both count.
        send({key(SDLK_b), typed("b"), key(SDLK_a), typed("a"), key(SDLK_a), typed("a"), key(SDLK_RETURN)});
        EXPECT_EQ(name->text(), "bình");
        EXPECT_EQ(password->text(), "baa");
    }
}

TEST_F(TypingTest, APasswordIsComposedInDots) {
    // Measured on the stage, as the dots are a drawing whose width tells how many there are.
    auto dots = [&] { return password->find("dots")->boundsIn(root.get()).width; };
    sendAnew({press(100, 130), typed("binh")});
    float typedDots = dots();
    password->setText("");
    // Two typed and two composed letters must look like four typed ones, and the line that shows
    // plain letters must stay empty.
    send({typed("bi"), composing("nh")});
    EXPECT_EQ(password->find<Text>("line")->text(), "");
    EXPECT_EQ(dots(), typedDots);
}

} // namespace
