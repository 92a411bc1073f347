// A button that gives money for a video, a few times a day. A video that isn't watched to its end spends none of them.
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
    Ref<Label> countText; // "3/5"
    TimeCtrlKey counter = TimeCtrlKey::None;
    std::string asset;
    int amount = 0;
    std::string placement, notice; // of the video; the term that tells what he got
    int opensAfter = 0;            // this night: earlier it would be worth more than many nights
    Ref<SceneObject> lock, offer;  // shown until then, and from then on

    bool isOpen() const;
    void Get();
    void OnStart() override;
    void OnEnable() override { Refresh(); }

private:
    void Refresh();
};
