// The posts at which the units of a battlefield stand, and the director with the battle's camera. Each scene named
// Path_… has one Pathway:
//
//   <Object name="Pathway"><Pathway/>
//     <Object name="Director"><Director/> … </Object>
//     <Object at="-2 0 -4"><PhaseSlot faction="Player" category="Combatant" slotIndex="0"/></Object>
//   </Object>
//
// phase_slot.h shows a shorter form for many posts.
#pragma once

#include "core/singleton.h"
#include "figures/phase_slot.h"

#include <vector>

class Director;

// Makes the sprite on its object transparent while a figure stands behind it.
class PathwayObstacle : public Behaviour {
    CLASS(PathwayObstacle, Behaviour)

    void OnUpdate() override;
};

class Pathway : public Singleton<Pathway> {
    CLASS(Pathway, Singleton<Pathway>)

    // Returns the director, which has the camera and the box around the battlefield.
    Director* director();
    // Returns a unit's post; `nullptr` if the scene has none for it. Guests share the posts of the player's units. All
    // phases use the posts of phase 0.
    SceneObject* GetUnitPivot(int phaseIndex, UnitFactionName faction, UnitCategoryName category, int slotIndex) const;

    void Validate(); // sets the phase, faction, category and slot of all posts below a PhasePivot
    void OnAwakeRoutine() override;

private:
    std::vector<Ref<PhaseSlot>> phasePivotList;
    Ref<Director> _director;
};
