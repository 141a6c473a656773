#pragma once
#include "base/Json.h"
#include "base/Timer.h"
#include "club/Line.h"
#include <list>

namespace club {

using base::Id;

// Somebody who may sign in at the club. He has one purse for all its games.
struct Account {
    Id id;
    std::string nick;
    double coin = 0;
    std::string password = "";    // for the game servers
    std::shared_ptr<Line> line{}; // of the program that has signed in last
};

// One of the company that the club itself plays, in every hall the same.
Account companion(int number);
constexpr Id firstCompanion = 2002;
// What every game server and the portal tell of a member.
constexpr Id levelOf(Id member) { return member % 60; }
constexpr Id publicId(Id member) { return 1040000 + member; }

// All accounts of a club.
class Members {
public:
    Account& admit(Account account); // or tells his new name and password
    Account* find(Id id);
    void setCoin(Account& account, double coin);

    base::Call<Id, double> onCoins; // what a member owns now
    base::Call<Id, Id> onFriends;   // who have become friends

private:
    std::list<Account> accounts;
};

class Table;
struct Group;

// Somebody in a hall: a guest with his program, or company, which the club itself plays.
struct Person {
    Account& account;
    const bool isGuest;
    Group* group = nullptr; // in whose lobby he is, or at one of whose tables
    Table* table = nullptr;
    int seat = -1;         // there; -1 when he looks on
    Table* host = nullptr; // has invited him, until `hostWaits` on the loop's clock
    base::Time hostWaits{0};
    int outings = 0;    // of company; whoever had the fewest goes next
    double brought = 0; // to a table, which at some clubs leaves his account

    std::shared_ptr<Line> line;  // null: company, or his line was cut
    std::vector<Message> missed; // system messages that haven't reached him since
    std::string session;         // empty once what was on his screen is over

    Id id() const { return account.id; }
    const std::string& nick() const { return account.nick; }
    bool isHere() const { return !isGuest || line; }
    double coin() const { return account.coin - brought; } // as everybody sees it

    void system(int command, Json body) {
        if (line) return line->send({0, command, std::move(body)});
        if (isGuest) missed.push_back({0, command, std::move(body)});
    }
    void say(const std::string& code, Json body) {
        if (line) line->send({1, 0, {{"c", code}, {"p", std::move(body)}}});
    }
};

// As the game server writes them: [[name, type, value]].
Json variables(const Json& values);
Json describe(const Person& person);

} // namespace club
