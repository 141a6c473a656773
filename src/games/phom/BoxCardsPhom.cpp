#include "games/phom/BoxCardsPhom.h"
#include "stage/Clip.h"
#include "stage/Text.h"

namespace phom {

namespace {

constexpr float rim = 7;  // of the tray around the cards
constexpr float gap = 31; // from the last meld to what comes beside it

} // namespace

void BoxCardsPhom::show(const View& view) {
    if (view == shown) return;
    shown = view;
    removeAllChild();
    right = 0;
    Point place{};
    for (auto& phom : view.melds) {
        lay(phom, place);
        place = form.next ? Point{place.x + form.next->x, place.y + form.next->y} : Point{right, 0};
    }
    for (auto& ga : std::exchange(marks, {})) add(ga); // over all melds
    if (right > 0) right += gap - 2 * rim - 1;
}

void BoxCardsPhom::lay(const Phom& phom, Point place) {
    Phom cards = phom;
    if (shown.isHaPhom) {
        cards.sort();
    } else if (shown.isOwn) {
        cards.sort();
        cards.changeCardAnToThirdPosition();
    } else if (phom.cardAnId > U9LaRule::noCard) {
        cards.changeCardAnToFirstPosition();
        cards.listCards = {cards::back, phom.cardAnId};
    }
    auto row = addNew<cards::CardRow>("phom", &U9LaRule::getCard,
                                      cards::CardRow::Form{form.width, form.height, {form.step, 0}});
    row->show(cards.listCards);
    row->mark(shown.marked);
    if (!shown.isHaPhom) row->mark({phom.cardAnId}, "EatenCard");
    float wide = row->length();
    row->place(place.x - (form.endsAtRight ? wide : 0), place.y);
    row->drawing().round({-rim, -rim, wide + 2 * rim, form.height + 2 * rim}, 12,
                         stage::Fill(0x12060A, 0.66f), {1.6f, {0xD9A040}});
    right = place.x + wide + 2 * rim + 1;
    if (phom.numGa <= 0) return;
    // Where it hides no rank.
    auto ga = stage::make<stage::Clip>("GaPhom");
    ga->find<stage::Text>("txt")->setText(std::to_string(phom.numGa));
    ga->place(row->x + (shown.isOwn ? wide - 41 : -63), row->y - (shown.isOwn ? 21 : 4));
    marks.push_back(ga);
}

} // namespace phom
