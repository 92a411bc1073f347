/*
 * Hands the phase, faction, category and slot down the tree of pivots. Each level writes its
 * values into the level below before it calls Validate there, because that call passes them on to
 * the posts.
 */
#include "figures/phase_slot.h"

#include <algorithm>

DEFINE_CLASS(PhaseSlot)
DEFINE_CLASS(PhaseCoreSlot)
DEFINE_CLASS(PhaseSlotGroup)
DEFINE_CLASS(PhaseFactionPivot)
DEFINE_CLASS(PhasePivot)

void PhaseSlot::Place(int phase, UnitFactionName side, UnitCategoryName kind, int slot)
{
    phaseIndex = phase;
    faction = side;
    category = kind;
    slotIndex = slot;
}

void PhasePivot::Validate()
{
    for (PhaseFactionPivot* side : object().GetAllBelow<PhaseFactionPivot>()) {
        side->phaseIndex = phaseIndex;
        side->Validate();
    }
}

void PhaseFactionPivot::Validate()
{
    for (PhaseSlotGroup* group : object().GetAllBelow<PhaseSlotGroup>()) {
        group->phaseIndex = phaseIndex;
        group->faction = faction;
        group->category =
            group->form == UnitFormName::Lifeform ? UnitCategoryName::Combatant : UnitCategoryName::Turret;
        group->Validate();
    }
    coreSlot = object().GetBelow<PhaseCoreSlot>();
    // GetOrAdd lets Validate run again without a second PhaseSlot on the object.
    if (coreSlot) coreSlot->object().GetOrAdd<PhaseSlot>().Place(phaseIndex, faction, UnitCategoryName::Core, 0);
}

void PhaseSlotGroup::Validate()
{
    auto posts = object().GetAllBelow<PhaseSlot>();
    // The stable sort keeps the template order of equal names. Names compare as text, so Post10
    // comes before Post2.
    std::ranges::stable_sort(posts, {}, [](const PhaseSlot* post) { return post->object().name; });
    for (int i = 0; i < std::ssize(posts); ++i) posts[i]->Place(phaseIndex, faction, category, i);
}
