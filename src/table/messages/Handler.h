#pragma once
#include "session/Events.h"
#include "table/Screens.h"

namespace table {

class GameLoaderController;

// Takes one kind of extension message from the game server. `content` is the message's body, null when it has
// none.
class IHandlerMessage : public base::Tied {
public:
    virtual ~IHandlerMessage() = default;
    virtual void handleMessage(const Json& content) = 0;
};

// What handlers reach.
class Handler : public IHandlerMessage {
public:
    Handler(IHost& host, GameLoaderController& controller) : host(host), controller(controller) {}

protected:
    void notice(const std::string& text) {
        if (!text.empty()) components.compoNotify().Show(text);
    }

    IHost& host;
    GameLoaderController& controller;
    Global& global = Global::getInstance();
    IGameScreen& game = host.gameScreen();
    ILobbyScreen& lobby = host.lobbyScreen();
    IGlobalComponents& components = host.globalComponents();
};

// The handlers by the codes of their messages. A message without one is dropped.
class Handlers {
public:
    Handlers(IHost& host, GameLoaderController& controller);
    void handle(const std::string& code, const Json& content) const;

private:
    void addLobbyHandlers();
    void addMatchHandlers();
    void addChatHandlers();
    void addPeopleHandlers();
    void addItemHandlers();
    void addNoticeHandlers();

    template <class Class> void add(const char* code) {
        handlers[code] = std::make_unique<Class>(host, controller);
    }

    IHost& host;
    GameLoaderController& controller;
    std::map<std::string, std::unique_ptr<IHandlerMessage>> handlers;
};

} // namespace table
