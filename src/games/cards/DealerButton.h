#pragma once
#include "base/Timer.h"
#include "net/User.h"
#include "ui/TextureButton.h"

namespace cards {

// The button with which the dealer starts the next match. Only he sees it: at once at a table that he has
// just joined, and after a match when everybody has had a moment to look at the result. What he asks for may
// come to nothing: then he can ask again.
class DealerButton : public ui::TextureButton {
public:
    DealerButton();

    void setDisplayDealerButton(net::Id dealer);
    void asked(); // for a match, or it has begun
    void matchOver();
    void leaveTable();
    bool isPausing() const { return pause.isRunning(); }

    base::Call<> onPause;    // the moment after a match is over
    base::Call<bool> onShow; // whether it shows from now on

private:
    void showIfMine();
    void setShown(bool isOn);

    net::Id dealer = 0;
    base::Timer pause{std::chrono::seconds(5), this, &DealerButton::endPause, 1};
    // The others have half of this to agree.
    base::Timer answer{std::chrono::seconds(20), this, &DealerButton::showIfMine, 1};
    void endPause();
};

} // namespace cards
