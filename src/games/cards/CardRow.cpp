#include "games/cards/CardRow.h"

namespace cards {

void CardRow::show(const std::vector<int>& fresh) {
    removeAllChild();
    ids.clear();
    for (int id : fresh) {
        Point place = end();
        auto card = stage::make<Card>(id, face);
        card->fit(form.width, form.height);
        card->place(place.x, place.y);
        add(card);
        ids.push_back(id);
    }
}

Card* CardRow::at(std::size_t number) const {
    return number < ids.size() ? static_cast<Card*>(children()[number].get()) : nullptr;
}

Point CardRow::end() const {
    float count = static_cast<float>(ids.size());
    return {form.step.x * count, form.step.y * count};
}

float CardRow::length() const { return ids.empty() ? 0 : end().x - form.step.x + form.width; }

template <class F> void CardRow::each(const std::vector<int>& of, F act) {
    for (std::size_t i = 0; i < ids.size(); ++i) {
        if (std::ranges::count(of, ids[i])) act(*at(i), i);
    }
}

void CardRow::raise(const std::vector<int>& raised) {
    each(raised, [this](Card& card, std::size_t number) {
        card.y = form.step.y * static_cast<float>(number) - form.raise;
    });
}
void CardRow::mark(const std::vector<int>& marked) {
    each(marked, [](Card& card, std::size_t) { card.choose(true); });
}
void CardRow::cover(const std::vector<int>& covered) {
    each(covered, [](Card& card, std::size_t) { card.cover(); });
}

} // namespace cards
