// A button that pays currency for watching a video ad, a few times a day. Videos that the player doesn't finish don't
// count.
#pragma once

#include "common/time_controller.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"

#include <string>

class FreeCurrency : public Behaviour {
    CLASS(FreeCurrency, Behaviour)
    FIELDS_OF(Super, button, countText, offer, lock, counter, asset, amount, placement, notice, opensAfter)
    HANDLERS(Get)

    Ref<Button> button;
    Ref<Label> countText; // how many videos the player can still watch today, such as "3/5"
    TimeCtrlKey counter = TimeCtrlKey::None;
    std::string asset;
    int amount = 0;
    std::string placement; // purpose of the video, for statistics
    std::string notice;    // translation term of the notice that says what the player has received
    // The button is locked until the player has won this stage of the scenario. In earlier stages, a single video would
    // pay more than many victories.
    int opensAfter = 0;
    Ref<SceneObject> lock, offer; // shown while the button is locked, and afterwards

    bool isOpen() const;
    void Get();
    void OnStart() override;
    void OnEnable() override { Refresh(); }

private:
    void Refresh();
};
