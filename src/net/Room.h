#pragma once
#include "net/UserManager.h"
#include "net/Variables.h"

namespace net {

class RoomManager;

// A lobby room or a game table ("board") on the server, with the users that the client knows in it.
class Room : public base::Object, public Variables {
public:
    Room(Id id, std::string name, std::string groupId);

    // From the server's array, and into the client's registry; null when it has no id.
    static Ref<Room> fromJSON(Json&& array);
    // The same with those in it, from {"r": room, "ul": users}: whoever isn't named there is gone.
    static Ref<Room> withUsers(Json& content);

    Id getId() const { return id; }
    const std::string& getName() const { return name; }
    const std::string& getGroupId() const { return groupId; }
    bool IsGame() const { return isGame; }
    std::optional<Id> getOwnerId() const { return ownerId; }
    void setOwnerId(Id value) { ownerId = value; }

    // Of the users known here, not of the server's counts: 0 for a board that is only listed.
    int getUserCount() const { return userManager.getUserCount(); }
    int getSpectatorCount() const { return userManager.getSpectatorCount(); }
    // The server's counts.
    int userCount = 0, spectatorCount = 0;
    int maxUser = 0; // its seats; 0 when the server doesn't say

    void addUser(User* user);
    void removeUser(const User* user) { userManager.removeUser(user); }
    bool containsUser(const User* user) const { return userManager.containsUserId(user->getId()); }
    Ref<User> getUserById(Id user) const { return userManager.getUserById(user); }
    Ref<User> getUserByName(const std::string& user) const { return userManager.getUserByName(user); }
    Ref<User> getUserByPlayerNo(int seat) const { return userManager.getUserByPlayerNo(seat); }
    std::vector<Ref<User>> getUserList() const { return userManager.getUserList(); }
    // Those whose last room this is.
    std::vector<Ref<User>> getPlayerList() const;

    void clearAll();

private:
    friend class RoomManager;

    Id id;
    std::string name, groupId;
    bool isGame = false;
    std::optional<Id> ownerId;
    UserManager userManager;
};

} // namespace net
