// What a recipe takes of the player's own things, where he chooses himself which: items, or heroes.
#pragma once

#include "core/asset_amounts.h"
#include "engine/object.h"

#include <algorithm>
#include <vector>

template <class T>
class SelectedRequirement : public Requirement {
public:
    int count = 0;

    virtual bool Fits(const T& thing) const = 0;         // it is of the kind that is asked for
    virtual bool IsConsumable(const T& thing) const = 0; // and nothing holds it back
    // The selection is complete, and all of it may serve.
    bool IsConsumable() const override
    {
        const auto chosen = selection();
        return count == 0 || (std::ssize(chosen) == count &&
                              std::ranges::all_of(chosen, [&](const T* thing) { return IsConsumable(*thing); }));
    }

    std::vector<T*> selection() const // in the order in which they were chosen
    {
        std::vector<T*> there;
        for (const Ref<T>& each : chosen)
            if (each && !each->isDisposed()) there.push_back(each);
        return there;
    }
    int currentCount() const { return static_cast<int>(selection().size()); }
    bool Contains(const T& thing) const { return std::ranges::find(chosen, &thing, &Ref<T>::Get) != chosen.end(); }
    template <class Condition>
    bool Exists(Condition condition) const // one of those selected passes
    {
        return std::ranges::any_of(selection(), [&](const T* thing) { return condition(*thing); });
    }
    T* GetSelection(int index) const // none beyond the last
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
