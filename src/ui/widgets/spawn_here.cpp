/*
 * Places copies under a parent and lets the grid around this object, if there is one, arrange its
 * children again, unless `safelock` is set.
 */
#include "ui/widgets/spawn_here.h"

DEFINE_CLASS(MonoSpawnHere)
DEFINE_CLASS(UISpawnHere)

void UISpawnHere::OnStartRoutine()
{
    // Comes before the base class's routine, which may already call Spawn() and then needs `grid`.
    if (SceneObject* around = object().Parent()) grid = around->Get<Grid>();
    SpawnHereOnMonoEvent::OnStartRoutine();
}

SceneObject& UISpawnHere::Spawn(SceneObject* parent, const SceneObject& prefab, bool safelock)
{
    SceneObject& copy = AddChild(parent ? *parent : object(), prefab);
    if (grid && !safelock) grid->Reposition();
    return copy;
}
