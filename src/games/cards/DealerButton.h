#pragma once
#include "base/Timer.h"
#include "net/User.h"
#include "ui/TextureButton.h"

namespace cards {

// The button with which the dealer starts the next match. Only he sees it: at once at a table that he has
// just joined, and after a match when everybody has had a moment to look at the result.
class DealerButton : public ui::TextureButton {
public:
    DealerButton();

    void setDisplayDealerButton(net::Id dealer);
    void matchOver();
    void leaveTable();

    base::Call<> onPause; // the moment after a match is over

private:
    void showIfMine();

    net::Id dealer = 0;
    base::Timer pause{std::chrono::seconds(5), this, &DealerButton::endPause, 1};
    void endPause();
};

} // namespace cards
