#pragma once
#include "games/betting/BettingMatch.h"
#include "games/lieng/OpenCardFakeHandler.h"

namespace lieng {

class Lieng;

// A match of Liêng at the table, up to its end, which OpenCardFakeHandler shows.
class LiengMatch : public betting::BettingMatch {
public:
    explicit LiengMatch(Lieng& table);

    void processGameDataForReconnect(const Json& data) override;
    void processGameDataForViewer(const Json& match) override;
    std::string updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                              const std::string& moreInfo) override;
    void clearUI() override;
    void breakOff() override;
    void showButtons() override;

    void onFold();
    void onCall();
    void onCheck();
    void onRaise(double amount);
    void onShowHand();

    std::string nameOf(int typeCard, int point) const; // of a hand
    int dealerPlayerNo = 0;

private:
    // --- The server's messages.
    void ReceiveStartGame(const Json& message);
    void ReceiveDealing(const Json& message);
    void ReceiveCalling(const Json& message);
    void ReceiveFolding(const Json& message);
    void ReceiveOpenCardFake(const Json& message) { showDown.take(message); }
    void ReceiveDonTay(const Json& message);
    void ReceivePots(const Json& message);

    // --- The deal and the ante.
    void showHands(const Json& mine);
    void dealt() override;
    void gatherAntes();
    void beginBets();
    void showOwnHand();

    // --- BettingMatch.
    void offerRaise(double stack) override;
    void offerCall(double toCall, double stack) override;
    void takeOfferBack() override;
    bool isAsked() const override;
    betting::Point ownChips(int face) const override;

    // --- A match that is over, or under way.
    std::string textOf(const MatchResult& result) const;
    void showMatch(const Json& match);
    void resume(const Json& match) override;
    void showLastResult(const Json& result);

    Lieng& lieng;
    OpenCardFakeHandler showDown;
    double ante = 0;
    int firstAction = 0;
    int typeCard = 0, point = 0; // of the player's own hand
    bool canShowHand = false;
    cards::Ref<stage::Motion> anteing;
};

} // namespace lieng
