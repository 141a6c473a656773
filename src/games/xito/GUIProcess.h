#pragma once
#include "games/betting/BettingMatch.h"
#include "games/xito/rules/XiToProtocol.h"

namespace xito {

using cards::Cards;
using net::Id;
class XiTo4;

// A match of Xì tố at the table.
class GUIProcess : public betting::BettingMatch {
public:
    explicit GUIProcess(XiTo4& gameMovie);

    void processGameDataForReconnect(const Json& data) override;
    void processGameDataForViewer(const Json& data) override;
    std::string updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                              const std::string& moreInfo) override;
    void clearUI() override;
    void breakOff() override;
    void showButtons() override;
    using BettingMatch::hideAllClock;

    void onFold();
    void onCall();
    void onCheck();
    void onRaise(double amount);
    void onShowHoleCard();

private:
    // --- GUIProcess.cpp: cards and bets.
    Cards cardsFor(int number, const Json& deal) const override;
    void ReceiveDealCard(const Json& message);
    void ReceiveNextCard(const Json& message);
    bool isDealt(const Cards& told) const;
    void ReceiveUserTheo(const Json& message);
    void ReceiveUserUpBo(const Json& message);

    // --- Ending.cpp: hands open, and the pot goes to the winner.
    void reveal(const std::string& list);
    void markHand(const MoreInfo& record, bool hasWon);
    struct Share {
        MoreInfo record;
        double change; // over the whole match
        double won;    // of the pots
    };
    double takeShare(const MoreInfo& record);
    void payOut(Id user, double amount);
    void pay(const std::vector<Share>& shares, Id winner);
    void finish(const std::string& result);
    void onNoResult();

    // --- BettingMatch.
    void offerRaise(double stack) override;
    void offerCall(double toCall, double stack) override;
    void takeOfferBack() override;
    bool isAsked() const override;
    bool isOffered(int next) const override;
    void refused() override;
    betting::Point ownChips(int face) const override;
    void playTurnSound() override;
    void dealt() override;

    void showHand(int player, const Cards& dealt); // as they were dealt: the hole card second
    void showMatch(const Json& match);
    void dealNextCard();
    bool isOpened() const;
    void openBetting();
    void layCards(); // all lie where they belong, the player's own face up
    void showValue();
    bool hasRule(const char* code) const;
    double betCoin() const;

    XiTo4& gameMovie;
    Cards mine;                    // the player's own, as they were dealt
    std::pair<int, int> shownHand; // his first two, once all have seen the hidden one
    int currentRound = 0;
    int playerGoFirst = 0; // gets the first card
    bool justHaveOneUserHaveCoin = false;
    int openingBets = 0; // of the player, of which the club takes one
    // Some clubs also say between two matches that one ends.
    base::Timer lateResult{std::chrono::seconds(10), this, &GUIProcess::onNoResult, 1};
    base::Timer nextCard{std::chrono::milliseconds(1100), this, &GUIProcess::dealNextCard, 1};
};

} // namespace xito
