/*
 * Turns numbers, dates, names and chat texts into the forms that are shown or sent. The functions
 * keep no state between calls and build their result in one pass, mostly sign by sign. What they
 * don't recognise, such as an unknown placeholder or pattern letter, is copied as it stands.
 */
#include "ui/Format.h"
#include "base/Text.h"
#include "stage/Clip.h"
#include <cmath>
#include <map>
#include <regex>

namespace ui {

std::string Format::Coin(std::string_view digits) {
    std::string result;
    for (std::size_t i = 0; i < digits.size(); ++i) {
        // Counts from the right, and a leading minus gets no comma behind it: "-123456" becomes
        // "-123,456", not "-,123,456".
        bool starts = i > 0 && (digits.size() - i) % 3 == 0 && digits[i - 1] != '-';
        if (starts) result += ',';
        result += digits[i];
    }
    return result;
}

std::string Format::amount(const std::string& text) {
    return text.find_first_not_of("0123456789") == text.npos ? Coin(text) : text;
}

std::string Format::MobileCoinFormat(double amount) {
    // The fraction must go first, as Coin() counts every sign: "1234.5" would become "123,4.5".
    return std::isnan(amount) ? "0" : Coin(base::numberText(std::trunc(amount)));
}

std::string Format::removeDot(std::string_view amount) {
    std::string result(amount);
    std::erase_if(result, [](char each) { return each == '.' || each == ','; });
    return result;
}

// None of the replacements holds one of the four signs, hence "&lt_" without the usual semicolon.
std::string StringFormat::ConvertTags(std::string_view text) {
    std::string result;
    for (char each : text) {
        switch (each) {
        case '<': result += "&lt_"; break;
        case '>': result += "&gt_"; break;
        case ';': result += ":,"; break;
        case '"': result += "''"; break;
        default: result += each;
        }
    }
    return result;
}

std::string StringFormat::removeLinkInString(const std::string& text) {
    // Static, so that the pattern is compiled once. A word, a dot and two to four small letters
    // are enough to match: "yes.then" becomes "xxx".
    static const std::regex address(
        R"((https?://)?(www\.)?[A-Za-z0-9_%]*\b\.[a-z]{2,4}(\.[a-z]{2})?(/[A-Za-z0-9_%]*)*(\.[a-z]+)?(:[0-9]{1,5})?)");
    return std::regex_replace(text, address, "xxx");
}

std::string captioned(const std::string& key, const std::vector<std::string>& values) {
    return StringUtils::formatString(stage::Clip::caption(key), values);
}

std::string StringUtils::formatString(std::string_view pattern, const std::vector<std::string>& values) {
    std::string result;
    while (!pattern.empty()) {
        std::size_t end = pattern[0] == '{' ? pattern.find('}') : pattern.npos;
        // Allows one or two signs between the braces, so "{}" and "{100}" stay as text. A value
        // goes straight to the result and isn't searched again, even if it holds "{0}" itself.
        if (end != pattern.npos && end > 1 && end < 4) {
            double index = base::toNumber(pattern.substr(1, end - 1));
            if (index >= 0 && index < static_cast<double>(values.size())) {
                result += values[static_cast<std::size_t>(index)];
                pattern.remove_prefix(end + 1);
                continue;
            }
        }
        result += pattern[0];
        pattern.remove_prefix(1);
    }
    return result;
}

bool StringUtils::checkUnicode(std::string_view text) {
    // In UTF-8 the codes from 192 on begin with these bytes.
    return std::any_of(text.begin(), text.end(),
                       [](char each) { return static_cast<unsigned char>(each) >= 0xC3; });
}

std::string StringUtils::encodeToByteString(std::string_view text) {
    std::vector<std::string> bytes;
    // Without the cast, bytes from 128 on could come out negative where char is signed. "é" gives
    // "195,169".
    for (char each : text) bytes.push_back(std::to_string(static_cast<unsigned char>(each)));
    return base::join(bytes, ",");
}

std::string StringUtils::getByteStringFromByteArray(std::span<const unsigned char> bytes) {
    std::string result;
    for (unsigned char each : bytes) result += std::to_string(each) + ",";
    return result;
}

// The dots come on top of the limit: a longer name keeps 12 signs by default and ends up with 15.
std::string StringUtils::trimName(std::string_view name, int longest) {
    return base::length(name) > longest ? base::part(name, 0, longest) + "..." : std::string(name);
}

std::string StringUtils::formatDate(std::string_view text) { return base::replaceAll(text, "-", "/"); }

std::string StringUtils::formatDateTimeStandard(const std::tm& date, std::string_view pattern) {
    static const std::map<std::string_view, const char*> pieces{
        {"yyyy", "%Y"}, {"yy", "%y"}, {"MMMM", "%B"}, {"MMM", "%b"}, {"MM", "%m"}, {"M", "%-m"},
        {"dd", "%d"},   {"d", "%-d"}, {"EEEE", "%A"}, {"EEE", "%a"}, {"HH", "%H"}, {"H", "%-H"},
        {"hh", "%I"},   {"h", "%-I"}, {"mm", "%M"},   {"ss", "%S"},  {"a", "%p"}};
    std::string result;
    while (!pattern.empty()) {
        // A run of one repeated letter is looked up as a whole, so "MMM" isn't taken for "MM" and
        // "M". With the default pattern, seven past three in the afternoon of 5 March 2024 is
        // "2024-03-05 03:07:00PM".
        std::string_view run = pattern.substr(0, pattern.find_first_not_of(pattern[0]));
        pattern.remove_prefix(run.size());
        auto piece = pieces.find(run);
        char written[32];
        result +=
            piece == pieces.end()
                ? run
                : std::string_view(written, std::strftime(written, sizeof written, piece->second, &date));
    }
    return result;
}

std::string StringUtils::plainText(std::string_view text) {
    // Notices rewrite "gold" and amounts in G: an entity inside keeps them apart.
    std::string result;
    // "gold" becomes "&#103;old", which still reads the same. "&" is replaced too, so an entity
    // that somebody typed shows as typed.
    for (char each : text) {
        bool special = std::string_view("<>&gG").find(each) != std::string_view::npos;
        result += special ? "&#" + std::to_string(static_cast<int>(each)) + ";" : std::string(1, each);
    }
    return result;
}

} // namespace ui
