// The visible loot of a defeated enemy: it jumps up, lands, lies there for a while, vanishes, and returns to its pool.
// It runs on the battle's clock.
#pragma once

#include "common/pool_object.h"
#include "engine/curve.h"
#include "engine/geometry.h"

#include <vector>

class LootParticle : public PoolObject {
    CLASS(LootParticle, PoolObject)
    FIELDS_OF(Super, enterHeight, enterCurve, enterDuration, landDuration, waitDuration, exitDuration, vfx)

    float enterHeight = 1; // metres; only chests use it
    // Height over the progress (0 to 1) of the enter phase. In metres for coins and diamonds; multiplied by
    // `enterHeight` for chests.
    Curve enterCurve;
    float enterDuration = 0.5f, landDuration = 0.2f, waitDuration = 1, exitDuration = 0.3f; // seconds
    std::vector<Ref<SceneObject>> vfx; // shown when the enter phase ends

    void OnStartRoutine() override;
    void OnEnableRoutine() override;
    void OnDisposeRoutine() override;
    void OnDisableRoutine() override;

protected:
    Vector3 initialPosition;

    // --- hooks
    virtual void OnEnableSubRoutine() {}
    // Called in each frame of a phase, with the progress of that phase. The last value is slightly above 1.
    virtual void OnUpdateEnterSubRoutine(float) {}
    virtual void OnUpdateLandSubRoutine(float) {}
    virtual void OnUpdateWaitSubRoutine(float) {}
    virtual void OnUpdateExitSubRoutine(float) {}

private:
    using Phase = void (LootParticle::*)(float);
    void Update();
    bool Advance(float& delta, float duration, Phase phase);
    bool areEffectsShown() const;

    float enterDelta = 0, landDelta = 0, waitDelta = 0, exitDelta = 0;
};

// A chest: it changes its size while it jumps up and lands.
class ChestParticle : public LootParticle {
    CLASS(ChestParticle, LootParticle)
    FIELDS_OF(Super, enterScale, landScale, enterScaleCurve, landScaleCurve)

    Vector3 enterScale{1, 1, 1}, landScale{1, 1, 1};
    // Size over the progress of the phase: 0 is the normal size, and 1 is `enterScale` or `landScale`.
    Curve enterScaleCurve, landScaleCurve;

protected:
    void OnUpdateEnterSubRoutine(float progress) override;
    void OnUpdateLandSubRoutine(float progress) override;
};

// Coins or diamonds, which scatter when they jump up.
class AssetParticle : public LootParticle {
    CLASS(AssetParticle, LootParticle)
    FIELDS_OF(Super, entity, entityDivisionValue)

    std::vector<Ref<SceneObject>> entity;
    int entityDivisionValue = 1; // how much each piece stands for

    // Shows `count` ÷ `entityDivisionValue` pieces of `entity`, or all of them if there are fewer.
    void ModifyEntityCount(int count);

protected:
    void OnEnableSubRoutine() override;
    void OnUpdateEnterSubRoutine(float progress) override;

private:
    std::vector<Vector3> destination; // of each piece, relative to the starting position
};
