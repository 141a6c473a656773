#pragma once
#include "base/Json.h"
#include "device/Http.h"
#include "stage/Picture.h"
#include <map>

namespace ui {

using base::Ref;

// What becomes of a picture when it is there.
struct ImageRequest {
    base::Weak<stage::Sprite> container = {}; // gets a picture of its own
    std::string name = {};
    stage::Rect place = {};    // without a size, the picture keeps its own
    bool proportional = false; // fits into its middle instead of filling it, without what goes beyond
    base::Call<> onComplete = {};
    base::Call<> onError = {};
};

// Pictures by web address: each is fetched once, and shared by all who show it. Of too many, or too large
// ones, those are forgotten that were asked for longest ago; what shows keeps its pixels.
class ImageLoader : public base::Tied {
public:
    ImageLoader();
    ~ImageLoader();
    static ImageLoader& getInstance();

    // http and https only. Waiting requests are answered the last first. What got lost on the way is fetched
    // a second time at once; after a failure the next request tries again.
    void loadImagePath(const std::string& address, ImageRequest request = {});
    // A person's picture takes the place of all that the holder shows, once it is there. Where it can't be
    // had, the guest's from the same folder does.
    void showAvatar(const std::string& address, stage::Sprite& holder, const stage::Rect& place,
                    bool proportional = false);
    void clearCache();

private:
    static constexpr int MAX_SIZE = 200;
    static constexpr std::size_t mostBytes = 64 << 20; // of unpacked pixels
    struct Entry {
        Ref<stage::Image> image;
        std::vector<ImageRequest> waiting;
        device::Http::Handle download;
        int asked = 0; // when that was last, among all
        int tries = 0;
    };
    void fetch(const std::string& address);
    void makeRoom();
    void receive(const std::string& address, const device::HttpAnswer& answer);
    void finish(const std::string& address, const Ref<stage::Image>& image);
    static void answer(const ImageRequest& request, const Ref<stage::Image>& image);

    std::map<std::string, Entry> caches;
    int asked = 0; // so many times
};

// The address of another person's picture: its path comes joined to a base, and may be an address of its own.
std::string avatarAddress(const std::string& base, const std::string& path);

// Somebody's picture in a holder of that size. Who has none, or whose picture isn't there yet, has one and
// the same packaged portrait wherever he shows; the guest's is for 0. The holder cuts what goes beyond a
// narrow one.
void showPortrait(stage::Sprite& holder, stage::Point size, base::Id user, const std::string& address);

} // namespace ui
