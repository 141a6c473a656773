#pragma once
#include "account/LanguageSelectPopup.h"
#include "ui/PopupRed.h"

namespace account {

// The choice of another language than the one in use, in a frame.
class LanguageMC : public ui::PopupRed {
public:
    explicit LanguageMC(std::vector<LanguageSelectPopup::Language> languages);
    void show(base::Call<const std::string&> onChosen);

private:
    Ref<LanguageSelectPopup> list;
};

} // namespace account
