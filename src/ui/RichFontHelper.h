#pragma once
#include "stage/Text.h"

namespace ui {

using base::Ref;

// Texts whose font follows the language of the program. Each family name leads to a free font that ships
// and holds its script.
struct RichFontHelper {
    static constexpr const char* KHMER_FONT = "Khmer, Arial";
    static constexpr const char* MYANMAR_FONT = "Myanmar3 PaOh, Arial";
    static constexpr const char* ASIAN_FONT = "Tahoma, Arial";
    static constexpr const char* DEFAULT_FONT = "Arial";

    // Without a font, the one of the language.
    static stage::TextStyle createRichFormat(const std::string& font = "", float size = 30,
                                             stage::Color color = {0}, bool bold = false,
                                             stage::Align align = stage::Align::left);
    static Ref<stage::Text> createRichTextField(const std::string& font = "", float size = 30,
                                                stage::Color color = {0},
                                                stage::Align align = stage::Align::left, bool bold = false);
    static void updateRichFormat(stage::Text* field, const std::string& font = "", float size = 30,
                                 stage::Color color = {0}, bool bold = false,
                                 stage::Align align = stage::Align::left);
};

} // namespace ui
