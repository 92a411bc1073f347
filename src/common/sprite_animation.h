// Animations made of several sprites, and objects that hop away and disappear. No screen uses them yet.
#pragma once

#include "engine/curve.h"
#include "engine/timeline.h"
#include "engine/widgets/sprite.h"

// One named animation.
struct StateData {
    FIELDS(name, length, loop, spriteList)

    std::string name;
    float length = 1; // seconds for all sprites together
    bool loop = false;
    std::vector<std::string> spriteList; // names in the atlas of the object's Sprite
};

class SpriteAnimation : public Behaviour {
    CLASS(SpriteAnimation, Behaviour)
    FIELDS_OF(Super, stateList, initialState)

    std::vector<StateData> stateList;
    std::string initialState; // played whenever the object is enabled
    bool isPlaying = false;

    // Plays a state from its beginning. An unknown name stops the animation.
    void Play(std::string_view stateName);
    // Shows one sprite of a state. A running animation isn't interrupted, and soon replaces the sprite.
    void Render(std::string_view stateName, int frameIndex);

    virtual float timeScale() const { return speed; }
    virtual void SetTimeScale(float value) { speed = value; }

    void OnStart() override;
    void OnEnable() override;
    void OnUpdate() override;

private:
    void Render(const StateData& state, int frameIndex);

    Ref<Sprite> spriteRenderer;
    int state = -1; // index in stateList; -1 if nothing is playing
    int frameIndex = 0;
    float delta = 0; // seconds for which the current sprite has been shown
    float speed = 1;
};

// A sprite animation that follows the Timeline of its object or a parent, so that it stops when the battle is paused.
class ScaledSpriteAnimation : public SpriteAnimation {
    CLASS(ScaledSpriteAnimation, SpriteAnimation)

    Ref<Timeline> timeline;

    float timeScale() const override { return timeline ? timeline->timeScale() : 1; }
    void OnStart() override;
};

ENUM(PopRotationMode, None, XZ, XY, XYZ)

// Moves its object in an arc along the z axis, and destroys it at the end. Time follows the speed of the battle.
class AnimatePop : public Behaviour {
    CLASS(AnimatePop, Behaviour)
    FIELDS_OF(Super, lifetime, curve, travelDistance, travelHeight, rotationMode)
    using RotationMode = PopRotationMode;

    float lifetime = 1;
    Curve curve; // height as a part of travelHeight; runs from 0 (start) to 1 (end)
    float travelDistance = 1.5f, travelHeight = 1;
    RotationMode rotationMode = RotationMode::XY; // axes along which the object is tilted at random
    Vector3 initialPosition{};

    void OnStart() override;

private:
    void Place(float progress);
    Coroutine Travel();
};
