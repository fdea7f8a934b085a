#pragma once

#include <algorithm>
#include <initializer_list>
#include <utility>
#include <vector>

namespace Engine {

// A map that keeps the order in which its keys first came, wherever that order can be seen: in files, in
// events, in "the first that fits". Made for the small maps of a game; looking up walks the list.
template <class Key, class Value>
class OrderedMap {
public:
    using Entry = std::pair<Key, Value>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<Entry> list) {
        for (const Entry& entry : list) Set(entry.first, entry.second);
    }

    // A key that is already there keeps its place.
    void Set(const Key& key, Value value) { (*this)[key] = std::move(value); }

    template <class K>
    Value* Find(const K& key) {
        const auto entry = Position(key);
        return entry == entries.end() ? nullptr : &entry->second;
    }
    template <class K>
    const Value* Find(const K& key) const {
        return const_cast<OrderedMap*>(this)->Find(key);
    }
    template <class K>
    bool Contains(const K& key) const {
        return Find(key) != nullptr;
    }

    Value& operator[](const Key& key) {
        if (Value* found = Find(key)) return *found;
        return entries.emplace_back(key, Value{}).second;
    }

    // For a key that is known to be new: looking it up among many would take long.
    Value& Add(Key key) { return entries.emplace_back(std::move(key), Value{}).second; }

    template <class K>
    bool Remove(const K& key) {
        const auto entry = Position(key);
        if (entry == entries.end()) return false;
        entries.erase(entry);
        return true;
    }

    void Clear() { entries.clear(); }
    bool Empty() const { return entries.empty(); }
    std::size_t Size() const { return entries.size(); }
    auto begin() { return entries.begin(); }
    auto end() { return entries.end(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }

    friend bool operator==(const OrderedMap&, const OrderedMap&) = default;

private:
    template <class K>
    auto Position(const K& key) {
        return std::find_if(entries.begin(), entries.end(),
                            [&](const Entry& entry) { return entry.first == key; });
    }

    std::vector<Entry> entries;
};

}  // namespace Engine
