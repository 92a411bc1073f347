// Whatever is destroyed or switched off would vanish from one frame to the next. With this behaviour it leaves its
// image for a moment, which shrinks and fades and takes no touch. For windows and popups. Where players tap on
// quickly, as through a dialog, its place goes on taking touches for a while, so that they press nothing below.
#pragma once

#include "engine/real_time_update.h"
#include "engine/scene_object.h"

class CloseEffect : public Behaviour, private RealTimeUpdate {
    CLASS(CloseEffect, Behaviour)
    FIELDS_OF(Super, duration, scale, guardDuration)

    float duration = 0.12f;  // in seconds
    float scale = 0.94f;     // to which it shrinks
    float guardDuration = 0; // seconds for which touches go on ending here

    void OnEnable() override { StartRealTimeUpdate(); }
    void OnDisable() override;

private:
    void OnRealTimeUpdate(float realSeconds) override;
    void Leave() const;
};
