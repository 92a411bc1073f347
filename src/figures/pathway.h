// The places of a battlefield: where each unit of each side stands, and the camera that looks at them.
// Each path scene has one:
//
//   <Object name="Pathway"><Pathway/>
//     <Object name="Director"><Director/> … </Object>
//     <Object at="-2 0 -4"><PhaseSlot faction="Player" category="Combatant" slotIndex="0"/></Object>
//   </Object>
//
// phase_slot.h says how a field with many posts is written.
#pragma once

#include "core/singleton.h"
#include "figures/phase_slot.h"

#include <vector>

class Director;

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

    void Validate(); // tells the posts whose they are
    void OnAwakeRoutine() override;

private:
    std::vector<Ref<PhaseSlot>> phasePivotList;
    Ref<Director> _director;
};
