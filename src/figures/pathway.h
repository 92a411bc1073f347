// The places of a battlefield: where each unit of each side stands, and the camera that looks at them.
// Each path scene has one.
#pragma once

#include "core/singleton.h"
#include "units/unit_enums.h"

#include <vector>

class Director;
class PhaseSlot;

class Pathway : public Singleton<Pathway> {
    CLASS(Pathway, Singleton<Pathway>)

    // With the battle's camera and the box around the field.
    Director* director();
    // The post of a unit, none when the scene has no such place. Guests stand where the player's units do,
    // and the places of phase 0 serve all phases.
    SceneObject* GetUnitPivot(int phaseIndex, UnitFactionName faction, UnitCategoryName category, int slotIndex) const;
    // For who draws a battlefield: gives all places their numbers by their order in the scene.
    void Validate();

    void OnStart() override;

private:
    std::vector<Ref<PhaseSlot>> phasePivotList;
    Ref<Director> _director;
};
