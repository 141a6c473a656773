#include "base/Text.h"
#include <algorithm>
#include <charconv>
#include <cmath>
#include <glib.h>
#include <limits>

namespace base {

namespace {

bool startsCharacter(char byte) { return (static_cast<unsigned char>(byte) & 0xC0) != 0x80; }
int unitsOf(char first) { return static_cast<unsigned char>(first) >= 0xF0 ? 2 : 1; }
bool isBlank(char letter) { return std::string_view(" \t\n\r\f\v").find(letter) != std::string_view::npos; }
bool isLetterOrDigit(char letter) {
    return (letter >= '0' && letter <= '9') || (letter >= 'a' && letter <= 'z') ||
           (letter >= 'A' && letter <= 'Z');
}

} // namespace

int length(std::string_view text) {
    int units = 0;
    for (char each : text) {
        if (startsCharacter(each)) units += unitsOf(each);
    }
    return units;
}

std::string part(std::string_view text, int from, int to) {
    std::string result;
    int unit = 0;
    bool inside = false;
    for (char each : text) {
        if (startsCharacter(each)) {
            if (unit >= to) break;
            inside = unit >= from && unit + unitsOf(each) <= to;
            unit += unitsOf(each);
        }
        if (inside) result += each;
    }
    return result;
}

std::string mended(std::string text) {
    std::string_view left = text;
    std::string result;
    for (const char* end; !g_utf8_validate(left.data(), static_cast<gssize>(left.size()), &end);) {
        result.append(left.data(), end).append("\uFFFD");
        left.remove_prefix(static_cast<std::size_t>(end - left.data()) + 1);
        while (!left.empty() && !startsCharacter(left.front())) left.remove_prefix(1);
    }
    if (result.empty()) return text;
    return result.append(left);
}

std::string character(char32_t code) {
    char bytes[6];
    return {bytes, static_cast<std::size_t>(g_unichar_to_utf8(code, bytes))};
}

std::string_view trim(std::string_view text) {
    while (!text.empty() && isBlank(text.front())) text.remove_prefix(1);
    while (!text.empty() && isBlank(text.back())) text.remove_suffix(1);
    return text;
}

std::vector<std::string> split(std::string_view text, std::string_view separator) {
    std::vector<std::string> pieces;
    for (size_t end; !separator.empty() && (end = text.find(separator)) != std::string_view::npos;) {
        pieces.emplace_back(text.substr(0, end));
        text.remove_prefix(end + separator.size());
    }
    pieces.emplace_back(text);
    return pieces;
}

std::string join(const std::vector<std::string>& pieces, std::string_view separator) {
    std::string result;
    for (auto& piece : pieces) {
        if (&piece != &pieces.front()) result += separator;
        result += piece;
    }
    return result;
}

std::string replaceFirst(std::string_view text, std::string_view what, std::string_view with) {
    std::string result(text);
    size_t place = what.empty() ? std::string::npos : text.find(what);
    if (place != std::string::npos) result.replace(place, what.size(), with);
    return result;
}

std::string replaceAll(std::string_view text, std::string_view what, std::string_view with) {
    return join(split(text, what), with);
}

std::string lower(std::string_view text) {
    std::string result(text);
    for (char& each : result) {
        if (each >= 'A' && each <= 'Z') each = static_cast<char>(each - 'A' + 'a');
    }
    return result;
}

namespace {
std::string eachLetter(const std::string& text, gunichar (*form)(gunichar)) {
    std::string result;
    for (const char* at = text.c_str(); *at; at = g_utf8_next_char(at))
        result += character(form(g_utf8_get_char(at)));
    return result;
}
} // namespace

std::string wholeAddress(std::string_view text) {
    std::string address(trim(text));
    return (lower(address.substr(0, 4)) == "www." ? "http://" : "") + address;
}

std::string lowerAll(const std::string& text) {
    if (!g_utf8_validate(text.c_str(), -1, nullptr)) return lower(text);
    return eachLetter(text, g_unichar_tolower);
}

std::string capitals(const std::string& text) { return eachLetter(mended(text), g_unichar_toupper); }

double toNumber(std::string_view text) {
    text = trim(text);
    if (text.empty()) return 0;
    double value = 0;
    const char* end = text.data() + text.size();
    std::from_chars_result read{};
    if (text.starts_with("0x") || text.starts_with("0X")) {
        std::uint64_t whole = 0;
        read = std::from_chars(text.data() + 2, end, whole, 16);
        value = static_cast<double>(whole);
    } else {
        if (text.front() == '+') text.remove_prefix(1);
        // from_chars also takes "inf" and "nan"
        bool isNumber = !text.empty() && text.find_first_not_of("+-0123456789.eE") == std::string_view::npos;
        if (!isNumber) return std::numeric_limits<double>::quiet_NaN();
        read = std::from_chars(text.data(), end, value);
    }
    return read.ec == std::errc() && read.ptr == end ? value : std::numeric_limits<double>::quiet_NaN();
}

std::string numberText(double value) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
    if (value == 0) return "0";
    char buffer[64];
    bool plain = std::abs(value) >= 1e-6 && std::abs(value) < 1e21;
    auto format = plain ? std::chars_format::fixed : std::chars_format::scientific;
    return {buffer, std::to_chars(buffer, buffer + sizeof(buffer), value, format).ptr};
}

