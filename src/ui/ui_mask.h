// Masks cover the whole screen while the job queue works: they fade in, stay until it is done, and fade
// out. One runs at a time, and while it does the queue takes no new work: queue first, then open the mask.
// Their state is UIMask::isRunning and the like, from core/mask_state.h.
#pragma once

#include "core/mask_state.h"
#include "core/ranges.h"
#include "engine/widgets/slider.h"
#include "ui/ui_object.h"

#include <vector>

class UIMask : public UIObject, public MaskState {
    CLASS(UIMask, UIObject)
    FIELDS_OF(Super, enterDuration, waitDuration, exitDuration)

    float enterDuration = 0.5f, waitDuration = 0.1f, exitDuration = 0.5f; // seconds

    static Coroutine WaitUntilMaskEnter();

    // The stages of its life. A kind of mask adds to them and awaits the base's.
    virtual Coroutine Enter();
    virtual Coroutine Work(); // each frame while the queue works
    virtual Coroutine OnComplete();
    virtual Coroutine Wait();
    virtual Coroutine Exit();

    void OnStartRoutine() override;
    void OnDestroy() override;

private:
    template <void (UIMask::*whenDone)()>
    void Fade(float from, float to, float duration);
    void SetEntered() { isEntered = true; }
    void SetWaited() { isWaiting = false; }
    void SetExited() { isExited = true; }
    Coroutine PlayRoutine();
};

// Shows how much of the queue is done, over a splash picture that a tap swaps for the next one.
class UIProgressMask : public UIMask {
    CLASS(UIProgressMask, UIMask)
    FIELDS_OF(Super, splashPivot, splashDuration, splashRefreshableProgress, availableSplashList)

    Ref<SceneObject> splashPivot;
    float splashDuration = 0.5f;                           // seconds of work before a tap counts
    FromTo<float> splashRefreshableProgress{0.15f, 0.85f}; // of the bar, within which a tap counts
    std::vector<Ref<SceneObject>> availableSplashList;

    Ref<Slider> progressBar; // the first one below
    Ref<SceneObject> splash; // the one that shows

    Coroutine Enter() override;
    Coroutine Work() override;
    Coroutine OnComplete() override;
    void OnClick() override;
    void RefreshSplash();

private:
    int total = 0, splashIndex = 0;
    float splashDelta = 0;
};

// A background slides in from the right; the whole mask leaves to the left.
class UICurtainMask : public UIMask {
    CLASS(UICurtainMask, UIMask)
    FIELDS_OF(Super, background)

    Ref<SceneObject> background;

    Coroutine Enter() override;
    Coroutine Exit() override;
};

class UILoadingMask : public UIMask {
    CLASS(UILoadingMask, UIMask)
};

class UIFadeMask : public UIMask {
    CLASS(UIFadeMask, UIMask)
};

// One splash picture: its child "Texture" is put into a frame with the children "Pivot", "Title" and
// "Description".
class UIMaskSplash : public Behaviour {
    CLASS(UIMaskSplash, Behaviour)
    FIELDS_OF(Super, frame, title, description)

    Ref<SceneObject> frame;         // a template, such as "UI/Parts/SplashFrame"
    std::string title, description; // terms

    void OnStart() override;
    // For authors: the terms that belong to the object's name.
    void ResetTranslationKey();
};
