#pragma once
#include "ui/ZVSprite.h"

namespace ui {

// A popup that may stand in the queue of those that come up at the start: whenever it goes away, the next one
// is called.
class PopupItemSprite : public ZVSprite {
public:
    base::Call<> CallBackOpenNextPopup;

    void setVisible(bool shown);

protected:
    void left() override;

private:
    bool hasLeft = false;
};

} // namespace ui
