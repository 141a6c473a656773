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
    Point place{}, next = form.next.value_or(Point{});
    // There is room for two below each other. More of them overlap, and each shows its ranks.
    if (next.y != 0 && view.melds.size() > 2) next.y /= static_cast<float>(view.melds.size()) - 1;
    for (auto& phom : view.melds) {
        lay(phom, place);
        place = form.next ? Point{place.x + next.x, place.y + next.y} : Point{right, 0};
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
    auto row = stage::make<cards::CardRow>(&U9LaRule::getCard,
                                           cards::CardRow::Form{form.width, form.height, {form.step, 0}});
    row->name = "phom";
    add(row, form.next && form.next->y < 0 ? 0 : count()); // the lowest one lies on top
    row->show(cards.listCards);
    row->mark(shown.marked);
    if (!shown.isHaPhom) row->mark({phom.cardAnId}, "EatenCard");
    float wide = row->length();
    row->place(place.x - (form.endsAtRight ? wide : 0), place.y);
    row->drawing().round({-rim, -rim, wide + 2 * rim, form.height + 2 * rim}, 12,
                         stage::Fill(0x12060A, 0.66f), {1.6f, {0xD9A040}});
    right = place.x + wide + 2 * rim + 1;
    if (phom.numGa <= 0) return;
    // Where it hides no rank: on the corner of a tray, or beside one that has others above or below it.
    bool isBeside = form.next && form.next->y != 0;
    auto ga = stage::make<stage::Clip>("GaPhom");
    ga->find<stage::Text>("txt")->setText(std::to_string(phom.numGa));
    ga->place(row->x + (isBeside ? -67 : wide - 48), row->y + (isBeside ? 25 : -21));
    marks.push_back(ga);
}

} // namespace phom
