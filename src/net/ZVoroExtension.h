#pragma once
#include "base/Timer.h"
#include "net/Message.h"
#include "net/VeskClient.h"

namespace net {

// The codes of the requests that a local engine answers.
struct ZVoroCommand {
    static constexpr const char* REQUEST_START_GAME = "rsg";
    static constexpr const char* GAME = "g";
};

// A local engine that plays the server's part for one game.
class IGameAI {
public:
    virtual ~IGameAI() = default;
    virtual void enter(Room& /*board*/) {} // the player has come to the local board
    virtual void startGame(User* user, const Json& params) = 0;
    virtual void handlePlayMoveRequest(User* user, const Json& params) = 0;
    // Stops whatever it waits for and goes back to having no table.
    virtual void destroy() = 0;
};

// A game module that may bring an engine.
class GameObject {
public:
    virtual ~GameObject(); // the loop back lets go of it
    virtual IGameAI* gameAI() { return nullptr; }
};

// The loop back: it hands the client's requests to a local engine, and the engine's answers to the client as
// if a socket had brought them. An answer is handled completely before the call that gives it returns.
class ZVoroExtension {
public:
    static ZVoroExtension& getInstance();

    void init(GameObject* module, Room* localRoom);
    Room* getRoom() const { return room; }
    // Requests that no engine knows are ignored.
    void handleClientRequest(User* user, const RequestCommand& request);
    void handleResponseRequest(const Json& answer, int controllerId = 1, int requestId = 0);
    void destroy();

private:
    friend class GameObject;
    ZVoroExtension() = default;

    GameObject* gameObject = nullptr;
    Ref<Room> room;
};

// The one pending time-out of the local engines: a new one takes the place of the last.
class ScheduleManager {
public:
    void startTimeOut(Time time, base::Call<> callback);
    void clearTimeOut() { timer.stop(); }

private:
    base::Timer timer;
};

// Deals for the local engines.
class PlayBoardAI {
public:
    static constexpr int totalPlayer = 4;

    // Gives each seat of the local room so many of the cards 0 to 51.
    void dealCard(int count = 13);

protected:
    ZVoroExtension& ext = ZVoroExtension::getInstance();
};

} // namespace net
