#pragma once
#include "base/Text.h"
#include "club/Hall.h"
#include "games/doors/DoorTable.h"
#include "kit/ClubTest.h"
#include "kit/TableHost.h"
#include "ui/Format.h"

// A game with doors at a table of a club that deals and judges, and what holds for each of them there.
// `Local` is a TableHost.
template <class Local> class AtDoorClub : public ClubTest {
protected:
    using Json = net::Json;
    static constexpr net::Id me = Local::member;

    explicit AtDoorClub(int gameId) : club(club::gameOf(gameId)) {
        loop.random.seed(7);
        club.admit({me, "An", 250000, "geheim"});
        table.client.on(
            net::VeskServerEvent::RECEIVE_EXTENSION_DATA, table.host.get(),
            [this](base::Event& event) { take(*static_cast<net::VeskServerEvent&>(event).data.command); });
        table.launch();
        table.signIn(club.key());
        until([&] { return table.host->isGame(); });
    }

    // Time passes, and everything has arrived that was sent on either side.
    void pass(base::Time time) {
        advance(time);
        int before = answers;
        table.client.sendRequest({"umb", Json::object()});
        until([&] { return answers > before; });
    }
    void waitFor(const std::function<bool()>& condition, Place place = Place::current()) {
        for (int i = 0; i < 300 && !condition(); ++i) pass(250ms);
        if (!condition()) endInVain(place);
    }
    void waitFor(const std::string& name, Place place = Place::current()) {
        waitFor([&] { return table.shows(name); }, place);
    }
    void cutTheLine() {
        club.cut();
        until([&] { return !table.client.isConnected(club.key()); });
        table.game->clearUI();
        advance(4s);
        until([&] { return table.client.isConnected(club.key()); });
        pass(100ms);
    }

    // The match ends as the club says: each door has what was bet there, each chip goes to whom it belongs,
    // and everybody has what the club has given him. `purse` is where the player's coins stand.
    void expectWholePayout(const std::string& purse) {
        double before = matchBegan;
        waitFor([&] { return isJudged; });
        advance(1s); // the last bets land
        std::map<int, double> totals;
        for (auto& [bet, coins] : bets) totals[bet.first] += coins;
        for (auto& [door, coins] : totals) {
            EXPECT_EQ(table.game->betPlace(door)->total(), coins) << door;
            EXPECT_EQ(table.game->betPlace(door)->mine(), (bets[{door, me}])) << door;
        }
        auto& chips = *table.game->phinhAnimation;
        std::map<doors::Phinh*, std::pair<int, net::Id>> seen; // whose it was when it showed last
        for (int shown = 1, i = 0; shown > 0 || !table.shows("hieuUngThangThua"); ++i) {
            ASSERT_LT(i, 300); // then the next match begins
            advance(50ms);
            shown = 0;
            for (auto& each : chips.children()) {
                auto chip = dynamic_cast<doors::Phinh*>(each.get());
                if (!chip->visible) continue;
                seen[chip] = {chip->cuocId, chip->userId};
                ++shown;
            }
        }
        std::set<std::pair<int, net::Id>> paid;
        for (auto& [chip, owner] : seen) {
            auto [door, user] = owner;
            EXPECT_TRUE(bets.contains(owner)) << door << " " << user;
            stage::Point home = chips.purseOf(user);
            bool isHome = std::abs(chip->x - home.x) + std::abs(chip->y - home.y) < 1;
            EXPECT_EQ(isHome, isPaidInChips && hits.contains(std::abs(door)) == (door > 0))
                << door << " " << user;
            if (isHome) paid.insert(owner);
        }
        for (auto& [bet, coins] : bets) {
            bool wins = coins > 0 && hits.contains(std::abs(bet.first)) == (bet.first > 0);
            EXPECT_EQ(paid.contains(bet), isPaidInChips && wins) << bet.first << " " << bet.second;
        }
        double after = coinOf(me);
        EXPECT_EQ(table.textOf(purse), ui::Format::MobileCoinFormat(after));
        ASSERT_FALSE(table.game->history().bets.empty());
        EXPECT_EQ(table.game->history().bets[0].coinWin, after - before);
        EXPECT_TRUE(table.shows(after > before ? "hieuUngThangThua/fontG" : "hieuUngThangThua/fontB"));
        // Those of the others follow with the next match.
        waitFor([&] { return !isJudged; });
        int people = 0;
        for (auto& each : table.game->people()) {
            auto seat = table.game->avatarUserLayer->of(each->getId());
            if (!seat) continue;
            ++people;
            EXPECT_EQ(seat->template find<stage::Text>("txtCoin")->text(),
                      ui::Format::MobileCoinFormat(coinOf(each->getId())));
        }
        EXPECT_GE(people, 5);
    }
    double coinOf(net::Id user) { return club.find(user)->account.coin; }

    club::Hall club;
    stage::Ref<stage::Stage> root = stage::make<stage::Stage>();
    Local table{*root};

private:
    void take(const net::RequestCommand& message) {
        auto& body = message.content;
        if (message.command == "umb") ++answers;
        if (message.command == "em") {
            hits = readHits(base::text(body, "rmi"));
            // Only this tells a table of Tài xỉu which doors have won.
            isPaidInChips = club.game.id != 48 || std::ranges::any_of(table.game->phinhAnimation->children(),
                                                                      &stage::Node::visible);
        }
        if (message.command != "pm") return;
        net::Id user = base::readId(base::member(body, "uid")).value_or(0);
        int door = base::integer(body, "cid");
        auto all = doors::readBets(base::text(body, "cif"));
        switch (base::integer(body, "cmd")) { // 0 may be left out
        case 0: bets[{door, user}] += base::number(body, "bco"); break;
        case 2:
            bets.clear();
            isJudged = false;
            matchBegan = coinOf(me);
            break;
        case 3: isJudged = true; break;
        case 11:
            for (auto& each : all) bets[{each.door, user}] += each.coins;
            break;
        case 12:
            for (auto& each : all) bets[{each.door, user}] -= each.coins;
            break;
        case 13: // a door is sold, and its bets go back
            for (auto& each : base::listOf(body, "lctv"))
                bets[{door, *base::readId(each["uid"])}] -= base::number(each, "c");
            break;
        case 18: bets[{-door, user}] += base::number(body, "c"); break;
        default: break;
        }
    }
    static std::set<int> readHits(const std::string& result) {
        std::set<int> hit;
        for (auto& each : base::split(doors::Ending::read(result)->hits, ","))
            hit.insert(base::integer(Json(each)));
        return hit;
    }

    int answers = 0;
    std::map<std::pair<int, net::Id>, double> bets; // of the running match, by door and person
    std::set<int> hits;
    bool isJudged = false;
    bool isPaidInChips = true; // unless the club judges when the house has taken them all
    double matchBegan = 0;
};
