/*
 * Plays lists of sprites by name and moves popping objects along an arc. Play() selects a state
 * and resets its position, and OnUpdate() then advances it and shows the current sprite.
 * Subclasses change the speed through timeScale(). AnimatePop is independent of this: its
 * coroutine places the object each frame and finally destroys it.
 */
#include "common/sprite_animation.h"

#include "common/clock.h"
#include "engine/game_time.h"
#include "engine/random.h"

#include <algorithm>

DEFINE_CLASS(SpriteAnimation)
DEFINE_CLASS(ScaledSpriteAnimation)
DEFINE_CLASS(AnimatePop)

void SpriteAnimation::OnStart()
{
    spriteRenderer = object().Get<Sprite>();
    // Play() does nothing while spriteRenderer is unset, so a call from OnEnable() before this
    // point has no effect.
    Play(initialState);
}

void SpriteAnimation::OnEnable()
{
    isPlaying = false;
    SetTimeScale(1);
    Play(initialState);
}

void SpriteAnimation::Play(std::string_view stateName)
{
    if (!spriteRenderer || stateList.empty()) return;
    const auto found = std::ranges::find(stateList, stateName, &StateData::name);
    state = found == stateList.end() ? -1 : static_cast<int>(found - stateList.begin());
    if (state < 0) return;
    delta = 0;
    frameIndex = 0;
    Render(*found, frameIndex);
}

void SpriteAnimation::Render(std::string_view stateName, int frameIndex)
{
    const auto found = std::ranges::find(stateList, stateName, &StateData::name);
    if (spriteRenderer && found != stateList.end()) Render(*found, frameIndex);
}

void SpriteAnimation::Render(const StateData& state, int frameIndex)
{
    if (frameIndex >= 0 && frameIndex < std::ssize(state.spriteList))
        spriteRenderer->sprite = state.spriteList[frameIndex];
}

void SpriteAnimation::OnUpdate()
{
    isPlaying = spriteRenderer && state >= 0 && state < static_cast<int>(stateList.size());
    if (!isPlaying) return;
    const StateData& running = stateList[state];
    const int count = static_cast<int>(running.spriteList.size());
    // Each sprite gets an equal share of the length: 4 sprites in 1 s stay for 0.25 s each. An
    // update moves on by one sprite at most, even after a long frame.
    if (delta < running.length / count) {
        delta += GameTime::delta * timeScale();
    } else {
        delta = 0;
        if (++frameIndex >= count) {
            frameIndex = 0;
            if (!running.loop) {
                state = -1;
                isPlaying = false;
                // Returns before Render(), so the last sprite stays visible. Otherwise, the reset
                // frameIndex would show the first one again.
                return;
            }
        }
    }
    Render(running, frameIndex);
}

void ScaledSpriteAnimation::OnStart()
{
    SpriteAnimation::OnStart();
    timeline = object().GetAbove<Timeline>();
}

void AnimatePop::OnStart()
{
    initialPosition = object().WorldPosition();
    const auto part = [] { return Random::Range(0.0f, 1.0f); };
    Vector3 tilt;
    if (rotationMode != RotationMode::None) tilt.x = part();
    if (rotationMode == RotationMode::XY || rotationMode == RotationMode::XYZ) tilt.y = part();
    if (rotationMode == RotationMode::XZ || rotationMode == RotationMode::XYZ) tilt.z = part();
    object().SetForward(object().Forward() + tilt);
    StartCoroutine(Travel());
}

void AnimatePop::Place(float progress)
{
    // Offsets are along the world axes, so the random tilt doesn't bend the path. Halfway, a
    // travelDistance of 1.5 gives 0.75 along z.
    object().SetWorldPosition(initialPosition +
                              Vector3{0, travelHeight * curve.At(progress), travelDistance * progress});
}

Coroutine AnimatePop::Travel()
{
    for (float progress = 0; progress < 1;) {
        Place(progress);
        progress += (CLOCK::i ? CLOCK::i->deltaTime() : GameTime::delta) / lifetime;
        co_await NextFrame();
    }
    // The loop ends without placing the object at 1. This shows the end of the arc for a frame
    // before the object is destroyed.
    Place(1);
    co_await NextFrame();
    Destroy(object());
}
