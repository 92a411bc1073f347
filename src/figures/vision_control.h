// The units whose bodies are inside a trigger sphere on the figure. No rule asks it: what a unit sees is
// decided by its vision when it looks for a target.
#pragma once

#include "engine/collider.h"
#include "figures/figure_component.h"

#include <functional>

class VisionControl : public FigureComponent, public ContactListener {
    CLASS(VisionControl, FigureComponent)

    std::vector<Ref<Unit>> targetList;
    int Count() const { return static_cast<int>(targetList.size()); }
    bool IsAttackable() const;
    // Those who can be seen, or of them those that meet the condition.
    std::vector<Ref<Unit>> FindFigures(const std::function<bool(Unit&)>& condition = {});

    float radius() const;
    void SetRadius(float value);
    void ActivateControl(); // as far as the unit sees
    void ResetControl();

    void CacheComponents() override;
    void OnTriggerEnter(Collider& other) override;
    void OnTriggerStay(Collider& other) override;
    void OnTriggerExit(Collider& other) override;

private:
    SphereCollider* box = nullptr;
};
