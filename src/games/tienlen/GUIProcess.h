#pragma once
#include "games/cards/SheddingMatch.h"
#include "games/tienlen/rules/TienLenBoard.h"

namespace tienlen {

using net::Id;
class TienLenMN;
class UserSeat_mc;

// A match of Tiến lên at the table.
class GUIProcess : public cards::SheddingMatch {
public:
    explicit GUIProcess(TienLenMN& gameMovie);

    // "nick,coins,notes" of each player, joined by ";", the winner first.
    std::string updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                              const std::string& moreInfo) override;
    void clearUI() override;

    void LayLuot_btn_Click();
    void showButtons() override;
    // The whole combination that somebody means who has picked these cards.
    std::optional<Cards> complete(const Cards& picked);

    TienLenBoard& mainBoard = static_cast<TienLenBoard&>(players);

private:
    // --- GUIProcess.cpp: deal and turns.
    void ReceiveDealCard(const Json& message) override;
    void ReceiveNextPlayer(const Json& message) override;
    void ReceiveActiveLayLuot(const Json& message);
    void ReceiveLayLuot(const Json& message);
    void choLayLuot(const Json& message);
    void recieveSubCoinWhenStartMatch(const Json& message);
    void getListCardOnError(const Json& message);
    void receiveGroupCommand(const Json& message);

    // --- Ending.cpp: who finishes how, and what he held.
    void ReceiveAutoWin(const Json& message);
    void ReceiveUserFinish(const Json& message);
    void ReceiveListUserFinish(const Json& message);
    void ReceiveRemainCard(const Json& message) override;
    void finish(int playerNo, int type, int rank);
    void showFinish(int playerNo, int type, int rank);
    void openHand(int playerNo, Cards cards) override;
    Cards cardsToRaise(int playerNo, const Cards& cards) override;
    void PLayAutoWinSound(int kind, int playerNo);
    std::string notes(const MoreInfo& record) const;

    // --- SheddingMatch.
    void played(TienLenUser& player, const Cards& cards) override;
    void passed(TienLenUser& player) override;
    void refuse(const Cards& cards) override;
    std::string textOfRefusal() const override;
    void showNotInRound(int playerNo, bool isOut) override;
    void endRound() override;
    void dealt() override;
    void resume(const Json& match) override;
    void playTurnSound() override;
    void onTimeOut() override;

    UserSeat_mc* overlayOf(int playerNo);
    bool countsCards() const; // the first takes all, and left cards count

    TienLenMN& gameMovie;
    bool mayLayLuot = false;                                    // the turn is offered
    bool isSubCoinWhenStartMatch = false, isLuatTLMN41 = false; // the stake is taken at the start
    // How a player has finished, by his number.
    struct Ending {
        int autoWin = 0; // the kind of instant win, or -4 for who pays for everybody
        bool hasWon = false;
    };
    std::array<Ending, TienLenBoard::seats + 1> endings;
    Cards listCardDen; // for which somebody pays
};

} // namespace tienlen
