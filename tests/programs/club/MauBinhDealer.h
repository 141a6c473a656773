#pragma once
#include "club/CardClub.h"
#include "games/maubinh/offline/Score.h"

namespace club {

// Deals Mậu binh, and scores it as the offline table does. All arrange their hands at the same time; whoever
// isn't ready in time plays what he has reported last, if that stands. Of the company some take a ready back,
// some are late, and now and then one goes in the middle.
class MauBinhDealer : public Dealer {
public:
    using Dealer::Dealer;

    void deal() override;
    std::string startTime() const override { return ""; } // it tells none
    void take(int player, const Json& move) override;
    void playFor(int player) override;
    void timeIsUp(int) override {} // it is up for all at once: see showDown()
    Json snapshot(int player) override;
    Json holding(int player) override {
        return shown.is_null() ? Json{{"cards", hand(player).dealt}} : Json::object();
    }
    Json viewerSnapshot() override;
    Json snapshotAtRest(bool) override;

private:
    using Cards = cards::Cards;
    enum Way { quick, doubtful, late, leaving };
    struct Hand {
        Cards dealt, cards; // as they came, and as they are arranged now
        Way way = quick;    // of somebody of the company
        bool isReady = false;
    };
    Hand& hand(int player) { return hands[static_cast<std::size_t>(player - 1)]; }
    bool passesOver(int player, int command);
    int specialOf(int player) const { return seats[static_cast<std::size_t>(player - 1)].isMauBinh; }
    Json players() const;
    Json hintsFor(int player);

    void ready(int player, const Cards& cards, bool isDeclared);
    void takeBack(int player);
    void showDown();
    void settle();

    std::vector<Hand> hands;
    std::vector<maubinh::offline::Seat> seats; // by player number, as the hands
    Json shown, result;                        // the show-down and the end of the match, once they are out
    int moves = 0;                             // of guests
    base::Timer arranging{base::Time(0), this, &MauBinhDealer::showDown, 1};
    base::Timer settling{std::chrono::seconds(1), this, &MauBinhDealer::settle, 1};
    base::Timer comparing{base::Time(0), &table, &CardClub::close, 1}; // on everybody's screen
};

} // namespace club
