// Lets a window or popup close gently: when its object is destroyed or deactivated, a copy of its looks remains for a
// moment, shrinks and fades. The copy takes no touches. With `guardDuration`, its area keeps blocking touches for a
// while, so that a player who taps quickly through a dialog doesn't press what lies below.
#pragma once

#include "engine/real_time_update.h"
#include "engine/scene_object.h"

class CloseEffect : public Behaviour, private RealTimeUpdate {
    CLASS(CloseEffect, Behaviour)
    FIELDS_OF(Super, duration, scale, guardDuration)

    float duration = 0.12f;  // seconds
    float scale = 0.94f;     // the size to which the copy of the window shrinks; 1 is its full size
    float guardDuration = 0; // seconds for which the closed window's area still blocks touches

    void OnEnable() override { StartRealTimeUpdate(); }
    void OnDisable() override;

private:
    void OnRealTimeUpdate(float realSeconds) override;
    void Leave() const;
};
