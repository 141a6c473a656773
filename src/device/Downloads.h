#pragma once
#include "base/Timer.h"
#include "device/Http.h"
#include <functional>
#include <list>
#include <map>

namespace device {

// Fetches many files, several side by side, and tells of them in their order. A failed one stays at the head
// of the line: whoever hears of it decides whether to take it out, append it anew or resume.
class Downloads : public base::Tied {
public:
    struct Item {
        std::string name; // tells it from the others
        std::string address;
        std::map<std::string, std::string> values = {}; // whatever the caller wants to find again
        std::string bytes = {};                         // only for who hears that it has come
    };

    // Whether it is what was asked for; else it counts as failed. Without a check everything is.
    std::function<bool(const Item&)> isSound;
    base::Call<const Item&> onItem;
    base::Call<const Item&, const HttpAnswer&> onError; // no further file is begun until resume()
    base::Call<> onEnd;
    base::Call<double> onProgress; // 0 to 1, of all that was ever appended

    void append(Item item);
    bool remove(std::string_view name);
    const Item* find(std::string_view name) const; // waiting or done
    void start();
    void resume() { start(); }
    void clear();

    int count() const { return static_cast<int>(waiting.size() + done.size()); }

private:
    struct File {
        Item item;
        Http::Handle request = nullptr;
        double share = 0;                      // of it that has come
        std::optional<HttpAnswer> answer = {}; // until its turn comes
    };
    void next();
    void fetch(File& file);
    void tell();
    void report();

    std::list<File> waiting;
    std::vector<Item> done;
    base::Timer turn{0us, this, &Downloads::tell, 1};
    bool running = false;
};

} // namespace device
