/*
 * OpenRankPlan() finds the board by its position and not by its name, so the order of the canvas's
 * children matters.
 */
#include "ui/widgets/lifetime.h"

DEFINE_CLASS(DestroyOnTime)
DEFINE_CLASS(DoDestroyThis)
DEFINE_CLASS(DontDestroyThis)
DEFINE_CLASS(DisableOnAwake)

void DoDestroyThis::OpenRankPlan()
{
    const SceneObject* canvas = SceneObject::Find("Canvas");
    if (canvas && !canvas->Children().empty()) canvas->Children().front()->SetActive(true);
}
