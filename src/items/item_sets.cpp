#include "items/item_sets.h"

#include "units/unit_effect.h"

DEFINE_CLASS(ItemSetTable)

UnitEffectReference* ItemSet::option(std::size_t index) const
{
    return index < reference->option.size() ? UnitEffectExtension::ToUnitEffectModel(reference->option[index])
                                            : nullptr;
}

void ItemSet::CountFound(ItemCategory category)
{
    using Snapshot = ItemSetSnapshot;
    constexpr std::int64_t Snapshot::*counters[]{&Snapshot::weaponFound, &Snapshot::subweaponFound,
                                                 &Snapshot::helmetFound, &Snapshot::armorFound,
                                                 &Snapshot::accessoryFound};
    const auto place = static_cast<std::size_t>(category);
    if (place >= std::size(counters)) return;
    ++(*snapshot.*counters[place]);
    SetDirty();
}
