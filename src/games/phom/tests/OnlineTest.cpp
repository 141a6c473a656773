#include "games/phom/tests/PhomTable.h"
#include "kit/AtClub.h"

namespace {

// Phỏm in the real table host, at the table of a club that deals and judges.
class PhomOnlineTest : public AtClub<PhomTable> {
protected:
    PhomOnlineTest() : AtClub(41) {
        client.on(net::VeskServerEvent::RECEIVE_EXTENSION_DATA, host, [this](base::Event& event) {
            auto& message = static_cast<net::VeskServerEvent&>(event).data.command->content;
            if (!base::member(message, "em").is_null()) refused.push_back(message.dump());
            if (base::integer(message, "pn") > 0) seen.insert(base::integer(message, "cmd", -1));
        });
    }
    bool isMyTurn() const override {
        return game->turnBar->find("yourTurn")->isShown() && game->play_btn->isEnabled();
    }
    void play() override { local.play(); }

    std::set<int> seen;
    std::vector<std::string> refused;
};

TEST_F(PhomOnlineTest, WholeMatches) {
    acceptInvitation();
    for (int match = 1; match <= 12; ++match) {
        playUntil([&] { return global.isPlaying(); });
        double before = coinsAtTable();
        playMatch();
        EXPECT_EQ(coinsAtTable(), before);
        pass(6s);
    }
    // Discards, eats, lay-downs, draws, lay-offs.
    for (int command : {2, 3, 4, 6, 7}) playUntil([&] { return seen.contains(command); });
    expectRest();
    EXPECT_THAT(refused, testing::IsEmpty());
}

TEST_F(PhomOnlineTest, ACutLineAndANewStartLeadBackIntoTheSameTurn) {
    acceptInvitation();
    auto buttons = [&] {
        std::vector<bool> all;
        for (auto& each : {game->haphom_btn, game->guiNoi_btn, game->skip_btn, game->anphom_btn})
            all.push_back(each->visible);
        all.push_back(game->cardRemain_btn->isEnabled());
        return all;
    };
    std::set<std::vector<bool>> turns;
    for (int visits = 0; visits < 60 && turns.size() < 5; ++visits) {
        playUntil([&] { return isMyTurn() && !turns.contains(buttons()); });
        auto before = hand();
        auto offered = buttons();
        auto picked = game->CardOwner->selectedCards();
        auto secondsLeft = [&] { return std::stoi(local.textOf("yourTurn/seconds")); };
        int left = secondsLeft();
        visits % 2 ? comeBack() : startAgain();
        if (visits % 2) {
            EXPECT_LT(secondsLeft(), left);
        }
        EXPECT_EQ(hand(), before);
        EXPECT_EQ(buttons(), offered);
        EXPECT_EQ(game->CardOwner->selectedCards(), picked);
        turns.insert(offered);
    }
    EXPECT_EQ(turns.size(), 5); // discard, draw, eat, lay down, lay off
}

} // namespace
