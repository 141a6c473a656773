#pragma once
#include "base/Call.h"
#include <string>
#include <string_view>
#include <vector>

// News and who hears it. An event is delivered at once: first to the parents from the top down (listeners
// with `capture`), then to its target, then, if it bubbles, to the parents from the target up.
namespace base {

class EventSource;

class Event {
public:
    explicit Event(std::string_view type, bool bubbles = false) : type(type), bubbles(bubbles) {}
    virtual ~Event() = default;

    std::string_view type; // a constant: it isn't copied
    bool bubbles;
    Ref<EventSource> target;        // where it was raised
    Ref<EventSource> currentTarget; // whose listener runs

    // No further object hears it; the other listeners of this one still do.
    void stop() { stopped = true; }
    // Nobody else hears it.
    void stopAll() { stopped = silenced = true; }

private:
    friend class EventSource;
    bool stopped = false, silenced = false;
};

struct Hearing {
    int priority = 0;     // higher ones hear first, equal ones in the order in which they came
    bool capture = false; // on the way down to the target instead of on the way up
};

class EventSource : public Object {
public:
    // Calls `method` of `owner` (or a function tied to it) for each event of this type. It takes no argument,
    // the Event&, or the Event's own class by reference. The same method added again is added once.
    template <class T, class M> void on(std::string_view type, T* owner, M method, Hearing hearing = {}) {
        add(type, listener(owner, method), hearing);
    }
    template <class T, class M> void off(std::string_view type, T* owner, M method, bool capture = false) {
        remove(type, listener(owner, method), capture);
    }
    // Takes out all listeners, of whatever owner.
    void removeListeners();
    bool hasListener(std::string_view type) const;

    void raise(Event& event);
    void raise(Event&& event) { raise(event); }
    void raise(std::string_view type, bool bubbles = false) { raise(Event(type, bubbles)); }

protected:
    // Where events bubble to.
    virtual EventSource* above() const { return nullptr; }

private:
    struct Listener {
        std::string type;
        Call<Event&> call;
        Hearing hearing;
        bool removed = false;
    };

    template <class T, class M> static Call<Event&> listener(T* owner, M method) {
        return Adapter<M>::bind(owner, method);
    }
    template <class M> struct Adapter {
        template <class T> static Call<Event&> bind(T* owner, M method) { return {owner, method}; }
    };
    // A method that takes its own kind of event.
    template <class C, class E>
    requires(std::derived_from<E, Event> && !std::same_as<E, Event>) struct Adapter<void (C::*)(E&)> {
        template <class T> static Call<Event&> bind(T* owner, void (C::*method)(E&)) {
            return Call<Event&>::template narrowed<E>(owner, method);
        }
    };

    void add(std::string_view type, Call<Event&> call, Hearing hearing);
    void remove(std::string_view type, const Call<Event&>& call, bool capture);
    void deliver(Event& event, bool capture, bool atTarget);

    std::vector<std::shared_ptr<Listener>> listeners;
};

} // namespace base
