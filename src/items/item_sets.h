// Items that belong together: what the player has found of each set, and what its pieces give.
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
    std::array<std::string, 3> option; // models of the effects of two, three and four pieces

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
    std::int64_t found() const
    {
        return snapshot->weaponFound + snapshot->subweaponFound + snapshot->helmetFound + snapshot->armorFound +
               snapshot->accessoryFound;
    }
    bool isAvailable() const { return found() > 0; }
    // The player got one more piece. Runes don't count.
    void CountFound(ItemCategory category);

    // Of two, three and four pieces; none without a row.
    UnitEffectReference* option(std::size_t index) const;
};

class ItemSetTable : public ReservedDatabase<ItemSetTable, ItemSet, ItemSetSnapshot, ItemSetReference> {
    CLASS(ItemSetTable, Database)
};