int whole(double value) {
    using Limits = std::numeric_limits<int>;
    return std::isnan(value) ? 0 : static_cast<int>(std::clamp<double>(value, Limits::min(), Limits::max()));
}

std::string escape(std::string_view text) {
    std::string result;
    auto write = [&](unsigned unit) {
        char digits[16];
        std::snprintf(digits, sizeof digits, unit > 0xFF ? "%%u%04X" : "%%%02X", unit);
        result += digits;
    };
    for (size_t i = 0; i < text.size();) {
        auto byte = static_cast<unsigned char>(text[i]);
        int more = byte < 0xC0 ? 0 : byte < 0xE0 ? 1 : byte < 0xF0 ? 2 : 3;
        char32_t code = more ? byte & (0x3F >> more) : byte;
        for (++i; more > 0 && i < text.size(); --more) code = code << 6 | (text[i++] & 0x3F);
        bool stays = code < 0x80 &&
                     (isLetterOrDigit(static_cast<char>(code)) ||
                      std::string_view("@*_+-./").find(static_cast<char>(code)) != std::string_view::npos);
        if (stays) {
            result += static_cast<char>(code);
        } else if (code > 0xFFFF) {
            write(0xD800 + ((code - 0x10000) >> 10));
            write(0xDC00 + (code & 0x3FF));
        } else {
            write(code);
        }
    }
    return result;
}

std::string unescape(std::string_view text) {
    std::string result;
    char32_t high = 0; // the first half of a pair
    while (!text.empty()) {
        size_t digits = text.starts_with("%u") ? 4 : 2, start = digits == 4 ? 2 : 1, end = start + digits;
        unsigned code = 0;
        bool isCode =
            text[0] == '%' && text.size() >= end &&
            std::from_chars(text.data() + start, text.data() + end, code, 16).ptr == text.data() + end;
        if (!isCode) {
            result += text[0];
            text.remove_prefix(1);
            continue;
        }
        text.remove_prefix(end);
        if (code >= 0xD800 && code < 0xDC00) {
            high = code;
        } else if (code >= 0xDC00 && code < 0xE000) {
            if (high) result += character(0x10000 + ((high - 0xD800) << 10) + (code - 0xDC00));
            high = 0;
        } else {
            result += character(code);
        }
    }
    return result;
}

bool isPlainName(std::string_view name) {
    return !name.empty() && name.front() != '.' && name.back() != '.' &&
           name.find("..") == std::string_view::npos && std::all_of(name.begin(), name.end(), [](char each) {
               return isLetterOrDigit(each) || each == '-' || each == '_' || each == '.';
           });
}

} // namespace base
