// Creates the managers that tables, pools and screens need.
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
