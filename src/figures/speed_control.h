// Sets the speed of a figure's clock to the product of the unit's stats `speed` and `aggression`. Also gives access to
// the speeds at which the figure walks and turns.
#pragma once

#include "figures/figure_component.h"
#include "units/unit_stats.h"

class SpeedControl : public FigureComponent {
    CLASS(SpeedControl, FigureComponent)

    float timeScale() const;      // speed of the figure's clock, multiplied by that of the battle's clock
    float localTimeScale() const; // speed of the figure's clock alone
    void SetLocalTimeScale(float value);

    // Return the speeds from the unit's definition. An entangled unit has no movement speed.
    float movementSpeedBase() const;
    float rotationSpeedBase() const;
    // Get and set the current speeds of the navigation agent. Without an agent, the speeds are 0.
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
