#pragma once
#include "games/cards/CardRow.h"
#include "games/maubinh/rules/XapXamRule.h"
#include "stage/Text.h"

namespace maubinh {

using stage::Point;
using stage::Ref;

// What lies on the table for one player of the match: the pile that he is dealt, then his three chi, face
// down until they are compared, and what he wins or loses with them. It stays where it is when he leaves.
class UserSeat_mc : public ui::ZVSprite {
public:
    UserSeat_mc();
    // Places are counted from the player at the device; `isMine` for his own cards.
    void alignUI(int place, bool isMine);
    Point pilePlace(int number) const;

    void AddCard();  // to the pile
    void showPile(); // all thirteen
    void layDown();  // the arranged hand, face down
    void open(const Arrangement& chi);
    // That chi is compared: it is named, and edged in gold when it wins.
    void compare(const Arrangement& chi, int number, int won);
    void endComparison(); // nothing is named any more
    void showName(const std::string& text);
    void showSapHam(int won); // he has won all three chi from somebody, or lost them; 0: neither
    void showNotice(const std::string& text, bool hasWon);
    void showEffectWinJackpot(double coins); // until the next deal
    void reset();

private:
    struct Row {
        Cards cards;
        int type = 0, won = 0; // while it is compared
        bool isOver = false;
    };
    void lay();
    void layPile();
    void layRow(int number);

    std::array<Row, 3> rows;
    int at = 1;
    bool isMine = false;
    const Ref<cards::CardRow> baiXoe_mc;
    const Ref<ui::ZVSprite> boBaiXoChi = addNew<ui::ZVSprite>("boBaiXoChi");
    const Ref<stage::Sprite> sapHam_mc = addNew<stage::Sprite>("sapHam_mc");
    const Ref<stage::Text> mauBinhText, playingNotice_mc;
    const Ref<ui::ZVSprite> winJackpot_mc = addNew<ui::ZVSprite>("winJackpot_mc");
};

} // namespace maubinh
