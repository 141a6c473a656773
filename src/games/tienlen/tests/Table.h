#pragma once
#include "../rules/tests/CardText.h"
#include "base/Package.h"
#include "device/Files.h"
#include "device/Store.h"
#include "games/tienlen/TienLenMN.h"
#include "kit/Kit.h"
#include "stage/Stage.h"
#include "table/GameLoader.h"
#include "ui/Root.h"
#include <nlohmann/json.hpp>

// Tiến lên in the real table host, with the four people of the offline board.
class TableTest : public LoopTest, public ui::Root, public table::TableRoot {
protected:
    using Json = net::Json;
    static constexpr net::Id me = 111111;

    TableTest() {
        root->speaker.onPlay = [this](const std::string& sound) { sounds.push_back(sound); };
        root->add(host);
    }
    ~TableTest() override { net::VeskClient::isConnectLocal = false; }

    std::string languageId() const override { return "vi"; }
    std::string currency() const override { return "Xu"; }
    void playSoundClick() override {}
    void playSoundShowPopup() override {}
    void endLoad() override {}
    bool soundOn() const override { return true; }
    void setSoundOn(bool) override {}
    void showMessageAdmin(const std::string&) override {}
    void showOtherUserInfoGame(const session::UserInfo&, base::Call<>) override {}
    bool isOfflineOnly() const override { return true; }

    static Json packaged(const std::string& file) {
        return base::parseJson(*device::readFile(base::packaged(file))).value();
    }
    // Takes a seat at the local board. `online`: what the game sends goes to the game server.
    void enter(bool online = false) {
        net::VeskClient::isConnectLocal = true;
        host->createResources(game, {{"config", Json::object()}}, packaged("game/vi/tlmn.txt"));
        host->setWebConfig({{"userId", me}, {"gameId", 40}, {"board", packaged("config/localboard.json")}});
        net::VeskClient::isConnectLocal = !online;
        advance(1s);
    }

    // Buttons have no pictures here, so a press can't meet them.
    void click(stage::Button* button) {
        ASSERT_TRUE(button->isShown() && button->isEnabled());
        button->raise(stage::Pointer::click);
    }
    void tap(int card) {
        auto place = game->CardOwner->getCardMC(card)->toStage({10, 100});
        root->movePointer(place);
        root->pressPointer(place);
        root->releasePointer(place);
    }
    void pick(const std::string& cards) {
        for (int id : tienlen::cards(cards)) {
            tap(id);
            advance(600ms);
        }
    }
    std::vector<std::string> onTable() const {
        std::vector<std::string> names;
        for (auto& each : game->downCardLayer->children()) names.push_back(each->name);
        return names;
    }

    stage::Ref<stage::Stage> root = stage::make<stage::Stage>();
    net::VeskClient client;
    session::Global global;
    stage::Ref<table::GameLoader> host = stage::make<table::GameLoader>(*this);
    stage::Ref<tienlen::TienLenMN> game = stage::make<tienlen::TienLenMN>(*host);
    std::vector<std::string> sounds;
};
