// Small things that tell of a stage: the sign at its beginning with the waves' progress, and its fee.
#pragma once

#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine/widgets/sprite.h"
#include "events/trigger.h"
#include "ui/ui_hud_instance.h"

#include <string>

class Phase;
class StageReference;

// It makes room for a boss, whose bar may lie there.
class UIStageIndexSign : public UIHudInstance, public ITriggerEventListener {
    CLASS(UIStageIndexSign, UIHudInstance)
    FIELDS_OF(Super, sliderInitializeImmediately, sliderAnimationDuration, counter, location, slider, plate)

    bool sliderInitializeImmediately = false; // else the bar waits until the sign has arrived
    float sliderAnimationDuration = 0.5f;     // seconds
    Ref<Label> counter, location;
    Ref<Sprite> slider; // filled by the share of the waves that have come
    Ref<Widget> plate;  // all of it
    bool sliderIsWaiting = false;

    static void Play(const Phase& phase);
    void Initialize(const Phase& phase);
    void Dispose() override { Destroy(object()); }

    void OnUpdate() override;
    void OnDisable() override;

private:
    void UpdateSlider();
    void FillTo(float value);
    Coroutine Fill(int step);

    float sliderLastValue = 0, sliderNextValue = 0;
    int lastStep = 0; // a newer step takes the place of one that still runs
};

// On the sign's part that moves; its animation calls this at its end.
class UIStageIndexSignAnimator : public Behaviour {
    CLASS(UIStageIndexSignAnimator, Behaviour)
    HANDLERS(OnEnterComplete)

    void OnEnterComplete();
};

// What it costs to enter a stage; hidden for a free one, and while the player can't pay it.
struct UIStageEntryFee {
    FIELDS(feeObject, feeLabel, feeIcon, button)
    Ref<SceneObject> feeObject;
    Ref<Label> feeLabel;
    Ref<Sprite> feeIcon;
    Ref<Button> button; // leads there, and is grey while he can't

    // The answer is whether he can.
    bool Initialize(const StageReference* stage);

private:
    std::string look; // of the button otherwise
};
