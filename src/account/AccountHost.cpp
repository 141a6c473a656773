#include "account/AccountHost.h"
#include "shell/WebServiceControler.h"

namespace account {

void AccountHost::say(const std::string& message) {
    if (!message.empty()) compoNotify().Show(message);
}

shell::WebServiceControler AccountHost::ask(std::string_view name, std::vector<std::string> values,
                                            base::Call<const base::Json&> onAnswer, base::Call<> onError) {
    std::string pattern = webserviceInfo().templateOf(name);
    shell::WebServiceControler call(webserviceInfo().wsPath());
    if (pattern.empty()) {
        base::Loop::current().post([onError] { onError(); });
        return call;
    }
    call.callWebService(
        {pattern, std::move(values)},
        [onAnswer, onError](const std::string& answer) {
            auto parsed = base::parseJson(answer);
            parsed ? onAnswer(*parsed) : onError();
        },
        [onError] { onError(); });
    return call;
}

} // namespace account
