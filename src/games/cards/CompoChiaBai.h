#pragma once
#include "base/Loop.h"
#include "session/Events.h"
#include "stage/Clip.h"
#include "ui/ZVSprite.h"
#include <functional>

namespace cards {

using stage::Point;
using stage::Ref;

// Where the cards of a row lie: the first one, and how much further each next one.
inline std::function<Point(int)> inRow(Point first, Point step) {
    return [=](int number) {
        float steps = static_cast<float>(number);
        return Point{first.x + step.x * steps, first.y + step.y * steps};
    };
}

struct DealTiming {
    base::Time flight = std::chrono::milliseconds(350);
    base::Time lastStart = std::chrono::milliseconds(600); // from the first card to the last
};

// Deals ("chia bài"): card backs fly from a pile in the middle to every seat, round by round. Each that lands
// raises DealCardEvent::FINISH with its round and its player, the last one of all FINISH_ALL after that.
class CompoChiaBai : public ui::ZVSprite {
public:
    struct Seat {
        int playerNo;
        std::function<Point(int round)> place = inRow({}, {}); // where his card of that round lands, from 0
        float scale = 1.05f;                                   // of the back, which is 58 wide
        float rotation = 0;
    };

    CompoChiaBai();
    void putDeck(Point place) { pile->place(place.x, place.y); } // in the middle, unless something lies there
    void DealCards(const std::vector<Seat>& seats, int rounds, DealTiming timing = {});
    // Nothing more is raised.
    void stopDealCards();

private:
    void start(stage::Node& card);
    void land(Ref<stage::Node> card, int round, int playerNo);

    Ref<stage::Clip> pile = addNew<stage::Clip>("ChiaBai_mc", "ChiaBai_mc");
    Ref<stage::Sprite> flying = addNew<stage::Sprite>("flying");
    base::Time heardAt{0}; // a card
};

} // namespace cards
