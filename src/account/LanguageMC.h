#pragma once
#include "base/Json.h"
#include "ui/ClipButton.h"
#include "ui/PopupRed.h"
#include "ui/TextureButton.h"

namespace account {

using stage::Ref;

// The choice of the program's language. At the first start it can't be closed; later it tells only of another
// language than the one in use.
class LanguageMC : public ui::PopupRed {
public:
    struct Language {
        std::string name, value;
    };
    // Those that the API configuration offers.
    static std::vector<Language> languagesOf(const base::Json& languageConfig);
    explicit LanguageMC(std::vector<Language> languages);

    void show(base::Call<const std::string&> onChosen, bool isFirst = false);

private:
    void select(const std::string& code);
    void confirm();

    struct Item {
        std::string code;
        Ref<ui::ClipButton> quiet, chosen; // the same caption on both
    };
    std::vector<Item> items;
    Ref<ui::TextureButton> btnOk;
    std::string selected;
    bool isFirst = false;
    base::Call<const std::string&> onChosen;
};

} // namespace account
