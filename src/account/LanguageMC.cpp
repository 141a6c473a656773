#include "account/LanguageMC.h"
#include "base/Text.h"
#include "shell/LanguageManager.h"
#include "stage/Input.h"
#include "stage/Text.h"
#include "ui/Root.h"

namespace account {

using shell::LanguageManager;

namespace {

constexpr float buttonWidth = 330, buttonHeight = 72;

Ref<ui::ClipButton> makeButton(const char* art, const LanguageMC::Language& language, stage::Color color) {
    auto face = stage::make<stage::Clip>(art);
    face->fit(buttonWidth, buttonHeight);
    auto button = stage::make<ui::ClipButton>(face);
    static const std::map<std::string, int> flags{{"en", 1}, {"vi", 2}, {"km", 3},
                                                  {"th", 4}, {"zh", 5}, {"my", 6}};
    auto flag = flags.find(language.value);
    if (flag != flags.end()) {
        auto picture = button->addNew<stage::Clip>("flagMC", "Flag");
        picture->gotoAndStop(flag->second);
        picture->place(24, 19);
    }
    auto text = button->addNew<stage::Text>("txtLanguageName", language.name,
                                            stage::TextStyle{.size = 26, .color = color, .weight = 800});
    text->setField(buttonWidth - 110, stage::Overflow::shrink);
    text->place(92, (buttonHeight - text->textHeight()) / 2 - 2);
    return button;
}

} // namespace

std::vector<LanguageMC::Language> LanguageMC::languagesOf(const base::Json& languageConfig) {
    std::vector<Language> languages;
    for (auto& entry : base::listOf(languageConfig, "l_menu")) {
        std::string code = base::text(entry, "value"); // becomes a part of paths
        if (base::isPlainName(code)) languages.push_back({base::text(entry, "name"), code});
    }
    return languages;
}

LanguageMC::LanguageMC(std::vector<Language> languages) : PopupRed(700, 300, 25, {}, false) {
    visible = false;
    int place = 0;
    for (auto& language : languages) {
        Item item{language.value, makeButton("InkButton", language, {0xFBF7EE}),
                  makeButton("PearlButton", language, {0x10233A})};
        for (auto& button : {item.quiet, item.chosen}) {
            button->name = "ItemLanguage_" + language.value;
            button->place(10 + static_cast<float>(place % 2) * (buttonWidth + 20),
                          20 + static_cast<float>(place / 2) * (buttonHeight + 20));
            button->on(stage::Pointer::click, this, [this, code = language.value] {
                ui::Root::current().playSoundClick();
                select(code);
            });
            container->add(button);
        }
        items.push_back(std::move(item));
        ++place;
    }
    float rows = std::ceil(static_cast<float>(place) / 2);
    float bottom = 20 + rows * (buttonHeight + 20);
    btnOk = container->addNew<ui::TextureButton>("btnOk", "BtnAgree");
    btnOk->place((700 - btnOk->width()) / 2, bottom + 8);
    btnOk->on(stage::Pointer::click, this, &LanguageMC::confirm);
    resize(700, bottom + 80);
}

void LanguageMC::show(base::Call<const std::string&> chosen, bool first) {
    onChosen = std::move(chosen);
    isFirst = first;
    btnClose->visible = !first;
    btnOk->reLoadGUI();
    // A device may suggest a language that isn't offered.
    const std::string& current = LanguageManager::languageId;
    bool isOffered = std::ranges::find(items, current, &Item::code) != items.end();
    select(isOffered ? current : LanguageManager::packaged(current));
    visible = true;
}

void LanguageMC::select(const std::string& code) {
    selected = code;
    for (auto& item : items) {
        item.chosen->visible = item.code == code;
        item.quiet->visible = item.code != code;
    }
}

void LanguageMC::confirm() {
    ui::Root::current().playSoundClick();
    visible = false;
    if (isFirst || selected != LanguageManager::languageId) onChosen(selected);
}

} // namespace account
