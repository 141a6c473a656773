#pragma once
#include "stage/Image.h"
#include <span>

namespace stage {

// Pictures that need no decoding: their pixels, pressed together, each in half its size for small windows and
// then whole. The build makes such a file of the art that ships, the program one of an atlas that it has
// fetched.
class PixelFile : public std::enable_shared_from_this<PixelFile> {
public:
    // The bytes of such a file. `whole` is the size of the picture that these were cut from.
    static std::string pack(std::span<const Pixels> pictures, std::pair<int, int> whole, bool withHalves,
                            int level);
    // Null when there is none, or an incomplete one.
    static std::shared_ptr<const PixelFile> open(const std::string& path);
    static std::shared_ptr<const PixelFile> of(std::string bytes);
    ~PixelFile();

    std::size_t count() const { return entries.size(); }
    std::pair<int, int> wholeSize() const { return whole; }
    std::pair<int, int> sizeOf(std::size_t picture) const;
    // On any thread. Whole where there is no half; empty, and a line in the log, when it can't be read.
    Pixels read(std::size_t picture, bool half) const;
    // One of them on a page of its own, which is read when it shows.
    base::Ref<Image> image(std::size_t picture, float scale, bool mayBeHalf = true) const;

private:
    struct Entry {
        std::int32_t width, height;
        std::uint32_t half, all; // bytes
    };
    PixelFile() = default;
    bool readHead(std::size_t size);
    std::string bytes(std::size_t from, std::size_t count) const;

    int file = -1; // stays open, so that nobody can take the pictures away
    std::string held;
    std::pair<int, int> whole;
    std::vector<Entry> entries;
    std::vector<std::size_t> places;
};

} // namespace stage
