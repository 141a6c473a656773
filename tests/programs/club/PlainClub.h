#pragma once
#include "base/Timer.h"
#include "club/GameServer.h"

namespace club {

// The game server of a small club for one guest. Somebody invites him from its lobby to the one table, where
// he finds company that comes and goes, talks and plays along. No cards are dealt there: a match is a few
// quiet seconds, after which coins change hands.
class PlainClub : public base::Tied {
public:
    using Id = std::int64_t;
    static constexpr Id lobby = 1, table = 5;

    struct Person {
        Id id;
        std::string nick;
        double coin;
        std::string password = ""; // for the game server; who has none can't sign in
        bool isAtTable = false;
        int seat = -1;
    };

    PlainClub();
    // May sign in.
    void admit(Person guest) { people.push_back(std::move(guest)); }
    std::string key() const { return server.key(); }

    // Ends the line, as when the guest's network fails. He may come back and go on.
    void cut() { server.cut(); }
    // What the company does next; it does something every four seconds by itself.
    void live();

    std::vector<std::string> heard; // the codes of the guest's requests

private:
    void take(const Message& message);
    void takeSystem(int command, const Json& body);
    void takeRequest(const std::string& code, const Json& body);

    void handShake(const Json& body);
    void login(const Json& body);
    void enterLobby();
    void invite();
    void enterTable(int seat);
    void sit(Person& person, int seat);
    void standUp(Person& person);
    void come(Person& person, int seat);
    void go(Person& person);
    void talk(const Person& person, const std::string& text);

    void answerInvitation(const Json& body);
    void start(const Json& body);
    void beginMatch();
    void endMatch();

    Person* find(Id id);
    Person& guest() { return *find(guestId); }
    std::vector<Person*> seated();
    int freeSeat(int wanted = -1);
    Json describe(const Person& person) const;
    Json describeTable();
    void system(int command, Json body) { server.send({0, command, std::move(body)}); }
    void say(const char* code, Json body) { server.send({1, 0, {{"c", code}, {"p", std::move(body)}}}); }

    GameServer server;
    std::vector<Person> people; // guests and company
    Id guestId = 0;             // who is signed in
    Json setup{{"bc", 500}, {"to", 20}, {"rules", ""}, {"isolo", false}};
    int sessions = 0, moment = 0;
    base::Timer living{std::chrono::seconds(4), this, &PlainClub::live};
    base::Timer match{std::chrono::seconds(6), this, &PlainClub::endMatch, 1};
};

} // namespace club
