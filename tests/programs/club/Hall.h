#pragma once
#include "base/Random.h"
#include "club/Game.h"
#include "club/Person.h"

namespace club {

// Some of a hall's tables, with a lobby of their own.
struct Group {
    std::string name; // "a", "b", "vip"
    Id lobby;
    Door& door;         // its game server
    double neededCoins; // to come in
    int leastBet, mostBet;
    int roomType;
    double neededBets; // to sit down
};

// The hall of one game: its servers, its tables, and the people there. Guests sign in, look around, go to a
// table, come back, and take up their place when their line was cut. Whoever has just signed in is invited to
// a table. Company comes to the other tables, changes what is played for, and goes, while somebody looks on.
class Hall : public base::Tied {
public:
    // Without members it has its own.
    explicit Hall(Game game, std::shared_ptr<Members> members = std::make_shared<Members>());
    ~Hall();

    void admit(Account account) { members->admit(std::move(account)); }
    std::string key() const { return mainDoor.key(); }
    // Ends every line, as when the network fails. Whoever was here may come back and go on.
    void cut();
    // Nothing comes through on any line until this is over, and then everything at once.
    void stall(bool isOn);

    std::vector<std::string> heard; // the codes of the guests' requests

    // --- For its tables.
    const Game game;
    const std::shared_ptr<Members> members;
    std::vector<Person*> at(const Table& table);
    std::vector<Person*> lobby(const Group& group);
    std::vector<const Table*> boards(const Group& group) const; // as its lobby lists them
    void listBoards(Person& person);
    void tellSeats(Person& person); // how many may play at a table
    void enterLobby(Person& person, Group& group);
    void leaveLobby(Person& person);
    // Somebody of the company who has nothing to do.
    Person& idle(Group& group);
    Person* find(Id id);
    void close(Table& table);
    // Whose line is cut keeps his seat for a while.
    void waitFor(Person& person);
    // He has been waited for long enough: he loses his place.
    void dismiss(Person& person);
    void pay(Person& person, double change);

private:
    // --- The way in.
    void welcome(const std::shared_ptr<Line>& line, Door& door);
    void take(const std::shared_ptr<Line>& line, Door& door, const Message& message);
    void handShake(const std::shared_ptr<Line>& line, const Door& door, const Json& body);
    void login(const std::shared_ptr<Line>& line, Door& door, const Json& body);
    void lose(Person& person);
    Person* on(const Line& line);
    Group& groupAt(const Door& door, const std::string& name);
    Json groupRows(const Door& door);

    // --- Requests.
    void request(Person& person, const std::string& code, const Json& body);
    void invite(Person& host, const Json& body);
    void answerInvitation(Person& person, const Json& body);
    void create(Person& person, const Json& setup);
    void join(Person& person, const Json& body);
    void playNow(Person& person);
    Table* tableOf(const Json& id);
    Table& tableForNewcomers(Group& group);

    // --- What goes on at other tables.
    Table& add(Group& group, bool isDefault);
    void furnish();
    void live();
    void change(Table& table);
    void changeLobby();

    base::Random random; // for the company's ways: the cards don't depend on them
    std::vector<std::weak_ptr<Line>> lines;
    Door mainDoor, otherDoor;
    std::list<Group> groups;
    std::list<Account> company;
    std::list<Person> persons;
    std::list<std::unique_ptr<Table>> tables;
    int sessions = 0;
    bool isStalled = false;
    Id nextTable = 5;
    base::Timer living{std::chrono::milliseconds(1500), this, &Hall::live};
};

} // namespace club
