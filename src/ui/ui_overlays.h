// Effects over the whole screen, opened by the battle.
#pragma once

#include "engine/animator.h"
#include "engine/widgets/sounds.h"
#include "ui/ui_division.h"

// A flash. Each one is a new object, which its template ends.
class UIColorOverlay : public UIOverlay {
    CLASS(UIColorOverlay, UIOverlay)
    FIELDS_OF(Super, animator)

    Ref<Animator> animator; // plays its state "Flair"

    void OnEnableSubRoutine() override;
};

// A warning that shows, with its sound, after so many seconds of battle time. One of each kind at a time.
class UIWarningOverlay : public UIOverlay {
    CLASS(UIWarningOverlay, UIOverlay)
    FIELDS_OF(Super, eventSounds)

    Ref<EnableSound> eventSounds;

    void Initialize(float delay) { StartCoroutine(Show(delay)); }

private:
    Coroutine Show(float delay);
};

// Says that the player's core is in danger. It stays until the stage or its report takes it away.
class UICoreWarningOverlay : public UIWarningOverlay {
    CLASS(UICoreWarningOverlay, UIWarningOverlay)

    static inline Ref<UICoreWarningOverlay> i; // the one that is open
    static void Play(float delay);
};

// Announces a strong enemy. It ends by itself.
class UIEnemyWarningOverlay : public UIWarningOverlay {
    CLASS(UIEnemyWarningOverlay, UIWarningOverlay)

    static inline Ref<UIEnemyWarningOverlay> i; // the one that is open
    static void Play(float delay);
};
