/*
 * Ties the figure's clock to the stats of its unit and passes speeds through to the navigation
 * agent. RegisterBaseEvents hooks the control to the figure: activation resets the clock and
 * starts to follow the stats, deactivation stops that and resets the clock again. Enabling and
 * disabling also reset it, so that a pause or a changed speed does not carry over.
 */
#include "figures/speed_control.h"

#include "engine/navigation.h"
#include "units/unit.h"

DEFINE_CLASS(SpeedControl)

float SpeedControl::timeScale() const
{
    return figure->clock->timeScale();
}
float SpeedControl::localTimeScale() const
{
    return figure->clock->localTimeScale;
}
void SpeedControl::SetLocalTimeScale(float value)
{
    figure->clock->localTimeScale = value;
}

float SpeedControl::movementSpeedBase() const
{
    return figure->unit && !figure->unit->isEntangled.isTrue() ? figure->unit->reference->speed.movement : 0;
}
float SpeedControl::rotationSpeedBase() const
{
    return figure->unit ? figure->unit->reference->speed.rotation : 0;
}

float SpeedControl::movementSpeed() const
{
    return figure->pathfinder ? figure->pathfinder->speed : 0;
}
void SpeedControl::SetMovementSpeed(float value)
{
    if (figure->pathfinder) figure->pathfinder->speed = value;
}
float SpeedControl::rotationSpeed() const
{
    return figure->pathfinder ? figure->pathfinder->angularSpeed : 0;
}
void SpeedControl::SetRotationSpeed(float value)
{
    if (figure->pathfinder) figure->pathfinder->angularSpeed = value;
}

void SpeedControl::RegisterBaseEvents()
{
    figure->onActivate.Add(Bind<&SpeedControl::ActivateControl>(this));
    figure->onDeactivate.Add(Bind<&SpeedControl::DeactivateControl>(this));
    figure->onEnable.Add(Bind<&SpeedControl::ResetControl>(this));
    figure->onDisable.Add(Bind<&SpeedControl::ResetControl>(this));
}

void SpeedControl::ResetControl()
{
    figure->clock->paused = false;
    SetLocalTimeScale(1);
}

void SpeedControl::ActivateControl()
{
    ResetControl();
    figure->unit->data.finalized.onChange.Add(Bind<&SpeedControl::UpdateSpeedFactor>(this));
    // The stats may have been set before the handler was added, so they are applied once here.
    UpdateSpeedFactor(UnitStat::speed);
}

void SpeedControl::DeactivateControl()
{
    // This needs figure->unit, so the unit must still be set when the figure is deactivated.
    figure->unit->data.finalized.onChange.Remove(Bind<&SpeedControl::UpdateSpeedFactor>(this));
    ResetControl();
}

void SpeedControl::UpdateSpeedFactor(UnitStat changed)
{
    // The time scale depends on these two stats alone.
    if (changed != UnitStat::speed && changed != UnitStat::aggression) return;
    const auto& stats = figure->unit->data.finalized;
    // A speed of 1.2 and an aggression of 1.5 give a time scale of 1.8.
    SetLocalTimeScale(stats[UnitStat::speed] * stats[UnitStat::aggression]);
}
