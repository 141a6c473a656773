#include "net/VF.h"
#include "stage/Stage.h"
#include "stage/TextArea.h"
#include <ctime>

namespace net {

using namespace stage;

namespace {

// The text with two labels above it: one hides it below the edge of the screen, the other drags it about.
class LogArea : public Sprite {
public:
    LogArea() {
        for (auto& label : {hide, drag}) {
            label->childrenTouchable = false;
            label->hand = true;
            label->drawing().rect({0, 0, 30, 15}, {0x000000, 0.75f});
            auto text = label->addNew<Text>("text", label == hide ? "Hide" : "Drag",
                                            TextStyle{.size = 10, .align = Align::center});
            text->setField(30, Overflow::shrink);
        }
        hide->place(0, -15);
        drag->place(32, -15);
        hide->on(Pointer::click, this, &LogArea::toggle);
        drag->on(Pointer::press, this, [this] { startDrag(); });
        Stage::current().on(Pointer::release, this, [this] { stopDrag(); });
        Stage::current().on(Pointer::releaseOutside, this, [this] { stopDrag(); });
        resize(250, 150);
    }

    void resize(float width, float height) {
        drawing().clear();
        drawing().rect({0, 0, width, height}, {0x000000, 0.75f});
        lines->setField(width, Overflow::wrap, height);
        size = height;
        place(0, screenHeight - height);
    }

    Ref<TextArea> lines = addNew<TextArea>("lines", 0.0f, 0.0f, TextStyle{.size = 12, .weight = 400});

private:
    void toggle() {
        bool hidden = y == screenHeight;
        y = hidden ? screenHeight - size : screenHeight;
        hide->find<Text>("text")->setText(hidden ? "Hide" : "Show");
    }

    Ref<Sprite> hide = addNew<Sprite>("ToogleLog"), drag = addNew<Sprite>("DragLog");
    float size = 0;
};

LogArea& area() {
    Stage& root = Stage::current();
    auto* found = dynamic_cast<LogArea*>(root.child("vf-debug_txt"));
    if (!found) found = root.addNew<LogArea>("vf-debug_txt");
    return *found;
}

} // namespace

bool VF::isShowLog = false;

std::string VF::getCurrentTime() {
    std::time_t now = std::time(nullptr);
    char text[32] = "";
    std::strftime(text, sizeof(text), "%X", std::localtime(&now));
    return text;
}

void VF::showLog(const std::string& text, bool clear) {
    if (!isShowLog) return;
    LogArea& log = area();
    if (clear) log.lines->setText("");
    log.lines->append(getCurrentTime() + ": " + text + "\n");
    Stage::current().bringToFront(&log);
}

void VF::setShowLogSize(float x, float y, float width, float height, bool atBottom) {
    area().resize(width, height);
    if (!atBottom) area().place(x, y);
}

} // namespace net
