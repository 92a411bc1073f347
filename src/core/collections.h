// Operations on lists and maps that the standard library lacks. They walk in order, and those that
// change a list give it back.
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
    // Adds only what the list doesn't hold yet.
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
    // Removes the first equal element, if there is one.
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

    // An empty list has no element to give: an error in all that follow, unless they say otherwise.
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
    // The type's default for an empty list.
    template <class T>
    static T GetRandomElement(const std::vector<T>& list)
    {
        return list.empty() ? T() : list[Random::Range(0, static_cast<int>(list.size()))];
    }
    // One of the matching elements, or the type's default.
    template <class T, class Condition>
    static T FindRandom(const std::vector<T>& list, Condition match)
    {
        std::vector<T> found;
        std::copy_if(list.begin(), list.end(), std::back_inserter(found), match);
        return GetRandomElement(found);
    }
    // The list as a circle: -1 is the last element, the count again the first.
    template <class T>
    static const T& GetRoulette(const std::vector<T>& list, int index)
    {
        RequireElements(list.size());
        const int count = static_cast<int>(list.size());
        return list[(index % count + count) % count];
    }
    // The last element for any negative index, the first for any beyond the end.
    template <class T>
    static const T& GetSafe(const std::vector<T>& list, int index)
    {
        RequireElements(list.size());
        return index < 0 ? list.back() : index >= static_cast<int>(list.size()) ? list.front() : list[index];
    }
    // The neighbour in the circle. An element that is not in the list counts as index -1.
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
    // Does something with each over as many frames as it takes; see job.h, which owns the frame's share. The first
    // walks the list as it is at each step, so the list must stay; the second walks a copy.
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

// Lists used like fixed arrays: most operations give a new one.
struct ArrayExtension {
    template <class T>
    static bool Contains(const std::vector<T>& array, const std::type_identity_t<T>& item)
    {
        return std::find(array.begin(), array.end(), item) != array.end();
    }
    // The type's default when nothing matches.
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
    // Writes the item at the index; an array that is too short grows up to it.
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
    // Each element once, where it first stood.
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
    // The number with each value added, or taken away, from left to right in its own type.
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
    // From the last element to the first. The list keeps them.
    template <class T>
    static void Dispose(const std::vector<T>& list)
    {
        // Disposing may take elements out of the very list.
        const std::vector<T> standing = list;
        for (auto item = standing.rbegin(); item != standing.rend(); ++item) (*item)->Dispose();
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
    // A key that is there already is an error; what came before it stays added.
    template <class Key, class Value>
    static OrderedMap<Key, Value>& AddRange(OrderedMap<Key, Value>& data, const OrderedMap<Key, Value>& source)
    {
        for (const auto& [key, value] : source) data.Add(key, value);
        return data;
    }
    // Each key as often as its count says.
    template <class Key>
    static std::vector<Key> ToRouletteList(const OrderedMap<Key, int>& data)
    {
        std::vector<Key> list;
        for (const auto& [key, count] : data) ListExtension::AddAmount(list, key, count);
        return list;
    }
    // A key that is there gets mergeMethod(old, new), another is added.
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
    // The same with addition.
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
