#pragma once
#include "base/Call.h"
#include <string>
#include <vector>

namespace device {

// Facebook's own sign-in and dialogs on a phone. Tokens are empty where nobody is signed in: after a cancel
// or a failure, and always on a desktop.
class Facebook {
public:
    virtual ~Facebook() = default;

    virtual void start(const std::string& /*app*/) {}
    base::Call<const std::string&> onReady; // with the token remembered from an earlier run

    virtual void signIn(const std::vector<std::string>& /*permissions*/,
                        base::Call<const std::string&> done) {
        done("");
    }
    virtual void signOut() {}
    // Asks about the player, or changes something. Answers with JSON, or nothing at all after a failure.
    virtual void ask(const std::string& /*path*/, const std::string& /*method*/, const std::string& /*form*/,
                     base::Call<const std::string&> done) {
        done("");
    }
    // The dialog that invites friends to the game; `done` whatever comes of it.
    virtual void inviteFriends(const std::string& /*text*/, base::Call<> done) { done(); }
};

} // namespace device
