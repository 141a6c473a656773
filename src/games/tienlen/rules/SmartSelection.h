#pragma once
#include "games/tienlen/rules/TienLenMNRule.h"

namespace tienlen {

// Completes what a player has picked from his hand into a whole combination. An empty list means that there
// is none.
struct SmartSelection {
    // What beats the table and holds the first selected card. Out of the round only runs of four pairs are
    // offered.
    static Cards selectCardAutomatically(const Cards& selection, const Cards& table, const Cards& hand,
                                         bool isInRound);
    // On an empty table: what holds both selected cards.
    static Cards arrangeRaiseCardWhenDontHaveCurrentCardAndHaveTwoSelectedCards(const Cards& selection,
                                                                                Cards hand);

    static Cards findDoiForChooseAutomatically(int card, const Cards& table, const Cards& hand);
    static Cards findBaForChooseAutomatically(int card, const Cards& table, const Cards& hand);
    static Cards findSanhWithOneCardSelectAndHaveCurrentCards(int card, const Cards& hand,
                                                              const Cards& table);
    // 8 or 6 when the cards hold four or three consecutive pairs, else -1.
    static int getDoiThongHighest(const Cards& cards, bool fromHighest);
    static Cards find4DoiThongForChooseAutomatically(const Cards& selection, const Cards& hand);
    static Cards find3DoiThongForChooseAutomatically(const Cards& selection, const Cards& hand);
    static Cards findTuQuy(const Cards& selection, const Cards& hand);
    static Cards findSanhHaveAllSelectedCardsAndLongestLengthForCaseHaveAnotherSanh(const Cards& selection,
                                                                                    const Cards& hand);
    static Cards findBaInCaseWithoutCurrentCards(int card, const Cards& hand);
};

} // namespace tienlen
