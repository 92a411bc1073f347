// The bar of the battle's interface that holds the skill buttons, and the energy that skills cost.
#pragma once

#include "core/singleton.h"
#include "engine/box_collider.h"
#include "engine/widgets/arrange.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "ui/ui_object.h"

class UnitFaction;

class UISkillConsole : public Singleton<UISkillConsole> {
    CLASS(UISkillConsole, Singleton<UISkillConsole>)
    FIELDS_OF(Super, skillButtonGrid, skillConfirmArea, skillCancelArea)

    Ref<Grid> skillButtonGrid;
    Ref<BoxCollider> skillConfirmArea; // never shown
    Ref<BoxCollider> skillCancelArea;  // a skill let go here isn't cast; shown while one is dragged

    void SetDragging(bool value);

    void OnStart() override;
};

// The energy that the player's units share, and over it what the dragged skills will take.
class UISkillCostIndicator : public UISingleton<UISkillCostIndicator> {
    CLASS(UISkillCostIndicator, UIObject)
    FIELDS_OF(Super, energyBar, consumeAmountIndicator, consumeAmountIndicatorErrorColor, numericIndicator,
              currentAmountLabel, maximumAmountLabel)

    Ref<Slider> energyBar, consumeAmountIndicator;
    Color consumeAmountIndicatorDefaultColor; // the overlay's own
    Color consumeAmountIndicatorErrorColor{1, 0, 0, 1};
    Ref<SceneObject> numericIndicator;
    Ref<Label> currentAmountLabel, maximumAmountLabel;

    static float energyMax();
    static float energyCurrent();
    static float consumeAmount(); // 0 while no skill is dragged

    void OnStartSubRoutine() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
};
