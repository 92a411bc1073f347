// How fast a figure lives and moves. Its clock runs at its unit's speed times aggression.
#pragma once

#include "figures/figure_component.h"
#include "units/unit_stats.h"

class SpeedControl : public FigureComponent {
    CLASS(SpeedControl, FigureComponent)

    float timeScale() const; // of the figure's clock, with the battle's
    float localTimeScale() const;
    void SetLocalTimeScale(float value);

    // What the unit can do; 0 while it is entangled.
    float movementSpeedBase() const;
    float rotationSpeedBase() const;
    // What it does: the speeds set to its agent, 0 without one.
    float movementSpeed() const;
    void SetMovementSpeed(float value);
    float rotationSpeed() const;
    void SetRotationSpeed(float value);

    void RegisterBaseEvents() override;

private:
    void ResetControl();
    void ActivateControl();
    void DeactivateControl();
    void UpdateSpeedFactor(UnitStat changed);
};
