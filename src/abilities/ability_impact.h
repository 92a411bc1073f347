// A point on the battlefield that pulls figures in, or pushes them away if its force is negative. It destroys itself
// after its duration.
#pragma once

#include "abilities/ability_data.h"
#include "engine/collider.h"

#include <vector>

class AbilityImpact : public Behaviour, public ContactListener {
    CLASS(AbilityImpact, Behaviour)

    static AbilityImpact& Initialize(Vector3 position, UnitFactionName faction, const AbilityImpactData& data);

    void OnUpdate() override;
    void OnTriggerEnter(Collider& collider) override { Register(collider.object()); }
    void OnTriggerStay(Collider& collider) override { Register(collider.object()); }
    void OnTriggerExit(Collider& collider) override;

private:
    void Register(SceneObject& object);
    void AddForce();

    UnitFactionName faction = UnitFactionName::None;
    AbilityImpactData data;
    float durationDelta = 0; // seconds left
    std::vector<Ref<SceneObject>> targetList;
};
