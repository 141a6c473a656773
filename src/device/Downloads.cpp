#include "device/Downloads.h"

namespace device {

namespace {
constexpr std::size_t largestFile = 16 << 20;
constexpr auto longestSilence = 10s;
constexpr int sideBySide = 6;
constexpr long slowestLine = 1000 / sideBySide; // which they share
} // namespace

void Downloads::append(Item item) {
    waiting.push_back({std::move(item)});
    if (running) next();
}

bool Downloads::remove(std::string_view name) {
    if (std::erase_if(waiting, [&](auto& each) { return each.item.name == name; }) == 0) return false;
    if (running) next();
    return true;
}

const Downloads::Item* Downloads::find(std::string_view name) const {
    for (auto& each : done) {
        if (each.name == name) return &each;
    }
    for (auto& each : waiting) {
        if (each.item.name == name) return &each.item;
    }
    return nullptr;
}

void Downloads::start() {
    if (running) return;
    running = true;
    next();
}

void Downloads::clear() {
    running = false;
    waiting.clear();
    done.clear();
}

void Downloads::next() {
    if (waiting.empty()) {
        running = false;
        onEnd();
        return;
    }
    int count = 0;
    for (auto& file : waiting) {
        if (++count > sideBySide) break;
        if (!file.request && !file.answer) fetch(file);
    }
    if (waiting.front().answer) turn.restart();
}

void Downloads::fetch(File& file) {
    file.request = Http::current().send({.address = file.item.address,
                                         .limit = largestFile,
                                         .timeout = longestSilence,
                                         .slowest = slowestLine},
                                        {this,
                                         [this, &file](const HttpAnswer& answer) {
                                             file.answer = answer;
                                             file.share = answer.isGood() ? 1 : 0;
                                             file.request = nullptr; // and with it the answer that came
                                             if (running && &file == &waiting.front()) tell();
                                         }},
                                        {this, [this, &file](std::size_t come, std::size_t whole) {
                                             if (whole == 0) return;
                                             file.share =
                                                 static_cast<double>(come) / static_cast<double>(whole);
                                             report();
                                         }});
}

void Downloads::report() {
    double come = static_cast<double>(done.size());
    for (auto& file : waiting) come += file.share;
    onProgress(come / count());
}

// Of the first one, if it has come.
void Downloads::tell() {
    if (!running || waiting.empty() || !waiting.front().answer) return;
    HttpAnswer got = std::move(*waiting.front().answer);
    waiting.front().answer.reset();
    Item item = waiting.front().item;
    item.bytes = std::move(got.body);
    if (!got.isGood() || (isSound && !isSound(item))) {
        running = false;
        onError(item, got);
        return;
    }
    done.push_back(std::move(waiting.front().item));
    waiting.pop_front();
    auto alive = tie(); // whoever hears of it may throw the line away
    report();
    if (!alive.expired()) onItem(item);
    if (!alive.expired() && running) next();
}

} // namespace device
