// A weighted random table, from which the game draws loot, the contents of chests and the offers of the black market.
//
//   Dice<LootType> dice(OrderedMap<LootType, int>{{LootType::Gold, 25}, {LootType::Item, 75}});
//   const LootType loot = dice.Throw();
#pragma once

#include "core/format.h"
#include "core/ordered_map.h"
#include "engine/log.h"
#include "engine/random.h"

#include <string>
#include <type_traits>
#include <vector>

// Draws keys at random, each as often as its weight says. `Key` is an enumeration, a text or a pointer to a table row.
// With pointers, ToString() and DebugString() only compile if the class of the rows has a ToString().
template <class Key>
class Dice {
public:
    Dice() = default;
    // Make a table of weights, or of `faces`, which are weights in hundredths. Leave out keys with a weight of 0 or
    // less.
    explicit Dice(const OrderedMap<Key, int>& faces)
    {
        for (const auto& [key, face] : faces) AddFace(key, face);
    }
    explicit Dice(const OrderedMap<Key, float>& weights)
    {
        for (const auto& [key, weight] : weights) AddFactor(key, weight);
    }
    // Gives each key a weight of 0.01 per occurrence.
    explicit Dice(const std::vector<Key>& keys)
    {
        for (const Key& key : keys) AddFace(key, 1);
    }

    const OrderedMap<Key, float>& data() const { return weights; }
    // Returns the sum of all weights.
    float size() const
    {
        float total = 0;
        for (const auto& entry : weights) total += entry.second;
        return total;
    }

    void RemoveKey(const Key& key) { weights.Remove(key); }
    // Multiplies the weight of a key. With a weight of 0, the key stays in the table but is almost never drawn.
    void AdjustFactor(const Key& key, float factor)
    {
        if (float* weight = weights.Find(key)) *weight *= factor;
    }
    // Increase the weights of keys that are in the table. Other keys are ignored.
    void Adjust(const std::vector<OrderedMap<Key, int>>& faceDataArray)
    {
        for (const auto& faces : faceDataArray)
            for (const auto& [key, face] : faces)
                if (weights.Contains(key)) AddFace(key, face);
    }
    void Adjust(const std::vector<OrderedMap<Key, float>>& factorDataArray)
    {
        for (const auto& factors : factorDataArray)
            for (const auto& [key, factor] : factors)
                if (weights.Contains(key)) AddFactor(key, factor);
    }

    // Draws a random key. Its chance is its weight ÷ the sum of all weights, which is size(). Returns a default value
    // if the table is empty.
    Key Throw() const
    {
        if (weights.isEmpty()) return Key();
        const float drawn = Random::Range(0.0f, size());
        float sum = 0;
        for (const auto& [key, weight] : weights) {
            sum += weight;
            if (sum >= drawn) return key;
        }
        return Key();
    }

    // Returns a copy without the keys that have a weight of 0 or less.
    Dice CopyDice() const { return Dice(weights); }

    std::string ToString() const
    {
        std::string text;
        for (const auto& [key, weight] : weights) text += FormatText("{0} => {1}\n", KeyText(key), weight);
        return text;
    }
    void DebugString() const
    {
        for (const auto& [key, weight] : weights) Log::Warning(FormatText("{0}: {1}", KeyText(key), weight));
    }

private:
    void AddFace(const Key& key, int value)
    {
        if (value != 0) AddFactor(key, static_cast<float>(value) * 0.01f);
    }
    void AddFactor(const Key& key, float value)
    {
        if (value > 0) weights[key] += value;
    }
    static std::string KeyText(const Key& key)
    {
        if constexpr (std::is_pointer_v<Key>)
            return key->ToString();
        else
            return ToText(key);
    }

    OrderedMap<Key, float> weights;
};
