// Creatures that live along the way and are tapped to death.
#pragma once

#include "core/clamped_value.h"
#include "core/stage_enums.h"
#include "data/tables.h"
#include "platform/animator.h"

// Which of them some stages may have.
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
    // None when no row covers the stage.
    static CreepChanceReference* Find(ContextName context, int stageIndex);
};

class CreepReference : public InstanceReference {
public:
    std::string model;
    std::string prefab; // the template
    int health = 0;     // in taps
    ClampedInt chest{0, 0};

    FIELDS(model, prefab, health)
    void SubInitializeData(const InstanceScheme& row) override;
};

class CreepTable : public ReferenceDatabase<CreepTable, CreepReference> {
    CLASS(CreepTable, Database)
    // The template of a creep. It throws when there is none.
    static const SceneObject& ToCreepPrefab(const std::string& model);
};

class Creep : public Behaviour {
    CLASS(Creep, Behaviour)

    CreepReference* reference = nullptr;
    std::string prefab;     // the path of the template that it was made from; goes with it
    Ref<Animator> animator; // its own, if it has one
    int health = 0;

    void Initialize(CreepReference& reference, const std::string& prefab);
    void OnClick() override;
    void OnDestroy() override;
};
