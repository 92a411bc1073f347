// Operations on lists and maps that the standard library lacks. Those that change a list also return it.
#pragma once

#include "core/arithmetic.h"
#include "core/ordered_map.h"
#include "core/strings.h"
#include "engine/coroutine.h"
#include "engine/random.h"

#include <algorithm>
#include <queue>
#include <stdexcept>
#include <type_traits>
#include <vector>

struct ListExtension {
    // Add only what isn't in the list yet.
    template <class T>
    static std::vector<T>& AddItem(std::vector<T>& list, const std::type_identity_t<T>& item)
    {
        if (std::find(list.begin(), list.end(), item) == list.end()) list.push_back(item);
        return list;
    }
    template <class T>
    static std::vector<T>& AddItems(std::vector<T>& list, std::vector<T> content)
    {
        for (const auto& item : content) AddItem(list, item);
        return list;
    }
    template <class T>
    static std::vector<T>& AddAmount(std::vector<T>& list, const std::type_identity_t<T>& item, int count)
    {
        list.insert(list.end(), static_cast<std::size_t>(std::max(count, 0)), T(item));
        return list;
    }
    // Remove the first equal element, if there is one.
    template <class T>
    static std::vector<T>& RemoveItem(std::vector<T>& list, const std::type_identity_t<T>& item)
    {
        const auto found = std::find(list.begin(), list.end(), item);
        if (found != list.end()) list.erase(found);
        return list;
    }
    template <class T>
    static std::vector<T>& RemoveItem(std::vector<T>& list, std::vector<T> content)
    {
        for (const auto& item : content) RemoveItem(list, item);
        return list;
    }
    template <class T>
    static std::queue<T> ToQueue(const std::vector<T>& list)
    {
        return std::queue<T>({list.begin(), list.end()});
    }
    template <class T>
    static std::vector<T> ToList(std::queue<T> queue)
    {
        std::vector<T> list;
        for (; !queue.empty(); queue.pop()) list.push_back(queue.front());
        return list;
    }
    template <class T, class Delimiter>
    static std::string Join(const std::vector<T>& list, Delimiter delimiter)
    {
        return StringArrayExchangeExtension::Join(list, delimiter);
    }
    template <class T, class Condition>
    static int CountOf(const std::vector<T>& list, Condition condition)
    {
        return static_cast<int>(std::count_if(list.begin(), list.end(), condition));
    }

    // From here on, functions throw if the list is empty, unless their comment says otherwise.
    template <class T>
    static const T& GetFirstItem(const std::vector<T>& list)
    {
        return GetSafe(list, 0);
    }
    template <class T>
    static const T& GetLastItem(const std::vector<T>& list)
    {
        return GetSafe(list, -1);
    }
    // Returns a default value if the list is empty.
    template <class T>
    static T GetRandomElement(const std::vector<T>& list)
    {
        return list.empty() ? T() : list[Random::Range(0, static_cast<int>(list.size()))];
    }
    // Returns a random element among those that match, or a default value if none does.
    template <class T, class Condition>
    static T FindRandom(const std::vector<T>& list, Condition match)
    {
        std::vector<T> found;
        std::copy_if(list.begin(), list.end(), std::back_inserter(found), match);
        return GetRandomElement(found);
    }
    // Treats the list as a circle: after the last element comes the first, and -1 is the last one.
    template <class T>
    static const T& GetRoulette(const std::vector<T>& list, int index)
    {
        RequireElements(list.size());
        const int count = static_cast<int>(list.size());
        return list[(index % count + count) % count];
    }
    // Returns the last element for negative indexes, and the first for indexes beyond the end.
    template <class T>
    static const T& GetSafe(const std::vector<T>& list, int index)
    {
        RequireElements(list.size());
        return index < 0 ? list.back() : index >= static_cast<int>(list.size()) ? list.front() : list[index];
    }
    // Return the element after or before `current`, with the list as a circle. If `current` isn't in the list, it
    // counts as index -1.
    template <class T>
    static const T& NextOf(const std::vector<T>& list, const std::type_identity_t<T>& current)
    {
        return GetRoulette(list, IndexOf(list, current) + 1);
    }
    template <class T>
    static const T& PreviousOf(const std::vector<T>& list, const std::type_identity_t<T>& current)
    {
        return GetRoulette(list, IndexOf(list, current) - 1);
    }
    template <class T>
    static int IndexOf(const std::vector<T>& list, const std::type_identity_t<T>& item)
    {
        const auto found = std::find(list.begin(), list.end(), item);
        return found == list.end() ? -1 : static_cast<int>(found - list.begin());
    }

    template <class List>
    static List& Shuffle(List& list)
    {
        for (int n = static_cast<int>(list.size()); n > 1;) {
            const int k = Random::Range(0, n);
            --n;
            std::swap(list[k], list[n]);
        }
        return list;
    }
    // Calls `action` for each element, spread over several frames if it takes long (see job.h, which must be included).
    // With a pointer, the list may change meanwhile but must outlive the coroutine. Otherwise a copy is used.
    template <class T, class Action>
    static Coroutine ForEachRoutine(std::vector<T>* list, Action action);
    template <class T, class Action>
    static Coroutine ForEachRoutine(std::vector<T> list, Action action);

private:
    static void RequireElements(std::size_t count)
    {
        if (count == 0) throw std::out_of_range("The list is empty");
    }
};

