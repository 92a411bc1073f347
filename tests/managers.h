// The managers on which tables, pools and screens build.
#pragma once

#include "common/clock.h"
#include "core/job.h"
#include "events/trigger.h"

inline void AddManagers()
{
    SceneObject& managers = SceneObject::Create("Managers");
    managers.Add<Trigger>();
    managers.Add<Job>();
    managers.Add<CLOCK>();
}
