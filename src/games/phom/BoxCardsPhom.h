#pragma once
#include "games/cards/CardRow.h"
#include "games/phom/rules/U9LaRule.h"

namespace phom {

using stage::Point;
using stage::Ref;

// The melds of one player, each in a tray: those that he has eaten for, of which others see only the eaten
// card, or those that he has laid down. A pill counts what was eaten.
class BoxCardsPhom : public ui::ZVSprite {
public:
    struct Form {
        float width, height, step; // of the cards
        std::optional<Point> next; // from meld to meld; nothing: side by side
        bool endsAtRight = false;  // the box's place is the right edge of every meld
    };
    explicit BoxCardsPhom(Form form) : form(form) { touchable = childrenTouchable = false; }

    struct View {
        std::vector<Phom> melds;
        bool isOwn = false;
        bool isHaPhom = false;
        Cards marked; // with a gold edge
        bool operator==(const View&) const = default;
    };
    void show(const View& view);
    float length() const { return right; } // of melds side by side, with the gap after them

private:
    void lay(const Phom& phom, Point place);

    const Form form;
    View shown;
    std::vector<Ref<stage::Node>> marks; // of what was eaten, while melds are laid
    float right = 0;
};

} // namespace phom
