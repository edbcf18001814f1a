/*
 * Pairs a linked list, which holds the entries in the order they came, with a hash table that maps
 * a key to its place in that list. Iteration walks the list and lookup goes through the table, so
 * whatever adds or removes an entry has to change both. This works because list iterators stay
 * usable while other entries come and go.
 */
#pragma once

#include <initializer_list>
#include <iterator>
#include <list>
#include <stdexcept>
#include <unordered_map>
#include <utility>

namespace Engine {

// A map that keeps its entries in the order in which they were added; a replaced value keeps its place.
// References to entries stay valid until the entry is erased.
template <class K, class V>
class OrderedMap {
    using Entries = std::list<std::pair<const K, V>>;

public:
    using key_type = K;
    using mapped_type = V;
    using value_type = std::pair<const K, V>;
    using iterator = typename Entries::iterator;
    using const_iterator = typename Entries::const_iterator;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<value_type> list) {
        // A key given twice keeps its first place and takes its last value: {a,1}, {b,2}, {a,3}
        // becomes a=3, b=2.
        for (const auto& [key, value] : list) (*this)[key] = value;
    }
    // The other map's table points into the other list, so just the entries are copied and Index
    // builds a new table for them.
    OrderedMap(const OrderedMap& other) : entries(other.entries) { Index(); }
    // Swapping a list hands over its nodes without moving them, so the iterators in the table
    // still fit.
    OrderedMap(OrderedMap&& other) noexcept { swap(other); }
    OrderedMap& operator=(OrderedMap other) noexcept {
        swap(other);
        return *this;
    }

    iterator begin() { return entries.begin(); }
    iterator end() { return entries.end(); }
    const_iterator begin() const { return entries.begin(); }
    const_iterator end() const { return entries.end(); }
    size_t size() const { return entries.size(); }
    bool empty() const { return entries.empty(); }

    iterator find(const K& key) {
        const auto found = places.find(key);
        return found == places.end() ? end() : found->second;
    }
    const_iterator find(const K& key) const { return const_cast<OrderedMap*>(this)->find(key); }
    bool contains(const K& key) const { return places.contains(key); }

    V& at(const K& key) {
        const auto found = find(key);
        if (found == end()) throw std::out_of_range("no such key");
        return found->second;
    }
    const V& at(const K& key) const { return const_cast<OrderedMap*>(this)->at(key); }

    V& operator[](const K& key) {
        const auto found = find(key);
        if (found != end()) return found->second;
        // Builds the pair in place with a value-initialized V, so a new number starts at 0.
        entries.emplace_back(std::piecewise_construct, std::forward_as_tuple(key), std::forward_as_tuple());
        places[key] = std::prev(entries.end());
        return entries.back().second;
    }

    iterator erase(const_iterator place) {
        // The key lives inside the list entry, so the table must let go of it before the entry is
        // destroyed.
        places.erase(place->first);
        return entries.erase(place);
    }
    size_t erase(const K& key) {
        const auto found = find(key);
        if (found == end()) return 0;
        erase(found);
        return 1;
    }
    void clear() {
        places.clear();
        entries.clear();
    }
    void swap(OrderedMap& other) noexcept {
        entries.swap(other.entries);
        places.swap(other.places);
    }

    friend bool operator==(const OrderedMap& a, const OrderedMap& b) { return a.entries == b.entries; }

private:
    void Index() {
        for (auto entry = entries.begin(); entry != entries.end(); ++entry) places[entry->first] = entry;
    }

    Entries entries;
    std::unordered_map<K, iterator> places;
};

}  // namespace Engine
