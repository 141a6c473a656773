#include "club/Digits.h"
#include <array>

namespace club {

namespace {

constexpr int width = 156, height = 36, dot = 4;

// Five dots a row.
constexpr std::array<std::array<int, 7>, 10> shapes{{{14, 17, 19, 21, 25, 17, 14},
                                                     {4, 12, 4, 4, 4, 4, 14},
                                                     {14, 17, 1, 2, 4, 8, 31},
                                                     {31, 2, 4, 2, 1, 17, 14},
                                                     {2, 6, 10, 18, 31, 2, 2},
                                                     {31, 16, 30, 1, 1, 17, 14},
                                                     {6, 8, 16, 30, 17, 17, 14},
                                                     {31, 1, 2, 4, 8, 8, 8},
                                                     {14, 17, 17, 14, 17, 17, 14},
                                                     {14, 17, 17, 15, 1, 2, 12}}};

} // namespace

net::Json pictureOf(const std::string& digits) {
    std::vector<int> pixels(width * height, 0);
    for (int place = 0; place < static_cast<int>(digits.size()); ++place) {
        int left = 12 + place * 28, top = place % 2 ? 6 : 2; // they don't stand in line
        for (int y = 0; y < 7 * dot; ++y) {
            for (int x = 0; x < 5 * dot; ++x) {
                auto& row = shapes[static_cast<std::size_t>(digits[static_cast<std::size_t>(place)] - '0')];
                if (row[static_cast<std::size_t>(y / dot)] >> (4 - x / dot) & 1)
                    pixels[static_cast<std::size_t>((top + y) * width + left + x)] = 1 + place % 2;
            }
        }
    }
    net::Json bytes = net::Json::array();
    auto put = [&](std::initializer_list<int> more) {
        for (int each : more) bytes.push_back(each);
    };
    put({'G', 'I', 'F', '8', '9', 'a', width, 0, height, 0, 0xF6, 0, 0});
    put({0xED, 0xED, 0xED, 0x21, 0x43, 0x64, 0xA3, 0x20, 0x1F}); // the ground, and two colours of ink
    for (int i = 0; i < 125 * 3; ++i) put({0});
    put({',', 0, 0, 0, 0, width, 0, height, 0, 0, 7});
    // Not packed: starting over before the codes grow longer keeps each of them a byte.
    constexpr int clear = 0x80, end = 0x81;
    constexpr std::size_t run = 126;
    for (std::size_t at = 0; at < pixels.size(); at += run) {
        std::size_t count = std::min(run, pixels.size() - at);
        put({static_cast<int>(count) + 1, clear});
        for (std::size_t i = 0; i < count; ++i) put({pixels[at + i]});
    }
    put({1, end, 0, ';'});
    return bytes;
}

} // namespace club
