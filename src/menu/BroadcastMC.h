#pragma once
#include "base/Timer.h"
#include "menu/MenuHost.h"
#include "stage/Clip.h"
#include "stage/Motion.h"
#include "stage/Text.h"
#include <deque>

namespace menu {

using stage::Ref;
using namespace std::chrono_literals;

// The strip below the header that what happens in the club runs through. It asks for news all the time, runs
// each as often as the club wants, and is there only while one runs. A tap opens the page that belongs to it.
class BroadcastMC : public ui::ZVSprite {
public:
    explicit BroadcastMC(MenuHost& host);
    // Asks at once, and again after each period.
    void initBroadCastMessage();
    void fit(float room); // beside the tabs
    void onStartGetBoardCastMessage();
    // Entries of {Msg, RepeatTime, Target, Link}.
    void show(const base::Json& list);
    // The running one goes on from where it is, and the next question comes a whole period later.
    void enable();
    void disable();

private:
    struct Message {
        Ref<stage::Text> text;
        int left; // runs
        bool opens;
        std::string link;
    };
    void next();
    void onTap();

    MenuHost& host;
    Ref<stage::Clip> frame = addNew<stage::Clip>("frame", "BroadcastMC_Resource");
    Ref<stage::Sprite> container = addNew<stage::Sprite>("container");
    Ref<stage::Sprite> light = stage::make<stage::Sprite>(); // where the texts are seen
    float window = 0;                                        // its width
    std::deque<Message> messages;                            // the first one runs
    Ref<stage::Motion> run;
    bool isActive = false;
    base::Timer timerLoadBroadcastMessage{50s, this, &BroadcastMC::onStartGetBoardCastMessage};
};

} // namespace menu
