// Sets of items that belong together. The game counts how many items of each set the player finds, but neither the
// counts nor the set effects do anything yet: no rule applies the effects, and no screen shows a set.
#pragma once

#include "core/item_enums.h"
#include "data/icon_data.h"
#include "data/tables.h"
#include "data/translation_data.h"
#include "items/item_set_snapshot.h"

#include <array>

class ItemSetTable;
class UnitEffectReference;

class ItemSetReference : public InstanceReference {
public:
    std::string model;
    int order = 0;
    IconData icon;
    TranslationData translation;
    std::array<std::string, 3> option; // models of the effects for wearing two, three and four items of the set

    FIELDS(model, order)
    void SubInitializeData(const InstanceScheme& row) override
    {
        icon = {row["icon_atlas"], row["icon_sprite"]};
        translation = {row["key_title"], row["key_description"]};
        option = {row["option_set2"], row["option_set3"], row["option_set4"]};
    }
};

class ItemSet : public ReservedInstance<ItemSetSnapshot, ItemSetReference, ItemSetTable> {
public:
    using ReservedInstance::ReservedInstance;

    const TranslationData& translation() const { return reference->translation; }

    // --- how many items of the set the player has found. Runes don't count.
    std::int64_t weaponFound() const { return snapshot->weaponFound; }
    std::int64_t subweaponFound() const { return snapshot->subweaponFound; }
    std::int64_t helmetFound() const { return snapshot->helmetFound; }
    std::int64_t armorFound() const { return snapshot->armorFound; }
    std::int64_t accessoryFound() const { return snapshot->accessoryFound; }
    std::int64_t found() const
    {
        return weaponFound() + subweaponFound() + helmetFound() + armorFound() + accessoryFound();
    }
    bool isAvailable() const { return found() > 0; }
    void SetWeaponFound(std::int64_t value) { Set(&ItemSetSnapshot::weaponFound, value); }
    void SetSubWeaponFound(std::int64_t value) { Set(&ItemSetSnapshot::subweaponFound, value); }
    void SetHelmetFound(std::int64_t value) { Set(&ItemSetSnapshot::helmetFound, value); }
    void SetArmorFound(std::int64_t value) { Set(&ItemSetSnapshot::armorFound, value); }
    void SetAccessoryFound(std::int64_t value) { Set(&ItemSetSnapshot::accessoryFound, value); }
    void CountFound(ItemCategory category); // adds 1 to the counter of the category

    // The effects for two, three and four items; each is `nullptr` if there is no such effect.
    struct ItemSetOptionSlot {
        const ItemSet& set;
        UnitEffectReference* operator[](std::size_t index) const;
        std::size_t Count() const { return set.reference->option.size(); }
    };
    ItemSetOptionSlot option() const { return {*this}; }

private:
    void Set(std::int64_t ItemSetSnapshot::*counter, std::int64_t value)
    {
        (*snapshot).*counter = value;
        SetDirty();
    }
};

class ItemSetTable : public ReservedDatabase<ItemSetTable, ItemSet, ItemSetSnapshot, ItemSetReference> {
    CLASS(ItemSetTable, Database)
};
