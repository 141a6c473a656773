#pragma once
#include <string>
#include <string_view>

namespace shell {

// The cipher of the texts that this device stores: 255 values instead of the usual 256. It keeps them from
// being read in passing, no more.
struct RC4 {
    // Small hexadecimal digits, two a byte.
    static std::string encrypt(std::string_view bytes, std::string_view key);
    static std::string decrypt(std::string_view digits, std::string_view key);
};

// A text as the store keeps it. Texts with letters beyond Latin-1 are marked by a leading "u".
std::string encipher(const std::string& text);
std::string decipher(const std::string& stored);

} // namespace shell
