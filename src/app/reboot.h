// The only object of the scene "Reboot". Covers the screen and says that the game starts again, then restarts it.
#pragma once

#include "engine/scene_object.h"
#include "engine/widgets/label.h"
#include "ui/ui_action.h"

class Reboot : public Behaviour {
    CLASS(Reboot, Behaviour)
    FIELDS_OF(Super, reason, secondsToRead)

    Ref<Label> reason;       // shows CloudAccount::restartReason
    float secondsToRead = 0; // without this pause, the closing window would look like a crash

    // Saves the preferences, then calls RestartAppForAOS() after 0.1 s.
    void Restart();
    // Replaces this process with a new one, once the current frame has ended.
    void RestartAppForAOS();

    void OnWake() override;
};

// Restarts the game by a button. During a battle it asks first.
class RebootAction : public UIAction {
    CLASS(RebootAction, UIAction)
    void Execute() override;
};
