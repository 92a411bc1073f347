// The lower part of the battle's interface: the skill buttons, and the energy that skills cost.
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
    Ref<BoxCollider> skillConfirmArea; // always hidden
    Ref<BoxCollider> skillCancelArea;  // shown while a skill is dragged; releasing the skill here cancels it

    void SetDragging(bool value);

    void OnStart() override;
};

// Shows the energy that the player's units share. An overlay on the energy bar shows the cost of the dragged skills.
class UISkillCostIndicator : public UISingleton<UISkillCostIndicator> {
    CLASS(UISkillCostIndicator, UIObject)
    FIELDS_OF(Super, energyBar, consumeAmountIndicator, consumeAmountIndicatorErrorColor, numericIndicator,
              currentAmountLabel, maximumAmountLabel)

    Ref<Slider> energyBar, consumeAmountIndicator;
    // The overlay's colours. Despite its name, the error colour means that energy will be left after the cast. The
    // default colour means that the skills need all of it.
    Color consumeAmountIndicatorDefaultColor; // read from the template
    Color consumeAmountIndicatorErrorColor{1, 0, 0, 1};
    Ref<SceneObject> numericIndicator;
    Ref<Label> currentAmountLabel, maximumAmountLabel;

    static float energyMax();
    static float energyCurrent();
    static float consumeAmount(); // the cost of all dragged skills

    void OnStartSubRoutine() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
};
