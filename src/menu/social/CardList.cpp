#include "menu/social/CardList.h"
#include "stage/Button.h"

namespace menu {

namespace {
constexpr float margin = 8; // for the shadows and marks of the cards at the edge
} // namespace

bool isKeptBack(const base::Json& answer) {
    return !answer.is_object() ||
           (base::integer(answer, "status") != 1 && !base::text(answer, "message").empty());
}

CardList::CardList(const Grid& grid) : grid(grid) {
    area = addNew<ui::IOSScrollArea>("area", grid.window.x + 2 * margin, grid.window.y + 2 * margin, false);
    area->place(-margin, -margin);
    note = addNew<ui::EmptyNote>("note", stage::Rect{0, 0, grid.window.x, grid.window.y},
                                 [this] { return isEmpty(); });
    cards->on(stage::Pointer::click, this, &CardList::tap);
}

void CardList::fill(std::vector<Ref<stage::Sprite>> made) {
    cards->removeAll();
    note->clear();
    for (auto& card : made) cards->add(card);
    arrange();
}

void CardList::take(stage::Sprite* card) {
    if (cards->indexOf(card) < 0) return;
    cards->remove(card);
    arrange();
}

void CardList::arrange() {
    int place = 0;
    for (auto& card : cards->children()) {
        card->place(static_cast<float>(place % grid.inRow) * grid.step.x,
                    static_cast<float>(place / grid.inRow) * grid.step.y);
        ++place;
    }
    cards->place(0, 0);
    area->Initialize(ui::IOSScrollArea::VERTICAL, cards);
    area->isActive = cards->height() > grid.window.y;
}

void CardList::rest(bool isResting) {
    auto rows = cards->children();
    for (int place : cards->shown()) {
        auto row = place < cards->count() ? dynamic_cast<ui::SeenRow*>(rows[place].get()) : nullptr;
        if (row) row->onSight(!isResting);
    }
}

void CardList::forEach(const std::function<void(stage::Sprite*)>& call) const {
    for (auto& card : cards->children()) call(dynamic_cast<stage::Sprite*>(card.get()));
}

void CardList::tap(base::Event& event) {
    std::string button;
    for (auto node = dynamic_cast<stage::Node*>(event.target.get()); node && node != cards;
         node = node->parent()) {
        if (dynamic_cast<stage::Button*>(node)) button = node->name;
        if (node->parent() != cards) continue;
        Ref<stage::Sprite> card = dynamic_cast<stage::Sprite*>(node);
        return onTap(card, button);
    }
}

} // namespace menu
