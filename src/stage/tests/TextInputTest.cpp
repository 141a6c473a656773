/*
 * Drives a text field through its stage, as a window would: keys, typed text and pointer events go
 * to the root, which hands them to the focused field. The tests then read back the text, the
 * caret, the selection and the events the field sent. Because the root routes the input, a field
 * must have the focus before keys or text reach it. The clipboard test also needs a real window,
 * and what the stage wants from the keyboard is read from its wantsText.
 */
#include "stage/TextInput.h"
#include "kit/Kit.h"
#include "stage/Window.h"

using namespace stage;

namespace {

class TextInputTest : public LoopTest {
protected:
    Ref<Stage> root = make<Stage>();
    Ref<TextInput> input = root->addNew<TextInput>("input");

    void press(std::initializer_list<const char*> keys) {
        for (auto key : keys) root->pressKey(key);
    }
};

TEST_F(TextInputTest, TakesWhatItsFilterAndLimitAllow) {
    // Limits count UTF-16 units: the playing card takes two, so after "ab" it would need 4 of the
    // 3 allowed, and the flag takes four, which makes 6 of 5. A sign that does not fit whole is
    // left out whole. In a filter, ^ turns what follows it into exceptions, so "a-z^x" takes w and
    // y but not x. The line break is dropped because this field has one line.
    struct {
        const char* filter;
        int limit;
        const char* typed;
        const char* taken;
    } cases[] = {
        {"", 0, "Thu Hà\n🂡", "Thu Hà🂡"},
        {"0-9", 0, "a1,2٣", "12"},
        {"0-9,", 4, "1,234,567", "1,23"},
        {"A-Za-z\\-", 0, "x-Y 0", "x-Y"},
        {"^<>", 0, "<b>ế</b>", "bế/b"},
        {"a-z^x", 0, "wxy", "wy"},
        {"", 0, "x\xe1\xba", "x\xef\xbf\xbd"},
        {"", 3, "ab🂡", "ab"}, // half of it would fit
        {"", 5, "ab🇻🇳", "ab"},
    };
    input->focus();
    for (auto& each : cases) {
        input->setText("");
        input->filter = each.filter;
        input->limit = each.limit;
        root->typeText(each.typed);
        EXPECT_EQ(input->text(), each.taken) << each.filter;
    }
    // Filter and limit bind what is typed, not setText; a text already over the limit stays whole
    // but takes no more letters.
    input->limit = 2;
    input->setText("set by the program");
    EXPECT_EQ(input->text(), "set by the program");
    root->typeText("x");
    EXPECT_EQ(input->text(), "set by the program");
}

TEST_F(TextInputTest, EditsWithKeys) {
    int changes = 0, returns = 0, commands = 0;
    input->on(TextInput::changed, root.get(), [&] { ++changes; });
    input->on(TextInput::entered, root.get(), [&] { ++returns; });
    root->on(Keys::down, root.get(), [&] { ++commands; });
    input->focus();
    input->setText("một hai ba");
    EXPECT_EQ(changes, 0);

    // The first key leaves "một hai b". Two steps left by words put the caret before "hai", and
    // the step right selects the word together with its space.
    press({"Backspace", "Ctrl+Left", "Ctrl+Left", "Shift+Ctrl+Right"});
    EXPECT_EQ(input->selectedText(), "hai ");
    root->typeText("2 ");
    EXPECT_EQ(input->text(), "một 2 b");
    press({"Home", "Delete", "Shift+End"});
    EXPECT_EQ(input->selectedText(), "ột 2 b");
    // Left drops the selection and goes to its start, where Backspace finds nothing to take.
    press({"Left", "Backspace"});
    EXPECT_EQ(input->text(), "ột 2 b");
    // The first Backspace, the typed "2 " and Delete; setText and the Backspace at the start do
    // not count.
    EXPECT_EQ(changes, 3);
    // Keys that the field uses up do not get through to the stage's listener.
    EXPECT_EQ(commands, 0);
    press({"Return", "Escape"});
    EXPECT_EQ(returns, 1);
    EXPECT_EQ(commands, 2); // the back key still closes the dialog

    // A syllable is one step for the caret, but its last mark can be taken back alone.
    input->setText("ខ្ញុំ");
    press({"Left"});
    EXPECT_EQ(input->caret(), 0);
    press({"End", "Backspace"});
    EXPECT_EQ(input->text(), "ខ្ញុ");

    // Text still being composed is shown but is not part of text() until it is typed.
    input->setText("x");
    root->composeText("ươ");
    EXPECT_EQ(input->text(), "x");
    root->typeText("ương");
    EXPECT_EQ(input->text(), "xương");
}

TEST_F(TextInputTest, TheBackKeyTakesAnEmojiWithAllItsSigns) {
    input->focus();
    for (auto emoji :
         {"😀", "🇻🇳", "👨‍👩‍👧‍👦", "👍🏽", "1️⃣", "❤️", "❤️‍🔥"}) {
        // Two of the same side by side, so that taking too much or too little shows.
        input->setText(std::string("a") + emoji + emoji);
        press({"Backspace"});
        EXPECT_EQ(input->text(), std::string("a") + emoji);
        press({"Left", "Delete"});
        EXPECT_EQ(input->text(), "a");
    }
}

TEST_F(TextInputTest, HoldsSeveralLinesAndMovesWithTheCaret) {
    input->setWrapping(true);
    input->setHeight(90);
    input->focus();
    root->typeText("một hai ba bốn năm sáu bảy tám chín mười");
    press({"Return"});
    root->typeText("hết");
    EXPECT_THAT(input->text(), testing::EndsWith("mười\nhết"));
    auto line = input->find<Text>("line");
    EXPECT_GE(line->lines(), 3);
    // The text has moved up to keep the caret in sight at the bottom; the six steps up bring its
    // beginning back.
    EXPECT_LT(line->y, 0);
    for (int i = 0; i < 6; ++i) press({"Up"});
    EXPECT_GT(line->y, 0);
    root->pressPointer({25, 75}); // the last line that shows
    press({"Down"});
    EXPECT_GT(input->caret(), 10);
    press({"Ctrl+A", "Delete"});
    EXPECT_EQ(input->text(), "");
    EXPECT_GT(line->y, 0);
}

TEST_F(TextInputTest, CopiesAndPastesButNoPassword) {
    // Must be set before the window is made, since SDL chooses its video driver when it starts.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Window window(*root, "test");
    input->focus();
    input->setText("5,000");
    press({"Ctrl+A", "Ctrl+C", "End", "Ctrl+V"});
    EXPECT_EQ(input->text(), "5,0005,000");
    input->setText("secret");
    input->setMasked(true);
    // Cutting from a masked field leaves the clipboard alone, so it still holds "5,000", which
    // then replaces the secret.
    press({"Ctrl+A", "Ctrl+X", "Ctrl+V"});
    EXPECT_EQ(input->text(), "5,000");
}

TEST_F(TextInputTest, IsEnteredAndLeft) {
    auto second = root->addNew<TextInput>("second");
    second->place(0, 100);
    int closings = 0;
    second->on(Keys::closed, root.get(), [&] { ++closings; });
    input->setText("abcdef");
    input->setMasked(true);

    // The dots begin at 20 and are 18 wide, so at(2) is x = 56, the edge behind the second one.
    auto at = [&](float x) { return Point{20 + x * 18, 30}; };
    root->pressPointer(at(2));
    EXPECT_TRUE(root->wantsText);
    EXPECT_EQ(input->caret(), 2);
    // y = 200 is outside the field, yet the selection goes on following the pointer until the
    // release.
    root->movePointer({at(4).x, 200});
    EXPECT_EQ(input->selectedText(), "cd");
    root->releasePointer(at(4));
    root->movePointer(at(0));
    EXPECT_EQ(input->selectedText(), "cd");

    press({"Tab"});
    EXPECT_EQ(root->focus(), second.get());
    EXPECT_TRUE(root->wantsText);
    root->closeKeyboard();
    EXPECT_EQ(closings, 1);
    EXPECT_FALSE(root->wantsText);

    input->focus();
    root->pressPointer({1000, 600});
    EXPECT_EQ(root->focus(), nullptr);

    input->focus();
    input->removeFromParent();
    EXPECT_EQ(root->focus(), nullptr);
    EXPECT_FALSE(root->wantsText);

    second->focus();
    // Nothing tells the stage of a hidden field at once, so time has to pass before it gives up
    // the keyboard.
    second->visible = false;
    advance(1s);
    EXPECT_FALSE(root->wantsText);
}

} // namespace
