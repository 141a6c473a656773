#pragma once
#include "base/Package.h"
#include "device/Files.h"
#include "games/tienlen/TienLenMN.h"
#include "net/VeskClient.h"
#include "session/Global.h"
#include "stage/Stage.h"
#include "table/tests/QuietTableRoot.h"
#include <nlohmann/json.hpp>

// Tiến lên in the real table host, at the board for offline play. For tests and measures.
class TienLenTable : public table::QuietTableRoot {
public:
    using Json = net::Json;
    static constexpr net::Id me = 111111;

    explicit TienLenTable(stage::Stage& root) { root.add(host); }
    ~TienLenTable() override { net::VeskClient::isConnectLocal = false; }

    static Json read(const std::string& file) {
        return base::parseJson(*device::readFile(base::packaged(file))).value();
    }
    // The player takes his seat.
    void enter(double coins = 100000) {
        net::VeskClient::isConnectLocal = true;
        host->createResources(game, {{"config", Json::object()}}, read("game/vi/tlmn.txt"));
        host->setWebConfig(
            {{"userId", me}, {"gameId", 40}, {"board", read("config/localboard.json")}, {"coin", coins}});
    }

    // When it is his turn, he tries one more card of his hand, until one is allowed, and else passes.
    void play() {
        auto panel = game->seats->at(1);
        auto& hand = *game->CardOwner;
        if (!panel || !panel->find("clock_mc")->visible || hand.Cards().empty()) {
            tried = 0;
        } else if (tried < hand.Cards().size()) {
            std::size_t before = hand.Cards().size();
            hand.select({hand.Cards()[tried++]});
            click(game->play_btn);
            if (hand.Cards().size() != before) tried = 0;
        } else {
            click(game->pass_btn);
        }
    }
    // Buttons may have no pictures here, so that a press can't meet them.
    static void click(stage::Button* button) {
        if (!button->isShown() || !button->isEnabled())
            throw std::logic_error(button->name + " can't be pressed");
        button->raise(stage::Pointer::click);
    }

    net::VeskClient client;
    session::Global global;
    stage::Ref<table::GameLoader> host = stage::make<table::GameLoader>(*this);
    stage::Ref<tienlen::TienLenMN> game = stage::make<tienlen::TienLenMN>(*host);

private:
    std::size_t tried = 0;
};
