// The only object of the scene "Reboot": it starts the whole game anew as soon as the scene is there.
#pragma once

#include "engine/scene_object.h"
#include "ui/ui_action.h"

class Reboot : public Behaviour {
    CLASS(Reboot, Behaviour)

    void Restart();
    // Ends this process and begins another.
    void RestartAppForAOS();

    void OnWake() override { Restart(); }
};

// The same by a button. In a battle it asks first.
class RebootAction : public UIAction {
    CLASS(RebootAction, UIAction)
    void Execute() override;
};
