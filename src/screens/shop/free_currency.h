// A button that pays currency for watching a video ad, a few times a day. Videos that the player doesn't finish don't
// count.
#pragma once

#include "common/time_controller.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"

#include <cstdint>
#include <string>

class FreeCurrency : public Behaviour {
    CLASS(FreeCurrency, Behaviour)
    FIELDS_OF(Super, button, description, countText, counter, asset, amount, placement, notice)
    HANDLERS(Get)

    Ref<Button> button;
    Ref<Label> description; // its term is a text with the amount
    Ref<Label> countText;   // how many videos the player can still watch today, such as "3/5"
    TimeCtrlKey counter = TimeCtrlKey::None;
    std::string asset;
    int amount = 0;        // at the first level of the account; gold grows with it
    std::string placement; // purpose of the video, for statistics
    std::string notice;    // term of the notice that says how much the player has received

    std::int64_t Amount() const; // what a video pays now
    void Get();
    void OnStart() override;
    void OnEnable() override { Refresh(); }

private:
    void Refresh();
};
