#include "games/cards/ThrownPile.h"
#include "stage/Motion.h"

namespace cards {

using namespace std::chrono_literals;
using stage::animate, stage::Ease;

namespace {

constexpr float middle = 592, row = 320, step = 84; // of a single card, and from card to card
constexpr float leftmost = 145, rightmost = 1135;   // between the seats
constexpr float highScale = 0.9f, restScale = 0.65f, asideScale = 0.4f;
constexpr base::Time flight = 500ms, throwTime = 300ms, fadeTime = 150ms;
// What draws the cards towards itself on their way, for each place.
constexpr Point bends[] = {{600, 400}, {1100, 250}, {500, 100}, {200, 250}};

} // namespace

void ThrownPile::addDownCards(const std::vector<Start>& cards, int place) {
    Play fresh;
    const float first = middle - step / 2 * static_cast<float>(cards.size() - 1);
    float x = first;
    for (auto& each : cards) {
        fresh.push_back(fly(each, place, static_cast<int>(fresh.size()), x));
        x += step;
    }
    addThrowCards(place, first, x - step + Card::WIDTH * restScale);
    current = std::move(fresh);
    currentPlace = place;
}

Ref<Card> ThrownPile::fly(const Start& start, int place, int number, float x) {
    auto card = stage::make<Card>(start.id, face);
    add(card);
    card->place(start.from.x, start.from.y);
    card->fit(start.width, start.height);
    Point bend = bends[std::clamp(place, 1, 4) - 1];
    if (place == 1) bend.x = 280 + 40 * static_cast<float>(number) + start.from.x / 2;
    Point halfway{(start.from.x + x) / 4 + bend.x / 2, (start.from.y + row) / 4 + bend.y / 2};
    animate(card, flight, {.x = x, .y = row, .through = {halfway}});
    stage::sequence({tween(card, flight / 2, {.scaleX = highScale, .scaleY = highScale}),
                     tween(card, flight / 2, {.scaleX = restScale, .scaleY = restScale})})
        ->play();
    return card;
}

// To the side on which neither of the two players sits, and from under the new play, which reaches from
// `left` to `right`; but not onto the seats.
void ThrownPile::addThrowCards(int place, float left, float right) {
    removeCardsThrew();
    if (current.empty()) return;
    bool toLeft = currentPlace == 4 || (currentPlace == 3 && place <= 2) || (currentPlace == 1 && place == 2);
    auto& random = base::Loop::current().random;
    for (auto& card : current) finishMotions(card);
    constexpr float gap = 12, width = Card::WIDTH * asideScale;
    float from = current.front()->x, to = current.back()->x + width;
    float by = toLeft ? std::max(std::min(-200.0f, left - gap - to), leftmost - from)
                      : std::min(std::max(250.0f, right + gap - from), rightmost - to);
    for (auto& card : current) {
        card->choose(false);
        card->cover();
        animate(card, throwTime,
                {.x = card->x + by,
                 .y = card->y + 45,
                 .scaleX = asideScale,
                 .scaleY = asideScale,
                 .rotation = static_cast<float>(random.between(-10, 10))});
    }
    aside = std::move(current);
    current.clear();
}

void ThrownPile::takeAway(Play& play) {
    for (auto& card : play) {
        animate(card, fadeTime, {.alpha = 0}, {.onEnd = {card.get(), &Node::removeFromParent}});
    }
    play.clear();
}

// The last play is seen in full light until it has landed.
void ThrownPile::coverAllCard() {
    for (auto& each : children()) {
        auto card = static_cast<Card*>(each.get());
        animate(card, 0ms, {}, {.delay = flight, .onEnd = {card, &Card::cover}});
    }
}

void ThrownPile::removeCardsThrew() { takeAway(aside); }
void ThrownPile::removeCurrentCards() { takeAway(current); }

void ThrownPile::removeAllCards() {
    removeAllChild();
    aside.clear();
    current.clear();
}

} // namespace cards
