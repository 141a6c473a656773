#pragma once
#include "account/ProfileForm.h"

namespace account {

// Turns an account that was made for playing at once into an ordinary one, with a name and a password of the
// player's own. Everybody else tells his phone number and e-mail address here.
class CompoUpdateProfile : public ProfileForm {
public:
    using ProfileForm::ProfileForm;

protected:
    std::string build() override;
    void confirm() override;

private:
    void confirmNickname();
    void confirmContact();
    void enter(const std::string& displayName, const base::Json& answer);
    void onLost();

    bool isUpdateNickname = false;
    Ref<Field> txtNickName, txtDisplayName, txtPassword; // for the one
    Ref<Field> txtPhone, txtEmail;                       // and for the other
};

} // namespace account
