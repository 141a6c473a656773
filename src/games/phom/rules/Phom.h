#pragma once
#include "games/cards/rules/Cards.h"

namespace phom {

using base::Json;
using cards::Cards;

// A meld: three or four cards of one rank, or a run of three or more in one suit. One of its cards may be
// eaten: the discard of the player before, taken to make the meld.
struct Phom {
    int id = -1;       // the server's, unique at the table; -1 for a meld found here
    int cardAnId = -1; // the eaten card, or -1
    int playerNo = -1;
    Cards listCards;
    bool isLAO = false; // falsely eaten, where the room allows it: the cards need not be a meld
    Cards appendCards;  // comes and goes with the record
    int numGa = 0;      // the marks shown on it, which count what was eaten
    bool operator==(const Phom&) const = default;

    // Without an object it is a meld without cards.
    static Phom fromJSON(const Json& object);
    static std::vector<Phom> listFromJSON(const Json& list);

    // The eaten card moves; the others keep their order.
    void changeCardAnToFirstPosition() { moveCardAn(0); }
    void changeCardAnToThirdPosition() { moveCardAn(2); }
    void sort() { cards::sortDown(listCards); }

private:
    void moveCardAn(std::size_t place);
};

// The cards that a player lays off onto somebody's meld.
struct PhomGuiNoi {
    int id = 0; // of the meld
    Cards listCards;

    static PhomGuiNoi fromJSON(const Json& object);
    static std::vector<PhomGuiNoi> listFromJSON(const Json& list);
    Json getJSONObject() const;

    // Adds cards at the end; those that were there already move.
    void updateListCards(const Cards& cards);
};

} // namespace phom
