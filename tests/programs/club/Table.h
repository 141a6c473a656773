#pragma once
#include "club/Game.h"
#include "club/Person.h"

namespace club {

constexpr const char* tooPoor = "Bạn cần nạp thêm Chip để tham gia chơi.";

// What a table is played for, with what a player wishes of it, as far as that makes sense.
Json wished(Json setup, const Json& wish);

// A table of a hall, whatever is played there: who is at it and on which seat, what it is played for, its
// owner, lock and password, talk and invitations. Everybody at the table hears of each change, and so does
// whoever looks at the list of tables. What happens in a match is up to the derived class: `CardClub` for
// cards; a game without seats derives from this one.
class Table : public base::Tied {
public:
    Table(Hall& hall, Group& group, Id id);
    virtual ~Table() = default;

    // --- People. They come from the lobby, to a seat or to look on (-1), and go back there.
    void enter(Person& person, int seat = -1);
    void leave(Person& person, bool isLost = false);
    void sit(Person& person, int seat);
    void standUp(Person& person);
    // His line stands again, or his program was started anew.
    void comeBack(Person& person, bool isNewStart);
    // Whether his place waits for him while his line is cut.
    virtual bool holds(const Person&) const { return false; }
    // What his screen has to show him of the running match: {"cards": [8, 13], "turn": 1001}, and what else
    // the game has. Who only looks on sees less.
    virtual Json viewOf(const Person&) const { return Json::object(); }
    // Somebody who has just signed in is invited here by the company.
    virtual void welcome(Person& guest);
    // Somebody of the company leaves a full table for a guest who is expected.
    virtual void makeRoom() {}

    std::vector<Person*> people() const; // all who are here
    std::vector<Person*> seated() const; // by their seats
    std::vector<Person*> guests() const;
    bool hasSeats() const;
    int freeSeat(int wanted = -1) const; // that one if it is free, else the first; -1 when all are taken
    void invite(Person& host, Person& guest, int seat);
    // A seat is for whoever has enough for what is played for. The company brings what it needs.
    bool canPlay(const Person& person) const;
    bool isExpecting() const; // somebody who was invited hasn't answered yet

    // --- What it is, and is played for.
    const Id id;
    Group& group;
    bool isDefault = false; // the house's own: it has no owner and no lock
    bool isForNewcomers = false;
    Json setup; // "bc", "to", "rules", "isolo"
    Person* owner = nullptr;
    bool isLocked = false;
    std::string password, status;

    Id ownerId() const { return owner ? owner->id() : 0; }
    double bet() const { return base::number(setup, "bc"); }
    // Why nobody can play here with these settings; empty when all can.
    virtual std::string refuse(const Json& /*setup*/) { return ""; }
    // Changes what the wish names; "ubt" tells everybody.
    void setUp(const Json& wish);
    void lock(bool isOn);
    void setPassword(const std::string& text);
    void setStatus(const std::string& text);
    void own(Person* person);

    Json describe() const; // as a room of the list
    Json describeWithPeople() const;

    // A request from somebody at the table.
    void take(Person& person, const std::string& code, const Json& body);

    // --- To those at the table.
    void system(int command, const Json& body, const Person* except = nullptr);
    void say(const std::string& code, const Json& body, const Person* except = nullptr);
    void talk(const Person& person, const std::string& text);
    void showCoin(const Person& person);

protected:
    // --- What a kind of table adds.
    virtual void entered(Person&) {}                                  // he sees table and people
    virtual void satDown(Person&) {}                                  // while he was there already
    virtual void givesUp(Person&) {}                                  // he is about to leave his seat
    virtual void stoodUp(Person&) {}                                  // and has left it
    virtual void left(Person&) {}                                     // the table as a whole
    virtual void returned(Person&) {}                                 // he sees table and people again
    virtual void request(Person&, const std::string&, const Json&) {} // moves, starts, settings

    // New variables, to those here and in the lobby; then the message that makes them look.
    void announce(std::initializer_list<const char*> changed, const std::string& code,
                  Json body = Json::object());
    void showSeats();
    void countMatch(); // a new one has begun

    Hall& hall;
    Id matchId;

private:
    Json values() const;
    void show(Person& person);
    void tellSeat(Person& person);
    void vacate(Person& person);
    void afterLeaving(Person& person);

    int seatsTaken = 0; // by those who looked on
};

} // namespace club
