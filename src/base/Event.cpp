#include "base/Event.h"

namespace base {

void EventSource::add(std::string_view type, Call<Event&> call, Hearing hearing) {
    std::erase_if(listeners, [](auto& each) { return !each->call; });
    for (auto& each : listeners) {
        if (each->type == type && each->hearing.capture == hearing.capture && each->call.same(call)) return;
    }
    auto place = std::find_if(listeners.begin(), listeners.end(),
                              [&](auto& each) { return each->hearing.priority < hearing.priority; });
    listeners.insert(place, std::make_shared<Listener>(std::string(type), std::move(call), hearing));
}

void EventSource::remove(std::string_view type, const Call<Event&>& call, bool capture) {
    std::erase_if(listeners, [&](auto& each) {
        bool found = each->type == type && each->hearing.capture == capture && each->call.same(call);
        each->removed = each->removed || found;
        return found;
    });
}

void EventSource::removeListeners() {
    for (auto& each : listeners) each->removed = true;
    listeners.clear();
}

bool EventSource::hasListener(std::string_view type) const {
    return std::any_of(listeners.begin(), listeners.end(),
                       [&](auto& each) { return each->type == type && each->call; });
}

void EventSource::deliver(Event& event, bool capture, bool atTarget) {
    auto hears = [&](auto& each) {
        return each->type == event.type && (atTarget || each->hearing.capture == capture);
    };
    auto first = std::find_if(listeners.begin(), listeners.end(), hears);
    if (first == listeners.end()) return;
    event.currentTarget = this;
    // Whoever hears it may change the list, so it is copied; mostly there is one listener, and no list.
    std::vector<std::shared_ptr<Listener>> others;
    std::copy_if(first + 1, listeners.end(), std::back_inserter(others), hears);
    std::shared_ptr<Listener> one = *first;
    if (!event.silenced) one->call(event);
    for (auto& each : others) {
        if (!event.silenced && !each->removed) each->call(event);
    }
}

void EventSource::raise(Event& event) {
    event.target = this;
    event.stopped = event.silenced = false;
    // The path is fixed before anybody hears the event, and kept alive until it has ended.
    std::vector<Ref<EventSource>> parents;
    for (EventSource* each = above(); each; each = each->above()) parents.emplace_back(each);

    for (auto parent = parents.rbegin(); parent != parents.rend() && !event.stopped; ++parent) {
        (*parent)->deliver(event, true, false);
    }
    if (!event.stopped) deliver(event, false, true);
    for (auto parent = parents.begin(); event.bubbles && parent != parents.end() && !event.stopped;
         ++parent) {
        (*parent)->deliver(event, false, false);
    }
    event.currentTarget = nullptr;
}

} // namespace base
