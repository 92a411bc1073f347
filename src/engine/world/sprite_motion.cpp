/*
 * Moves a time from 0 to 1 and applies the curves to the object and its sprite at that time.
 */
#include "engine/world/sprite_motion.h"

#include "engine/timeline.h"
#include "engine/world/world_sprite.h"

#include <algorithm>
#include <cmath>

DEFINE_CLASS(SpriteMotion)

void SpriteMotion::OnEnable()
{
    // The height is kept from the first start, because a later one may find the object still
    // raised by its curve.
    if (!sprite) {
        sprite = object().Get<WorldSprite>();
        timeline = object().GetAbove<Timeline>();
        height = object().position.y;
    }
    time = 0;
    Show();
    StartRealTimeUpdate();
}

void SpriteMotion::OnRealTimeUpdate(float realSeconds)
{
    const float before = time;
    time += (timeline ? timeline->deltaTime() : realSeconds) / std::max(seconds, 0.001f);
    // With `loop`, a time of 2.3 counts 2 rounds and leaves 0.3. Without it, only the update that
    // reaches 1 counts.
    int rounds = loop ? static_cast<int>(time) : before < 1 && time >= 1;
    time = loop ? time - std::floor(time) : std::min(time, 1.0f);
    Show();
    for (; rounds > 0 && object().isActive(); --rounds) onRound.Execute();
}

void SpriteMotion::Show() const
{
    if (!sprite) return;
    if (!grow.keys.empty()) object().scale = Vector3{1, 1, 1} * grow.At(time);
    if (!rise.keys.empty()) object().position.y = height + rise.At(time);
    if (!turn.keys.empty()) sprite->turn = turn.At(time);
    if (!fade.keys.empty()) sprite->color.a = fade.At(time);
}
