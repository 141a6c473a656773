#include "shell/RC4.h"
#include "shell/Settings.h"
#include <array>
#include <charconv>
#include <numeric>

namespace shell {

namespace {

std::string combine(std::string_view bytes, std::string_view key) {
    constexpr int size = 255;
    std::array<unsigned char, size> sbox;
    std::iota(sbox.begin(), sbox.end(), 0);
    for (int i = 0, j = 0; i < size; ++i) {
        j = (j + sbox[i] + static_cast<unsigned char>(key[i % key.size()])) % size;
        std::swap(sbox[i], sbox[j]);
    }
    std::string result;
    int i = 0, j = 0;
    for (char each : bytes) {
        i = (i + 1) % size;
        j = (j + sbox[i]) % size;
        std::swap(sbox[i], sbox[j]);
        result += static_cast<char>(each ^ sbox[(sbox[i] + sbox[j]) % size]);
    }
    return result;
}

// Nothing when a letter has no place in Latin-1.
std::optional<std::string> toLatin(std::string_view text) {
    std::string result;
    for (size_t i = 0; i < text.size(); ++i) {
        auto byte = static_cast<unsigned char>(text[i]);
        if (byte < 0x80) {
            result += text[i];
        } else if ((byte == 0xC2 || byte == 0xC3) && i + 1 < text.size()) {
            result += static_cast<char>((byte & 3) << 6 | (text[++i] & 0x3F));
        } else {
            return std::nullopt;
        }
    }
    return result;
}

std::string fromLatin(std::string_view bytes) {
    std::string result;
    for (char each : bytes) {
        auto byte = static_cast<unsigned char>(each);
        if (byte < 0x80) {
            result += each;
        } else {
            result += {static_cast<char>(0xC0 | byte >> 6), static_cast<char>(0x80 | (byte & 0x3F))};
        }
    }
    return result;
}

std::string key() {
    std::string key = Settings::text("storedTextKey");
    return key.empty() ? "q740" : key;
}

} // namespace

std::string RC4::encrypt(std::string_view bytes, std::string_view key) {
    static const char* const digits = "0123456789abcdef";
    std::string result;
    for (char each : combine(bytes, key)) {
        result += {digits[static_cast<unsigned char>(each) >> 4], digits[each & 15]};
    }
    return result;
}

std::string RC4::decrypt(std::string_view digits, std::string_view key) {
    if (digits.starts_with("0x")) digits.remove_prefix(2);
    std::string bytes;
    for (; !digits.empty(); digits.remove_prefix(std::min<size_t>(2, digits.size()))) {
        unsigned byte = 0; // stays so for what are no digits
        std::from_chars(digits.data(), digits.data() + std::min<size_t>(2, digits.size()), byte, 16);
        bytes += static_cast<char>(byte);
    }
    return combine(bytes, key);
}

std::string encipher(const std::string& text) {
    auto latin = toLatin(text);
    return latin ? RC4::encrypt(*latin, key()) : "u" + RC4::encrypt(text, key());
}

std::string decipher(const std::string& stored) {
    if (stored.starts_with('u')) return RC4::decrypt(stored.substr(1), key());
    return fromLatin(RC4::decrypt(stored, key()));
}

} // namespace shell
