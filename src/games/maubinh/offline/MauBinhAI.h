#pragma once
#include "games/maubinh/offline/Score.h"
#include "net/ZVoroExtension.h"

namespace maubinh::offline {

// Plays the game server's part at an offline table: it deals, arranges the hands of the three bots, scores
// the match and keeps the coins. The table sends it the same requests as online, and gets the same messages.
class MauBinhAI : public net::IGameAI, public base::Tied, private net::PlayBoardAI {
public:
    void startGame(net::User* user, const net::Json& params) override;
    void handlePlayMoveRequest(net::User* user, const net::Json& params) override;
    void destroy() override;

private:
    void ready(const Cards& cards);
    void endArrangingIn(base::Time time) { schedule.startTimeOut(time, {this, &MauBinhAI::handleEndMatch}); }
    void handleEndMatch();
    void calculateResult();
    // By player number, from 1; their cards are in the order in which they will be scored.
    net::User& player(int playerNo) const;
    void answer(const char* code, net::Json body) {
        ext.handleResponseRequest({{"c", code}, {"p", std::move(body)}});
    }

    bool isArranging = false; // from the deal to the show-down
    base::Time deadline{0};   // for whoever isn't ready
    Seats seats;
    net::ScheduleManager schedule;
};

} // namespace maubinh::offline
