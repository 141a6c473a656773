/*
 * Builds a row of language keys with an OK button, and rewrites its own words whenever another key
 * is picked. The constructor lays out two versions of each key, and select() decides which of them
 * shows. show() has to run before OK is of use, because it sets both the receiver and the first
 * selection. A click on a key only changes the selection; the receiver hears of it when OK is
 * clicked.
 */
#include "account/LanguageSelectPopup.h"
#include "base/Text.h"
#include "shell/LanguageManager.h"
#include "stage/Input.h"
#include "ui/Root.h"

namespace account {

using shell::LanguageManager;

namespace {

constexpr float okWidth = 150, okGap = 16, edge = 4, top = 80, keyHeight = 64;
// Up to three languages have room for wide keys; all together they stay on the screen.
constexpr float widestKey = 200, widest = 1100;

// In the languages that the program ships with.
struct Words {
    const char *code, *heading, *ok;
};
// showHeading() searches these by code and draws the other headings in this order. A language
// missing here can still be offered and chosen.
constexpr Words words[] = {
    {"vi", "Chọn ngôn ngữ", "Đồng ý"}, {"en", "Choose your language", "OK"}, {"km", "ជ្រើសរើសភាសា", "យល់ព្រម"}};

// The flag and the name, in the middle of a key.
void label(stage::Sprite& key, float width, const LanguageSelectPopup::Language& language,
           stage::Color color) {
    constexpr float flagWidth = 40, gap = 11, side = 10;
    auto text =
        stage::make<stage::Text>(language.name, stage::TextStyle{.size = 22, .color = color, .weight = 800});
    text->name = "txtLanguageName";
    text->setField(width - 2 * side - flagWidth - gap, stage::Overflow::shrink);
    // Centres flag, gap and name as one group: on a key 200 wide, a name 100 wide gives (200 - 40
    // - 11 - 100) / 2 = 24.5. Without a flag its room stays empty, and the name keeps its place.
    float left = (width - flagWidth - gap - text->textWidth()) / 2;
    if (int flag = LanguageSelectPopup::flagOf(language.value)) {
        auto picture = key.addNew<stage::Clip>("flagMC", "Flag");
        picture->gotoAndStop(flag);
        picture->scaleX = picture->scaleY = flagWidth / 48;
        picture->place(left, (keyHeight - 27) / 2);
    }
    key.add(text);
    text->place(left + flagWidth + gap, (keyHeight - text->textHeight()) / 2 - 1);
}

} // namespace

std::vector<LanguageSelectPopup::Language>
LanguageSelectPopup::languagesOf(const base::Json& languageConfig) {
    std::vector<Language> languages;
    for (auto& entry : base::listOf(languageConfig, "l_menu")) {
        // An entry whose code isn't a plain name is left out of the list without a message.
        std::string code = base::text(entry, "value"); // becomes a part of paths
        if (base::isPlainName(code)) languages.push_back({base::text(entry, "name"), code});
    }
    return languages;
}

int LanguageSelectPopup::flagOf(const std::string& language) {
    static const std::map<std::string, int> flags{{"en", 1}, {"vi", 2}, {"km", 3},
                                                  {"th", 4}, {"zh", 5}, {"my", 6}};
    auto flag = flags.find(language);
    return flag == flags.end() ? 0 : flag->second;
}

LanguageSelectPopup::LanguageSelectPopup(std::vector<Language> languages) {
    auto count = static_cast<float>(languages.size());
    // The keys share 1100 - 150 - 16 - 8 = 926. Four languages still get 200 each; five get 185.2,
    // which makes the whole exactly 1100 wide.
    float keyWidth = std::min(widestKey, (widest - okWidth - okGap - 2 * edge) / count);
    float groove = count * keyWidth + 2 * edge;
    width_ = groove + okGap + okWidth;

    title = addNew<stage::Text>("title", "",
                                stage::TextStyle{.size = 34, .weight = 800, .align = stage::Align::center});
    others = addNew<stage::Sprite>("others");
    auto well = addNew<stage::Clip>("well", "Well");
    well->fit(groove, keyHeight + 3 * edge);
    well->y = top;
    float x = edge;
    for (auto& language : languages) {
        auto face = stage::make<stage::Clip>("PearlButton");
        face->fit(keyWidth, keyHeight);
        // Both versions lie at the same place and differ in looks: the chosen one has a button
        // face, the quiet one only its caption.
        Item item{language.value, stage::make<ui::ClipButton>(face), stage::make<stage::Sprite>()};
        label(*item.chosen, keyWidth, language, {0x10233A});
        label(*item.quiet, keyWidth, language, {0xFBF7EE});
        // The quiet key has no face, so an invisible rectangle gives it the full size of a key to
        // click on, not just the letters and the flag.
        item.quiet->drawing().rect({0, 0, keyWidth, keyHeight}, {0, 0.0f});
        item.quiet->hand = true;
        item.quiet->childrenTouchable = false;
        for (stage::Sprite* key : {static_cast<stage::Sprite*>(item.chosen.get()), item.quiet.get()}) {
            key->name = "ItemLanguage_" + language.value;
            key->place(x, top + edge);
            // The code is captured by value, since the list it comes from ends with the
            // constructor.
            key->on(stage::Pointer::click, this, [this, code = language.value] {
                ui::Root::current().playSoundClick();
                select(code);
            });
            add(key);
        }
        items.push_back(std::move(item));
        x += keyWidth;
    }
    auto face = stage::make<stage::Clip>("RedButton");
    face->fit(okWidth, keyHeight + edge);
    btnOk = addNew<ui::ClipButton>("btnOk", face);
    btnOk->place(groove + okGap, top + 2);
    lbOk = btnOk->addNew<stage::Text>(
        "lb", "", stage::TextStyle{.size = 26, .weight = 800, .align = stage::Align::center});
    lbOk->setField(okWidth - 20, stage::Overflow::shrink);
    btnOk->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        base::Call<const std::string&> chosen = onChosen; // it may take this away
        // A fresh string, so that the receiver doesn't hold a reference into this object when it
        // takes it away.
        chosen(std::string(selected));
    });
}

