/*
 * Places `count` clones of the template under `parent`, each through the virtual Spawn(); without
 * a template, it does nothing.
 */
#include "core/execute_on_mono_event.h"

DEFINE_CLASS(ExecuteOnMonoEvent)
DEFINE_CLASS(SpawnHereOnMonoEvent)

void SpawnHereOnMonoEvent::Execute()
{
    if (const SceneObject* original = prefab)
        for (int i = 0; i < count; ++i) Spawn(parent, *original, false);
}

SceneObject& SpawnHereOnMonoEvent::Spawn(SceneObject* parent, const SceneObject& prefab, bool)
{
    return Clone(prefab, parent);
}
