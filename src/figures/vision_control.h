// Lists the units whose bodies are inside a trigger sphere around the figure. No template uses it: AbilityTargetSearch
// finds the units in sight by the stat `vision`.
#pragma once

#include "engine/collider.h"
#include "figures/figure_component.h"

#include <functional>

class VisionControl : public FigureComponent, public ContactListener {
    CLASS(VisionControl, FigureComponent)

    std::vector<Ref<Unit>> targetList;
    int Count() const { return static_cast<int>(targetList.size()); }
    bool IsAttackable() const;
    // Returns the listed units that can be seen and match `condition`. Without a condition, all of them match.
    std::vector<Ref<Unit>> FindFigures(const std::function<bool(Unit&)>& condition = {});

    float radius() const;
    void SetRadius(float value);
    void ActivateControl(); // sets the radius to the unit's vision
    void ResetControl();

    void CacheComponents() override;
    void OnTriggerEnter(Collider& other) override;
    void OnTriggerStay(Collider& other) override;
    void OnTriggerExit(Collider& other) override;

private:
    SphereCollider* box = nullptr;
};
