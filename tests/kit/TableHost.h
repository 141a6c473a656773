#pragma once
#include "base/Package.h"
#include "device/Files.h"
#include "net/VeskClient.h"
#include "session/Global.h"
#include "stage/Input.h"
#include "stage/Stage.h"
#include "stage/Text.h"
#include "table/tests/QuietTableRoot.h"
#include <nlohmann/json.hpp>

// A game in the real table host, as a person has it in front of him: offline at the built-in table, or signed
// in at a club. For the tests and measures of every game.
template <class Game> class TableHost : public table::QuietTableRoot {
public:
    using Json = net::Json;
    static constexpr net::Id me = 111111, member = 1001; // offline, and at a club

    // Its id, and the file with its texts.
    TableHost(int gameId, const std::string& textFile,
              stage::Ref<stage::Stage> stage = stage::make<stage::Stage>())
        : root(std::move(stage)), gameId(gameId) {
        root->add(host);
        if constexpr (std::is_constructible_v<Game, table::GameLoader&>) {
            game = stage::make<Game>(*host);
        } else {
            game = stage::make<Game>();
        }
        if (!textFile.empty()) gameTexts = read("game/vi/" + textFile);
        texts["config"].erase("AvatarPath"); // nothing is fetched
    }
    ~TableHost() override { net::VeskClient::isConnectLocal = false; }

    static Json read(const std::string& file) {
        return base::parseJson(*device::readFile(base::packaged(file))).value();
    }

    // What a tap on the game's icon does.
    void launch() {
        global.gameID = gameId;
        host->clearResource();
        host->createResources(game, texts, gameTexts);
    }
    void playOffline(double coins = 100000) {
        net::VeskClient::isConnectLocal = true;
        host->setWebConfig(
            {{"userId", me}, {"gameId", gameId}, {"board", read("config/localboard.json")}, {"coin", coins}});
    }
    void signIn(const std::string& server, net::Id user = member, const std::string& password = "geheim") {
        net::VeskClient::isConnectLocal = false;
        host->setWebConfig({{"userId", user},
                            {"email", "an"},
                            {"pass", password},
                            {"gameId", gameId},
                            {"serverAndPort", server}});
    }

    bool shows(const std::string& name) const {
        auto node = root->find(name);
        return node && node->isShown();
    }
    void press(const std::string& name) const {
        if (!shows(name)) throw std::logic_error(name + " doesn't show");
        root->find(name)->raise(stage::PointerEvent(stage::Pointer::click, {}));
    }
    std::string textOf(const std::string& name) const {
        auto text = root->find<stage::Text>(name);
        return text && text->isShown() ? text->text() : "";
    }

    // Games in which all want to be rid of their cards have a hand to play from.
    static constexpr bool hasOwnHand = requires(Game & table) { table.CardOwner; };
    // The cards that a player at a club holds.
    std::vector<int> hand() const {
        if constexpr (requires { game->CardOwner->Cards(); }) {
            return game->CardOwner->Cards();
        } else if constexpr (hasOwnHand) {
            return game->CardOwner->cards();
        } else if constexpr (requires { game->viewOf(member); }) {
            auto view = game->viewOf(member);
            return view ? view->row->Cards() : std::vector<int>();
        } else {
            return {};
        }
    }

    const stage::Ref<stage::Stage> root;
    const int gameId;
    net::VeskClient client;
    session::Global global;
    const stage::Ref<table::GameLoader> host = stage::make<table::GameLoader>(*this);
    stage::Ref<Game> game;
    Json texts = read("config/glconfig-vi.json"), gameTexts;
};
