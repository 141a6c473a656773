#pragma once
#include "base/Json.h"

namespace shell {

using base::Json;

// The languages by their codes, and which one the program speaks.
struct LanguageManager {
    static constexpr const char *VIETNAMESE = "vi", *ENGLISH = "en", *CAMBODIAN = "km", *THAILAND = "th",
                                *CHINESE = "zh", *MYANMAR = "my";
    inline static std::string DefaultLanguage = CAMBODIAN; // what the device suggests
    inline static std::string languageId = CAMBODIAN;

    static void Init();
    // In which language the files that ship with the program speak to a player of this one.
    static std::string packaged(const std::string& language);
};

// The few texts that are needed before a configuration is there, and then come from it.
struct TextContentConstants {
    static constexpr const char* APP_NAME = "VESK PLOVEN";
    inline static std::string CANNOT_LOAD_WS = "Không thể kết nối máy chủ";
    inline static std::string SIGN_OUT = "Bạn có muốn đăng xuất tài khoản {0}";
    inline static std::string HOT_LINE_MESSAGE = "Xin vui lòng gọi tới số: ";
    inline static std::string CHECK_CONNECTION = "Vui lòng kiểm tra kết nối mạng";
    inline static std::string INVITE_ASS = "{0} muốn mời bạn gia nhập bang hội {1}";

    // From the texts of a UI configuration; what it lacks stays.
    static void updateValueWithLanguage(const Json& texts);
};

} // namespace shell
