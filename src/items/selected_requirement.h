// What a recipe takes of the player's own things, where he chooses himself which: items, or heroes.
#pragma once

#include "core/asset_amounts.h"
#include "items/item.h"
#include "units/unit.h"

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

class ItemRequirement : public SelectedRequirement<Item> {
public:
    ItemRequirement(ItemCategory category, UnitAttackTypeName type, std::string model, int star, int count);
    using SelectedRequirement::IsConsumable;

    ItemCategory category;
    UnitAttackTypeName type;
    std::string model;
    int star;

    Context context() const override { return Context::Item; }
    bool Fits(const Item& item) const override;
    bool IsConsumable(const Item& item) const override;
};

// Of heroes: turrets never serve.
class UnitRequirement : public SelectedRequirement<Unit> {
public:
    UnitRequirement() = default;
    UnitRequirement(UnitForceName force, std::string model, int star, int count);
    using SelectedRequirement::IsConsumable;

    UnitForceName force = UnitForceName::None; // All: any
    std::string model;                         // empty: any
    int star = 0;

    Context context() const override { return Context::Unit; }
    bool Fits(const Unit& unit) const override;
    bool IsConsumable(const Unit& unit) const override;
};
