#pragma once
#include "session/Events.h"
#include "stage/Clip.h"
#include "ui/ZVSprite.h"

namespace cards {

using stage::Point;
using stage::Ref;

// Deals ("chia bài"): card backs fly from a pile in the middle to every seat, round by round. Each that lands
// raises DealCardEvent::FINISH with its round and its player, the last one of all FINISH_ALL after that.
class CompoChiaBai : public ui::ZVSprite {
public:
    struct Seat {
        int playerNo;
        Point first, step;   // where the first card lands, and how much further each next one
        float scale = 1.05f; // of the back, which is 58 wide
        float rotation = 0;
    };

    CompoChiaBai();
    void DealCards(const std::vector<Seat>& seats, int rounds);
    // Nothing more is raised.
    void stopDealCards();

private:
    void land(Ref<stage::Node> card, int round, int playerNo);

    Ref<stage::Clip> pile = addNew<stage::Clip>("ChiaBai_mc", "ChiaBai_mc");
    Ref<stage::Sprite> flying = addNew<stage::Sprite>("flying");
};

} // namespace cards
