/*
 * Each component remembers its last value and touches the scene only when that value changes.
 * Scale and radius come from the unit when the figure is initialised, and return to 1 and 0 when
 * the body is enabled or released, so that a reused body doesn't keep the last unit's size. The
 * offset just returns to zero.
 */
#include "figures/body_controls.h"

#include "engine/collider.h"
#include "engine/navigation.h"
#include "units/unit.h"

DEFINE_CLASS(OffsetControl)
DEFINE_CLASS(ScaleControl)
DEFINE_CLASS(RadiusControl)

// --- OffsetControl

void OffsetControl::CacheComponents()
{
    // Must run before an offset is applied, or that offset would become part of the base and be
    // added again.
    offsetBase = object().position;
}

void OffsetControl::RegisterBaseEvents()
{
    onOffsetChange.Add(Bind<&OffsetControl::UpdateComponent>(this));
    figure->onEnable.Add(Bind<&OffsetControl::ResetControl>(this));
    figure->onInitialize.Add(Bind<&OffsetControl::ResetControl>(this));
}

void OffsetControl::Set(float& axis, float value)
{
    if (axis == value) return;
    axis = value;
    onOffsetChange.Raise();
}

void OffsetControl::ResetControl()
{
    SetX(0);
    SetY(0);
    SetZ(0);
}

void OffsetControl::UpdateComponent()
{
    object().position = offsetBase + offset;
}

// --- ScaleControl

void ScaleControl::RegisterBaseEvents()
{
    figure->onEnable.Add(Bind<&ScaleControl::ResetControl>(this));
    figure->onInitialize.Add(Bind<&ScaleControl::InitializeControl>(this));
    figure->onDeactivate.Add(Bind<&ScaleControl::ResetControl>(this));
}

void ScaleControl::SetScale(float value)
{
    // `_scale` starts at 0, so the first reset to 1 passes this check and reaches the object.
    if (value == _scale) return;
    _scale = value;
    object().scale = {value, value, value};
}

void ScaleControl::InitializeControl()
{
    figure->unit->data.finalized.onChange.Add(Bind<&ScaleControl::UpdateScale>(this));
    // Applies the scale that the unit already has; the subscription covers later changes.
    UpdateScale(UnitStat::scale);
}

void ScaleControl::UpdateScale(UnitStat changed)
{
    if (changed == UnitStat::scale) SetScale(figure->unit->data.finalized[UnitStat::scale]);
}

void ScaleControl::ResetControl()
{
    // On enable there may be no unit yet. On deactivation there still is one, because
    // Figure::Deactivate raises the event before it clears `unit`.
    if (figure->unit) figure->unit->data.finalized.onChange.Remove(Bind<&ScaleControl::UpdateScale>(this));
    SetScale(1);
}

// --- RadiusControl

void RadiusControl::RegisterBaseEvents()
{
    figure->onEnable.Add(Bind<&RadiusControl::ResetControl>(this));
    figure->onInitialize.Add(Bind<&RadiusControl::InitializeControl>(this));
    figure->onDisable.Add(Bind<&RadiusControl::ResetControl>(this));
}

void RadiusControl::SetRadius(float value)
{
    if (value == _radius) return;
    _radius = value;
    const auto set = [&](auto* part) {
        // A disabled part misses the value although `_radius` has changed, and setting the same
        // radius again won't reach it. Figure::Activate therefore has to copy the radius to the
        // agent or obstacle.
        if (part && part->isEnabled()) part->radius = value;
    };
    set(figure->box);
    set(figure->pathfinder.Get());
    set(figure->obstacle.Get());
}

void RadiusControl::InitializeControl()
{
    // Enabled first, because SetRadius skips a disabled collider.
    figure->box->SetEnabled(true);
    SetRadius(figure->unit->prefab().radius);
}

void RadiusControl::ResetControl()
{
    SetRadius(0);
    figure->box->SetEnabled(false);
}
