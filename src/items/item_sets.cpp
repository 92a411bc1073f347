#include "items/item_sets.h"

#include "units/unit_effect.h"

DEFINE_CLASS(ItemSetTable)

UnitEffectReference* ItemSet::option(std::size_t index) const
{
    return index < reference->option.size() ? UnitEffectExtension::ToUnitEffectModel(reference->option[index])
                                            : nullptr;
}
