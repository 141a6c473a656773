#pragma once
#include "base/Call.h"
#include <string>

namespace device {

// Google's own sign-in on a phone. On a desktop every attempt fails.
class GoogleSignIn {
public:
    struct Account {
        std::string email, token;
    };

    virtual ~GoogleSignIn() = default;

    // With the app's ids on the two systems.
    virtual void start(const std::string& /*android*/, const std::string& /*ios*/) {}
    virtual bool hasPermission() { return true; }
    virtual void askPermission(base::Call<bool> done) { done(true); }
    virtual void signIn() { onFail(); }
    virtual bool isSignedIn() { return false; }
    virtual void signOut() {}

    base::Call<const Account&> onSignIn;
    base::Call<> onFail;
    base::Call<> onSignOut;
};

} // namespace device
