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
    if (!question->call.isUnderWay()) close(question); // this club has no such question
}

// An older one of that name may still have been on its way.
void OpenQuestions::close(const Shared& question) {
    auto found = open.find(question->name);
    if (found != open.end() && found->second == question) open.erase(found);
    if (open.empty()) pause = shortest;
}

void OpenQuestions::onLoss(const Shared& question) {
    if (!later.isRunning() && !open.empty()) {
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

// What has been lost many times may be nothing that this club ever answers, however good the line is.
void OpenQuestions::onLine() {
    base::Time soon = std::max(shortest, pause / 8);
    if (later.isRunning() && later.period > soon) later.restart(soon);
}

void OpenQuestions::forget() {
    open.clear();
    later.stop();
    pause = shortest;
}

} // namespace account
