#pragma once
#include "account/Form.h"
#include "account/SignIn.h"

namespace account {

// Signing up: a name, a password, a name to be seen by and, where the club asks for them, the digits of a
// picture. Whoever has an account then is in the menu at once.
class Register_mc : public Form {
public:
    Register_mc(AccountHost& host, SignIn& signIn);
    void appear() override; // empty, with a new picture
    void onConfig();        // it may have come only now
    base::Call<> onResize;

private:
    void loadCapcha();
    void takeCapcha(const std::string& answer);
    bool areDigitsAsked() const;
    void showDigits(bool shown);
    bool check();
    void onRegister();

    AccountHost& host;
    SignIn& signIn;
    Ref<Field> txtUserName, txtPassword, txtDisplayName, txtCapcha;
    Ref<stage::Sprite> capcha = addNew<stage::Sprite>("capcha"); // the picture on its plate
    Ref<ui::ClipButton> btnRegister;
    std::optional<shell::WebServiceControler> call;
};

} // namespace account
