#include "account/AccountHost.h"
#include "shell/LanguageManager.h"
#include "shell/WebServiceControler.h"

namespace account {

void AccountHost::say(const std::string& message) {
    if (!message.empty()) compoNotify().Show(message);
}

void AccountHost::refuse(ui::EmptyNote& note, const std::string& message) {
    say(message);
    note.offer(message.empty() ? shell::TextContentConstants::CANNOT_LOAD_WS : message);
}

void AccountHost::load(ui::CompoWithLoading& page, std::string_view name, std::vector<std::string> values,
                       base::Call<const base::Json&> onAnswer, const Cover& cover) {
    askBelowCover(page, name, std::move(values), std::move(onAnswer), cover, false);
}

void AccountHost::send(ui::CompoWithLoading& page, std::string_view name, std::vector<std::string> values,
                       base::Call<const base::Json&> onAnswer, const Cover& cover) {
    askBelowCover(page, name, std::move(values), std::move(onAnswer), cover, true);
}

void AccountHost::askBelowCover(ui::CompoWithLoading& page, std::string_view name,
                                std::vector<std::string> values, base::Call<const base::Json&> onAnswer,
                                const Cover& cover, bool isLateHeard) {
    page.startLoad(cover.area, -1, cover.timeOut, cover.dimness);
    auto note = cover.note;
    if (note) {
        note->clear();
        note->again = {
            &page, [=, this, &page, name = std::string(name)] { load(page, name, values, onAnswer, cover); }};
        page.onGivenUp = {note, [note] { note->offer(shell::TextContentConstants::CANNOT_LOAD_WS); }};
    }
    auto isLate = [&page, wait = page.waits] { return page.waits != wait; };
    auto call = ask(name, std::move(values),
                    {&page,
                     [&page, note, isLate, isLateHeard, onAnswer](const base::Json& answer) {
                         bool late = isLate();
                         if (!late) page.endLoad();
                         if (!late && note) note->clear(); // its time may have been up
                         if (!late || isLateHeard) onAnswer(answer);
                     }},
                    {&page, [this, &page, isLate, isLateHeard] {
                         if (!isLate()) return page.giveUp();
                         if (isLateHeard) say(shell::TextContentConstants::CANNOT_LOAD_WS);
                     }});
    // On a slow line the next page would wait for it.
    if (!isLateHeard) page.onLeft = [call]() mutable { call.destroy(); };
}

shell::WebServiceControler AccountHost::ask(std::string_view name, std::vector<std::string> values,
                                            base::Call<const base::Json&> onAnswer, base::Call<> onError) {
    bool isRequest = name.find('&') != name.npos;
    std::string pattern = isRequest ? std::string(name) : webserviceInfo().templateOf(name);
    shell::WebServiceControler call(webserviceInfo().wsPath());
    if (pattern.empty()) {
        base::Loop::current().post([onError] { onError(); });
        return call;
    }
    call.callWebService(
        {pattern, std::move(values)},
        [this, onAnswer, onError](const std::string& answer) {
            auto parsed = base::parseJson(answer);
            if (!parsed) return onError();
            openQuestions.onLine();
            onAnswer(*parsed);
        },
        [onError] { onError(); });
    return call;
}

} // namespace account
