#include "games/phom/UserSeat_mc.h"
#include "stage/Motion.h"

namespace phom {

using namespace std::chrono_literals;
using cards::CardRow;

namespace {

// Hands that open. Beside that of a U there is less room.
struct OpenForm {
    float width, height, room;
};
constexpr OpenForm usual{74, 98, 314}, besideU{58, 77, 202};
constexpr CardRow::Form discardForm{.width = 87, .height = 114, .step = {34, 0}};
constexpr int discardsEach = 4, backsShown = 3;

struct Places {
    Point pile, pileStep;
    float pileTurn;
    Point open;
    bool opensLeft; // that is the right end of the row
    float room;     // for the row, where there is less than usual
    Point discards, melds;
    BoxCardsPhom::Form phom;
};
const Places& placesAt(int place) {
    static const Places all[]{
        {{526, 578}, {20, 0}, 0, {600, 395}, false, 314, {800, 336}, {602, 549}, {63, 84, 27, Point{152, 0}}},
        {{1257, 186},
         {12, 0},
         90,
         {1128, 250},
         true,
         314,
         {941, 215},
         {1270, 409},
         {63, 84, 27, Point{0, 100}, true}},
        {{506, 108}, {27, 0}, 0, {489, 56}, true, 239, {300, 90}, {700, 12}, {63, 84, 27, Point{0, 100}}},
        {{126, 422},
         {-12, 0},
         90,
         {152, 296},
         false,
         314,
         {150, 300},
         {79, 192},
         {63, 84, 27, Point{0, -100}}}};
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
    boxCardsPhom = addNew<BoxCardsPhom>("boxCardsPhom", at.phom);
    boxCardsPhom->place(at.melds.x, at.melds.y);
    showHand();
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
    auto& at = placesAt(place);
    Cards seen = isHidden ? Cards() : cards::sortedDown(shown.hand);
    auto& form = shown.hasLost ? besideU : usual;
    float room = std::min(at.room, form.room) - form.width;
    float step = std::min(30.0f, room / std::max(1.0f, static_cast<float>(seen.size()) - 1));
    if (open) open->removeFromParent();
    open = addNew<CardRow>("openHand", &U9LaRule::getCard, CardRow::Form{form.width, form.height, {step, 0}});
    open->show(seen);
    if (shown.hasLost) open->coverAll();
    open->place(at.open.x - (at.opensLeft ? open->length() : 0), at.open.y);
}

Point UserSeat_mc::footOfHand() const {
    auto& at = placesAt(place);
    float half = std::max(open->length(), 134.0f) / 2; // so that what stands there is clear of the panel
    return {at.open.x + (at.opensLeft ? -half : half), at.open.y + (shown.hasLost ? besideU : usual).height};
}

// Only the newest one is bright, as long as it can be eaten. In the end they make room for the hands.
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
    animate(boxCardsDown, shown.areCovered ? 300ms : 0ms, {.alpha = shown.areCovered ? 0.0f : 1.0f});
}

} // namespace phom
