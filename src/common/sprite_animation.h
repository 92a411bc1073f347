// Pictures that move: frame after frame of a sprite, and small things that hop away and are gone. No screen uses them
// yet.
#pragma once

#include "engine/curve.h"
#include "engine/timeline.h"
#include "engine/widgets/sprite.h"

// One named animation.
struct StateData {
    FIELDS(name, length, loop, spriteList)

    std::string name;
    float length = 1; // of one pass over all sprites, in seconds
    bool loop = false;
    std::vector<std::string> spriteList; // of the atlas that the sprite on the object shows
};

class SpriteAnimation : public Behaviour {
    CLASS(SpriteAnimation, Behaviour)
    FIELDS_OF(Super, stateList, initialState)

    std::vector<StateData> stateList;
    std::string initialState; // played whenever the object appears
    bool isPlaying = false;

    // From the state's first sprite. A name that no state has stops the animation.
    void Play(std::string_view stateName);
    // Shows one picture of a state. What plays goes on from where it is.
    void Render(std::string_view stateName, int frameIndex);

    virtual float timeScale() const { return speed; }
    virtual void SetTimeScale(float value) { speed = value; }

    void OnStart() override;
    void OnEnable() override;
    void OnUpdate() override;

private:
    void Render(const StateData& state, int frameIndex);

    Ref<Sprite> spriteRenderer;
    int state = -1; // in the list; none when it is negative
    int frameIndex = 0;
    float delta = 0; // spent on the present sprite
    float speed = 1;
};

// Runs by the timeline on its object or above, so that it slows and stops with the battle.
class ScaledSpriteAnimation : public SpriteAnimation {
    CLASS(ScaledSpriteAnimation, SpriteAnimation)

    Ref<Timeline> timeline;

    float timeScale() const override { return timeline ? timeline->timeScale() : 1; }
    void OnStart() override;
};

ENUM(PopRotationMode, None, XZ, XY, XYZ)

// Hops forward along a curve, by the battle's clock, and is destroyed where it lands.
class AnimatePop : public Behaviour {
    CLASS(AnimatePop, Behaviour)
    FIELDS_OF(Super, lifetime, curve, travelDistance, travelHeight, rotationMode)
    using RotationMode = PopRotationMode;

    float lifetime = 1;
    Curve curve; // the height over the way, 0..1
    float travelDistance = 1.5f, travelHeight = 1;
    RotationMode rotationMode = RotationMode::XY; // how its direction is tilted at random
    Vector3 initialPosition{};

    void OnStart() override;

private:
    void Place(float progress);
    Coroutine Travel();
};
