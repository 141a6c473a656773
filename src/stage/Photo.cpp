#include "stage/Photo.h"
#include "stage/Media.h"

namespace stage::photo {

namespace {

// A phone stores a photo as the camera saw it, and notes in how many quarters it is to be turned to stand
// upright.
int turnsOf(const std::string& file) {
    using namespace std::string_literals;
    auto head = file.substr(0, 1 << 16).find("Exif\0\0"s);
    if (head == std::string::npos) return 0;
    std::size_t start = head + 6;
    bool isLittle = file[start] == 'I';
    auto number = [&](std::size_t place, std::size_t bytes) {
        std::size_t value = 0;
        bool isInside = place < file.size() && bytes <= file.size() - place;
        for (std::size_t i = 0; i < bytes && isInside; ++i)
            value = value << 8 | static_cast<unsigned char>(file[place + (isLittle ? bytes - 1 - i : i)]);
        return value;
    };
    constexpr int orientation = 0x0112;
    std::size_t list = start + number(start + 4, 4);
    for (std::size_t i = 0; i < std::min<std::size_t>(number(list, 2), 100); ++i) {
        std::size_t entry = list + 2 + 12 * i;
        if (number(entry, 2) != orientation) continue;
        std::size_t value = number(entry + 8, 2);
        return value == 6 ? 1 : value == 3 ? 2 : value == 8 ? 3 : 0;
    }
    return 0;
}

// A quarter clockwise.
Pixels turned(const Pixels& pixels) {
    Pixels result(pixels.height, pixels.width);
    for (int y = 0; y < pixels.height; ++y) {
        for (int x = 0; x < pixels.width; ++x)
            std::memcpy(result.at(pixels.height - 1 - y, x), pixels.at(x, y), 4);
    }
    return result;
}

} // namespace

std::string jpeg(const Pixels& pixels, int quality) {
    std::string bytes(pixels.data.size() + 65536, '\0'); // more than any takes
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(pixels.data.data()), pixels.width,
                                           pixels.height, 32, pixels.width * 4, SDL_PIXELFORMAT_XBGR8888);
    SDL_RWops* to = SDL_RWFromMem(bytes.data(), static_cast<int>(bytes.size()));
    bool isSaved = surface && to && PictureFiles::get().saveJpeg(surface, to, 0, quality) == 0;
    bytes.resize(isSaved ? static_cast<std::size_t>(SDL_RWtell(to)) : 0);
    if (to) SDL_RWclose(to);
    SDL_FreeSurface(surface);
    return bytes;
}

Pixels scaled(const Pixels& pixels, int width, int height) {
    Pixels small(width, height);
    for (int y = 0; y < height; ++y) {
        int top = y * pixels.height / height, bottom = std::max(top + 1, (y + 1) * pixels.height / height);
        for (int x = 0; x < width; ++x) {
            int left = x * pixels.width / width, right = std::max(left + 1, (x + 1) * pixels.width / width);
            std::array<int, 4> sum{};
            for (int row = top; row < bottom; ++row) {
                const std::uint8_t* from = pixels.at(left, row);
                for (int i = 0; i < (right - left) * 4; ++i) sum[static_cast<std::size_t>(i % 4)] += from[i];
            }
            int count = (right - left) * (bottom - top);
            for (std::size_t part = 0; part < 4; ++part)
                small.at(x, y)[part] = static_cast<std::uint8_t>(sum[part] / count);
        }
    }
    return small;
}

Pixels straight(const Pixels& pixels) {
    Pixels plain = pixels;
    for (std::size_t i = 0; i < plain.data.size(); i += 4) {
        unsigned alpha = plain.data[i + 3];
        for (int part = 0; alpha && alpha < 255 && part < 3; ++part) {
            plain.data[i + part] =
                static_cast<std::uint8_t>(std::min(255u, plain.data[i + part] * 255 / alpha));
        }
    }
    return plain;
}

Pixels upright(Pixels pixels, const std::string& file) {
    for (int i = turnsOf(file); i > 0; --i) pixels = turned(pixels);
    return pixels;
}

} // namespace stage::photo
