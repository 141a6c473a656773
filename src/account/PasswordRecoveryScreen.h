#pragma once
#include "account/AccountHost.h"
#include "account/Form.h"
#include "shell/WebServiceControler.h"

namespace account {

// Sends a forgotten password to the e-mail address of its account.
class PasswordRecoveryScreen : public Form {
public:
    explicit PasswordRecoveryScreen(AccountHost& host);
    void appear() override;
    base::Call<> onSent; // the club has taken it

private:
    void send();
    void take(const std::string& answer);

    AccountHost& host;
    Ref<Field> inputEmail;
    std::optional<shell::WebServiceControler> call;
};

} // namespace account
