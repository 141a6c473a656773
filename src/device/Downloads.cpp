#include "device/Downloads.h"

namespace device {

namespace {
constexpr std::size_t largestFile = 16 << 20;
constexpr auto longestSilence = 10s;
constexpr long slowestLine = 1000;
} // namespace

void Downloads::append(Item item) {
    waiting.push_back(std::move(item));
    if (running && !request) next();
}

bool Downloads::remove(std::string_view name) {
    auto found = std::find_if(waiting.begin(), waiting.end(), [&](auto& each) { return each.name == name; });
    if (found == waiting.end()) return false;
    bool underWay = found == waiting.begin() && request;
    waiting.erase(found);
    if (underWay) {
        request = nullptr;
        next();
    }
    return true;
}

const Downloads::Item* Downloads::find(std::string_view name) const {
    for (auto& each : done) {
        if (each.name == name) return &each;
    }
    for (auto& each : waiting) {
        if (each.name == name) return &each;
    }
    return nullptr;
}

void Downloads::start() {
    if (running) return;
    running = true;
    next();
}

void Downloads::pause() {
    running = false;
    request = nullptr;
}

void Downloads::clear() {
    pause();
    waiting.clear();
    done.clear();
}

void Downloads::next() {
    if (!running) return;
    if (waiting.empty()) {
        running = false;
        onEnd();
        return;
    }
    request = Http::current().send({.address = waiting.front().address,
                                    .follow = true,
                                    .limit = largestFile,
                                    .timeout = longestSilence,
                                    .slowest = slowestLine},
                                   {this, &Downloads::receive}, {this, &Downloads::report});
}

void Downloads::report(std::size_t come, std::size_t whole) {
    double part = whole > 0 ? static_cast<double>(come) / static_cast<double>(whole) : 0;
    onProgress((static_cast<double>(done.size()) + part) / count());
}

void Downloads::receive(const HttpAnswer& answer) {
    HttpAnswer got = answer; // letting go of the request ends the other
    request = nullptr;
    if (!got.isGood()) {
        running = false;
        Item failed = waiting.front();
        onError(failed, got);
        return;
    }
    Item item = std::move(waiting.front());
    waiting.pop_front();
    done.push_back(item);
    item.bytes = std::move(got.body);
    auto alive = tie(); // whoever hears of it may throw the line away
    onProgress(static_cast<double>(done.size()) / count());
    if (!alive.expired()) onItem(item);
    if (!alive.expired() && !request) next();
}

} // namespace device
