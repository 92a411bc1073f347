// Place copies of a template, at a moment of the object's life or at the call of a button. No screen uses it yet.
#pragma once

#include "core/execute_on_mono_event.h"
#include "engine/widgets/arrange.h"

class MonoSpawnHere : public SpawnHereOnMonoEvent {
    CLASS(MonoSpawnHere, SpawnHereOnMonoEvent)
};

// In the interface: below this object when no other parent is named, and the grid that this object lies
// in is laid out anew.
class UISpawnHere : public SpawnHereOnMonoEvent {
    CLASS(UISpawnHere, SpawnHereOnMonoEvent)

    Ref<Grid> grid;

    SceneObject& Spawn(SceneObject* parent, const SceneObject& prefab, bool safelock) override;
    void OnStartRoutine() override;
};
