#pragma once
#include "club/Hall.h"
#include "club/Table.h"
#include "session/Events.h"
#include "stage/Button.h"
#include <nlohmann/json.hpp>

namespace storm {

using namespace std::chrono_literals;

// Somebody plays at a club on a bad line. It is cut, also while it is just being mended, its session is
// forgotten, or it stalls: nothing comes for up to a minute, and then everything at once. After each time he
// has to see the table where he sits, and to get into a match. `Local` is a TableHost.
template <class Local> class BadLine : public base::Tied {
public:
    explicit BadLine(std::uint64_t seed) : random(seed) {
        loop.random.seed(seed);
        root->draw = {};
        club.admit({me, "An", 1e12, "geheim"});
        client.on(net::VeskServerEvent::RECEIVE_EXTENSION_DATA, this, [this](base::Event& event) {
            if (static_cast<net::VeskServerEvent&>(event).data.command->command == "umb") ++answers;
        });
        local.host->on(session::CustomEvent::REMOVE_GAME, this, [this] { isInMenu = true; });
        signIn();
    }

    // Throws std::runtime_error when he is stuck.
    void run(int count) {
        play("from the start");
        for (int i = 1; i <= count; ++i) {
            for (int moments = random.below(30); moments > 0; --moments) act(500ms);
            std::string what = spoil();
            play("the " + std::to_string(i) + ". time, after " + what);
        }
    }
    int starts = 0; // ways by the menu

private:
    void signIn() {
        ++starts;
        isInMenu = false;
        client.closeSocket(line());
        local.global.resetForJoinNewGroup();
        local.launch();
        local.signIn(club.key());
    }
    const std::string& line() const { return local.global.socketKey; }

    // --- What happens to his line.

    std::string spoil() {
        switch (random.below(4)) {
        case 0: club.cut(); return "a cut";
        case 1: {
            club.cut();
            auto pause = 1ms * random.below(4000);
            pass(pause);
            club.cut();
            return "two cuts within " + std::to_string(pause.count()) + " ms";
        }
        case 2:
            client.updateSessionToken("forgotten", line());
            client.disconnectToReconnect(line(), 1ms);
            return "a lost session";
        default: {
            int seconds = 1 + random.below(60);
            club.stall(true);
            for (int i = 0; i < seconds; ++i) act(1s);
            club.stall(false);
            return std::to_string(seconds) + " s without a word";
        }
        }
    }

    // --- What he does.

    void pass(base::Time time) {
        loop.advance(time);
        loop.until([this] { return !loop.isPending(); });
    }
    bool press(const std::string& name) {
        auto node = local.shows(name) ? local.host->find(name) : nullptr;
        auto button = dynamic_cast<stage::Button*>(node);
        if (!node || (button && !button->isEnabled())) return false;
        local.press(name);
        return true;
    }
    // Whatever the table asks him, else any card, or nothing: then his time runs out.
    void act(base::Time time) {
        for (const char* each : {"compoReceiveInviteJoinBoard/btnAgree", "compoTransferMoney/btnTransfer",
                                 "CompoNotify/btnAgree", "cn", "dealCards_btn", "selectPhomBox/LienTiep_mc",
                                 "boQuaBtn", "mauBinh_btn", "autoChoiceCardMc/item", "binhXong_btn",
                                 "boxTo/btnTheo", "boxTo/btnNhuongTo", "btnPhinh3", "cuoc_49", "cuoc_5"})
            press(each);
        if (local.host->isGame() && !local.global.MyInfo().isPlayer()) {
            for (int seat = 1; seat <= club.game.seats; ++seat) press("position_" + std::to_string(seat));
        }
        auto cards = local.hand();
        if constexpr (requires { local.game->CardOwner->select({0}); }) {
            if (!cards.empty())
                local.game->CardOwner->select({cards[random.below(static_cast<int>(cards.size()))]});
        }
        press(random.below(3) ? "Play_btn" : "Pass_btn");
        pass(time);
    }

    // --- And how he gets on.

    // Whether the club listens to him. Then all has arrived that was sent on either side.
    bool isHeard() {
        if (!client.isConnected(line())) return false;
        client.sendRequest({"umb", Json::object()}, line());
        loop.until([this, before = answers] { return answers > before || !client.isConnected(line()); });
        return client.isConnected(line());
    }
    // What he sees is so at the club.
    std::string difference() {
        const club::Person* he = club.find(me);
        auto room = local.global.joinedRoom();
        bool isAtTable = local.host->isGame();
        if (isAtTable != (he && he->table))
            return isAtTable ? "he sees a table, and has none" : "he doesn't see his table";
        if (!isAtTable) return "";
        if (!room || room->getId() != he->table->id) return "he sees another table";
        int seat = local.global.MyInfo().position();
        if (club.game.seats > 0 && std::max(seat, 0) != std::max(he->seat, 0))
            return "he sees seat " + std::to_string(seat) + " and has " + std::to_string(he->seat);
        return "";
    }
    bool isPlaying() {
        if (!local.host->isGame() || !difference().empty()) return false;
        const club::Person& he = *club.find(me);
        if (club.game.seats == 0)
            return he.table->holds(he) || he.table->owner == &he; // he has bet, or deals
        return he.table->holds(he) && local.global.isPlaying() && !local.hand().empty();
    }
    void play(const std::string& when) {
        std::string wrong;
        int wrongFor = 0;
        for (int second = 0; second < 400; ++second) {
            if (isInMenu) signIn();
            if (isHeard()) {
                if (isPlaying()) return;
                wrong = difference();
                wrongFor = wrong.empty() ? 0 : wrongFor + 1;
                if (wrongFor > 20) throw std::runtime_error(when + ": " + wrong);
            }
            act(1s);
        }
        throw std::runtime_error(when + ": he doesn't get into a match any more, " +
                                 (local.host->isGame() ? "at seat " : "outside, seat ") +
                                 std::to_string(local.global.MyInfo().position()) + ": " +
                                 local.textOf("CompoNotify/txt_Notify"));
    }

    using Json = net::Json;
    static constexpr net::Id me = Local::member;

    base::Loop loop;
    base::Random random;
    stage::Ref<stage::Stage> root = stage::make<stage::Stage>();
    Local local{*root};
    club::Hall club{club::gameOf(local.gameId)};
    net::VeskClient& client = local.client;
    bool isInMenu = false;
    int answers = 0;
};

} // namespace storm
