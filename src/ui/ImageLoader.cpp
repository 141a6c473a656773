#include "ui/ImageLoader.h"
#include "stage/Clip.h"
#include "stage/Page.h"
#include "stage/Photo.h"
#include "stage/PixelFile.h"

namespace ui {

namespace {
ImageLoader* theLoader = nullptr;
constexpr std::size_t largestPicture = 16 << 20;
constexpr int enough = 720; // pixels of the shorter side, also in a large window

Ref<stage::Image> portraitOf(base::Id user) {
    static const char* const portraits[]{"nam",  "non", "cat", "khoi", "lan",
                                         "hung", "cho", "ba",  "tho",  "trau"};
    const char* which = portraits[static_cast<std::uint64_t>(user) % std::size(portraits)];
    return stage::Clip::picture("Portraits", user ? which : "guest");
}

} // namespace

ImageLoader::ImageLoader() { theLoader = this; }
ImageLoader::~ImageLoader() { theLoader = nullptr; }

ImageLoader& ImageLoader::getInstance() {
    assert(theLoader);
    return *theLoader;
}

void ImageLoader::loadImagePath(const std::string& address, ImageRequest request) {
    if (address.empty()) return;
    Entry& entry = caches[address];
    entry.asked = ++asked;
    if (entry.image) return answer(request, entry.image);
    entry.waiting.push_back(std::move(request));
    if (!entry.download) fetch(address);
}

void ImageLoader::fetch(const std::string& address) {
    Entry& entry = caches[address];
    ++entry.tries;
    entry.download = device::Http::current().send(
        {.address = address, .limit = largestPicture},
        {this, [this, address](const device::HttpAnswer& answer) { receive(address, answer); }});
}

// A large picture takes longer than a frame to read, so another thread does it. Whatever people have taken
// for their pictures, a table of them fits into memory.
void ImageLoader::receive(const std::string& address, const device::HttpAnswer& got) {
    struct Read {
        std::shared_ptr<const stage::PixelFile> file; // so that it outlasts the graphics card's memory
        float scale = 1;
    };
    auto read = std::make_shared<Read>();
    base::Loop::current().work(
        [read, bytes = got.isGood() ? got.body : ""] {
            auto pixels = stage::Pixels::decode(bytes.data(), bytes.size());
            for (; std::min(pixels.width, pixels.height) / 2 >= enough; read->scale /= 2)
                pixels = pixels.halved();
            if (pixels.isEmpty()) return;
            pixels = stage::photo::upright(std::move(pixels), bytes);
            read->file = stage::PixelFile::of(
                stage::PixelFile::pack({&pixels, 1}, {pixels.width, pixels.height}, false, 1));
        },
        {this, [this, address, read, isThere = got.status != 404] {
             if (!read->file && isThere && caches[address].tries == 1) return fetch(address);
             finish(address, read->file ? read->file->image(0, read->scale) : nullptr);
         }});
}

void ImageLoader::finish(const std::string& address, const Ref<stage::Image>& image) {
    auto waiting = std::move(caches[address].waiting);
    if (image) {
        Entry& entry = caches[address];
        entry.image = image;
        entry.download = nullptr;
        makeRoom();
    } else {
        caches.erase(address);
    }
    for (auto request = waiting.rbegin(); request != waiting.rend(); ++request) answer(*request, image);
}

void ImageLoader::answer(const ImageRequest& request, const Ref<stage::Image>& image) {
    if (!image) return request.onError();
    if (stage::Sprite* container = request.container) {
        auto picture = container->addNew<stage::Picture>(request.name, image);
        const stage::Rect& place = request.place;
        picture->place(place.x, place.y);
        if (place.isEmpty()) {
            // its own size
        } else if (request.proportional) {
            float scale = std::min(place.width / image->width(), place.height / image->height());
            float width = image->width() * scale, height = image->height() * scale;
            picture->fit(width, height);
            picture->place(place.x + (place.width - width) / 2, place.y + (place.height - height) / 2);
        } else {
            float width = std::min(image->width(), image->height() * place.width / place.height),
                  height = std::min(image->height(), image->width() * place.height / place.width);
            picture->show(
                image->cut({(image->width() - width) / 2, (image->height() - height) / 2, width, height}));
            picture->fit(place.width, place.height);
        }
    }
    request.onComplete();
}

void ImageLoader::showAvatar(const std::string& address, stage::Sprite& holder, const stage::Rect& place,
                             bool proportional) {
    stage::Sprite* frame = holder.addNew<stage::Sprite>("picture").get();
    ImageRequest guest{.container = frame, .place = place, .proportional = proportional};
    // With what is below goes the frame of an earlier picture that is still to come.
    guest.onComplete = {frame, [frame, &holder] {
                            while (holder.children().front() != frame)
                                holder.children().front()->removeFromParent();
                        }};
    guest.onError = {frame, &stage::Node::removeFromParent};
    ImageRequest own = guest;
    own.onError = {this, [this, guest, from = address.substr(0, address.rfind('/') + 1)] {
                       loadImagePath(from + "guestavatar.gif", guest);
                   }};
    loadImagePath(address, std::move(own));
}

void ImageLoader::clearCache() {
    // Whoever still waits keeps waiting.
    std::erase_if(caches, [](auto& each) { return each.second.image; });
}

void ImageLoader::makeRoom() {
    while (true) {
        int count = 0;
        std::size_t bytes = 0;
        auto oldest = caches.end();
        for (auto each = caches.begin(); each != caches.end(); ++each) {
            const Entry& entry = each->second;
            if (!entry.image) continue; // somebody waits for it
            ++count;
            bytes += std::size_t(entry.image->page->width) * entry.image->page->height * 4;
            if (oldest == caches.end() || entry.asked < oldest->second.asked) oldest = each;
        }
        if (count <= MAX_SIZE && bytes <= mostBytes) return;
        caches.erase(oldest);
    }
}

std::string avatarAddress(const std::string& base, const std::string& path) {
    if (path.starts_with("www.")) return path; // whole, too
    std::string whole = base + path;
    std::size_t secure = whole.rfind("https://"), plain = whole.rfind("http://");
    std::size_t start = secure == whole.npos ? plain : plain == whole.npos ? secure : std::max(secure, plain);
    return start == whole.npos ? "" : whole.substr(start);
}

void showPortrait(stage::Sprite& holder, stage::Point size, base::Id user, const std::string& address) {
    holder.removeAll();
    auto portrait = holder.addNew<stage::Picture>("portrait", portraitOf(user));
    portrait->fit(portrait->width() * size.y / portrait->height(), size.y);
    portrait->x = (size.x - portrait->width()) / 2;
    if (!address.empty()) ImageLoader::getInstance().showAvatar(address, holder, {0, 0, size.x, size.y});
}

} // namespace ui
