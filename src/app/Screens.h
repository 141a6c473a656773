#pragma once
#include "device/Device.h"
#include "stage/Motion.h"
#include "ui/CompoNotify.h"
#include "ui/Marquee.h"
#include "ui/Pages.h"

namespace app {

using stage::Ref;

// The screens of the program, of which one shows at a time, and what lies above them all: pages, the notice
// dialog and the ticker. The next screen slides in while the last one goes off to the other side.
class Screens : public base::Tied {
public:
    explicit Screens(stage::Sprite& root);

    stage::Sprite* current() const { return shown; }
    bool isSliding() const { return sliding && sliding->isPlaying(); }
    void begin(stage::Sprite* first);
    void slideTo(stage::Sprite* next, bool forward); // nothing when it shows already
    void finishSlide();                              // what slides in is there
    void arrive(stage::Sprite* next);                // at once
    void replace(stage::Sprite* anew);               // the one that shows, whatever lies over it
    base::Call<stage::Sprite*> onSlide;              // it begins
    base::Call<stage::Sprite*> onSlideEnd;           // after onArrival
    base::Call<stage::Sprite*> onArrival;

    // The table's questions lie above the pages, of which none closes for them.
    const Ref<ui::Pages> pages, questions;
    // The notice dialog, raised to the top.
    ui::CompoNotify& compoNotify();
    ui::CompoNotify* openNotice() const { return notify && notify->visible ? notify.get() : nullptr; }
    // In place of the system's message box, above all screens and their questions.
    void alert(const device::Alert& alert);
    // A screen that arrives puts away what was shown before: a notice that comes meanwhile waits for it.
    void notice(const std::string& text);
    void showMessageAdmin(const std::string& text, int repeat);

    // The back key closes what lies on top, and never the program. Where nothing does, the screen takes it.
    void back();
    base::Call<stage::Sprite*> onBack;
    void rest(base::Time time); // in which nothing takes a tap or the back key

private:
    void onClosing();
    Ref<ui::CompoNotify> addNotify(const char* name);
    void raisePages();

    stage::Sprite& root;
    Ref<stage::Sprite> shown;
    Ref<stage::Motion> sliding;
    Ref<ui::CompoNotify> notify, nativeAlert;
    Ref<ui::ScrollingMessage> ThongBaoAdmin; // the ticker
    std::string waiting;
    // Lies over everything for a moment after something has begun to close, or has come up by itself.
    Ref<stage::Sprite> shield = root.addNew<stage::Sprite>("shield");
    base::Timer resting{base::Time(0), this, [this] { shield->visible = false; }, 1};
};

} // namespace app
