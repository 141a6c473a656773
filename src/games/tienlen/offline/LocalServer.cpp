/*
 * Passes what the Server announces to the client through handleResponseRequest, wrapped in the
 * fields it expects, and reads the human player from seat 1 of the room. He is people[0] on the
 * Server's side.
 */
#include "games/tienlen/offline/LocalServer.h"
#include <nlohmann/json.hpp>

namespace tienlen::offline {

namespace {

constexpr const char *coinsOf = "c", *bet = "bc", *nick = "nn";
net::ZVoroExtension& client() { return net::ZVoroExtension::getInstance(); }

} // namespace

void LocalServer::enter(net::Room& board) {
    // Fetched before showAllCoins, which would otherwise show an outdated amount for him. With
    // seat 1 empty the old amount stays.
    if (net::Ref<net::User> player = board.getUserByPlayerNo(1))
        server.people[0].coins = base::number(player->getVariable(coinsOf));
    board.setVariable(bet, server.betCoin);
    server.showAllCoins();
}

void LocalServer::answer(const char* code, Json body) {
    client().handleResponseRequest({{"c", code}, {"p", std::move(body)}});
}

void LocalServer::showCoins(base::Id userId, double coins) {
    constexpr int setUserVariables = 12, number = 3;
    client().handleResponseRequest(
        {{"u", userId}, {"r", client().getRoom()->getId()}, {"vl", {{coinsOf, number, coins}}}}, 0,
        setUserVariables);
}

void LocalServer::showResult(const Json& rows, const std::string& moreInfo) {
    answer("em", {{"suc", true}, {"rd", rows}, {"rmi", moreInfo}, {"du", server.people[0].userId}});
}

std::string LocalServer::playerName() const {
    net::Ref<net::User> player = client().getRoom()->getUserByPlayerNo(1);
    // An empty seat gives an empty name.
    return player ? base::text(player->getVariable(nick)) : "";
}

} // namespace tienlen::offline
