#pragma once
#include "net/User.h"

namespace session {

using net::Id;
using net::Ref;
using net::User;

// A user as his variables describe him, in the room that he is in. It reads through, so it is always up to
// date; make one where you need it. Without a user it answers nothing but isSet().
class UserInfo {
public:
    explicit UserInfo(User* user) : user(user) {}

    bool isSet() const { return user; }
    Id userId() const { return user ? user->getId() : 0; }
    std::string nickName() const;
    std::string emotionPath() const; // his picture's file
    double coin() const;
    double realCoin() const; // what counts for joining a tournament; -1: nothing
    int levelUser() const;
    int userKind() const;
    bool isAdmin() const;             // or a moderator
    std::string categoryUser() const; // the icon of his category
    int gender() const;
    std::string fullName() const;
    double pubId() const;
    int betCondition() const;  // how many bets he must own to sit down
    int associationID() const; // his guild
    std::string assName() const;
    int levelAss() const;
    std::string levelName() const;
    bool isAssOwner() const;
    bool isSubOwner() const;
    std::string getItemBar() const; // the latest of his items, its parts joined by "|"
    // The seat, from 1; -1 for a watcher.
    int position() const;
    bool isPlayer() const { return position() > 0; }
    bool isRoomOwner() const;
    bool isPlaying() const; // takes part in the running match
    net::Room* joinedRoom() const { return user ? user->getJoinedRoom() : nullptr; }

private:
    const net::Json& at(const char* name) const;
    Ref<User> user;
};

} // namespace session
