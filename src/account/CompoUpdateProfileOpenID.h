#pragma once
#include "account/ProfileForm.h"

namespace account {

// In which somebody who signs in through a social network chooses a name, and tells his phone number.
class CompoUpdateProfileOpenID : public ProfileForm {
public:
    using ProfileForm::ProfileForm;

protected:
    std::string build() override;
    void confirm() override;

private:
    void enter(const std::string& nick, const base::Json& answer);

    Ref<Field> txtNickName, txtPhone;
};

} // namespace account
