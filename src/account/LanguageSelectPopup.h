#pragma once
#include "base/Json.h"
#include "stage/Text.h"
#include "ui/ClipButton.h"
#include "ui/ZVSprite.h"

namespace account {

using stage::Ref;

// The languages to choose from, side by side, with a heading above and an OK button. All its words follow the
// choice, so that somebody who can't read the others finds his own.
class LanguageSelectPopup : public ui::ZVSprite {
public:
    struct Language {
        std::string name, value;
    };
    // Those that the API configuration offers.
    static std::vector<Language> languagesOf(const base::Json& languageConfig);
    // The frame of "Flag" for a language; 0 for one without a flag.
    static int flagOf(const std::string& language);
    explicit LanguageSelectPopup(std::vector<Language> languages);

    static constexpr float height = 156;
    float wide() const { return width_; }
    // Marks the language in use. `onChosen` hears which one was confirmed.
    void show(base::Call<const std::string&> onChosen);

private:
    void select(const std::string& code);
    void showHeading();

    struct Item {
        std::string code;
        Ref<ui::ClipButton> chosen;
        Ref<stage::Sprite> quiet; // the same caption on both
    };
    float width_ = 0;
    std::vector<Item> items;
    Ref<stage::Text> title;
    Ref<stage::Sprite> others;
    Ref<ui::ClipButton> btnOk;
    Ref<stage::Text> lbOk;
    std::string selected;
    base::Call<const std::string&> onChosen;
};

} // namespace account
