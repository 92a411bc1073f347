// The managers on which tables, pools and screens build.
#pragma once

#include "core/job.h"
#include "data/trigger.h"
#include "stages/clock.h"

inline void AddManagers()
{
    SceneObject& managers = SceneObject::Create("Managers");
    managers.Add<Trigger>();
    managers.Add<Job>();
    managers.Add<CLOCK>();
}
