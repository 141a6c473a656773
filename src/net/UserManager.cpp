#include "net/UserManager.h"

namespace net {

void UserManager::addUser(User* user) {
    usersByName.put(user->getName(), user);
    usersById.put(user->getId(), user);
}

void UserManager::removeUser(const User* user) {
    Ref<const User> held = user;
    usersByName.remove(user->getName());
    usersById.remove(user->getId());
}

std::vector<Ref<User>> UserManager::getUserList() const {
    std::vector<Ref<User>> all;
    for (auto& each : usersById.getValues()) all.emplace_back(static_cast<User*>(each));
    return all;
}

Ref<User> UserManager::getUserByPlayerNo(int seat) const {
    for (auto& each : usersById.getValues()) {
        if (each->getPlayerId() == seat) return static_cast<User*>(each);
    }
    return nullptr;
}

int UserManager::getUserCount() const {
    auto all = usersById.getValues();
    return static_cast<int>(
        std::count_if(all.begin(), all.end(), [](auto& each) { return each->isPlayer(); }));
}

void UserManager::clearAll() {
    usersById.clear();
    usersByName.clear();
}

} // namespace net
