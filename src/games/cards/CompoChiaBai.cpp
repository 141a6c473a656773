#include "games/cards/CompoChiaBai.h"
#include "stage/Motion.h"
#include "stage/Stage.h"

namespace cards {

using namespace std::chrono_literals;
using session::DealCardEvent;

CompoChiaBai::CompoChiaBai() {
    touchable = childrenTouchable = false;
    visible = false;
    putDeck({582, 290});
}

void CompoChiaBai::DealCards(const std::vector<Seat>& seats, int rounds, DealTiming timing) {
    stopDealCards();
    visible = true;
    stage::Clip::prepare("cards"); // their faces are read while they fly
    stage::Stage::current().speaker.play("shuffle");
    auto& random = base::Loop::current().random;
    int all = rounds * static_cast<int>(seats.size()), number = 0;
    for (int round = 0; round < rounds; ++round) {
        for (auto& seat : seats) {
            auto card = flying->addNew<stage::Clip>("tlmnCardDeal", "LaBai_mc");
            card->place(pile->x + 10 + 10 * static_cast<float>(random.unit()),
                        pile->y + 50 + 10 * static_cast<float>(random.unit()));
            card->rotation = -90;
            card->visible = false;
            Point place = seat.place(round);
            animate(card, timing.flight,
                    {.x = place.x,
                     .y = place.y,
                     .scaleX = seat.scale,
                     .scaleY = seat.scale,
                     .rotation = seat.rotation},
                    {.delay = timing.lastStart * number++ / std::max(1, all - 1),
                     .onStart = {card.get(), [this, card = card.get()] { start(*card); }},
                     .onEnd = {this, [this, card = card.get(), round, playerNo = seat.playerNo] {
                                   land(card, round, playerNo);
                               }}});
        }
    }
}

// Many fly at once: no more of them are heard than an ear tells apart.
void CompoChiaBai::start(stage::Node& card) {
    card.visible = true;
    auto now = base::Loop::current().now();
    if (now - heardAt < 50ms) return;
    heardAt = now;
    stage::Stage::current().speaker.play("deal");
}

void CompoChiaBai::land(Ref<stage::Node> card, int round, int playerNo) {
    card->removeFromParent();
    bool isLast = flying->count() == 0;
    Ref<CompoChiaBai> held = this;
    raise(DealCardEvent(DealCardEvent::FINISH,
                        {.CurrentNumCard = round, .UserIndex = playerNo, .Card_mc = card}));
    if (!isLast || !visible) return;
    visible = false;
    raise(DealCardEvent(DealCardEvent::FINISH_ALL));
}

void CompoChiaBai::stopDealCards() {
    flying->removeAll();
    visible = false;
}

} // namespace cards
