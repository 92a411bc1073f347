// The only object of the scene "Reboot". Restarts the game as soon as the scene is loaded.
#pragma once

#include "engine/scene_object.h"
#include "ui/ui_action.h"

class Reboot : public Behaviour {
    CLASS(Reboot, Behaviour)

    // Saves the preferences, then calls RestartAppForAOS() after 0.1 s.
    void Restart();
    // Replaces this process with a new one, once the current frame has ended.
    void RestartAppForAOS();

    void OnWake() override { Restart(); }
};

// Restarts the game by a button. During a battle it asks first.
class RebootAction : public UIAction {
    CLASS(RebootAction, UIAction)
    void Execute() override;
};
