// Three components that set the position, size and radius of a body.
#pragma once

#include "figures/figure_component.h"
#include "units/unit_stats.h"

// Shifts its object from the position that the template gives it. Every body has one, but nothing sets an offset yet.
class OffsetControl : public FigureComponent {
    CLASS(OffsetControl, FigureComponent)

    Event<> onOffsetChange;
    Vector3 offsetBase; // the object's position in the template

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

// Scales its object by the unit's final stat `scale`.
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

// Sets the unit's radius on the body's collider and on its navigation agent or obstacle.
class RadiusControl : public FigureComponent {
    CLASS(RadiusControl, FigureComponent)

    float radius() const { return _radius; }
    void SetRadius(float value); // skips the collider, agent or obstacle if it is disabled

    void RegisterBaseEvents() override;

private:
    void ResetControl();
    void InitializeControl();
    float _radius = 0;
};
