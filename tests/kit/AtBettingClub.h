#pragma once
#include "base/Text.h"
#include "kit/AtClub.h"
#include "ui/Format.h"

// A betting game at a table of a club, and what holds for each of them there. `Local` is a TableHost.
template <class Local> class AtBettingClub : public AtClub<Local> {
protected:
    using AtClub<Local>::AtClub;

    // He calls, and now and then raises.
    void play() override {
        if (++turns % 3 == 0) return raise();
        this->press(this->local.shows("boxTo/btnTheo") ? "boxTo/btnTheo" : "boxTo/btnNhuongTo");
    }
    virtual void raise() = 0;

    // After a payout: each stack is what the result says, no pot holds anything, and what he owns is what the
    // club has written down.
    void expectPayout() {
        auto game = this->game;
        for (auto& record : base::split(base::split(this->moreInfo, "#")[0], "|")) {
            auto fields = base::split(record, ",");
            auto panel = game->seats->of(base::readId(fields[0]).value());
            double stack = base::toNumber(fields[2]);
            if (!panel || stack < this->global.getRoomBetCoin()) continue; // he may have brought more
            EXPECT_EQ(panel->Coin(), stack) << record;
        }
        for (int pot = 1; pot <= game->form.pots; ++pot) EXPECT_EQ(game->huPhinh->of(pot), 0);
        double owned = this->club.find(this->me)->coin();
        EXPECT_EQ(this->global.MyInfo().coin(), owned);
        EXPECT_EQ(this->local.textOf("txtCoin"), ui::Format::MobileCoinFormat(owned));
    }

    void expectSameTurnAfterACut() {
        this->playUntil([&] { return this->isMyTurn() && this->hand().size() > 2; });
        auto before = this->hand();
        double stack = this->game->stackOf(this->me);
        auto check = [&] {
            EXPECT_EQ(this->hand(), before);
            EXPECT_TRUE(this->isMyTurn());
            EXPECT_GE(this->game->stackOf(this->me), stack); // more when he has brought some
        };
        this->comeBack();
        check();
        this->startAgain();
        check();
        this->playMatch();
    }

    // Somebody looks on, plays, and stands up in the middle of a match.
    void expectWatchersToSeeAll() {
        auto game = this->game;
        this->until([&] { return this->local.shows("compoReceiveInviteJoinBoard"); });
        this->press("compoReceiveInviteJoinBoard/btnCancel");
        this->client.sendRequest({"jr", {{"rid", 5}, {"pos", -1}}});
        this->playUntil([&] { return game->seatOf(2) && !game->seatOf(2)->row->Cards().empty(); });
        EXPECT_TRUE(this->hand().empty());
        EXPECT_EQ(game->seatOf(2)->row->Cards().back() == cards::back,
                  game->seatOf(2)->row->Cards().size() == 3);
        this->playMatch();
        int free = 0;
        this->playUntil([&] {
            for (int seat = 1; seat <= game->seats->count(); ++seat) {
                if (!game->seats->at(seat)) free = seat;
            }
            return free > 0;
        });
        this->press("position_" + std::to_string(free));
        this->playUntil([&] { return this->isMyTurn(); });
        auto cards = this->hand();
        this->client.playerToSpectator(this->me);
        this->until([&] { return !game->seats->of(this->me); });
        EXPECT_FALSE(this->isMyTurn());
        EXPECT_TRUE(game->viewOf(this->me)->hasFolded());
        EXPECT_EQ(this->hand(), cards); // they lie there until the match is over
        this->playMatch();
    }

    int turns = 0;
};
