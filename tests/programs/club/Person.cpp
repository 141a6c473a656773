#include "club/Person.h"
#include "base/Json.h"
#include "club/Foreign.h"
#include "club/Hall.h"
#include "club/Table.h"

namespace club {

namespace {

constexpr std::array names{"Mai",  "Cúc",  "Dũng", "Giang", "Hà",   "Lan",  "Tuấn", "Phúc", "Hạnh",  "Quân",
                           "Thảo", "Kiên", "Yến",  "Sơn",   "Oanh", "Vinh", "Ngân", "Đạt",  "Trang", "Khoa"};

std::string nickOf(int number) {
    std::string name = names[static_cast<std::size_t>(number) % names.size()];
    auto round = static_cast<std::size_t>(number) / names.size();
    return round == 0 ? name
                      : name + " " + names[(round * 7 + static_cast<std::size_t>(number)) % names.size()];
}

} // namespace

Account companion(int number) {
    return {firstCompanion + number, nickOf(number), 500000.0 + 137000 * (number * 7 % 11)};
}

Account& Members::admit(Account account) {
    Account* known = find(account.id);
    if (!known) return accounts.emplace_back(std::move(account));
    known->nick = account.nick;
    known->password = account.password;
    return *known;
}

Account* Members::find(Id id) {
    auto found = std::ranges::find(accounts, id, &Account::id);
    return found == accounts.end() ? nullptr : &*found;
}

void Members::setCoin(Account& account, double coin) {
    account.coin = coin;
    if (!account.password.empty()) onCoins(account.id, coin);
}

Json variables(const Json& values) {
    Json list = Json::array();
    for (auto& [name, value] : values.items()) {
        list.push_back({name, value.is_string() ? 5 : value.is_boolean() ? 1 : 3, value});
    }
    return list;
}

Json describe(const Person& person) {
    Json values{{"nn", person.nick()},
                {"c", person.coin()},
                {"lvn", levelOf(person.id())},
                {"puid", publicId(person.id())},
                {"gd", 1},
                {"bt", person.group ? person.group->neededBets : 4}};
    if (isForeign) { // all that the protocol has, though programs need little of it
        values.update({{"uid", person.id()},
                       {"fn", person.nick()},
                       {"ep", "noimage.gif"},
                       {"utid", 1},
                       {"cu", 4},
                       {"es", 158},
                       {"nEXP", 100},
                       {"tp", 0},
                       {"fb", 1},
                       {"att", "2013-09-23"},
                       {"act", "2015-12-09"},
                       {"sid", 1298},
                       {"an", "Hoa Sen"},
                       {"la", 0},
                       {"ln", "T%u1EADp s%u1EF1"},
                       {"onn", "Ly"},
                       {"iao", 0},
                       {"iso", false},
                       {"tn", 0},
                       {"ibs", "[]"},
                       {"ulk", 0},
                       {"hjb", false},
                       {"rcou", 0}});
    }
    bool isNumbered =
        person.table && !person.table->hasSeats() && hasHabit("numbers people where nobody sits");
    int seat = isNumbered ? static_cast<int>(person.id() % 100) + 1 : person.seat;
    return {person.id(), std::to_string(person.id()), 0, seat, variables(values)};
}

} // namespace club
