// Behaviours that create copies of a template, at a certain moment or when a button is clicked. No screen uses them
// yet.
#pragma once

#include "core/execute_on_mono_event.h"
#include "engine/widgets/arrange.h"

class MonoSpawnHere : public SpawnHereOnMonoEvent {
    CLASS(MonoSpawnHere, SpawnHereOnMonoEvent)
};

// For the interface: creates the copies below this object if no parent is set, and then rearranges the grid that
// contains this object.
class UISpawnHere : public SpawnHereOnMonoEvent {
    CLASS(UISpawnHere, SpawnHereOnMonoEvent)

    Ref<Grid> grid;

    SceneObject& Spawn(SceneObject* parent, const SceneObject& prefab, bool safelock) override;
    void OnStartRoutine() override;
};
