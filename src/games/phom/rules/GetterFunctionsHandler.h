#pragma once
#include "games/phom/rules/U9LaBoard.h"

namespace phom {

// Finds what a player could lay down and lay off. At the table the server says it; whoever plays without
// being told asks here.
class GetterFunctionsHandler {
public:
    explicit GetterFunctionsHandler(U9LaBoard& board) : board(board) {}

    // The cards of all runs of at least three, each as long as it goes, or with `runs` false of all groups of
    // one rank. The group has one card more with `plusOne`, and two more with `plusTwo`. They leave the list.
    static Cards getPhomForU(Cards& cards, bool runs, bool plusOne, bool plusTwo);
    // Cards of the hand that make runs or fours together with melds that he has.
    static Cards getArrCardsCanDown(const Cards& hand, const std::vector<Phom>& melds);
    // Every card of the hand that can be laid down, the highest first.
    static Cards GetListCardCanDown(const U9LaHand& player);
    // The cards that go on with these melds.
    static Cards getListCardsCanHaToPhomAn(const Cards& cards, const std::vector<Phom>& melds);

    // What to lay down, with his melds. Some cards may come twice.
    static Cards getListCardsToHa(const U9LaUser& player);
    // Where he could lay these off.
    std::vector<PhomGuiNoi> getListCardsGui(int senderNo, const Cards& cards);

private:
    struct Found {
        Cards cards;
        std::vector<PhomGuiNoi> entries;
    };
    static void getListCardsCanSend(const std::vector<Phom>& melds, Cards& hand, Found& found);

    U9LaBoard& board;
};

} // namespace phom
