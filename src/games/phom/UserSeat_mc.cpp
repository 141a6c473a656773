#include "games/phom/UserSeat_mc.h"

namespace phom {

using cards::CardRow;

namespace {

constexpr CardRow::Form openForm{.width = 58, .height = 77, .step = {25, 0}};
constexpr CardRow::Form discardForm{.width = 87, .height = 114, .step = {34, 0}};
constexpr int discardsEach = 4, backsShown = 3;

struct Places {
    Point pile, pileStep;
    float pileTurn;
    Point open;
    float openLeft; // how much of the row lies to the left of that, from 0 to 1
    Point discards, melds;
    BoxCardsPhom::Form phom;
};
const Places& placesAt(int place) {
    static const Places all[]{
        {{526, 578}, {20, 0}, 0, {600, 462}, 0, {800, 336}, {602, 549}, {63, 84, 27, Point{152, 0}}},
        {{1257, 186},
         {12, 0},
         90,
         {1270, 122},
         1,
         {941, 215},
         {1270, 409},
         {63, 84, 27, Point{0, 100}, true}},
        {{506, 108}, {27, 0}, 0, {570, 208}, 0.5f, {300, 90}, {700, 12}, {63, 84, 27, Point{0, 100}}},
        {{126, 422}, {-12, 0}, 90, {143, 416}, 0, {150, 300}, {79, 192}, {63, 84, 27, Point{0, -100}}}};
    return all[std::clamp(place, 1, 4) - 1];
}

} // namespace

UserSeat_mc::UserSeat_mc(int place) : place(place) {
    touchable = childrenTouchable = false;
    auto& at = placesAt(place);
    boxCardsDown = addNew<CardRow>("boxCardsDown", &U9LaRule::getCard, discardForm);
    pile = addNew<CardRow>("boxCards", &U9LaRule::getCard, CardRow::Form{74, 98, at.pileStep});
    pile->place(at.pile.x, at.pile.y);
    pile->rotation = at.pileTurn;
    open = addNew<CardRow>("openHand", &U9LaRule::getCard, openForm);
    boxCardsPhom = addNew<BoxCardsPhom>("boxCardsPhom", at.phom);
    boxCardsPhom->place(at.melds.x, at.melds.y);
}

void UserSeat_mc::show(const View& view) {
    if (view == shown) return;
    shown = view;
    showHand();
    showDiscards();
    boxCardsPhom->show(view.melds);
}

void UserSeat_mc::showHand() {
    bool isHidden = U9LaRule::ExistInList(cards::back, shown.hand);
    Cards backs(isHidden ? std::min<std::size_t>(shown.hand.size(), backsShown) : 0, cards::back);
    if (pile->Cards() != backs) pile->show(backs);
    Cards seen = isHidden ? Cards() : cards::sortedDown(shown.hand);
    if (open->Cards() != seen) open->show(seen);
    if (shown.hasLost) open->coverAll();
    auto& at = placesAt(place);
    open->place(at.open.x - open->length() * at.openLeft, at.open.y);
}

// Only the newest one is bright, as long as it can be eaten.
void UserSeat_mc::showDiscards() {
    const Cards& cards = shown.listCardsDown;
    if (boxCardsDown->Cards() != cards) boxCardsDown->show(cards);
    for (std::size_t i = 0; auto card = boxCardsDown->at(i); ++i) {
        bool isBright = !shown.areCovered && card->id == shown.newest;
        card->choose(isBright);
        if (!isBright) card->cover();
    }
    auto free = static_cast<float>(discardsEach) - static_cast<float>(cards.size());
    auto& at = placesAt(place);
    boxCardsDown->place(at.discards.x + std::max(0.0f, free) * discardForm.step.x / 2, at.discards.y);
}

} // namespace phom
