// A number of items or heroes that a recipe consumes. The player selects which ones.
#pragma once

#include "core/asset_amounts.h"
#include "engine/object.h"

#include <algorithm>
#include <vector>

template <class T>
class SelectedRequirement : public Requirement {
public:
    int count = 0;

    virtual bool Fits(const T& thing) const = 0;         // returns whether `thing` is of the required kind
    virtual bool IsConsumable(const T& thing) const = 0; // also checks that it isn't locked or in use
    // Returns whether the selection is complete and can be consumed.
    bool IsConsumable() const override
    {
        const auto chosen = selection();
        return count == 0 || (std::ssize(chosen) == count &&
                              std::ranges::all_of(chosen, [&](const T* thing) { return IsConsumable(*thing); }));
    }

    std::vector<T*> selection() const // in the order in which the player selected them
    {
        std::vector<T*> there;
        for (const Ref<T>& each : chosen)
            if (each && !each->isDisposed()) there.push_back(each);
        return there;
    }
    int currentCount() const { return static_cast<int>(selection().size()); }
    bool Contains(const T& thing) const { return std::ranges::find(chosen, &thing, &Ref<T>::Get) != chosen.end(); }
    template <class Condition>
    bool Exists(Condition condition) const // returns whether a selected thing matches
    {
        return std::ranges::any_of(selection(), [&](const T* thing) { return condition(*thing); });
    }
    T* GetSelection(int index) const // `nullptr` if `index` is out of range
    {
        const auto there = selection();
        return index >= 0 && index < std::ssize(there) ? there[index] : nullptr;
    }
    void Select(T& thing)
    {
        if (!Contains(thing)) chosen.emplace_back(&thing);
    }
    void Deselect(const T& thing)
    {
        std::erase_if(chosen, [&](const Ref<T>& each) { return each.Get() == &thing; });
    }
    void ClearSelection() { chosen.clear(); }

private:
    std::vector<Ref<T>> chosen;
};
