#pragma once
#include "base/Timer.h"
#include "device/Store.h"
#include "shell/InfoStoredOnClientManager.h"
#include "shell/WebServiceControler.h"

namespace shell {

class Account;
class WebserviceInfo;

// Another name or password by which a player wants to sign in. The club's answer may get lost, and then
// nobody knows which ones hold. So before the club is asked, the device notes them beside those that it has,
// enciphered, and tries both whenever it signs him in, until it has found out.
class SignInChange : public base::Tied {
public:
    using Known = InfoStoredOnClientManager::Known;

    SignInChange(Account& account, const WebserviceInfo& configuration)
        : account(account), configuration(configuration) {}

    // One at a time. As long as nobody knows what has become of the last one, it finds that out instead.
    // `onEnd` gets the club's answer, or null where that got lost: then there are news.
    void ask(const Known& wanted, const ApiRequest& request, base::Call<const Json&> onEnd);
    enum News { holds, undone, open };
    base::Call<News> onNews;
    // Nobody is signed in any more, or with nothing that the device knows.
    void forget();

    // --- For every sign-in by a name and a password that the device may have kept.

    // By what the club may know him, in the order in which to try it.
    std::vector<Known> ways(const Known& known) const;
    // Whether the club doesn't let him in that way. What he wanted may also lead into another account.
    bool isRefused(const Known& known, const Known& way, const Json& answer) const;
    // He is signed in that way.
    void settle(const Known& way);

private:
    struct Change {
        Known from, to;
        int userId = 0;
        // Nobody knows yet. Later it only counts when the club doesn't take the old ones any more: on a slow
        // line it may have heard of the new ones after all.
        bool isOpen = true;
    };
    void onAnswer(const Json& answer, const base::Call<const Json&>& onEnd);
    void findOut(base::Call<const Json&> onEnd);
    void tryAgain();
    bool isOpen() const;
    void take(const Change& change);
    std::vector<Change> read() const;
    void write(const std::vector<Change>& changes);

    Account& account;
    const WebserviceInfo& configuration;
    device::Store store{"SignInChanges"};
    std::optional<Change> asked; // until it has an answer
    base::Timer again{std::chrono::seconds(15), this, &SignInChange::tryAgain};
};

} // namespace shell
