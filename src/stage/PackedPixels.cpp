/*
 * Keeps a rectangle of an image compressed in memory with zstd and gives it back as plain pixels.
 */
#include "stage/Image.h"
#include <zstd.h>

namespace stage {

// What reaches past the right or bottom edge is cut off: 20 wide from x = 90 of 100 leaves 10.
PackedPixels::PackedPixels(const Pixels& whole, int x, int y, int width, int height)
    : width(std::clamp(width, 0, whole.width - x)), height(std::clamp(height, 0, whole.height - y)) {
    Pixels part(this->width, this->height);
    for (int row = 0; row < part.height; ++row) {
        std::memcpy(part.at(0, row), whole.at(x, y + row), static_cast<std::size_t>(part.width) * 4);
    }
    bytes.resize(ZSTD_compressBound(part.data.size()));
    // Level 1 favours speed over size; the buffer then shrinks to what was really written.
    bytes.resize(ZSTD_compress(bytes.data(), bytes.size(), part.data.data(), part.data.size(), 1));
    bytes.shrink_to_fit();
}

Pixels PackedPixels::unpack() const {
    Pixels pixels(width, height);
    ZSTD_decompress(pixels.data.data(), pixels.data.size(), bytes.data(), bytes.size());
    return pixels;
}

} // namespace stage
