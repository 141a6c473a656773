#pragma once
#include "base/Text.h"
#include "club/Hall.h"
#include "kit/ClubTest.h"
#include "kit/Frames.h"
#include "kit/TableHost.h"
#include "ui/Format.h"

// A card game in the real table host, at a table of a club that deals and judges. `Local` is a TableHost; a
// test of a game says how its player plays.
template <class Local> class AtClub : public ClubTest {
protected:
    using Json = net::Json;
    static constexpr net::Id me = Local::member;

    explicit AtClub(int gameId) : club(club::gameOf(gameId)) {
        loop.random.seed(7);
        club.admit({me, "An", 250000, "geheim"});
        client.on(net::VeskServerEvent::RECEIVE_EXTENSION_DATA, host, [this](base::Event& event) {
            take(*static_cast<net::VeskServerEvent&>(event).data.command);
        });
        signIn();
    }

    void signIn() {
        local.launch();
        local.signIn(club.key());
        advance(500ms);
    }
    void take(const net::RequestCommand& message) {
        if (message.command == "pm") follow(base::integer(message.content, "cmd"), message.content);
        if (message.command == "umb") ++answers;
        if (message.command == "recodt") ++returns;
        if (message.command != "em" || !base::flag(message.content, "suc")) return;
        ++matches;
        result = message.content["rd"];
        moreInfo = base::text(message.content, "rmi");
    }
    virtual void follow(int /*command*/, const Json& /*move*/) {} // what the club tells of a match
    // Time passes, and everything has arrived that was sent on either side.
    void pass(base::Time time) {
        advance(time);
        int before = answers;
        client.sendRequest({"umb", Json::object()});
        until([&] { return answers > before; });
    }
    void press(const std::string& name) { local.press(name); }
    void acceptInvitation() {
        until([&] { return local.shows("compoReceiveInviteJoinBoard"); });
        press("compoReceiveInviteJoinBoard/btnAgree");
        until([&] { return host->isGame() && game->seats->at(2); });
    }

    // After a cut line, until the club has told him how the table stands.
    void reconnect() {
        int before = returns;
        club.cut();
        until([&] { return !client.isConnected(club.key()); });
        if constexpr (hasOwnHand) game->CardOwner->RemoveAll(); // whatever is on the screen by now
        advance(3s);
        until([&] { return returns > before; });
    }
    // In the middle of a match: after a cut line, and with a new start of the program.
    void comeBack() {
        reconnect();
        until([&] { return !hand().empty(); });
    }
    void startAgain() {
        client.closeSocket(club.key());
        game->clearUI();
        signIn();
        until([&] { return !hand().empty(); });
    }

    static constexpr bool hasOwnHand = Local::hasOwnHand;
    std::vector<int> hand() const { return local.hand(); }
    virtual bool isMyTurn() const {
        if constexpr (requires { game->play_btn; }) {
            auto panel = game->seats->of(me);
            return panel && panel->find("clock_mc")->visible && !hand().empty() &&
                   game->play_btn->isEnabled();
        } else if constexpr (hasOwnHand) {
            return !hand().empty();
        } else {
            return game->boxTo->isIn();
        }
    }
    virtual void play() = 0; // his turn has come
    // Some cards come once in ten matches, and when depends on how fast the line is.
    void playUntil(const std::function<bool()>& condition, Place place = Place::current()) {
        for (int i = 0; i < 20000 && !condition(); ++i) {
            if (game->dealCards_btn->isShown()) press("dealCards_btn");
            if (isMyTurn()) play();
            pass(300ms);
        }
        if (!condition()) endInVain(place);
    }
    void playMatch() {
        playUntil([this, before = matches] { return matches > before; });
    }
    // After a match, when no further one begins, nothing goes on moving, and so at an empty table. The last
    // thing in a test.
    void expectRest() {
        playUntil([this] { return !global.isPlaying(); });
        client.closeSocket(club.key());
        advance(10s);
        EXPECT_LT(framesIn(10s), 60);
        game->clearUI();
        advance(1s);
        EXPECT_LT(framesIn(10s), 60);
    }
    // What the club has told of the last match stands on the seats, above them, in the result and in the bar.
    void expectResult() const {
        using ui::Format;
        ASSERT_FALSE(result.empty());
        auto box = host->template find<table::CompoMatchResult>("CompoMatchResult");
        for (auto& row : result) {
            double won = row[1], now = won + row[2].template get<double>();
            auto& panel = *game->seats->of(row[0]);
            EXPECT_EQ(panel.Coin(), now);
            EXPECT_EQ(panel.template find<stage::Text>("txtCoin")->text(), Format::MobileCoinFormat(now));
            if (won != 0) {
                auto rising =
                    panel.template find<stage::BitmapText>(won > 0 ? "coinEffect/fontG" : "coinEffect/fontB");
                EXPECT_TRUE(rising->isShown());
                EXPECT_EQ(rising->text(), (won > 0 ? "+" : "") + Format::MobileCoinFormat(won));
            }
            EXPECT_THAT(box->ResultData, testing::HasSubstr(row[5].template get<std::string>() + "," +
                                                            base::numberText(won) + ","));
            if (row[0] == me) {
                EXPECT_EQ(local.textOf("CoinContainer/txtCoin"), Format::MobileCoinFormat(now));
            }
        }
    }
    // The place that a badge gives to that one; empty when he has none.
    std::string placeOf(net::Id user) const {
        auto badge = game->seats->of(user)->template find<stage::Text>("badge/lbPlace");
        return badge && badge->isShown() ? badge->text() : "";
    }
    double coinsAtTable() const {
        double all = 0;
        game->seats->each([&](table::CompoUserInfoPlay& panel) { all += panel.Coin(); });
        return all;
    }

    club::Hall club;
    stage::Ref<stage::Stage> root = stage::make<stage::Stage>();
    Local local{*root};
    net::VeskClient& client = local.client;
    session::Global& global = local.global;
    table::GameLoader* host = local.host;
    decltype(local.game.get()) game = local.game.get();
    int answers = 0, returns = 0, matches = 0;
    Json result;
    std::string moreInfo;
};
