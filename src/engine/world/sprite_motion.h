// Animates the WorldSprite of its object, which can grow, turn, rise and fade. Starts again whenever it's enabled, and
// follows the clock of the Timeline on or above its object.
#pragma once

#include "engine/curve.h"
#include "engine/handler_list.h"
#include "engine/real_time_update.h"
#include "engine/scene_object.h"

class Timeline;
class WorldSprite;

class SpriteMotion : public Behaviour, private RealTimeUpdate {
    CLASS(SpriteMotion, Behaviour)
    FIELDS_OF(Super, seconds, loop, grow, turn, rise, fade, onRound)

    float seconds = 1;
    bool loop = false;
    // Each curve runs from 0, the start, to 1, when `seconds` have passed. A curve without points changes nothing.
    Curve grow;          // scale of the object
    Curve turn;          // degrees
    Curve rise;          // metres above the object's own position
    Curve fade;          // alpha
    HandlerList onRound; // runs each time `seconds` have passed, or only once without `loop`

    void OnEnable() override;
    void OnDisable() override { StopRealTimeUpdate(); }

private:
    void OnRealTimeUpdate(float realSeconds) override;
    void Show() const;

    Ref<WorldSprite> sprite;
    Ref<Timeline> timeline;
    float time = 0, height = 0;
};
