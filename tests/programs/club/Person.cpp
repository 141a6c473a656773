#include "club/Person.h"
#include "base/Json.h"

namespace club {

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
    return {person.id(), std::to_string(person.id()), 0, person.seat,
            variables({{"nn", person.nick()},
                       {"c", person.account.coin},
                       {"lvn", person.id() % 60},
                       {"gd", 1},
                       {"bt", 4}})};
}

} // namespace club
