#pragma once
#include "net/ZVoroExtension.h"

// An offline table without a screen: the network client with its room of four, and a game's engine that plays
// the server's part.
class LocalTable : public base::Tied, private net::GameObject {
public:
    LocalTable(net::IGameAI& engine, base::Call<const net::RequestCommand&> onAnswer);
    ~LocalTable() override;

    // A request of the player at seat 1.
    void ask(const std::string& command, const net::Json& body = net::Json::object());
    net::User& player(int seat) const { return *room->getUserByPlayerNo(seat); }

private:
    net::IGameAI* gameAI() override { return &engine; }

    net::IGameAI& engine;
    net::VeskClient client;
    net::Ref<net::Room> room;
};
