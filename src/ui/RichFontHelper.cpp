#include "ui/RichFontHelper.h"
#include "ui/Root.h"

namespace ui {

namespace {

std::string shipped(const std::string& font) {
    if (font.starts_with("Khmer")) return "Noto Sans Khmer";
    if (font.starts_with("Myanmar")) return "Noto Sans Myanmar";
    return "Open Sans"; // with the other scripts behind it
}

std::string fontOf(const std::string& language) {
    if (language == "km") return RichFontHelper::KHMER_FONT;
    if (language == "my") return RichFontHelper::MYANMAR_FONT;
    return language == "en" || language == "vi" ? RichFontHelper::DEFAULT_FONT : RichFontHelper::ASIAN_FONT;
}

} // namespace

stage::TextStyle RichFontHelper::createRichFormat(const std::string& font, float size, stage::Color color,
                                                  bool bold, stage::Align align) {
    std::string family = font.empty() ? fontOf(Root::current().languageId()) : font;
    // Bold is for the language's own Latin letters. The other scripts have no half-bold ones, and theirs are
    // told apart best when plain.
    int weight = family != DEFAULT_FONT ? 400 : bold && font.empty() ? 800 : 600;
    return {.size = size, .color = color, .weight = weight, .align = align, .family = shipped(family)};
}

Ref<stage::Text> RichFontHelper::createRichTextField(const std::string& font, float size, stage::Color color,
                                                     stage::Align align, bool bold) {
    auto field = stage::make<stage::Text>("", createRichFormat(font, size, color, bold, align));
    field->touchable = false;
    return field;
}

void RichFontHelper::updateRichFormat(stage::Text* field, const std::string& font, float size,
                                      stage::Color color, bool bold, stage::Align align) {
    if (field) field->setStyle(createRichFormat(font, size, color, bold, align));
}

} // namespace ui
