#pragma once
#include "club/GameServer.h"
#include "kit/CardText.h"
#include "kit/Kit.h"
#include "kit/TableHost.h"

// A match at an online table: the server's messages are given, and the game's moves are read on the line. For
// the games in which all want to be rid of their cards. `Local` is a TableHost of a game; player 1 is the one
// at this device.
template <class Local> class DictatedMatch : public LoopTest {
protected:
    using Json = net::Json;
    static constexpr net::Id me = Local::me;
    static std::vector<int> ids(const std::string& cards) { return cardsFromText(cards, "3"); }

    DictatedMatch() {
        server.onMessage = [](auto&) {};
        root->speaker.onPlay = [this](const std::string& sound) { sounds.push_back(sound); };
        table.launch();
        table.playOffline();
        net::VeskClient::isConnectLocal = false;
        advance(1s);
        table.client.defaultSocket = server.key();
        table.client.connectSocket(server.key());
        until([&] { return table.client.isConnected(server.key()); });
        global.setup.betCoin = 500;
    }

    static Json players(int count = 4) {
        Json list = Json::array();
        for (int n = 1; n <= count; ++n) list.push_back({{"uid", 111111 * n}, {"pn", n}, {"pos", n}});
        return list;
    }
    void deal(const std::string& cards, Json more = {}) {
        Json message{{"cmd", 0}, {"upi", players()}, {"lc", ids(cards)}, {"pgf", 1},
                     {"cfp", 0}, {"stm", 1},         {"aw", false},      {"st", "S1"}};
        if (more.is_object()) message.update(more);
        // Many servers leave out what is 0 or false.
        std::erase_if(message.get_ref<Json::object_t&>(),
                      [](auto& each) { return each.second == 0 || each.second == false; });
        game->playMove(message);
        advance(1500ms);
    }
    void say(const std::string& message) { game->playMove(Json::parse(message)); }
    void plays(int player, const std::string& cards, Json more = {}) {
        Json message{{"cmd", 2}, {"pn", player}, {"lc", ids(cards)}};
        if (more.is_object()) message.update(more);
        game->playMove(message);
    }
    void next(int player, bool isNewRound = false) {
        game->playMove({{"cmd", 10},
                        {"pn", player},
                        {"ier", isNewRound},
                        {"iir", true},
                        {"ihno", -1},
                        {"li", {1, 2, 3, 4}}});
    }
    // The moves that have reached the server since the last look.
    std::vector<Json> sent(std::size_t count) {
        std::vector<Json> moves;
        until([&] {
            moves.clear();
            for (std::size_t i = looked; i < server.received.size(); ++i) {
                auto& content = server.received[i].content;
                if (content.is_object() && base::text(content, "c") == "g") moves.push_back(content["p"]);
            }
            return moves.size() >= count;
        });
        looked = server.received.size();
        return moves;
    }
    // The server answers what it always answers, and so has passed the last move over.
    void passOver() {
        until([&] {
            return std::ranges::count(server.received, "umb",
                                      [](auto& each) { return base::text(each.content, "c"); }) > questions;
        });
        ++questions;
        server.send({1, 0, {{"c", "umb"}, {"p", {{"mxi", 100}}}}});
    }
    // What stands above the hand.
    std::string refusal() {
        return game->refusal->visible ? game->refusal->template find<stage::Text>("txt")->text() : "";
    }
    bool shows(int seat, const std::string& part) {
        auto node = game->seats->at(seat)->find(part);
        return node && node->isShown();
    }
    int handSize() const { return static_cast<int>(game->CardOwner->Cards().size()); }

    void pick(const std::string& cards) {
        for (int id : ids(cards)) {
            auto place = game->CardOwner->getCardMC(id)->toStage({10, 100});
            root->movePointer(place);
            root->pressPointer(place);
            root->releasePointer(place);
            advance(600ms);
        }
    }
    // Buttons may have no pictures here, so that a press can't meet them.
    static void click(stage::Button* button) {
        if (!button->isShown() || !button->isEnabled())
            throw std::logic_error(button->name + " can't be pressed");
        button->raise(stage::Pointer::click);
    }
    std::vector<std::string> onTable() const {
        std::vector<std::string> names;
        for (auto& each : game->downCardLayer->children()) names.push_back(each->name);
        return names;
    }

    club::GameServer server;
    std::size_t looked = 0;
    int questions = 0;
    stage::Ref<stage::Stage> root = stage::make<stage::Stage>();
    Local table{*root};
    session::Global& global = table.global;
    decltype(table.game.get()) game = table.game.get();
    std::vector<std::string> sounds;
};
