// The posts of a battlefield. A post says itself whose it is, or stands below groups that say it for all of theirs;
// then it has its number by its place among them:
//
//   <Object><PhasePivot/>
//     <Object><PhaseFactionPivot faction="Player"/>
//       <Object at="0 0 -8.7"><PhaseCoreSlot/></Object>
//       <Object><PhaseSlotGroup form="Lifeform"/>
//         <Object at="-1.3 0 -3.7"><PhaseSlot/></Object>
//         <Object at="1.3 0 -3.7"><PhaseSlot/></Object>
//       …
#pragma once

#include "core/unit_enums.h"
#include "engine/scene_object.h"

// Who belongs to this slot of the side's deck comes here and looks where it looks.
class PhaseSlot : public Behaviour {
    CLASS(PhaseSlot, Behaviour)
    FIELDS_OF(Super, phaseIndex, faction, category, slotIndex)

    int phaseIndex = 0;
    UnitFactionName faction = UnitFactionName::None;
    UnitCategoryName category = UnitCategoryName::None;
    int slotIndex = 0;

    void Place(int phase, UnitFactionName side, UnitCategoryName kind, int slot);
};

// Where the core stands; it needs no post of its own.
class PhaseCoreSlot : public Behaviour {
    CLASS(PhaseCoreSlot, Behaviour)
};

// Posts for living beings, or else for turrets. They count in the order of their names, those without one as they
// stand.
class PhaseSlotGroup : public Behaviour {
    CLASS(PhaseSlotGroup, Behaviour)
    FIELDS_OF(Super, form)

    int phaseIndex = 0;
    UnitFactionName faction = UnitFactionName::None;
    UnitCategoryName category = UnitCategoryName::None;
    UnitFormName form = UnitFormName::None;

    void Validate(); // tells the posts
};

class PhaseFactionPivot : public Behaviour {
    CLASS(PhaseFactionPivot, Behaviour)
    FIELDS_OF(Super, faction)

    int phaseIndex = 0;
    UnitFactionName faction = UnitFactionName::None;
    Ref<PhaseCoreSlot> coreSlot;

    void Validate(); // tells the groups and the core's post
};

class PhasePivot : public Behaviour {
    CLASS(PhasePivot, Behaviour)
    FIELDS_OF(Super, phaseIndex)

    int phaseIndex = 0;

    void Validate(); // tells the sides
};
