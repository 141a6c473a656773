#pragma once
#include "club/Hall.h"
#include "club/Table.h"
#include "kit/SharedLoop.h"
#include "net/MessageFilter.h"
#include "session/Events.h"
#include "stage/Button.h"
#include "stage/Window.h"
#include "storm/Spoiler.h"
#include "table/lobby/ListBoardNewItem.h"
#include "ui/Format.h"
#include <nlohmann/json.hpp>

namespace storm {

using namespace std::chrono_literals;

inline std::string lastSpoilt; // the frame that was handled last

// Somebody plays at a club in bad weather. His line breaks, also on the way back; its session is forgotten;
// nothing comes for up to a minute, and then everything at once; he puts the program aside for as long;
// messages come twice, in another order or spoilt; his program is started anew; others leave the table; he
// only looks on for a while, or looks around in the lobby. After each time he has to get into a match, and
// whatever he sees has to be what the club has for him. `Local` is a TableHost.
template <class Local> class Storm : public base::Tied {
public:
    explicit Storm(std::uint64_t seed) : random(seed) {
        loop.random.seed(seed);
        root->draw = {}; // only now and then
        club.admit({me, "An", 1e12, "geheim"});
        client.on(Event::CONNECTED, this, [this] {
            messagesLeft = breaks-- > 0 ? random.below(15) : forever;
            differences.clear(); // until now nobody has told him anything
        });
        client.on(Event::RECEIVE_SERVER_DATA, this, &Storm::hear, {.priority = 1});
        local.host->on(session::CustomEvent::REMOVE_GAME, this, [this] { isInMenu = true; });
        signIn();
    }

    // Throws std::runtime_error when he is stuck, or sees what isn't so.
    void run(int count) {
        getIntoMatch();
        for (int i = 1; i <= count; ++i) {
            for (int moments = random.below(40); moments > 0; --moments) {
                act(500ms);
                if (isHeard()) compare();
            }
            when = "the " + std::to_string(i) + ". time, after ";
            breaks = std::max(0, random.below(6) - 2);
            if (breaks > 0) when += std::to_string(breaks) + " breaks on the way back from ";
            strike();
            getIntoMatch();
            window.picture();
        }
    }
    int starts = 0; // of the program

private:
    using Event = net::VeskServerEvent;
    using Json = net::Json;

    void signIn() {
        ++starts;
        isInMenu = false;
        client.closeSocket(line());
        local.global.resetForJoinNewGroup();
        local.launch();
        local.signIn(club.key());
    }
    const std::string& line() const { return local.global.socketKey; }

    // --- What comes down on him.

    void strike() {
        int seconds = 1 + random.below(60);
        switch (random.below(9)) {
        case 0: when += "a cut"; return club.cut();
        case 1: when += "a lost session"; return breakLine(true);
        case 2: when += "a new start"; return signIn();
        case 3:
            when += std::to_string(seconds) + " s without a word";
            club.stall(true);
            for (int i = 0; i < seconds; ++i) act(1s);
            return club.stall(false);
        case 4:
            when += std::to_string(seconds) + " s of disorder";
            isDisordered = true;
            for (int i = 0; i < seconds; ++i) act(1s);
            isDisordered = false;
            late.reset();
            return breakLine(false); // he hears how things stand when he comes back
        case 5:
            when += "a hail";
            for (int i = 0; i < 5 * seconds; ++i) hail();
            return signIn(); // he may have been told to go
        case 6: when += std::to_string(seconds) + " s aside"; return putAside(std::chrono::seconds(seconds));
        case 7: when += "others have left"; return sendAway();
        case 8: return rest();
        }
    }

    // The club goes on, and he hears of it afterwards. His line may not last so long.
    void putAside(base::Time time) {
        club.stall(true);
        loop.standStill(time / 2);
        if (random.below(2)) club.cut();
        loop.standStill(time / 2);
        club.stall(false);
    }

    // Whoever owns the table may be among them.
    void sendAway() {
        const club::Person* he = club.find(me);
        if (!he || !he->table) return;
        SharedLoop::Club acts;
        for (club::Person* each : he->table->people()) {
            if (!each->isGuest && random.below(2) && he->table->people().size() > 2) he->table->leave(*each);
        }
    }

    // He gives his seat back, and perhaps the table too.
    void rest() {
        when += "he has looked on";
        client.playerToSpectator(me);
        look();
        if (random.below(2)) return;
        when += ", also in the lobby";
        local.host->raise(session::HeaderEvent(session::HeaderEvent::GO_BACK_TO_PHONGCHO));
        look();
    }
    void look() {
        for (int moments = random.below(30); moments > 0; --moments) {
            pass(500ms);
            if (isHeard()) compare();
        }
    }

    void breakLine(bool isForgotten) {
        if (isForgotten) client.updateSessionToken("forgotten", line());
        client.disconnectToReconnect(line(), 1ms);
    }

    void hear(Event& event) {
        if (isOurs) return;
        net::Message& message = *event.data.message;
        if (base::text(message.content, "c") == "umb") ++answers;
        spoiler.learn(message);
        if (isDisordered) return disorder(event);
        if (messagesLeft == forever || messagesLeft-- > 0) return;
        messagesLeft = 0;
        event.stopAll(); // nothing more comes on this line
        breakLine(random.below(3) == 0);
    }
    void receive(net::Message message) {
        isOurs = true;
        client.receive(std::move(message), line());
        isOurs = false;
    }

    // Some come twice, and some after the next one.
    void disorder(Event& event) {
        auto before = std::exchange(late, std::nullopt);
        int kind = random.below(4);
        if (kind == 0) receive(*event.data.message);
        if (kind == 1) {
            late = std::move(*event.data.message);
            event.stopAll();
        }
        if (before) receive(std::move(*before));
    }

    void hail() {
        lastSpoilt = spoiler.spoilt();
        net::MessageFilter filter;
        filter.onTrace = [](auto&) {};
        filter.onMessage = [this](net::Message message) { receive(std::move(message)); };
        filter.receive(lastSpoilt);
        if (random.below(10) == 0) act(500ms);
    }

    // --- What he does.

    void press(const std::string& name) {
        auto node = local.shows(name) ? root->find(name) : nullptr; // questions lie above the host
        auto button = dynamic_cast<stage::Button*>(node);
        if (node && (!button || button->isEnabled())) local.press(name);
    }
    // Whatever the table asks him, else any card, or nothing: then his time runs out.
    void act(base::Time time) {
        for (const char* each :
             {"compoReceiveInviteJoinBoard/btnAgree", "compoTransferMoney/btnTransfer",
              "CompoNotify/btnAgree", "startQuestion/btnAgree", "cn", "dealCards_btn",
              "selectPhomBox/LienTiep_mc", "boQuaBtn", "mauBinh_btn", "autoChoiceCardMc/item", "binhXong_btn",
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
    void pass(base::Time time) {
        loop.advance(time);
        loop.until([this] { return !loop.isPending(); });
    }

    // Whether the club listens to him. Then all has arrived that was sent on either side.
    bool isHeard() {
        if (!client.isConnected(line())) return false;
        client.sendRequest({"umb", Json::object()}, line());
        loop.until([this, before = answers] { return answers > before || !client.isConnected(line()); });
        return client.isConnected(line());
    }

    // --- And how he gets on.

    // Where he is, and what there is to see: at the club, and on his screen.
    Json truth() {
        const club::Person* he = club.find(me);
        Json all{{"table", he && he->table ? he->table->id : 0}};
        if (!he || (!he->table && club.game.seats == 0)) return all;
        if (!he->table) {
            all["boards"] = Json::object();
            for (auto each : club.boards(*he->group))
                all["boards"][std::to_string(each->id)] = {each->bet(), each->seated().size(), each->isLocked,
                                                           !each->password.empty()};
            return all;
        }
        Json match = he->table->viewOf(*he);
        if (!match.empty()) all["coins"] = ui::Format::MobileCoinFormat(he->coin());
        all.update(match);
        if (club.game.seats == 0) return all;
        all["bet"] = ui::Format::MobileCoinFormat(he->table->bet());
        all["seats"] = Json::object();
        for (auto each : he->table->seated()) all["seats"][std::to_string(each->seat)] = each->id();
        return all;
    }
    Json seen() const {
        auto room = local.global.joinedRoom();
        if (local.host->isGame() && room) return seenAtTable(room->getId());
        Json all{{"table", 0}, {"boards", Json::object()}};
        for (auto& each : local.host->template find<stage::Sprite>("listBoard/boards")->children()) {
            auto& board = dynamic_cast<table::ListBoardNewItem&>(*each).board;
            all["boards"][std::to_string(board.roomId)] = {board.betCoin, board.numUser, board.isLocked,
                                                           board.hasPassword};
        }
        return all;
    }
    Json seenAtTable(net::Id table) const {
        Json all{{"table", table}, {"bet", local.textOf("compoHeaderBarInGame/bet")}};
        for (const char* purse : {"mySeat/txtCoin", "coinTxt", "CoinContainer/txtCoin"}) {
            if (!all.contains("coins") && local.shows(purse)) all["coins"] = local.textOf(purse);
        }
        auto& game = *local.game;
        if constexpr (requires { game.betPlace(1); }) {
            all["doors"] = all["stakes"] = Json::object();
            for (int door = -mostDoors; door <= mostDoors; ++door) {
                auto place = game.betPlace(door);
                if (place && place->mine() > 0) all["doors"][std::to_string(door)] = place->mine();
                double stakes = 0; // they show once they have landed, and more keep coming
                for (auto& [user, coins] : game.phinhAnimation->betsOn(door)) stakes += coins;
                if (stakes > 0) all["stakes"][std::to_string(door)] = stakes;
            }
            all["dealer"] = shownDealer();
        } else {
            all["cards"] = local.hand();
            all["turn"] = 0;
            all["seats"] = Json::object();
            game.seats->each([&](table::CompoUserInfoPlay& panel) {
                all["seats"][std::to_string(panel.PositionSeat)] = panel.UserId;
                if (panel.find("clock_mc")->visible) all["turn"] = panel.UserId;
            });
        }
        if constexpr (requires { game.stackOf(me); }) {
            all["stack"] = game.stackOf(me);
            double pot = 0;
            for (int i = 1; i <= game.form.pots; ++i) pot += game.huPhinh->of(i);
            all["pot"] = pot;
            all["stakes"] = Json::object();
            game.seats->each([&](table::CompoUserInfoPlay& panel) {
                auto seat = game.viewOf(panel.UserId);
                if (seat && !seat->hasFolded())
                    all["stakes"][std::to_string(panel.UserId)] = seat->stake->amount();
            });
        }
        return all;
    }
    // At a board on whose doors all bet; 0: the house.
    net::Id shownDealer() const {
        auto& people = *local.game->avatarUserLayer;
        if constexpr (requires { local.game->dealersPlace; }) {
            if (local.shows("ownerContainer")) return me;
            net::Id owner = local.global.joinedRoom()->getOwnerId().value_or(0);
            return people.of(owner) ? owner : 0;
        } else {
            if (local.shows("goldUser/dealer")) return me;
            for (auto& each : people.children()) {
                auto person = dynamic_cast<doors::AvatarUserTX*>(each.get());
                if (person && person->UserID && person->find("dealer")->visible) return person->UserID;
            }
            return 0;
        }
    }

    // While something moves the two may differ, but not for long. Whether they are the same now.
    bool compare() {
        Json club = truth(), screen = seen();
        for (Json* each : {&club, &screen}) {
            if (each->contains("cards")) std::sort((*each)["cards"].begin(), (*each)["cards"].end());
        }
        auto before = std::exchange(differences, {});
        for (auto& [what, value] : club.items()) {
            const Json& shown = screen[what];
            if (value == shown) continue;
            base::Time since = before.try_emplace(what, loop.now()).first->second;
            differences[what] = since;
            // Who has lost his seat sees first how the match has ended. In some games so do his coins wait:
            // those from a match that he has left may come in the middle of the next one.
            bool isLate = what == "coins" && local.global.game().coins == session::Game::atEnd;
            if (loop.now() - since > (isLate ? 60s : what == "seats" ? 35s : 5s))
                throw std::runtime_error(when + ": " + what + " " + shown.dump() + " instead of " +
                                         value.dump());
        }
        return differences.empty();
    }

    // At a table without seats he has bet, or deals.
    bool isPlaying() {
        const club::Person* he = club.find(me);
        bool deals = club.game.seats == 0 && he && he->table && he->table->owner == he;
        return compare() && he && he->table && (deals || he->table->holds(*he));
    }
    void getIntoMatch() {
        differences.clear();
        for (int second = 0; second < 400; ++second) {
            if (isInMenu) signIn();
            if (isHeard() && isPlaying()) return;
            act(1s);
        }
        throw std::runtime_error(when + ": he doesn't get into a match any more, " + seen().dump() + " " +
                                 local.textOf("CompoNotify/txt_Notify"));
    }

    static constexpr net::Id me = Local::member;
    static constexpr int mostDoors = 52, forever = -1;

    SharedLoop loop;
    base::Random random;
    Spoiler spoiler{random};
    stage::Ref<stage::Stage> root = stage::make<stage::Stage>();
    stage::Window window{*root, "storm"};
    Local local{*root};
    club::Hall club{club::gameOf(local.gameId)};
    net::VeskClient& client = local.client;

    std::string when = "at the start";
    std::map<std::string, base::Time> differences; // since when he has seen something else
    int breaks = 0;                                // still to come on the way back
    int messagesLeft = forever;                    // until the next one
    bool isDisordered = false, isOurs = false;
    std::optional<net::Message> late;
    bool isInMenu = false;
    int answers = 0;
};

} // namespace storm
