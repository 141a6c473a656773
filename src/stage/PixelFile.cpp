#include "stage/PixelFile.h"
#include "base/Log.h"
#include "stage/Page.h"
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zstd.h>

namespace stage {

namespace {

struct Head {
    char mark[4] = {'P', 'I', 'X', '1'};
    std::int32_t width = 0, height = 0;
    std::uint32_t count = 0;
};
constexpr std::uint32_t mostPictures = 10'000;
constexpr int largestSide = 8192;

std::string pressed(const Pixels& pixels, int level) {
    std::string bytes(ZSTD_compressBound(pixels.data.size()), 0);
    bytes.resize(ZSTD_compress(bytes.data(), bytes.size(), pixels.data.data(), pixels.data.size(), level));
    return bytes;
}

} // namespace

std::string PixelFile::pack(std::span<const Pixels> pictures, std::pair<int, int> whole, bool withHalves,
                            int level) {
    Head head;
    head.width = whole.first;
    head.height = whole.second;
    head.count = static_cast<std::uint32_t>(pictures.size());
    std::vector<Entry> entries;
    std::string pixels;
    for (auto& each : pictures) {
        bool isEven = each.width % 2 == 0 && each.height % 2 == 0;
        std::string half = withHalves && isEven ? pressed(each.halved(), level) : "",
                    all = pressed(each, level);
        entries.push_back({each.width, each.height, static_cast<std::uint32_t>(half.size()),
                           static_cast<std::uint32_t>(all.size())});
        pixels += half + all;
    }
    std::string bytes(reinterpret_cast<const char*>(&head), sizeof head);
    bytes.append(reinterpret_cast<const char*>(entries.data()), entries.size() * sizeof(Entry));
    return bytes + pixels;
}

std::shared_ptr<const PixelFile> PixelFile::open(const std::string& path) {
    auto made = std::shared_ptr<PixelFile>(new PixelFile);
    made->file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    struct stat about {};
    bool isThere = made->file >= 0 && fstat(made->file, &about) == 0;
    return isThere && made->readHead(static_cast<std::size_t>(about.st_size)) ? made : nullptr;
}

std::shared_ptr<const PixelFile> PixelFile::of(std::string bytes) {
    auto made = std::shared_ptr<PixelFile>(new PixelFile);
    made->held = std::move(bytes);
    return made->readHead(made->held.size()) ? made : nullptr;
}

PixelFile::~PixelFile() {
    if (file >= 0) close(file);
}

bool PixelFile::readHead(std::size_t size) {
    std::string start = bytes(0, sizeof(Head));
    Head head;
    if (start.size() < sizeof head || !start.starts_with(std::string_view(head.mark, 4))) return false;
    std::memcpy(&head, start.data(), sizeof head);
    if (head.count > mostPictures) return false;
    whole = {head.width, head.height};
    entries.resize(head.count);
    std::size_t listSize = entries.size() * sizeof(Entry), end = sizeof head + listSize;
    std::string list = bytes(sizeof head, listSize);
    if (list.size() < listSize) return false;
    std::memcpy(entries.data(), list.data(), listSize);
    for (auto& each : entries) {
        if (each.width < 1 || each.height < 1 || each.width > largestSide || each.height > largestSide)
            return false;
        places.push_back(end);
        end += std::size_t(each.half) + each.all;
    }
    return end == size;
}

std::string PixelFile::bytes(std::size_t from, std::size_t count) const {
    if (file < 0) return from < held.size() ? held.substr(from, count) : "";
    std::string all(count, 0);
    ssize_t read = pread(file, all.data(), count, static_cast<off_t>(from));
    all.resize(static_cast<std::size_t>(std::max<ssize_t>(read, 0)));
    return all;
}

std::pair<int, int> PixelFile::sizeOf(std::size_t picture) const {
    return {entries[picture].width, entries[picture].height};
}

Pixels PixelFile::read(std::size_t picture, bool half) const {
    const Entry& entry = entries.at(picture);
    bool isHalf = half && entry.half > 0;
    std::string from = bytes(places[picture] + (isHalf ? 0 : entry.half), isHalf ? entry.half : entry.all);
    Pixels pixels(entry.width / (isHalf ? 2 : 1), entry.height / (isHalf ? 2 : 1));
    if (ZSTD_decompress(pixels.data.data(), pixels.data.size(), from.data(), from.size()) ==
        pixels.data.size()) {
        return pixels;
    }
    base::logOnce("can't read pictures that are pressed together");
    return {};
}

base::Ref<Image> PixelFile::image(std::size_t picture, float scale, bool mayBeHalf) const {
    auto [width, height] = sizeOf(picture);
    auto page = base::make<Page>(width, height, [from = shared_from_this(), picture, mayBeHalf](bool half) {
        return from->read(picture, half && mayBeHalf);
    });
    return base::make<Image>(page, Rect{0, 0, static_cast<float>(width), static_cast<float>(height)}, scale);
}

} // namespace stage
