// The place, size and girth of a body.
#pragma once

#include "figures/figure_component.h"
#include "units/unit_stats.h"

// Moves its object away from where the template has it.
class OffsetControl : public FigureComponent {
    CLASS(OffsetControl, FigureComponent)

    Event<> onOffsetChange;
    Vector3 offsetBase; // the template's place

    float x() const { return offset.x; }
    float y() const { return offset.y; }
    float z() const { return offset.z; }
    void SetX(float value) { Set(offset.x, value); }
    void SetY(float value) { Set(offset.y, value); }
    void SetZ(float value) { Set(offset.z, value); }

    void CacheComponents() override;
    void RegisterBaseEvents() override;

private:
    void Set(float& axis, float value);
    void ResetControl();
    void UpdateComponent();
    Vector3 offset{};
};

// Scales its object as the unit's final scale says.
class ScaleControl : public FigureComponent {
    CLASS(ScaleControl, FigureComponent)

    float scale() const { return _scale; }
    void SetScale(float value);

    void RegisterBaseEvents() override;

private:
    void ResetControl();
    void InitializeControl();
    void UpdateScale(UnitStat changed);
    float _scale = 0;
};

// Gives the unit's radius to all that meets others: the body's sphere, its agent, its obstacle.
class RadiusControl : public FigureComponent {
    CLASS(RadiusControl, FigureComponent)

    float radius() const { return _radius; }
    void SetRadius(float value); // parts that are disabled keep theirs

    void RegisterBaseEvents() override;

private:
    void ResetControl();
    void InitializeControl();
    float _radius = 0;
};
