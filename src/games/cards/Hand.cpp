#include "games/cards/Hand.h"
#include "device/Device.h"
#include "stage/Motion.h"
#include "stage/Stage.h"

namespace cards {

using namespace std::chrono_literals;
using stage::animate, stage::Ease;

namespace {

constexpr base::Time moveTime = 200ms, liftTime = 100ms, lockTime = 500ms;

} // namespace

Hand::Hand(Face face, HandForm form) : form(std::move(form)), face(face) {
    on(stage::Pointer::press, this, &Hand::onPress);
    on(stage::Pointer::over, this, &Hand::onOver);
}

Card* Hand::getCardMC(int id) const { return static_cast<Card*>(child(Card::nameOf(id))); }

void Hand::AddCards(const std::vector<int>& ids) {
    for (int id : ids) {
        if (getCardMC(id)) continue;
        auto card = stage::make<Card>(id, face);
        card->fit(form.width, form.height);
        card->hand = true;
        card->visible = false;
        add(card);
        cards.push_back(id);
    }
    arrange(false);
}

void Hand::showCardByIndex(int index) {
    if (index >= 0 && index < count()) getCardMC(cards[index])->visible = true;
}

void Hand::showAll() {
    for (auto& card : children()) card->visible = true;
}

void Hand::removeCards(const std::vector<int>& ids) {
    for (int id : ids) {
        remove(getCardMC(id));
        std::erase(cards, id);
        std::erase(selected, id);
    }
    arrange(true);
    onSelection();
}

void Hand::RemoveAll() {
    removeAllChild();
    cards.clear();
    selected.clear();
    onSelection();
}

void Hand::Sort(bool tween) {
    form.sort(cards);
    for (int id : cards) bringToFront(getCardMC(id));
    arrange(tween);
    select({});
}

void Hand::standAround(float newMiddle) {
    if (std::exchange(middle, newMiddle) != newMiddle) arrange(true);
}

void Hand::arrange(bool tween) {
    float step = form.step(cards.size()), place = 0;
    auto move = [&](Node* node, float to) { animate(node, tween ? moveTime : 0ms, {.x = to}); };
    for (int id : cards) move(getCardMC(id), std::exchange(place, place + step));
    move(this, middle - (place - step + form.width) / 2);
}

void Hand::lift(Card* card, bool up) {
    card->choose(up);
    card->foot = up ? form.lift / card->scaleY : 0; // where he has lifted it, he can lower it again
    card->lockedUntil = base::Loop::current().now() + lockTime;
    animate(card, liftTime, {.y = up ? -form.lift : 0}, {.ease = Ease::linear()});
}

void Hand::select(const std::vector<int>& ids) {
    for (int id : cards) {
        auto has = [id](const std::vector<int>& list) {
            return std::find(list.begin(), list.end(), id) != list.end();
        };
        if (has(ids) != has(selected)) lift(getCardMC(id), has(ids));
    }
    selected = ids;
    onSelection();
}

bool Hand::toggle(Card* card) {
    bool isNew = std::erase(selected, card->id) == 0;
    if (isNew) selected.push_back(card->id);
    lift(card, isNew);
    onSelection();
    return isNew;
}

void Hand::onPress(base::Event& event) {
    auto card = dynamic_cast<Card*>(event.target.get());
    if (!card || card->lockedUntil > base::Loop::current().now()) return;
    touched(card->id);
    if (!toggle(card) || isCompleted || !complete) return;
    auto meant = complete(selected);
    isCompleted = meant.has_value();
    if (meant && !meant->empty()) select(*meant);
}

void Hand::onOver(base::Event& event) {
    auto card = dynamic_cast<Card*>(event.target.get());
    bool slides = device::kind().isPhone() && stage::Stage::current().isPressed();
    if (!card || !slides || card->lockedUntil > base::Loop::current().now()) return;
    touched(card->id);
    toggle(card);
}

} // namespace cards
