#pragma once
#include "base/Timer.h"
#include "games/tienlen/BoxCardsOwner.h"
#include "games/tienlen/rules/TienLenBoard.h"
#include "session/Events.h"
#include "table/seat/CompoUserInfoPlay.h"

namespace tienlen {

class TienLenMN;
class UserSeat_mc;

// Plays a match on the table: what the server says becomes cards that fly, clocks that run and buttons that
// show, and a press on a button becomes a move. The server decides everything; this keeps what is known of
// the match in `mainBoard`, and derives from it what can be seen.
class GUIProcess : public base::Tied {
public:
    explicit GUIProcess(TienLenMN& gameMovie);

    // One message of a match. What doesn't fit the running match is passed over.
    void playMove(const Json& message);
    // A running match, after a reconnect and for somebody who watches.
    void processGameDataForReconnect(const Json& data);
    void processGameDataForViewer(const Json& data);
    // "nick,coins,notes" of each player, joined by ";", the winner first.
    std::string updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                              const std::string& moreInfo);
    // An empty table, with everybody still on his seat.
    void clearUI();

    void Play_btn_Click();
    void Pass_btn_Click();
    void LayLuot_btn_Click();
    void onTimeOut(session::TimeOverEvent& event);
    void onFinishDealCards(session::DealCardEvent& event);
    void processAfterDealCard();
    void showButtons();
    std::optional<BoxCardsOwner::Situation> situation(); // for the smart selection

    int MPlayerNo(); // the player's own number in the match; 0: he watches
    TienLenBoard mainBoard;

private:
    using Panel = table::CompoUserInfoPlay;

    // --- GUIProcess.cpp: deal and turns.
    void ReceiveDealCard(const Json& message);
    void ReceiveDownCard(const Json& message);
    void ReceivePassPlay(const Json& message);
    void ReceiveNextPlayer(const Json& message);
    void ReceiveActiveLayLuot(const Json& message);
    void ReceiveLayLuot(const Json& message);
    void choLayLuot(const Json& message);
    void recieveSubCoinWhenStartMatch(const Json& message);
    void getListCardOnError(const Json& message);
    void receiveGroupCommand(const Json& message);

    // --- Ending.cpp: who finishes how, and what he held.
    void ReceiveAutoWin(const Json& message);
    void ReceiveUserLeave(const Json& message);
    void ReceiveUserFinish(const Json& message);
    void ReceiveListUserFinish(const Json& message);
    void ReceiveRemainCard(const Json& message);
    void ReceiveEndRound(const Json& message);
    void finish(int playerNo, int type, int rank);
    void showFinish(int playerNo, int type, int rank);
    void addCardRemainAfterFinish(int playerNo, Cards cards);
    Cards GetCardAutoWin(int playerNo, const Cards& cards);
    void PLayAutoWinSound(int kind, int playerNo);
    std::string notes(const MoreInfo& record) const;
    void takePlayers(const Json& records);

    // Null for a number that nobody has in this match.
    TienLenUser* userOf(const Json& message, const char* key = TLMNJSONKeys::PLAYER_NO);
    TienLenUser* me() { return mainBoard.getUserByPlayerNo(MPlayerNo()); }
    Panel* panelOf(int playerNo);
    UserSeat_mc* overlayOf(int playerNo);
    void startHand();
    void layDown(const Cards& cards, int playerNo);
    void endRound();
    void endTurns();
    void enableTimer(int playerNo);
    void startClock(Panel& panel, int seconds);
    void hideAllClock();
    void showOwnPanel();
    void showNumbers();
    void showNotInRound(int playerNo, bool isOut);
    bool countsCards() const; // the first takes all, and left cards count

    TienLenMN& gameMovie;
    Cards previousCardsDown; // the last play, also after its round
    bool isDealing = false;
    bool isWaiting = false;                                     // for the answer to a move
    bool mayLayLuot = false;                                    // the turn is offered
    bool isSubCoinWhenStartMatch = false, isLuatTLMN41 = false; // the stake is taken at the start
    // How a player has finished, by his number.
    struct Ending {
        int autoWin = 0; // the kind of instant win, or -4 for who pays for everybody
        bool hasWon = false;
    };
    std::array<Ending, TienLenBoard::seats + 1> endings;
    Cards listCardDen; // for which somebody pays
    base::Timer timerToShowAllCard, timerToClearTable;
};

} // namespace tienlen
