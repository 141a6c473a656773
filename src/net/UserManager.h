#pragma once
#include "net/HashMap.h"
#include "net/User.h"

namespace net {

// A room's hold on a user. It doesn't count for the room itself, which would otherwise keep itself alive.
class KeptUser {
public:
    KeptUser(User* user = nullptr) : user(user) {
        if (user) user->base::Object::hold();
    }
    KeptUser(const KeptUser& other) : KeptUser(other.user) {}
    KeptUser& operator=(KeptUser other) {
        std::swap(user, other.user);
        return *this;
    }
    ~KeptUser() {
        if (user) user->base::Object::release();
    }
    operator User*() const { return user; }
    User* operator->() const { return user; }

private:
    User* user;
};

// The users of one room, by id and by name.
class UserManager {
public:
    void addUser(User* user);
    void removeUser(const User* user);
    bool containsUserId(Id id) const { return usersById.containsKey(id); }
    Ref<User> getUserById(Id id) const { return static_cast<User*>(usersById.getValue(id)); }
    Ref<User> getUserByName(const std::string& name) const {
        return static_cast<User*>(usersByName.getValue(name));
    }
    Ref<User> getUserByPlayerNo(int seat) const;
    std::vector<Ref<User>> getUserList() const;
    int getUserCount() const;
    int getSpectatorCount() const { return usersById.size() - getUserCount(); }
    void clearAll();

private:
    HashMap<Id, KeptUser> usersById;
    HashMap<std::string, KeptUser> usersByName;
};

} // namespace net
