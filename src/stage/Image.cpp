#include "stage/Image.h"
#include "base/File.h"
#include "base/Log.h"
#include "stage/Media.h"
#include "stage/Page.h"
#include "stage/Photo.h"
#include "stage/Shelves.h"
#include <atomic>
#include <climits>
#include <optional>
#include <span>
#include <stdexcept>

namespace stage {

namespace {

struct Largest {
    std::size_t file;
    int side;
};
constexpr Largest shown{16 << 20, 4096};
constexpr Largest taken{photo::largestFile, 8192}; // by the cameras of today
std::atomic<std::uint32_t> made = 0;               // on several threads at once
constexpr int border = 1;                          // transparent, so that neighbours don't shine through

// A picture's size is in its head: it is asked for before millions of pixels are decoded. Nothing for what is
// no PNG, JPEG, GIF or WebP.
std::optional<std::pair<int, int>> sizeOf(std::span<const std::uint8_t> bytes) {
    auto begins = [&](std::string_view text) {
        return bytes.size() > 24 && std::memcmp(bytes.data(), text.data(), text.size()) == 0;
    };
    auto large = [&](std::size_t at) { return bytes[at] << 8 | bytes[at + 1]; };
    auto small = [&](std::size_t at) { return bytes[at] | bytes[at + 1] << 8; };
    if (begins("\x89PNG")) {
        bool huge = large(16) > 0 || large(20) > 0;
        return huge ? std::pair{INT_MAX, 0} : std::pair{large(18), large(22)};
    }
    if (begins("\xFF\xD8")) {
        for (std::size_t at = 2; at + 9 < bytes.size() && bytes[at] == 0xFF;) {
            int mark = bytes[at + 1];
            bool isFrame = mark >= 0xC0 && mark <= 0xCF && mark != 0xC4 && mark != 0xC8 && mark != 0xCC;
            if (isFrame) return std::pair{large(at + 7), large(at + 5)};
            bool isAlone = mark <= 0x01 || (mark >= 0xD0 && mark <= 0xD8); // without a length
            at += mark == 0xFF ? 1 : isAlone ? 2 : 2 + static_cast<std::size_t>(large(at + 2));
        }
    }
    if (begins("GIF8")) {
        auto tableSize = [&](int flags) { return flags & 0x80 ? std::size_t(6) << (flags & 7) : 0; };
        std::size_t at = 13 + tableSize(bytes[10]);
        while (at + 9 < bytes.size() && bytes[at] == '!') {
            for (at += 2; at < bytes.size() && bytes[at] > 0;) at += 1 + std::size_t(bytes[at]);
            ++at;
        }
        if (at + 9 < bytes.size() && bytes[at] == ',') return std::pair{small(at + 5), small(at + 7)};
    }
    if (begins("RIFF") && bytes.size() > 30 && std::memcmp(&bytes[8], "WEBPVP8", 7) == 0) {
        constexpr int most = 0x3FFF;
        if (bytes[15] == ' ') return std::pair{small(26) & most, small(28) & most};
        if (bytes[15] == 'L')
            return std::pair{(small(21) & most) + 1, ((small(22) | bytes[24] << 16) >> 6 & most) + 1};
        if (bytes[15] == 'X')
            return std::pair{(small(24) | bytes[26] << 16) + 1, (small(27) | bytes[29] << 16) + 1};
    }
    return std::nullopt;
}

bool canRead(std::span<const std::uint8_t> bytes, const Largest& largest) {
    if (bytes.size() > largest.file) return false;
    auto size = sizeOf(bytes);
    return size && size->first <= largest.side && size->second <= largest.side;
}

Pixels convert(SDL_Surface* surface) {
    Pixels pixels(surface->w, surface->h);
    SDL_ConvertPixels(surface->w, surface->h, surface->format->format, surface->pixels, surface->pitch,
                      SDL_PIXELFORMAT_ABGR8888, pixels.data.data(), surface->w * 4);
    for (std::size_t i = 0; i < pixels.data.size(); i += 4) {
        unsigned alpha = pixels.data[i + 3];
        if (alpha == 255) continue;
        for (int part = 0; part < 3; ++part) {
            pixels.data[i + part] = static_cast<std::uint8_t>((pixels.data[i + part] * alpha + 127) / 255);
        }
    }
    return pixels;
}

Pixels read(const void* bytes, std::size_t count, const Largest& largest) {
    if (!canRead({static_cast<const std::uint8_t*>(bytes), count}, largest)) return {};
    SDL_Surface* found = nullptr;
    try {
        auto& files = PictureFiles::get();
        // What only begins like one of these may be a drawing of any size to a reader of all kinds.
        auto first = *static_cast<const std::uint8_t*>(bytes);
        auto load = first == 0x89   ? files.loadPng
                    : first == 0xFF ? files.loadJpeg
                    : first == 'R'  ? files.loadWebp
                                    : files.loadGif;
        SDL_RWops* from = SDL_RWFromConstMem(bytes, static_cast<int>(count));
        found = load(from);
        SDL_RWclose(from);
    } catch (const std::runtime_error& error) {
        base::logOnce(std::string("no pictures: ") + error.what());
    }
    if (!found) {
        SDL_TLSCleanup(); // a worker thread would keep the error's text for ever
        return {};
    }
    // Pictures with a palette or a colour key become plain ones first.
    SDL_Surface* plain = SDL_ConvertSurfaceFormat(found, SDL_PIXELFORMAT_ABGR8888, 0);
    SDL_FreeSurface(found);
    if (!plain) return {};
    bool fits = plain->w <= largest.side && plain->h <= largest.side;
    Pixels pixels = fits ? convert(plain) : Pixels();
    SDL_FreeSurface(plain);
    return pixels;
}

} // namespace

Pixels Pixels::decode(const void* bytes, std::size_t count) { return read(bytes, count, shown); }
Pixels photo::decode(const std::string& file) { return read(file.data(), file.size(), taken); }

Pixels Pixels::load(const std::string& path) {
    auto bytes = base::readFile(path, shown.file);
    return bytes ? decode(bytes->data(), bytes->size()) : Pixels();
}

bool Pixels::savePng(const std::string& path) const {
    Pixels plain = photo::straight(*this);
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(plain.data.data(), width, height, 32, width * 4,
                                                              SDL_PIXELFORMAT_ABGR8888);
    bool saved = surface && PictureFiles::get().savePng(surface, path.c_str()) == 0;
    SDL_FreeSurface(surface);
    return saved;
}

Pixels Pixels::halved() const {
    Pixels half(width / 2, height / 2);
    for (int y = 0; y < half.height; ++y) {
        const std::uint8_t *upper = at(0, 2 * y), *lower = at(0, 2 * y + 1);
        std::uint8_t* to = half.at(0, y);
        for (int x = 0; x < half.width * 4; ++x) {
            int from = x / 4 * 8 + x % 4;
            to[x] = static_cast<std::uint8_t>(
                (upper[from] + upper[from + 4] + lower[from] + lower[from + 4] + 2) / 4);
        }
    }
    return half;
}

Pixels Pixels::cut(int x, int y, int wide, int high) const {
    Pixels part(std::clamp(wide, 0, width - x), std::clamp(high, 0, height - y));
    for (int row = 0; row < part.height; ++row)
        std::memcpy(part.at(0, row), at(x, y + row), std::size_t(part.width) * 4);
    return part;
}

Image::Image(base::Ref<Page> page, const Rect& area, float scale)
    : page(std::move(page)), area(area), scale(scale), number(++made) {}

Image::Image(const Image& whole, const Rect& area)
    : page(whole.page), area(area), scale(whole.scale), number(whole.number), whole(&whole) {}

Image::~Image() {
    if (!onShelf) return;
    int x = static_cast<int>(area.x) - border, y = static_cast<int>(area.y) - border;
    int width = static_cast<int>(area.width) + 2 * border;
    page->drop(x, y, width);
    Shelves::shared().give(page, x, y, width);
}

base::Ref<Image> Image::of(Pixels pixels, float scale) {
    if (pixels.isEmpty()) return nullptr;
    int width = pixels.width, height = pixels.height;
    Rect area{0, 0, static_cast<float>(width), static_cast<float>(height)};
    if (width > Shelves::largest || height > Shelves::largest) {
        auto page = base::make<Page>(width, height);
        page->write(std::move(pixels));
        return base::make<Image>(page, area, scale);
    }
    Pixels bordered(width + 2 * border, height + 2 * border);
    for (int y = 0; y < height; ++y) std::memcpy(bordered.at(border, y + border), pixels.at(0, y), width * 4);
    auto place = Shelves::shared().take(bordered.width, bordered.height);
    place.page->write(std::move(bordered), place.x, place.y);
    area.x = static_cast<float>(place.x + border);
    area.y = static_cast<float>(place.y + border);
    auto image = base::make<Image>(place.page, area, scale);
    image->onShelf = true;
    return image;
}

base::Ref<Image> Image::load(const std::string& path, float scale) {
    auto image = of(Pixels::load(path), scale);
    if (!image) base::logOnce("no picture " + path);
    return image;
}

base::Ref<Image> Image::cut(const Rect& part) const {
    Rect pixels{area.x + part.x * scale, area.y + part.y * scale, part.width * scale, part.height * scale};
    return base::Ref<Image>::adopt(new Image(*this, pixels.within(area)));
}

Image& Image::white() {
    auto make = [] {
        Pixels pixels(8, 8);
        std::fill(pixels.data.begin(), pixels.data.end(), 255);
        return of(std::move(pixels))->cut({3, 3, 2, 2});
    };
    static base::Ref<Image> image = make(); // after what its page needs, so that it ends first
    if (image->page->isLost()) image = make();
    return *image;
}

} // namespace stage
