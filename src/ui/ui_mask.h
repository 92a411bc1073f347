// Masks cover the whole screen while the job queue works. They fade in, wait until the queue is empty, and fade out.
// While a mask runs, the queue accepts no new work, so queue the work before opening the mask. For the state of the
// current mask, such as UIMask::isRunning, see core/mask_state.h.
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

    // The steps of a mask, in this order. Subclasses that override one await the base's version, too.
    virtual Coroutine Enter();
    virtual Coroutine Work(); // runs in each frame in which the queue works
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

// Shows the progress of the queue and a splash picture. A tap changes the picture.
class UIProgressMask : public UIMask {
    CLASS(UIProgressMask, UIMask)
    FIELDS_OF(Super, splashPivot, splashDuration, splashRefreshableProgress, availableSplashList)

    Ref<SceneObject> splashPivot;
    float splashDuration = 0.5f;                           // seconds of work before taps count
    FromTo<float> splashRefreshableProgress{0.15f, 0.85f}; // range of the progress in which taps count
    std::vector<Ref<SceneObject>> availableSplashList;

    Ref<Slider> progressBar; // the first slider on or below the object
    Ref<SceneObject> splash; // the picture that is showing

    Coroutine Enter() override;
    Coroutine Work() override;
    Coroutine OnComplete() override;
    void OnClick() override;
    void RefreshSplash();

private:
    int total = 0, splashIndex = 0;
    float splashDelta = 0;
};

// A mask whose background slides in from the right. At the end, the whole mask slides out to the left.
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

// A splash picture. Puts its child "Texture" into the child "Pivot" of a copy of `frame`, and the texts into that
// copy's children "Title" and "Description".
class UIMaskSplash : public Behaviour {
    CLASS(UIMaskSplash, Behaviour)
    FIELDS_OF(Super, frame, title, description)

    Ref<SceneObject> frame;         // a template, such as "UI/Parts/SplashFrame"
    std::string title, description; // translation terms

    void OnStart() override;
    // Derives `title` and `description` from the object's name: "#ALDRA_PLAYABLE_NAME" and "Aldra_Playable_Description"
    // for "Aldra". The game doesn't call this; it is meant for authors of templates.
    void ResetTranslationKey();
};
