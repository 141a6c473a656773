#pragma once
#include "device/Http.h"
#include <deque>
#include <map>

namespace device {

// Fetches many files one after another. A failed one stays at the head of the line: whoever hears of it
// decides whether to take it out, append it anew or resume.
class Downloads : public base::Tied {
public:
    struct Item {
        std::string name; // tells it from the others
        std::string address;
        std::map<std::string, std::string> values = {}; // whatever the caller wants to find again
        std::string bytes = {};                         // only for who hears that it has come
    };

    base::Call<const Item&> onItem;
    base::Call<const Item&, const HttpAnswer&> onError; // the line is paused then
    base::Call<> onEnd;
    base::Call<double> onProgress; // 0 to 1, of all that was ever appended

    void append(Item item);
    bool remove(std::string_view name);
    const Item* find(std::string_view name) const; // waiting or done
    void start();
    void pause();
    void resume() { start(); }
    void clear();

    int count() const { return static_cast<int>(waiting.size() + done.size()); }

private:
    void next();
    void receive(const HttpAnswer& answer);
    void report(std::size_t come, std::size_t whole);

    std::deque<Item> waiting;
    std::vector<Item> done;
    Http::Handle request;
    bool running = false;
};

} // namespace device
