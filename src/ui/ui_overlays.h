// Effects over the whole screen, used in battles.
#pragma once

#include "engine/animator.h"
#include "engine/widgets/sounds.h"
#include "ui/ui_division.h"

// A flash, which its template destroys at the end. Several flashes may show at a time.
class UIColorOverlay : public UIOverlay {
    CLASS(UIColorOverlay, UIOverlay)
    FIELDS_OF(Super, animator)

    Ref<Animator> animator; // plays the state "Flair" when shown

    void OnEnableSubRoutine() override;
};

// A warning that appears, with its sound, after a delay in seconds of battle time. Only one of each class exists at a
// time.
class UIWarningOverlay : public UIOverlay {
    CLASS(UIWarningOverlay, UIOverlay)
    FIELDS_OF(Super, eventSounds)

    Ref<EnableSound> eventSounds;

    void Initialize(float delay) { StartCoroutine(Show(delay)); }

private:
    Coroutine Show(float delay);
};

// Warns that the player's core is in danger. It stays until the battle's report opens or the next stage begins.
class UICoreWarningOverlay : public UIWarningOverlay {
    CLASS(UICoreWarningOverlay, UIWarningOverlay)

    static inline Ref<UICoreWarningOverlay> i; // the warning that is open
    static void Play(float delay);
};

// Announces a strong enemy, and destroys itself after a moment. If the stage ends first, UI::Clear() destroys it.
class UIEnemyWarningOverlay : public UIWarningOverlay {
    CLASS(UIEnemyWarningOverlay, UIWarningOverlay)

    static inline Ref<UIEnemyWarningOverlay> i; // the warning that is open
    static void Play(float delay);
};
