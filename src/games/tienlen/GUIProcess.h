#pragma once
#include "games/cards/CardMatch.h"
#include "games/tienlen/rules/TienLenBoard.h"

namespace tienlen {

using net::Id;
class TienLenMN;
class UserSeat_mc;

// A match of Tiến lên at the table.
class GUIProcess : public cards::CardMatch {
public:
    explicit GUIProcess(TienLenMN& gameMovie);

    void processGameDataForViewer(const Json& data) override;
    // "nick,coins,notes" of each player, joined by ";", the winner first.
    std::string updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                              const std::string& moreInfo) override;
    void clearUI() override;
    void userExit(Id user) override;

    void Play_btn_Click();
    void Pass_btn_Click();
    void LayLuot_btn_Click();
    void showButtons() override;
    // The whole combination that somebody means who has picked these cards.
    std::optional<Cards> complete(const Cards& picked);

    TienLenBoard& mainBoard = static_cast<TienLenBoard&>(players);

private:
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

    // --- CardMatch.
    void landed(int round) override;
    void dealt() override;
    void resume(const Json& match) override;
    void playTurnSound() override;
    void onTimeOut() override;

    // Null for a number that nobody has in this match.
    TienLenUser* userOf(const Json& message, const char* key = TLMNJSONKeys::PLAYER_NO);
    TienLenUser* me() { return mainBoard.getUserByPlayerNo(MPlayerNo()); }
    UserSeat_mc* overlayOf(int playerNo);
    void startHand();
    void layDown(const Cards& cards, int playerNo);
    void endRound();
    void endTurns();
    void showNotInRound(int playerNo, bool isOut);
    bool countsCards() const; // the first takes all, and left cards count

    TienLenMN& gameMovie;
    Cards previousCardsDown;                                    // the last play, also after its round
    bool mayLayLuot = false;                                    // the turn is offered
    bool isSubCoinWhenStartMatch = false, isLuatTLMN41 = false; // the stake is taken at the start
    // How a player has finished, by his number.
    struct Ending {
        int autoWin = 0; // the kind of instant win, or -4 for who pays for everybody
        bool hasWon = false;
    };
    std::array<Ending, TienLenBoard::seats + 1> endings;
    Cards listCardDen; // for which somebody pays
    base::Timer timerToClearTable;
};

} // namespace tienlen
