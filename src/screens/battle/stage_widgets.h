// Small widgets about a stage: the sign with its title and progress, and the fee for entering it.
#pragma once

#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine/widgets/sprite.h"
#include "events/trigger.h"
#include "ui/ui_hud_instance.h"

#include <string>

class Phase;
class StageReference;

// Shows a battle's title at the top, and how many of its phases have begun. Fades out while a boss is on the
// battlefield, because the boss's health bar may be in the same place.
class UIStageIndexSign : public UIHudInstance, public ITriggerEventListener {
    CLASS(UIStageIndexSign, UIHudInstance)
    FIELDS_OF(Super, sliderInitializeImmediately, sliderAnimationDuration, counter, location, slider, plate)

    bool sliderInitializeImmediately = false; // if false, the progress waits for the end of the entrance animation
    float sliderAnimationDuration = 0.5f;     // seconds
    Ref<Label> counter, location;
    Ref<Sprite> slider; // the progress: filled by the share of phases that have begun
    Ref<Widget> plate;  // everything that fades out for a boss
    bool sliderIsWaiting = false;

    static void Play(const Phase& phase);
    void Initialize(const Phase& phase);
    void Dispose() override { Destroy(object()); }

    void OnUpdate() override;
    void OnDisable() override;

private:
    void FillTo(float value);
    Coroutine Fill(int step);

    float sliderLastValue = 0, sliderNextValue = 0;
    int lastStep = 0; // the number of the latest Fill() coroutine; earlier ones stop
};

// Belongs on the part of the sign that the entrance animation moves. When the animation ends, it calls
// OnEnterComplete().
class UIStageIndexSignAnimator : public Behaviour {
    CLASS(UIStageIndexSignAnimator, Behaviour)
    HANDLERS(OnEnterComplete)

    void OnEnterComplete();
};

// Shows what a stage costs to enter. Hidden if the stage is free.
struct UIStageEntryFee {
    FIELDS(feeObject, feeLabel, feeIcon, button, finger)
    Ref<SceneObject> feeObject;
    Ref<Label> feeLabel;
    Ref<Sprite> feeIcon;
    Ref<Button> button;      // enters the stage; grey while the player can't pay
    Ref<SceneObject> finger; // points at the button; hidden while the player can't pay

    // Returns whether the player can pay. `nullptr` counts as a free stage.
    bool Initialize(const StageReference* stage);

private:
    std::string look; // the button's sprite while the player can pay
};
