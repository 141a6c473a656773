#pragma once
#include "ui/Overlay.h"
#include "ui/ZVSprite.h"

namespace ui {

// All that has opened over a screen: the last one lies on top, and it alone moves. Each page is made when it
// is first wanted, and there is one by a name:
//
//     host.pages().raised<CompoLeaderBoard>("compoLeaderBoard", host).show();
class Pages : public ZVSprite {
public:
    Pages();

    template <class Page, class... Args> Page& raised(const char* pageName, Args&&... args) {
        if (!child(pageName)) addNew<Page>(pageName, std::forward<Args>(args)...);
        bringToFront(child(pageName));
        return *made<Page>(pageName);
    }
    // Null before that.
    template <class Page> Page* made(const char* pageName) const {
        return dynamic_cast<Page*>(child(pageName));
    }

    Overlay* top() const; // null when none is open
    // The back key: the top one takes a step back, or closes. False when none is open.
    bool handleBack();
    // All at once, with what they still hold of the player: another screen takes the place of the one below.
    void putAway();

private:
    std::vector<Overlay*> all() const;
    void rest();
};

} // namespace ui
