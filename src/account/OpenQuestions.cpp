#include "account/OpenQuestions.h"
#include "account/AccountHost.h"

namespace account {

void OpenQuestions::ask(std::string_view name, std::vector<std::string> values,
                        base::Call<const base::Json&> onAnswer, base::Call<> onLost) {
    auto question = std::make_shared<Question>(
        Question{std::string(name), std::move(values), std::move(onAnswer), std::move(onLost)});
    open[question->name] = question;
    send(question);
}

void OpenQuestions::send(const Shared& question) {
    question->call = host.ask(question->name, question->values,
                              {this,
                               [this, question](const base::Json& answer) {
                                   close(question);
                                   question->onAnswer(answer);
                               }},
                              {this, [this, question] { onLoss(question); }});
}

// An older one of that name may still have been on its way.
void OpenQuestions::close(const Shared& question) {
    auto found = open.find(question->name);
    if (found != open.end() && found->second == question) open.erase(found);
    if (open.empty()) pause = shortest;
}

void OpenQuestions::onLoss(const Shared& question) {
    if (!later.isRunning()) {
        later.restart(pause);
        pause = std::min(2 * pause, longest);
    }
    std::exchange(question->onLost, {})();
}

void OpenQuestions::askAgain() {
    later.stop();
    for (auto& [name, question] : std::map(open)) {
        if (!question->onAnswer) {
            open.erase(name); // who has asked is no more
        } else if (!question->call.isUnderWay()) {
            send(question);
        }
    }
}

void OpenQuestions::onLine() {
    if (later.isRunning() && later.period > shortest) later.restart(shortest);
}

void OpenQuestions::forget() {
    open.clear();
    later.stop();
    pause = shortest;
}

} // namespace account
