// The posts of a battlefield. A post either names its faction, category and slot itself, or it stands in a group, which
// sets these for all its posts and numbers them:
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

// The post of the unit in one slot of a faction's deck. The unit faces the same way as the post.
class PhaseSlot : public Behaviour {
    CLASS(PhaseSlot, Behaviour)
    FIELDS_OF(Super, phaseIndex, faction, category, slotIndex)

    int phaseIndex = 0;
    UnitFactionName faction = UnitFactionName::None;
    UnitCategoryName category = UnitCategoryName::None;
    int slotIndex = 0;

    void Place(int phase, UnitFactionName side, UnitCategoryName kind, int slot);
};

// Marks the post of the core. PhaseFactionPivot adds a PhaseSlot to the same object.
class PhaseCoreSlot : public Behaviour {
    CLASS(PhaseCoreSlot, Behaviour)
};

// A group of posts: for combatants if `form` is Lifeform, otherwise for turrets. The posts are numbered in the order
// of their names; without names, in the order of the template.
class PhaseSlotGroup : public Behaviour {
    CLASS(PhaseSlotGroup, Behaviour)
    FIELDS_OF(Super, form)

    int phaseIndex = 0;
    UnitFactionName faction = UnitFactionName::None;
    UnitCategoryName category = UnitCategoryName::None;
    UnitFormName form = UnitFormName::None;

    void Validate(); // sets the fields of its posts
};

class PhaseFactionPivot : public Behaviour {
    CLASS(PhaseFactionPivot, Behaviour)
    FIELDS_OF(Super, faction)

    int phaseIndex = 0;
    UnitFactionName faction = UnitFactionName::None;
    Ref<PhaseCoreSlot> coreSlot;

    void Validate(); // sets the fields of its groups and of the core's post
};

class PhasePivot : public Behaviour {
    CLASS(PhasePivot, Behaviour)
    FIELDS_OF(Super, phaseIndex)

    int phaseIndex = 0;

    void Validate(); // sets the fields of both factions' groups and posts
};
