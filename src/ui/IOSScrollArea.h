#pragma once
#include "base/Timer.h"
#include "stage/Input.h"
#include "stage/Tick.h"
#include "ui/LongList.h"
#include "ui/ZVSprite.h"

namespace ui {

class IOSScrollThumb;

// Makes a content scroll under the finger or with the wheel: it follows a drag, resists past its ends, slides
// on after the release and springs back. The area stands above the content, where that is seen, in the same
// parent: in a drag it takes the pointer from the rows, so that they hear no clicks.
class IOSScrollArea : public ZVSprite {
public:
    static constexpr int VERTICAL = 1, HORIZONTAL = 2;

    IOSScrollArea(float width, float height, bool showThumb = true);

    // The content has to be in the area's parent already. Where it stands now is its rest position. Called
    // again, it begins anew.
    void Initialize(int type, stage::Node* content);
    // Puts the content back to its rest position, as after it was filled anew.
    void reset();

    bool isActive = true;    // takes presses and lets the content follow
    bool isPlaying = false;  // from the first frame of a drag until the content rests
    base::Call<> onComplete; // a slide has ended

protected:
    void reached() override;
    void left() override;

private:
    enum Zone { inRange, START, END };
    // One direction: vertical works on y and height, horizontal on x and width.
    struct Axis {
        IOSScrollArea* area;
        bool vertical;
        bool scrolls = false;
        float zero = 0;          // the rest position
        float origin = 0;        // of the content when the drag began
        float moves[2] = {0, 0}; // the last two steps of the drag
        float speed = 0;
        int sign = 0;
        bool running = false;

        float& place() const;
        float size() const;
        float room() const;
        float end() const; // the other rest position
        Zone stress() const;
        void follow(float way);
        void catchUp(float way); // a quick finger may be gone before the next frame
        void letGo();
        void tick();
        void snap(float to);
    };

    void rest();
    bool isUnderPointer();
    void onPress();
    void onMove();
    void onRelease();
    void onWheel(stage::PointerEvent& event);
    void onFrame();
    void drag();
    void momentum();
    void showThumbs();
    void showRows();
    void drawWindow();
    stage::Point pointerInParent() const;
    stage::Rect contentBox();

    Ref<stage::Node> item;
    Ref<stage::Sprite> window; // its mask
    bool goesOn = false;       // below the window, where it fades therefore
    Axis vertical{this, true}, horizontal{this, false};
    bool hasThumb;
    Ref<IOSScrollThumb> thumbV, thumbH;
    bool isPressed = false;
    stage::Point down;
    int countMove = 0;
    std::optional<LongList> rows; // of a content that holds others
    stage::Tick frames{this, &IOSScrollArea::onFrame};
    base::Timer slide{base::Time(8300), this, &IOSScrollArea::momentum};
};

// Shows how far the content has been scrolled, and fades away.
class IOSScrollThumb : public ZVSprite {
public:
    IOSScrollThumb(bool vertical, float room) : vertical(vertical), room(room) { touchable = false; }
    // 0 to 1 of the way; beyond, the thumb shrinks. `over` is how far past its end the content hangs.
    void show(float share, float length, float over);

private:
    bool vertical;
    float room;
};

} // namespace ui
