#pragma once
#include "base/Timer.h"
#include "games/betting/ChipHeap.h"
#include "games/cards/ActionButton.h"
#include "games/cards/CardRow.h"

namespace betting {

using cards::Atlas;

// Where a player's things lie at one place of the table. The cards are counted from his panel, the stake from
// the table's corner.
struct Place {
    Point cards;
    Point stake;
    ChipHeap::Label amount; // on which side of the stake
    bool isRight = false;   // the panel stands right of the cards
};

// What a betting game shows of one player of a match beside his panel: cards, stake, what he did last, his
// pot, his hand and whether he has won. It stays until the next match, also when he leaves.
class UserSeat_mc : public ui::ZVSprite {
public:
    UserSeat_mc(const Atlas& atlas, cards::Face face, cards::CardRow::Form form);
    void alignUI(Point panel, const Place& place);

    const Ref<cards::CardRow> row;
    const Ref<ChipHeap> stake = addNew<ChipHeap>("stake");
    void setStatusText(const std::string& action); // for three seconds; empty takes it away
    const std::string& statusText() const { return action; }
    void setPot(int pot) { drawPotNumber(*groupCoin_mc, pot); }
    // His cards are dimmed and bear a tag.
    void UpBo(const std::string& text);
    bool hasFolded() const { return folded->visible; }
    enum class Tag { open, lost, won };
    void showHand(const std::string& name, Tag tag);           // on a tag, whose colour tells how it stands
    void showMade(const std::vector<int>& cards, bool hasWon); // those that make his hand
    void judge(bool hasWon);                                   // his cards and their tag tell it
    void showWin();                        // a light behind his panel, and a ribbon on his picture
    void putMarksOn(stage::Sprite& layer); // those that lie on his picture
    void clearPicture();                   // he has left it
    void newRound();                       // the stakes are in the pots

private:
    void tag(stage::Sprite& target, const std::string& text, Tag tag = Tag::lost);
    void putAtFoot(stage::Sprite& target);

    const Atlas atlas;
    const Ref<stage::Sprite> folded = addNew<stage::Sprite>("upBo_mc"),
                             result = addNew<stage::Sprite>("Result_effect"),
                             win = addNew<stage::Sprite>("win_mc"),
                             groupCoin_mc = addNew<stage::Sprite>("groupCoin_mc"),
                             balloon = addNew<stage::Sprite>("actionToolTip");
    bool isRight = false;
    std::string action;
    void drawBalloon();
    base::Timer moment{std::chrono::seconds(3), base::Call<>(this, [this] { setStatusText(""); }), 1};
};

} // namespace betting
