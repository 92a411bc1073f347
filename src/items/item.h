// A piece of equipment that the player owns. What a side wears gives its effects to the side and to all its
// living beings.
#pragma once

#include "data/instance.h"
#include "items/item_snapshot.h"

class ItemReference;
class ItemTable;
class Unit;
class UnitFaction;

class Item : public DisposableInstance<ItemSnapshot, ItemReference, ItemTable> {
public:
    using DisposableInstance::DisposableInstance;

    // None when it is gone.
    static Item* Find(const std::string& SID);

    const std::string& model() const;
    void OnDispose() override;
};

struct ItemExtension {
    // Puts on and takes off the effects of all its options, those for units or those for the side. Buildings
    // wear nothing.
    static void ApplyTo(const Item& item, Unit& unit);
    static void RemoveFrom(const Item& item, Unit& unit);
    static void ApplyTo(const Item& item, UnitFaction& faction);
    static void RemoveFrom(const Item& item, UnitFaction& faction);
};
