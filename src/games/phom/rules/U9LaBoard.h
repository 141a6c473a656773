#pragma once
#include "games/cards/rules/MatchPlayers.h"
#include "games/phom/rules/U9LaProtocol.h"
#include "games/phom/rules/U9LaRule.h"

namespace phom {

// One player of a running match. Somebody else's hand holds backs, one for each card.
struct U9LaUser : cards::MatchPlayer, U9LaHand {
    Cards listCardsDown;    // what he has discarded, oldest first
    bool JustLeave = false; // he has left, and nobody has discarded since

    bool hasDiscardedAll() const { return listCardsDown.size() >= 4; }
    void addCardsToListCardPlay(const Cards& cards);
    void removeCardFromListCardPlay(const Cards& cards);
    // These take the place of the melds that he has. An eaten card keeps its mark.
    void setPhoms(std::vector<Phom> melds);
    // A group of one rank and a run that share a card, the group first: of these cards, both can't be laid
    // down.
    static std::optional<std::pair<Cards, Cards>> hasPhomLongNhau(const Cards& cards);
};

// What a table knows about the running match: who holds what, and what has to be done next. It changes only
// by what the server says.
class U9LaBoard : public cards::MatchPlayers<U9LaUser> {
public:
    int currentPlayer = 0; // whose turn it is; 0: nobody's
    int nextAction = U9LaConstants::DOWN_CARD;
    int previousPlayer = 0;              // who discarded last
    int previousCard = U9LaRule::noCard; // that discard, as long as it can be eaten
    int userCurrentKeepStar = 0;         // begins the round
    int userPreviousKeepStar = 0;        // did so before the last eat
    int playerKeepChot = 0;              // lays down last
    int remainCards = 0;                 // in the deck
    std::string startMatchTime;          // goes back with many moves
    bool isAutoWin = false;              // the deal has decided the match
    bool haveU = false;                  // the player may declare U
    int playerU = 0;                     // who has won by one
    bool isEndGame = false;
    // Of the player at this device.
    Cards listCardPhomToDown;                   // what he can lay down
    std::vector<PhomGuiNoi> listCardsCanGuiNoi; // and lay off, for each meld
    Cards listCardSend;                         // laid off by him, or onto his melds

    void resetBoard() override;
    // Besides the players these records may have what each holds, has laid down and has discarded. Without a
    // list the same people play another match.
    void updatePlayerInfo(const Json& records) override;

    int numUserAvailable() const;
    int GetBeforeUserOfPlayer(int playerNo) const;
    // Who lays down last, by the star: the player before it, once he has made his last discard. 0: nobody
    // yet.
    int findChot();
    U9LaUser* whoDiscarded(int card); // null when it doesn't lie there
    // Everybody has made his discards: nobody can eat the last one.
    bool isLastDiscard() const;

    // --- Moves, as the server tells them. What is told again, as after a cut line, has been made, but may
    // show cards that were hidden before.
    void DownCard(U9LaUser& user, int card);
    void GetCard(U9LaUser& user, int card);
    bool AnPhom(U9LaUser& user, const Phom& phom, int star, int previousStar); // whether it is new
    void HaPhom(U9LaUser& user, std::vector<Phom> melds);
    void GuiNoi(U9LaUser& user, const std::vector<PhomGuiNoi>& layOffs);
    void DoiPhom(U9LaUser& user, std::vector<Phom> melds); // cards of melds and of his hand change places
    // These undo a discard and an eat. What hasn't been done yet stays as it is.
    void returnCardBackToUserHand(U9LaUser& user, const Cards& cards);
    void returnCardBackToCardsDown(U9LaUser& user, int eaten, int owner);

private:
    void MoveCard(int from, int to);
};

} // namespace phom
