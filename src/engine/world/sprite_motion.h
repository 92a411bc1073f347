// Leads the sprite beside it through its time: it grows, turns, rises and fades. It begins anew whenever it is
// enabled, and runs by the timeline above it.
//
//   <WorldSprite sprite="Fx_Hit_Fire"/><SpriteMotion seconds="0.4" grow="0 0.3, 0.3 1.1, 1 1.2" fade="0.5 1, 1 0"/>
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
    // Each over the whole time, from 0 to 1; one without points changes nothing.
    Curve grow;          // parts of the sprite's size
    Curve turn;          // degrees
    Curve rise;          // metres above its place
    Curve fade;          // how much of it is seen
    HandlerList onRound; // at the end of each time through

    void OnEnable() override;
    void OnDisable() override { StopRealTimeUpdate(); }

private:
    void OnRealTimeUpdate(float realSeconds) override;
    void Show() const;

    Ref<WorldSprite> sprite;
    Ref<Timeline> timeline;
    float time = 0, height = 0;
};
