#pragma once
#include "account/PasswordRecoveryScreen.h"
#include "account/Register_mc.h"
#include "account/SignIn.h"
#include "stage/Motion.h"

namespace account {

// Where a player starts who isn't signed in: he plays at once, signs in by name, signs up, or plays offline.
class LoginScreen : public ui::ZVSprite {
public:
    explicit LoginScreen(AccountHost& host);

    base::Call<> onHidden;
    // Whoever was refused finds what he has typed, ready to try again.
    void show();
    void hide();  // then onHidden
    void close(); // at once
    bool handleBack();

private:
    void buildQuickPlay();
    void addKey(stage::Clip& drawing, const char* part, std::function<void()> act);
    void buildLoginPanel();
    void turnTo(Form* next);
    void showLoginPanel() { turnTo(containerLogin); }
    void closeForm();
    void setDefaultValue();
    void handleLogin();
    void openRegister();
    void moveEmblem();
    void rest(); // under a page

    AccountHost& host;
    SignIn signIn{host};
    Ref<stage::Clip> picture; // while it shows
    Ref<stage::Sprite> containerQuickPlay = addNew<stage::Sprite>("containerQuickPlay");
    Ref<Form> containerLogin = addNew<Form>("containerLogin", "BgLogin", 234.0f);
    Ref<Register_mc> containerRegister = addNew<Register_mc>("containerRegister", host, signIn);
    Ref<PasswordRecoveryScreen> quenMatKhauScreen = addNew<PasswordRecoveryScreen>("quenMatKhauScreen", host);
    Ref<Form> open; // the one that shows; none: the quick-play panel
    Ref<Field> txtNickName, txtPassword;
    Ref<stage::Motion> pulse; // of the button that signs in, while its panel is open
};

} // namespace account
