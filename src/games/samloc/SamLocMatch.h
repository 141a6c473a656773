#pragma once
#include "games/cards/SheddingMatch.h"
#include "games/samloc/rules/SamLocBoard.h"

namespace samloc {

using net::Id, net::Json;
class SamLoc;
class UserSeat_mc;

// A match of Sâm lốc at the table.
class SamLocMatch : public cards::SheddingMatch {
public:
    explicit SamLocMatch(SamLoc& samLoc);

    void processGameDataForReconnect(const Json& data) override;
    std::string updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                              const std::string& moreInfo) override;
    void clearUI() override;
    void userExit(Id user) override;
    void breakOff() override;

    void showButtons() override;
    void sendBaoSam(bool isSam);
    // The whole combination that somebody means who has picked these cards.
    std::optional<Cards> complete(const Cards& picked);

    SamLocBoard& mainBoard = static_cast<SamLocBoard&>(players);

private:
    void ReceiveDownCard(const Json& message) override;
    void ReceiveNextPlayer(const Json& message) override;
    void ReceiveSam(const Json& message);

    // --- SheddingMatch.
    void dealt() override;
    void played(cards::SheddingPlayer& player, const Cards& cards) override;
    void passed(cards::SheddingPlayer& player) override;
    Cards asShown(Cards cards) const override;
    void refuse(const Cards& cards) override;
    std::string textOfRefusal() const override;
    void openHand(int playerNo, Cards cards) override;
    Cards cardsToRaise(int playerNo, const Cards& cards) override;
    void playTurnSound() override;

    // --- Ending.cpp
    void showEffectOfUser(int playerNo);
    void showEffectOfUser(const MoreInfo& record, Panel& panel, UserSeat_mc& overlay);
    std::string getMyMoreInfo(const MoreInfo& record) const;

    UserSeat_mc* overlayOf(int playerNo);
    void announce(int playerNo, int kind); // SamLocConstants::SAM or BAO

    SamLoc& samLoc;
    bool tellsWhoDeclines = false; // as this club has shown
    MatchEnd end;                  // of the last match
};

} // namespace samloc
