#pragma once
#include <list>
#include <unordered_map>
#include <vector>

namespace net {

// A map that lists its entries in the order in which their keys first came.
template <class Key, class Value> class HashMap {
public:
    void put(const Key& key, Value value) {
        auto found = places.find(key);
        if (found != places.end()) {
            found->second->second = std::move(value);
        } else {
            places[key] = entries.insert(entries.end(), {key, std::move(value)});
        }
    }
    void remove(const Key& key) {
        auto found = places.find(key);
        if (found == places.end()) return;
        entries.erase(found->second);
        places.erase(found);
    }
    bool containsKey(const Key& key) const { return places.contains(key); }
    // Value() when there is none.
    Value getValue(const Key& key) const {
        auto found = places.find(key);
        return found == places.end() ? Value() : found->second->second;
    }
    std::vector<Value> getValues() const {
        std::vector<Value> all;
        all.reserve(entries.size());
        for (auto& [key, value] : entries) all.push_back(value);
        return all;
    }
    int size() const { return static_cast<int>(entries.size()); }
    void clear() {
        places.clear();
        entries.clear();
    }

private:
    std::list<std::pair<Key, Value>> entries;
    std::unordered_map<Key, typename std::list<std::pair<Key, Value>>::iterator> places;
};

} // namespace net
