/*
 * Keeps targetList in step with the bodies that enter and leave the trigger sphere.
 * CacheComponents must have found the sphere before the radius is read or set. The collider
 * callbacks turn a body into its unit through the figure's name. Units that are no longer
 * recognizable are dropped while they stay inside or when FindFigures is called.
 */
#include "figures/vision_control.h"

#include "core/collections.h"
#include "units/unit.h"

DEFINE_CLASS(VisionControl)

namespace {
// Returns the unit of a body. Figures are named after the SIDs of their units.
Unit* UnitOf(const Collider& body)
{
    for (const Ref<Figure>& figure : Figure::list)
        if (figure && figure->object().name == body.object().name) return figure->unit;
    return nullptr;
}

bool IsGone(const Unit* unit)
{
    return !unit || !unit->isRecognizable();
}
}

void VisionControl::CacheComponents()
{
    targetList.clear();
    box = object().Get<SphereCollider>();
}

bool VisionControl::IsAttackable() const
{
    return figure && figure->unit && figure->unit->isRecognizable();
}

std::vector<Ref<Unit>> VisionControl::FindFigures(const std::function<bool(Unit&)>& condition)
{
    std::erase_if(targetList, IsGone);
    // The condition filters a copy, so units that fail it stay in targetList.
    std::vector<Ref<Unit>> found = targetList;
    // IsGone has already removed empty references, so the condition gets a real unit.
    if (condition) std::erase_if(found, [&](const Ref<Unit>& unit) { return !condition(*unit); });
    return found;
}

float VisionControl::radius() const
{
    return box->radius;
}
void VisionControl::SetRadius(float value)
{
    box->radius = value;
}

void VisionControl::ActivateControl()
{
    SetRadius(figure->unit->data.finalized[UnitStat::vision]);
}

void VisionControl::ResetControl()
{
    SetRadius(0);
    targetList.clear();
}

void VisionControl::OnTriggerEnter(Collider& other)
{
    Unit* unit = UnitOf(other);
    if (unit) ListExtension::AddItem(targetList, unit);
}

void VisionControl::OnTriggerStay(Collider& other)
{
    if (Unit* unit = UnitOf(other); IsGone(unit)) std::erase(targetList, unit);
}

void VisionControl::OnTriggerExit(Collider& other)
{
    std::erase(targetList, UnitOf(other));
}