// Most of these operations leave the array unchanged and return a new one.
struct ArrayExtension {
    template <class T>
    static bool Contains(const std::vector<T>& array, const std::type_identity_t<T>& item)
    {
        return std::find(array.begin(), array.end(), item) != array.end();
    }
    // Returns a default value if nothing matches.
    template <class T, class Condition>
    static T Find(const std::vector<T>& array, Condition condition)
    {
        const auto found = std::find_if(array.begin(), array.end(), condition);
        return found == array.end() ? T() : *found;
    }
    template <class T, class Condition>
    static bool Exists(const std::vector<T>& array, Condition condition)
    {
        return std::any_of(array.begin(), array.end(), condition);
    }
    template <class T, class Condition>
    static bool TrueForAll(const std::vector<T>& array, Condition condition)
    {
        return std::all_of(array.begin(), array.end(), condition);
    }
    template <class T, class Action>
    static const std::vector<T>& ForEach(const std::vector<T>& array, Action action)
    {
        for (const T& item : array) action(item);
        return array;
    }
    template <class T, class Condition>
    static std::vector<T> RemoveAll(std::vector<T> array, Condition condition)
    {
        std::erase_if(array, condition);
        return array;
    }
    template <class T>
    static std::vector<T> Add(std::vector<T> array, std::type_identity_t<T> item)
    {
        array.push_back(std::move(item));
        return array;
    }
    // Replaces the item at `index`. Lengthens the array if it is too short.
    template <class T>
    static std::vector<T>& AddOn(std::vector<T>& array, std::type_identity_t<T> item, int index)
    {
        if (index < 0) throw std::out_of_range("A negative index");
        if (index >= static_cast<int>(array.size())) array.resize(static_cast<std::size_t>(index) + 1);
        array[index] = std::move(item);
        return array;
    }
    template <class T>
    static std::vector<T> MergeAll(std::vector<T> first, const std::vector<T>& second)
    {
        first.insert(first.end(), second.begin(), second.end());
        return first;
    }
    // Returns the elements of both arrays without duplicates.
    template <class T>
    static std::vector<T> MergeUnique(const std::vector<T>& first, const std::vector<T>& second)
    {
        std::vector<T> merged;
        ListExtension::AddItems(merged, first);
        return ListExtension::AddItems(merged, second);
    }
    template <class T>
    static std::vector<T> Resize(std::vector<T> array, int count, bool allowShrink)
    {
        const auto size = static_cast<std::size_t>(std::max(count, 0));
        if (allowShrink || size > array.size()) array.resize(size);
        return array;
    }
    // Add all values to the number, or subtract them. Integers wrap around.
    template <class Number>
    static Number Plus(Number baseNumber, const std::vector<Number>& values)
    {
        for (const Number value : values) baseNumber = ::Plus(baseNumber, value);
        return baseNumber;
    }
    template <class Number>
    static Number Minus(Number baseNumber, const std::vector<Number>& values)
    {
        for (const Number value : values) baseNumber = ::Minus(baseNumber, value);
        return baseNumber;
    }
};

struct DisposableExtension {
    // Disposes the elements from last to first. They stay in the list.
    template <class T>
    static void Dispose(const std::vector<T>& list)
    {
        const std::vector<T> copy = list; // an element may remove itself from `list` when disposed
        for (auto item = copy.rbegin(); item != copy.rend(); ++item) (*item)->Dispose();
    }
};

struct DictionaryUtility {
    template <class Key, class Value>
    static Value Get(const OrderedMap<Key, Value>& data, const std::type_identity_t<Key>& key,
                     std::type_identity_t<Value> defaultValue)
    {
        const Value* value = data.Find(key);
        return value ? *value : defaultValue;
    }
    // Adds all entries of `source`. Throws at the first key that `data` already has; earlier entries stay added.
    template <class Key, class Value>
    static OrderedMap<Key, Value>& AddRange(OrderedMap<Key, Value>& data, const OrderedMap<Key, Value>& source)
    {
        for (const auto& [key, value] : source) data.Add(key, value);
        return data;
    }
    // Returns a list that contains each key as often as its count says.
    template <class Key>
    static std::vector<Key> ToRouletteList(const OrderedMap<Key, int>& data)
    {
        std::vector<Key> list;
        for (const auto& [key, count] : data) ListExtension::AddAmount(list, key, count);
        return list;
    }
    // Add a value or whole dictionaries. If a key exists, its value becomes mergeMethod(old, new).
    template <class Key, class Value, class Method>
    static OrderedMap<Key, Value>& Merge(OrderedMap<Key, Value>& baseDictionary, Method mergeMethod,
                                         const std::type_identity_t<Key>& key, const std::type_identity_t<Value>& value)
    {
        if (Value* old = baseDictionary.Find(key))
            *old = mergeMethod(*old, value);
        else
            baseDictionary.Add(key, value);
        return baseDictionary;
    }
    template <class Key, class Value, class Method>
    static OrderedMap<Key, Value>& Merge(OrderedMap<Key, Value>& baseDictionary, Method mergeMethod,
                                         const std::vector<OrderedMap<Key, Value>>& valueDictionaryList)
    {
        for (const auto& dictionary : valueDictionaryList)
            for (const auto& [key, value] : dictionary) Merge(baseDictionary, mergeMethod, key, value);
        return baseDictionary;
    }
    // Add a value or whole dictionaries. If a key exists, the new value is added to the old one.
    template <class Key, class Value>
    static OrderedMap<Key, Value>& Merge(OrderedMap<Key, Value>& baseDictionary, const std::type_identity_t<Key>& key,
                                         const std::type_identity_t<Value>& value)
    {
        return Merge(baseDictionary, Plus<Value>, key, value);
    }
    template <class Key, class Value>
    static OrderedMap<Key, Value>& Merge(OrderedMap<Key, Value>& baseDictionary,
                                         const std::vector<OrderedMap<Key, Value>>& valueDictionaryList)
    {
        return Merge(baseDictionary, Plus<Value>, valueDictionaryList);
    }
};
