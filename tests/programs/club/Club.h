#pragma once
#include "base/Json.h"
#include "base/Timer.h"
#include "club/GameServer.h"

namespace club {

// The game server of a small club for one guest: a lobby, one table with four seats, and company. Somebody
// invites him to the table, where people take seats, talk and go. When his line was cut he may come back.
// What is played, and what the company does, is up to the club that is made of it.
class Club : public base::Tied {
public:
    using Id = base::Id;
    static constexpr Id lobby = 1, table = 5;
    static constexpr int seats = 4;

    struct Person {
        Id id;
        std::string nick;
        double coin;
        std::string password = ""; // for the game server; who has none can't sign in
        bool isAtTable = false;
        int seat = -1;
    };

    virtual ~Club() = default;
    // May sign in.
    void admit(Person guest) { people.push_back(std::move(guest)); }
    std::string key() const { return server.key(); }

    // Ends the line, as when the guest's network fails. He may come back and go on.
    void cut() { server.cut(); }

    std::vector<std::string> heard; // the codes of the guest's requests

protected:
    Club(std::vector<Person> company, Json setup);

    // --- The guest's way.
    virtual void welcome() = 0; // he is in the lobby, and may be invited
    virtual void enterTable(int seat);
    virtual void leaveTable();
    virtual void comeBack() {} // his line was cut, and stands again
    virtual bool isInMatch() const { return false; }

    // --- Matches.
    virtual void start(const Json& wish); // the guest wants one, with this setup
    virtual void plan(const Json&) {}     // this setup from the next one on
    virtual void beginMatch() = 0;        // and agrees to it
    virtual void play(const Json&) {}     // his move

    // --- People.
    virtual void sit(Person& person, int seat);
    virtual void standUp(Person& person);
    void come(Person& person, int seat);
    void go(Person& person);
    void talk(const Person& person, const std::string& text);
    void invite(const Person& host);

    Person* find(Id id);
    Person& guest() { return *find(guestId); }
    std::vector<Person*> seated(); // by their seats
    int freeSeat(int wanted = -1);
    Id ownerId() const { return owner ? owner : guestId; }
    bool isConnected() const { return server.isConnected(); }
    Json tableWithPeople();
    void setUp(const Json& wish);
    void showSettings();
    void showCoin(const Person& person);
    void system(int command, Json body) { server.send({0, command, std::move(body)}); }
    void say(const char* code, Json body) { server.send({1, 0, {{"c", code}, {"p", std::move(body)}}}); }

    std::vector<Person> people; // company and guests
    Id guestId = 0;             // who is signed in
    Id owner = 0;               // of the table; 0: the guest
    Json setup;                 // what is played for

private:
    void take(const Message& message);
    void takeSystem(int command, const Json& body);
    void takeRequest(const std::string& code, const Json& body);
    void handShake(const Json& body);
    void login(const Json& body);
    void enterLobby();
    void answerInvitation(const Json& body);
    void inviteForGuest(const Json& body);

    Json describe(const Person& person) const;
    Json describeTable();

    GameServer server;
    int sessions = 0;
};

} // namespace club
