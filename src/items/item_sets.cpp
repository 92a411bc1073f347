/*
 * Looks up the effects of a set and counts its found items by category.
 */
#include "items/item_sets.h"

#include "units/unit_effect.h"

DEFINE_CLASS(ItemSetTable)

UnitEffectReference* ItemSet::ItemSetOptionSlot::operator[](std::size_t index) const
{
    return index < Count() ? UnitEffectExtension::ToUnitEffectModel(set.reference->option[index]) : nullptr;
}

void ItemSet::CountFound(ItemCategory category)
{
    using Snapshot = ItemSetSnapshot;
    // The category's number is the index here, so the order must follow that of ItemCategory.
    constexpr std::int64_t Snapshot::*counters[]{&Snapshot::weaponFound, &Snapshot::subweaponFound,
                                                 &Snapshot::helmetFound, &Snapshot::armorFound,
                                                 &Snapshot::accessoryFound};
    const auto place = static_cast<std::size_t>(category);
    // A negative number becomes huge in the cast, so this check stops it too.
    if (place >= std::size(counters)) return;
    Set(counters[place], *snapshot.*counters[place] + 1);
}
