#include "shell/LanguageManager.h"
#include "base/Package.h"
#include "device/Device.h"
#include "device/Files.h"
#include "shell/Settings.h"
#include "stage/Clip.h"

namespace shell {

void LanguageManager::Init() {
    DefaultLanguage = CAMBODIAN;
    auto wanted = device::languages();
    for (auto code : {ENGLISH, VIETNAMESE, CAMBODIAN, THAILAND, CHINESE}) {
        if (!wanted.empty() && wanted[0].find(code + std::string("-")) != std::string::npos) {
            DefaultLanguage = code;
            break;
        }
    }
    languageId = DefaultLanguage;
}

std::string LanguageManager::packaged(const std::string& language) {
    return device::fileExists(base::packaged("captions/" + language + ".json")) ? language : ENGLISH;
}

void TextContentConstants::updateValueWithLanguage(const Json& texts) {
    auto take = [&](std::string& text, const char* key) {
        std::string found = base::text(texts, key);
        if (!found.empty()) text = found;
    };
    take(CANNOT_LOAD_WS, "msgCANNOT_LOAD_WS");
    if (!Settings::hasClub()) CANNOT_LOAD_WS = stage::Clip::caption("no-club");
    take(SIGN_OUT, "msgSIGN_OUT");
    take(HOT_LINE_MESSAGE, "msgHOT_LINE_MESSAGE");
    take(CHECK_CONNECTION, "msgCHECK_CONNECTION");
    take(INVITE_ASS, "msgINVITE_ASS");
}

} // namespace shell
