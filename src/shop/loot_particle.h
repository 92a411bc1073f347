// What springs up where an enemy has fallen: it rises, lands, lies there for a while and goes. It runs by the battle's
// clock and returns to its pool.
#pragma once

#include "common/pool_object.h"
#include "engine/curve.h"
#include "engine/geometry.h"

#include <vector>

class LootParticle : public PoolObject {
    CLASS(LootParticle, PoolObject)
    FIELDS_OF(Super, enterHeight, enterCurve, enterDuration, landDuration, waitDuration, exitDuration, vfx)

    float enterHeight = 1; // metres
    Curve enterCurve;      // how it rises, over the time of entering from 0 to 1
    float enterDuration = 0.5f, landDuration = 0.2f, waitDuration = 1, exitDuration = 0.3f; // seconds
    std::vector<Ref<SceneObject>> vfx;                                                      // shown once it has entered

    void OnStartRoutine() override;
    void OnEnableRoutine() override;
    void OnDisposeRoutine() override;
    void OnDisableRoutine() override;

protected:
    Vector3 initialPosition;

    // --- how far it is in a phase, up to a little beyond 1
    virtual void OnEnableSubRoutine() {}
    virtual void OnUpdateEnterSubRoutine(float) {}
    virtual void OnUpdateLandSubRoutine(float) {}
    virtual void OnUpdateWaitSubRoutine(float) {}
    virtual void OnUpdateExitSubRoutine(float) {}

private:
    using Phase = void (LootParticle::*)(float);
    void Update();
    bool Advance(float& delta, float duration, Phase phase);
    bool isLit() const;

    float enterDelta = 0, landDelta = 0, waitDelta = 0, exitDelta = 0;
};

// A chest: it grows while it rises, and settles.
class ChestParticle : public LootParticle {
    CLASS(ChestParticle, LootParticle)
    FIELDS_OF(Super, enterScale, landScale, enterScaleCurve, landScaleCurve)

    Vector3 enterScale{1, 1, 1}, landScale{1, 1, 1};
    Curve enterScaleCurve, landScaleCurve; // from its own size, at 0, to these

protected:
    void OnUpdateEnterSubRoutine(float progress) override;
    void OnUpdateLandSubRoutine(float progress) override;
};

// Coins or gems, which jump apart.
class AssetParticle : public LootParticle {
    CLASS(AssetParticle, LootParticle)
    FIELDS_OF(Super, entity, entityDivisionValue)

    std::vector<Ref<SceneObject>> entity;
    int entityDivisionValue = 1; // how much one piece stands for

    // Shows as many pieces as there are.
    void ModifyEntityCount(int count);

protected:
    void OnEnableSubRoutine() override;
    void OnUpdateEnterSubRoutine(float progress) override;

private:
    std::vector<Vector3> destination; // of each piece, from the middle
};
