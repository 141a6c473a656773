#include "account/AccountHost.h"
#include "shell/WebServiceControler.h"

namespace account {

void AccountHost::say(const std::string& message) {
    if (!message.empty()) compoNotify().Show(message);
}

void AccountHost::ask(std::string_view name, std::vector<std::string> values,
                      base::Call<const base::Json&> onAnswer) {
    std::string pattern = webserviceInfo().templateOf(name);
    if (pattern.empty()) return;
    shell::WebServiceControler call(webserviceInfo().wsPath());
    call.callWebService({pattern, std::move(values)}, [onAnswer](const std::string& answer) {
        if (auto parsed = base::parseJson(answer)) onAnswer(*parsed);
    });
}

} // namespace account
