#include "games/cards/CardRow.h"
#include "stage/Motion.h"

namespace cards {

void CardRow::show(const std::vector<int>& ids) {
    removeAllChild();
    cards.clear();
    for (int id : ids) add(id);
}

void CardRow::add(int id) { cards.push_back(put(cards.size(), id)); }

Ref<Card> CardRow::put(std::size_t number, int id) {
    auto card = stage::make<Card>(id, face);
    Point place = placeOf(number);
    card->fit(form.width, form.height);
    card->place(place.x, place.y);
    Sprite::add(card);
    return card;
}

void CardRow::turn(std::size_t number, int id) {
    using namespace std::chrono_literals;
    if (number >= cards.size()) return;
    Ref<Card> back = std::exchange(cards[number], put(number, id));
    for (std::size_t i = number + 1; i < cards.size(); ++i) bringToFront(cards[i]);
    auto fresh = cards[number];
    float left = fresh->x, middle = left + form.width / 2, wide = fresh->scaleX;
    fresh->x = middle;
    fresh->scaleX = 0;
    animate(back, 150ms, {.x = middle, .scaleX = 0}, {.onEnd = {back.get(), &Node::removeFromParent}});
    animate(fresh, 150ms, {.x = left, .scaleX = wide}, {.delay = 150ms});
}

std::vector<int> CardRow::Cards() const {
    std::vector<int> ids;
    for (auto& card : cards) ids.push_back(card->id);
    return ids;
}

Point CardRow::placeOf(std::size_t number) const {
    float steps = static_cast<float>(number);
    return {form.step.x * steps, form.step.y * steps};
}

float CardRow::length() const { return cards.empty() ? 0 : placeOf(cards.size() - 1).x + form.width; }

template <class F> void CardRow::each(const std::vector<int>& of, F act) {
    for (std::size_t i = 0; i < cards.size(); ++i) {
        if (std::ranges::count(of, cards[i]->id)) act(*cards[i], i);
    }
}

void CardRow::raise(const std::vector<int>& raised) {
    each(raised, [this](Card& card, std::size_t number) { card.y = placeOf(number).y - form.raise; });
}
void CardRow::mark(const std::vector<int>& marked, const std::string& edge) {
    each(marked, [&](Card& card, std::size_t) { card.choose(true, edge); });
}
void CardRow::coverAll(bool areCovered) {
    for (auto& card : cards) areCovered ? card->cover() : card->uncover();
}
void CardRow::cover(const std::vector<int>& covered) {
    each(covered, [](Card& card, std::size_t) { card.cover(); });
}

} // namespace cards
