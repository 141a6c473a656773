#pragma once
#include "base/Json.h"
#include "ui/EmptyNote.h"
#include "ui/IOSScrollArea.h"

namespace menu {

using stage::Ref;

// Whether the club doesn't tell a player his letters, or who wants to be his friend. Where there are none it
// may refuse as well, without a reason.
bool isKeptBack(const base::Json& answer);

// Cards or rows of one size, several beside each other, that scroll when there are more than fit.
class CardList : public ui::ZVSprite {
public:
    struct Grid {
        stage::Point window;
        int inRow;
        stage::Point step; // from a card to the one beside it, and to the one below
    };
    explicit CardList(const Grid& grid);

    void fill(std::vector<Ref<stage::Sprite>> made); // from the top again
    void take(stage::Sprite* card);                  // away; those after it move up
    bool isEmpty() const { return cards->count() == 0; }
    void rest(bool isResting); // the rows that can be seen
    void forEach(const std::function<void(stage::Sprite*)>& call) const;

    Ref<ui::EmptyNote> note; // in the place of the cards, until there are some
    // A card was tapped; the name is that of its button, or empty.
    base::Call<stage::Sprite*, const std::string&> onTap;

private:
    void arrange();
    void tap(base::Event& event);

    const Grid grid;
    Ref<stage::Sprite> cards = addNew<stage::Sprite>("cards");
    Ref<ui::IOSScrollArea> area;
};

} // namespace menu
