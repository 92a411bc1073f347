// Adds a change event to a map that belongs to a saved record. The owner of the record listens to it and saves the
// record.
#pragma once

#include "core/arithmetic.h"
#include "core/ordered_map.h"
#include "engine/event.h"

#include <string>
#include <variant>

// Returns whether both have the same type and equal values.
template <class... Kinds>
bool AreEqual(const std::variant<Kinds...>& a, const std::variant<Kinds...>& b)
{
    const auto isEqual = [&b](const auto& value) {
        const auto* other = std::get_if<std::remove_cvref_t<decltype(value)>>(&b);
        return other && AreEqual(value, *other);
    };
    return std::visit(isEqual, a);
}

template <class Key, class Value>
class TriggerableDictionary {
public:
    using Map = OrderedMap<Key, Value>;
    using Lookup = typename Map::Lookup;

    // `snapshot` must outlive this object.
    explicit TriggerableDictionary(Map& snapshot, Event<>::Listener listener = {}) : snapshot(&snapshot)
    {
        if (listener) onChangeEvent.Add(std::move(listener));
    }

    Event<> onChangeEvent; // not raised if Set() leaves the value as it was

    bool ContainsKey(const Lookup& key) const { return snapshot->Contains(key); }
    bool ContainsValue(const Value& value) const
    {
        for (const auto& entry : *snapshot)
            if (AreEqual(entry.second, value)) return true;
        return false;
    }
    int Count() const { return static_cast<int>(snapshot->size()); }

    // Returns the value of the key. If there is none, returns `defaultValue` and doesn't add the key.
    Value Get(const Lookup& key, Value defaultValue = {}) const
    {
        const Value* value = snapshot->Find(key);
        return value ? *value : defaultValue;
    }
    void Set(const Lookup& key, Value value)
    {
        const Value* old = snapshot->Find(key);
        if (old && AreEqual(*old, value)) return;
        snapshot->Set(key, std::move(value));
        onChangeEvent.Raise();
    }

private:
    Map* snapshot;
};

// A dictionary with values of any type that a record can save.
using TriggerableHashtable =
    TriggerableDictionary<std::string,
                          std::variant<std::monostate, bool, int, std::int64_t, float, double, std::string>>;
