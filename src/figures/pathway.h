// The places of a battlefield: where each unit of each side stands, and the camera that looks at them.
// Each path scene has one:
//
//   <Object name="Pathway"><Pathway/>
//     <Object name="Director"><Director/> … </Object>
//     <Object at="-2 0 -4"><PhaseSlot faction="Player" category="Combatant" slotIndex="0"/></Object>
//   </Object>
#pragma once

#include "core/singleton.h"
#include "core/unit_enums.h"

#include <vector>

class Director;

// The post of one unit: who belongs to this slot of the side's deck comes here and looks where it looks.
class PhaseSlot : public Behaviour {
    CLASS(PhaseSlot, Behaviour)
    FIELDS_OF(Super, phaseIndex, faction, category, slotIndex)

    int phaseIndex = 0;
    UnitFactionName faction = UnitFactionName::None;
    UnitCategoryName category = UnitCategoryName::None;
    int slotIndex = 0;
};

// Turns the picture on its object see-through while it hides somebody.
class PathwayObstacle : public Behaviour {
    CLASS(PathwayObstacle, Behaviour)

    void OnUpdate() override;
};

class Pathway : public Singleton<Pathway> {
    CLASS(Pathway, Singleton<Pathway>)

    // With the battle's camera and the box around the field.
    Director* director();
    // The post of a unit, none when the scene has no such place. Guests stand where the player's units do,
    // and the places of phase 0 serve all phases.
    SceneObject* GetUnitPivot(int phaseIndex, UnitFactionName faction, UnitCategoryName category, int slotIndex) const;

    void OnAwakeRoutine() override;

private:
    std::vector<Ref<PhaseSlot>> phasePivotList;
    Ref<Director> _director;
};
