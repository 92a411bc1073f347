// Effects over the whole screen, opened by the battle.
#pragma once

#include "platform/animator.h"
#include "platform/widgets/sounds.h"
#include "ui/ui_division.h"

// A flash. Each one is a new object, which its template ends.
class UIColorOverlay : public UIOverlay {
    CLASS(UIColorOverlay, UIOverlay)
    FIELDS_OF(Super, animator)

    Ref<Animator> animator; // plays its state "Flair"

    void OnEnableSubRoutine() override;
};

// Says that the player's core is in danger. It stays until the stage or its report takes it away.
class UICoreWarningOverlay : public UIOverlay {
    CLASS(UICoreWarningOverlay, UIOverlay)
    FIELDS_OF(Super, eventSounds)

    static inline Ref<UICoreWarningOverlay> i; // the one that is open

    Ref<EnableSound> eventSounds;

    // Shows it after so many seconds of battle time, unless it is open already.
    static void Play(float delay);
    void Initialize(float delay) { StartRoutine(Show(delay)); }

    void OnDestroy() override;

private:
    Routine Show(float delay);
};
