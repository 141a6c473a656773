#pragma once
#include "base/Json.h"
#include "device/mobile/GoogleSignIn.h"

namespace account {

class AccountHost;

// Whom a social network says that the player is. Without an e-mail address nobody can be signed in.
struct SocialPlayer {
    std::string domain, email, token, fullName = "", avatar = "";
};

// A player of Facebook, on a phone: his sign-in there, and the dialog that invites his friends.
class FaceBookController : public base::Tied {
public:
    explicit FaceBookController(AccountHost& host);

    // Tells who he is. When he closes Facebook's own dialog, only the cover ends.
    void handleLogin(base::Call<const SocialPlayer&> onPlayer);
    void handleLogOut(); // and takes back what Facebook may tell us
    void sendGameRequest();

private:
    void withToken(base::Call<> then);
    void requestGetMEInfo();
    void onMEInfo(const std::string& answer);

    AccountHost& host;
    std::string accessToken; // empty: none
    base::Call<const SocialPlayer&> onPlayer;
};

// The same of Google, without friends.
class GoogleSignInController : public base::Tied {
public:
    GoogleSignInController();
    void handleLogin(base::Call<const SocialPlayer&> onPlayer);
    void handleLogOut();

private:
    base::Call<const SocialPlayer&> onPlayer;
};

} // namespace account
