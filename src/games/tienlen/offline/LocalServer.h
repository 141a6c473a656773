#pragma once
#include "games/tienlen/offline/Server.h"
#include "net/ZVoroExtension.h"

namespace tienlen::offline {

// The Server behind an offline table. It hears the same requests as the game server, and its answers come to
// the client as if a socket had brought them. What the bots own lasts from one visit to the next.
class LocalServer : public net::IGameAI, private OfflineTable {
public:
    void enter(net::Room& board) override;
    void startGame(net::User*, const Json&) override { server.aiStartGame(); }
    void handlePlayMoveRequest(net::User*, const Json& move) override {
        server.handlePlayMoveRequest(1, move);
    }
    void destroy() override { server.cancelMatch(); }

private:
    void playMove(const Json& message) override { answer("pm", message); }
    void showCoins(base::Id userId, double coins) override;
    void showResult(const Json& rows, const std::string& moreInfo) override;
    std::string playerName() const override;
    void answer(const char* code, Json body);

    Server server{*this};
};

} // namespace tienlen::offline
