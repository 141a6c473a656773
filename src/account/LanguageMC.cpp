/*
 * Wraps the language list in a popup frame sized to it, and passes a confirmed choice on only if
 * it differs from the language in use.
 */
#include "account/LanguageMC.h"
#include "shell/LanguageManager.h"

namespace account {

LanguageMC::LanguageMC(std::vector<LanguageSelectPopup::Language> languages)
    : PopupRed(0, 0, 33, {}, false),
      list(container->addNew<LanguageSelectPopup>("LanguageSelectPopup", std::move(languages))) {
    visible = false;
    list->y = 6;
    resize(list->wide(), LanguageSelectPopup::height + 16, 33);
}

void LanguageMC::show(base::Call<const std::string&> onChosen) {
    list->show({this, [this, onChosen = std::move(onChosen)](const std::string& code) {
                    // The frame goes even when the language in use is confirmed and nothing is
                    // reported.
                    Hide();
                    if (code != shell::LanguageManager::languageId) onChosen(code);
                }});
    appear();
}

} // namespace account
