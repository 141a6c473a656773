#pragma once
#include "base/Json.h"
#include "base/Timer.h"
#include "shell/WebServiceControler.h"
#include <map>

namespace account {

using namespace std::chrono_literals;

class AccountHost;

// What the club has been asked and hasn't answered, because the line was away or something else was at its
// other end. It is asked again after a pause that grows, sooner when anything else is answered, and at once
// when somebody needs it. So nothing belongs here that hands something in or claims coins.
class OpenQuestions : public base::Tied {
public:
    explicit OpenQuestions(AccountHost& host) : host(host) {}

    // One question stays open by a name, the newest.
    void ask(std::string_view name, std::vector<std::string> values, base::Call<const base::Json&> onAnswer,
             base::Call<> onLost);
    void askAgain();
    void onLine(); // an answer has come: the line is there
    void forget(); // whoever wanted to know has gone

private:
    struct Question {
        std::string name;
        std::vector<std::string> values;
        base::Call<const base::Json&> onAnswer;
        base::Call<> onLost; // when that happens first
        shell::WebServiceControler call{""};
    };
    using Shared = std::shared_ptr<Question>;
    void send(const Shared& question);
    void close(const Shared& question);
    void onLoss(const Shared& question);

    static constexpr base::Time shortest = 5s, longest = 300s;
    AccountHost& host;
    std::map<std::string, Shared, std::less<>> open;
    base::Time pause = shortest;
    base::Timer later{shortest, this, &OpenQuestions::askAgain, 1};
};

} // namespace account
