#pragma once
#include "games/cards/Card.h"
#include "games/maubinh/rules/XapXamRule.h"
#include "ui/ZVSprite.h"

namespace maubinh {

using stage::Point;
using stage::Ref;

// The player's thirteen cards while he arranges them, in rows of three, five and five. A card that he drags
// onto another one changes places with it.
class BoxCardsOwner : public ui::ZVSprite {
public:
    static constexpr float WCARD = 111, HCARD = 147;

    BoxCardsOwner();

    const Cards& cards() const { return list; }
    static Point placeOf(int number); // from 0

    void AddCards(const Cards& ids); // these and no others, hidden
    void ShowCard(int number);
    void ShowAll();
    void RemoveAll() { AddCards({}); }
    void arrange(const Cards& order);                                // the same cards in another order
    void setSended(bool isSended) { sended_mc->visible = isSended; } // the server has this arrangement

    base::Call<> onSwap;

private:
    cards::Card* card(int id) const;
    void Defragment(bool tween);
    void onPress(base::Event& event);
    void onMove();
    void onRelease();
    void letGo();
    void aim(cards::Card* at);

    Cards list;
    const Ref<stage::Sprite> grooves = addNew<stage::Sprite>("grooves");
    const Ref<stage::Sprite> gap = addNew<stage::Sprite>("gap"); // where the dragged card came from
    const Ref<stage::Sprite> sended_mc = addNew<stage::Sprite>("sended_mc");
    Ref<cards::Card> dragged, target;
    Point grip{};
};

} // namespace maubinh
