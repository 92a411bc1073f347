#include "figures/pathway.h"

#include "stages/directors.h"

#include <algorithm>

DEFINE_CLASS(Pathway)
DEFINE_CLASS(PhaseSlot)

void Pathway::OnAwakeRoutine()
{
    for (PhaseSlot* slot : object().GetAllBelow<PhaseSlot>()) phasePivotList.emplace_back(slot);
}

Director* Pathway::director()
{
    if (!_director) _director = object().GetBelow<Director>();
    return _director;
}

SceneObject* Pathway::GetUnitPivot(int, UnitFactionName faction, UnitCategoryName category, int slotIndex) const
{
    if (faction == UnitFactionName::Guest) faction = UnitFactionName::Player;
    const auto slot = std::ranges::find_if(phasePivotList, [&](const Ref<PhaseSlot>& slot) {
        return slot && slot->phaseIndex == 0 && slot->faction == faction && slot->category == category &&
               slot->slotIndex == slotIndex;
    });
    return slot == phasePivotList.end() ? nullptr : &(*slot)->object();
}
