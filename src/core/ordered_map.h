// A map that keeps its entries in the order in which they were added. Pointers to a value stay valid until its entry is
// removed.
#pragma once

#include <algorithm>
#include <functional>
#include <initializer_list>
#include <list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_set>
#include <utility>

template <class Key, class Value>
class OrderedMap {
public:
    using Entry = std::pair<const Key, Value>;
    using Lookup = std::conditional_t<std::is_same_v<Key, std::string>, std::string_view, Key>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<Entry> list)
    {
        for (const Entry& entry : list) Add(entry.first, entry.second);
    }
    OrderedMap(const OrderedMap& other)
    {
        for (const Entry& entry : other.entries) Add(entry.first, entry.second);
    }
    OrderedMap(OrderedMap&& other) noexcept { Swap(other); }
    OrderedMap& operator=(OrderedMap other) noexcept
    {
        Swap(other);
        return *this;
    }

    // Returns the value of the key, or `nullptr` if there is none.
    Value* Find(const Lookup& key)
    {
        const Position found = PositionOf(key);
        return found == entries.end() ? nullptr : &found->second;
    }
    const Value* Find(const Lookup& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    bool Contains(const Lookup& key) const { return Find(key); }

    // Adds an entry at the end. Throws if the key exists; Set() would replace its value.
    Value& Add(Key key, Value value)
    {
        if (Contains(key)) throw std::invalid_argument("The map holds this key already" + Describe(key));
        entries.emplace_back(std::move(key), std::move(value));
        if (!positions.empty())
            positions.insert(std::prev(entries.end()));
        else if (entries.size() > few)
            for (Position entry = entries.begin(); entry != entries.end(); ++entry) positions.insert(entry);
        return entries.back().second;
    }
    // Replaces the value of the key. If the key is new, adds it at the end.
    void Set(const Lookup& key, Value value) { (*this)[key] = std::move(value); }
    // Returns the value of the key. If the key is new, adds it with a default value.
    Value& operator[](const Lookup& key)
    {
        Value* value = Find(key);
        return value ? *value : Add(Key(key), Value());
    }

    // Returns false if there was no such key.
    bool Remove(const Lookup& key)
    {
        const Position found = PositionOf(key);
        if (found == entries.end()) return false;
        positions.erase(found);
        entries.erase(found);
        return true;
    }
    void Clear()
    {
        positions.clear();
        entries.clear();
    }

    std::size_t size() const { return entries.size(); }
    bool isEmpty() const { return entries.empty(); }
    auto begin() { return entries.begin(); }
    auto end() { return entries.end(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }

    // Returns whether both maps have the same entries in the same order.
    bool operator==(const OrderedMap& other) const { return entries == other.entries; }

private:
    using Position = typename std::list<Entry>::iterator;

    static const Key& KeyOf(const Position& position) { return position->first; }
    static const Lookup& KeyOf(const Lookup& key) { return key; }
    struct Hash {
        using is_transparent = void;
        std::size_t operator()(const auto& item) const { return std::hash<Lookup>()(KeyOf(item)); }
    };
    struct Same {
        using is_transparent = void;
        bool operator()(const auto& a, const auto& b) const { return KeyOf(a) == KeyOf(b); }
    };

    Position PositionOf(const Lookup& key)
    {
        if (positions.empty())
            return std::find_if(entries.begin(), entries.end(), [&](const Entry& entry) { return entry.first == key; });
        const auto found = positions.find(key);
        return found == positions.end() ? entries.end() : *found;
    }
    static std::string Describe(const Key& key)
    {
        if constexpr (std::is_same_v<Key, std::string>) return ": " + key;
        return {};
    }
    void Swap(OrderedMap& other) noexcept
    {
        entries.swap(other.entries);
        positions.swap(other.positions);
    }

    static constexpr std::size_t few = 8; // up to this size, comparing all keys is as fast as hashing

    std::list<Entry> entries;
    std::unordered_set<Position, Hash, Same> positions; // a hash index, empty while there are only a few entries
};
