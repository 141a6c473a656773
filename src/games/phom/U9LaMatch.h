#pragma once
#include "games/cards/CardMatch.h"
#include "games/phom/Dialogs.h"
#include "games/phom/rules/MoreInfo.h"
#include "games/phom/rules/U9LaBoard.h"
#include "table/ResultLine.h"

namespace phom {

using net::Id, net::Json;
class U9La;
class SeatMarks;

// A match of Phỏm at the table. Nothing changes before the server says so: while a move is on its way the
// player can make no other, and one that is refused leaves everything as it was.
class U9LaMatch : public cards::CardMatch {
public:
    explicit U9LaMatch(U9La& u9la);

    void processGameDataForReconnect(const Json& data) override;
    void processGameDataForViewer(const Json& data) override;
    std::string updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                              const std::string& moreInfo) override;
    void clearUI() override;
    void userExit(Id user) override;
    void breakOff() override;
    void showButtons() override;

    // --- Actions.cpp: the player's moves.
    void Play_btn_Click();
    void nhanbai_btn_Click();
    void anphom_btn_Click();
    void haphom_btn_Click();
    void onSelectPhom(DialogSelect::Choice choice);
    void guiNoi_btn_Click();
    void skip_btn_Click();
    void U_btn_Click();
    void doiphom_btn_Click();
    void onChangePhom(const Phom& phom, const Cards& cards);
    void showActions(); // those that he can make now
    // The whole meld that somebody means who has picked these cards.
    std::optional<Cards> complete(const Cards& picked);

    U9LaBoard& mainBoard = static_cast<U9LaBoard&>(players);

private:
    // --- U9LaMatch.cpp: what the server says.
    void ReceiveDealCard(const Json& message);
    void ReceiveDownCard(const Json& message);
    void ReceiveGetCard(const Json& message);
    void ReceiveAnPhom(const Json& message);
    void ReceiveTienAnGa(const Json& message);
    void ReceiveListCardDownPhom(const Json& message);
    void ReceiveHaPhom(const Json& message);
    void ReceiveGuiNoi(const Json& message);
    void ReceiveSkipCardSend(const Json& message);
    void ReceiveDoiPhom(const Json& message);
    void ReceiveUserHaveU(const Json& message);
    void ReceiveReturnCards(const Json& message);
    void ReceiveUserLeave(const Json& message);
    // Whether the server has refused a move, which it says in the place of an answer.
    bool isRefused(const Json& message);
    bool isMade(const Json& message); // a move with which a turn ends
    void ignore(const Json& message) { isRefused(message); }

    // --- Ending.cpp.
    void ReceiveUserU(const Json& message);
    void ReceiveRemainCard(const Json& message);
    std::vector<table::ResultLine> linesOf(const Json& resultData, const std::vector<MoreInfo>& records);
    void showResult(const MoreInfo& record, SeatMarks& marks, bool haveScores);
    void playEndSound(const std::vector<MoreInfo>& records);

    // --- CardMatch.
    void landed(int playerNo, int round) override;
    void dealt() override;
    void resume(const Json& match) override;
    void playTurnSound() override;
    void refused() override;

    // Null for a number that nobody has in this match.
    U9LaUser* userOf(const Json& message, const char* key = U9LaJSONKeys::PLAYER_NO);
    U9LaUser* me() { return mainBoard.getUserByPlayerNo(MPlayerNo()); }
    bool isMyTurn();
    // Who has the turn after a move, and what he does with it; false: the match is over. `ownNext` is what
    // whoever has made it may still have to do himself.
    bool next(const Json& message, int ownNext = U9LaConstants::CHIA_BAI);
    void giveTurn(int playerNo, int action);
    void cutDealShort();                  // all cards lie at once
    void startClock(bool isBack = false); // after a cut line the same turn goes on
    void select();                        // what the player most likely does now
    Cards canLayDown();
    void takeState(const Json& match);
    void coverHands();

    // The cards fly from where they are, or from that player's seat, to where they are after the change.
    void move(const Cards& cards, int playerNo, const std::function<void()>& change);
    void layOut();
    void layHand(const Cards& cards);
    SeatMarks* marksOf(int playerNo);

    // Sends a move. Its answer is what the server tells of that move, and nothing that it tells meanwhile.
    void ask(const Json& request);
    void answered(const U9LaUser* mover, int command);

    U9La& u9la;
    std::array<int, U9LaBoard::seats + 1> dealtCards{}; // so far, by the players' numbers
    std::pair<Cards, Cards> phomLongNhau;               // the melds that the player is asked to choose from
    std::vector<Cards> turn;                            // by what the running one can be told from others
    int asked = 0;                                      // the command that answers his last move
    bool hadU = false;                                  // until he asked for a discard
    bool isShowEffectVongHaBai = false;                 // the last round has been announced
    bool isReceiveViewerData = false;
    base::Timer timerForAutoWin{std::chrono::milliseconds(500),
                                base::Call<>(this, [this] { send(U9LaRequests::sendAutoWin()); }), 1};
};

} // namespace phom
