// Creatures that the player taps until their health is 0. The game has none yet: nothing creates them.
#pragma once

#include "core/clamped_value.h"
#include "core/stage_enums.h"
#include "data/tables.h"
#include "engine/animator.h"

// The creeps that may appear in a range of stages.
class CreepChanceReference : public InstanceReference {
public:
    ContextName context = ContextName::None;
    int from = 0, to = 0;
    std::vector<std::string> model;

    FIELDS(context, from, to, model)
    void SubInitializeData(const InstanceScheme& row) override;
};

class CreepChanceTable : public ReferenceDatabase<CreepChanceTable, CreepChanceReference> {
    CLASS(CreepChanceTable, Database)
    // Returns `nullptr` if no row covers the stage.
    static CreepChanceReference* Find(ContextName context, int stageIndex);
};

class CreepReference : public InstanceReference {
public:
    std::string model;
    std::string prefab; // the name of its template in Creeps/
    int health = 0;     // in taps
    ClampedInt chest{0, 0};

    FIELDS(model, prefab, health)
    void SubInitializeData(const InstanceScheme& row) override;
};

class CreepTable : public ReferenceDatabase<CreepTable, CreepReference> {
    CLASS(CreepTable, Database)
    // Returns the template of a creep. Throws if there is none.
    static const SceneObject& ToCreepPrefab(const std::string& model);
};

class Creep : public Behaviour {
    CLASS(Creep, Behaviour)

    CreepReference* reference = nullptr;
    std::string prefab;     // the path of its template, which OnDestroy releases
    Ref<Animator> animator; // may be `nullptr`
    int health = 0;

    void Initialize(CreepReference& reference, const std::string& prefab);
    void OnClick() override;
    void OnDestroy() override;
};
