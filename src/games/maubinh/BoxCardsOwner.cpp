#include "games/maubinh/BoxCardsOwner.h"
#include "stage/Motion.h"
#include "stage/Stage.h"

namespace maubinh {

using namespace std::chrono_literals;
using stage::Pointer;

namespace {

constexpr float column = 115, row = 150;

} // namespace

BoxCardsOwner::BoxCardsOwner() {
    grooves->touchable = gap->touchable = sended_mc->touchable = false;
    for (int chi = 0; chi < 3; ++chi) {
        float from = chi == 0 ? column : 0, wide = (chi == 0 ? 2 : 4) * column + WCARD;
        grooves->drawing().round({from - 5, static_cast<float>(chi) * row - 4, wide + 10, HCARD + 8}, 10,
                                 stage::Fill(0x06101D, 0.55f));
    }
    gap->drawing().round({1, 1, WCARD - 2, HCARD - 2}, 8, stage::Fill(0x06101D, 0.3f), {2, {0xC49A4A, 0.7f}});
    sended_mc->drawing().circle({0, 0}, 15, 0x10233A);
    sended_mc->drawing().line({{-6, 0}, {-2, 5}, {7, -5}}, {3, {0xF0C878}});
    sended_mc->place(4 * column + 21, 128);
    RemoveAll();
    on(Pointer::press, this, &BoxCardsOwner::onPress);
}

Point BoxCardsOwner::placeOf(int number) {
    int chi = number < 3 ? 0 : number < 8 ? 1 : 2;
    int from = chi == 0 ? -1 : chi == 1 ? 3 : 8; // three cards stand above the middle of the five
    return {static_cast<float>(number - from) * column, static_cast<float>(chi) * row};
}

cards::Card* BoxCardsOwner::card(int id) const {
    return static_cast<cards::Card*>(child(cards::Card::nameOf(id)));
}

void BoxCardsOwner::AddCards(const Cards& ids) {
    letGo();
    for (int id : list) remove(card(id));
    list = ids;
    for (int id : list) {
        auto made = stage::make<cards::Card>(id, &XapXamRule::getCard);
        made->fit(WCARD, HCARD);
        made->hand = true;
        made->visible = false;
        add(made);
    }
    grooves->visible = !list.empty();
    setSended(false);
    Defragment(false);
}

void BoxCardsOwner::ShowCard(int number) {
    if (number >= 0 && number < static_cast<int>(list.size()))
        card(list[static_cast<std::size_t>(number)])->visible = true;
}

void BoxCardsOwner::ShowAll() {
    for (int id : list) card(id)->visible = true;
}

void BoxCardsOwner::arrange(const Cards& order) {
    if (!std::ranges::is_permutation(order, list)) return;
    letGo();
    list = order;
    Defragment(true);
}

void BoxCardsOwner::Defragment(bool tween) {
    for (int i = 0; i < static_cast<int>(list.size()); ++i) {
        auto each = card(list[static_cast<std::size_t>(i)]);
        Point home = placeOf(i);
        animate(each, tween ? 200ms : 0ms, {.x = home.x, .y = home.y});
    }
}

// --- Dragging.

void BoxCardsOwner::onPress(base::Event& event) {
    Ref<cards::Card> pressed = dynamic_cast<cards::Card*>(event.target.get());
    if (!pressed) return;
    letGo();
    Defragment(false);
    dragged = pressed;
    grip = {pointer().x - dragged->x, pointer().y - dragged->y};
    gap->place(dragged->x, dragged->y);
    gap->visible = true;
    bringToFront(dragged);
    stage()->on(Pointer::move, this, &BoxCardsOwner::onMove, {.capture = true});
    stage()->on(Pointer::release, this, &BoxCardsOwner::onRelease, {.capture = true});
}

void BoxCardsOwner::onMove() {
    if (!dragged) return;
    dragged->place(pointer().x - grip.x, pointer().y - grip.y);
    Point middle{dragged->x + WCARD / 2, dragged->y + HCARD / 2};
    cards::Card* below = nullptr;
    for (int i = 0; i < static_cast<int>(list.size()); ++i) {
        Point home = placeOf(i);
        auto each = card(list[static_cast<std::size_t>(i)]);
        if (each != dragged.get() && stage::Rect{home.x, home.y, WCARD, HCARD}.contains(middle)) below = each;
    }
    aim(below);
}

// The card that would change places shows it.
void BoxCardsOwner::aim(cards::Card* at) {
    if (target.get() == at) return;
    auto lift = [](cards::Card& card, bool up) {
        card.choose(up);
        float way = up ? -10.0f : 10.0f;
        card.place(card.x + way, card.y + way);
    };
    if (target) lift(*target, false);
    target = at;
    if (target) lift(*target, true);
}

void BoxCardsOwner::onRelease() {
    if (!dragged) return;
    int moved = dragged->id, other = target ? target->id : moved;
    letGo();
    std::swap(*std::ranges::find(list, moved), *std::ranges::find(list, other));
    Defragment(true);
    if (moved == other) return;
    stage::Stage::current().speaker.play("flip");
    onSwap();
}

void BoxCardsOwner::letGo() {
    aim(nullptr);
    gap->visible = false;
    if (!std::exchange(dragged, nullptr)) return;
    auto& root = stage::Stage::current();
    root.off(Pointer::move, this, &BoxCardsOwner::onMove, true);
    root.off(Pointer::release, this, &BoxCardsOwner::onRelease, true);
}

} // namespace maubinh