void LanguageSelectPopup::show(base::Call<const std::string&> chosen) {
    onChosen = std::move(chosen);
    // A device may suggest a language that isn't offered.
    const std::string& current = LanguageManager::languageId;
    // Without this check a language that isn't offered would leave no key marked. packaged() then
    // names the one to select instead.
    bool isOffered = std::ranges::find(items, current, &Item::code) != items.end();
    select(isOffered ? current : LanguageManager::packaged(current));
}

void LanguageSelectPopup::select(const std::string& code) {
    selected = code;
    // Goes through all the items, so the key chosen before turns quiet in the same pass. A code
    // that matches none turns all of them quiet.
    for (auto& item : items) {
        item.chosen->visible = item.code == code;
        item.quiet->visible = item.code != code;
    }
    showHeading();
}

// The chosen language's heading is large; below it stand those of the others. A language without one leaves
// the last.
void LanguageSelectPopup::showHeading() {
    auto own = std::ranges::find(words, selected, &Words::code);
    if (own == std::end(words)) {
        // Once there is a title, a language without words changes nothing here: heading, OK
        // caption and the small headings all stay. Only on the first call, with the title still
        // empty, does English step in.
        if (!title->text().empty()) return;
        own = std::ranges::find(words, std::string("en"), &Words::code);
    }
    title->setText(own->heading);
    title->place(width_ / 2, 28 - title->baseline());
    lbOk->setText(own->ok);
    lbOk->place(10, (keyHeight + edge - lbOk->textHeight()) / 2 - 2);
    others->removeAll();
    others->drawing().clear();
    float x = 0;
    for (auto& each : words) {
        // Left out are the heading already shown large and those of languages that have no key.
        if (&each == own || std::ranges::find(items, each.code, &Item::code) == items.end()) continue;
        constexpr float gap = 30;
        if (x > 0) {
            // The dot sits in the middle of the gap, 15 behind the last heading, and is drawn only
            // between two headings, never before the first.
            others->drawing().circle({x + gap / 2, -7}, 2.6f, {0xD9A040});
            x += gap;
        }
        auto text =
            others->addNew<stage::Text>("", each.heading, stage::TextStyle{.size = 20, .color = {0xA9B5C0}});
        text->place(x, -text->baseline());
        x += text->textWidth();
    }
    // By now x is the width of the whole row, so this centres it under the title.
    others->place((width_ - x) / 2, 60);
}

} // namespace account
