#pragma once
#include "account/SignIn.h"
#include "stage/Clip.h"
#include "stage/TextInput.h"
#include "ui/ClipButton.h"
#include "ui/ZVSprite.h"

namespace account {

using stage::Ref;

// Where a player starts who isn't signed in: he plays at once, signs in by name, or plays offline.
class LoginScreen : public ui::ZVSprite {
public:
    explicit LoginScreen(AccountHost& host);

    base::Call<> onHidden;
    // Whoever was refused finds what he has typed, ready to try again.
    void show();
    void hide();  // then onHidden
    void close(); // at once
    bool handleBack();
    void reLoadGUI();

private:
    void buildLoginPanel();
    void showLoginPanel();
    void closeQuickLogin();
    bool isActiveQuickLogin() const { return containerLogin->visible; }
    void setDefaultValue();
    void handleLogin();
    void moveEmblem(bool isUp);

    AccountHost& host;
    SignIn signIn{host};
    Ref<stage::Clip> picture; // while it shows
    Ref<stage::Sprite> containerQuickPlay = addNew<stage::Sprite>("containerQuickPlay");
    Ref<stage::Sprite> containerLogin = addNew<stage::Sprite>("containerLogin");
    Ref<stage::TextInput> txtNickName, txtPassword;
};

} // namespace account
