// Pooled effects. A particle lives for its time by the battle's clock, then returns to its pool.
#pragma once

#include "common/pool_object.h"
#include "engine/timeline.h"
#include "engine/widgets/sounds.h"

// The base of particles and projectiles.
class AbstractParticle : public PoolObject {
    CLASS(AbstractParticle, PoolObject)
    FIELDS_OF(Super, flipOverCamera, isShakeEffectParticle, isFlashEffectParticle, isSlowEffectParticle)

    // The effect covers the middle of the picture, and is mirrored when it came from the right.
    bool flipOverCamera = false;
    bool isShakeEffectParticle = false; // shakes the camera while it lives
    bool isFlashEffectParticle = false; // begins with a flash
    bool isSlowEffectParticle = false;  // slows the battle while it lives

    // From the start on.
    Ref<Timeline> timeline;
    Ref<EnableSound> sound; // none when the particle is silent

    virtual void OnStartSubRoutine() = 0;
    // May run twice for one hand-out.
    virtual void OnEnableSubRoutine() = 0;
    // On each "Update", once the subclass has registered its list with the bus.
    virtual void OnUpdateSubRoutine() = 0;
    virtual void OnDisposeSubRoutine() = 0;
    virtual void OnDisableSubRoutine() = 0;

    void OnStartRoutine() override;
    void OnEnableRoutine() override;
    void OnReady() override;
    void OnDisposeRoutine() override { OnDisposeSubRoutine(); }
    void OnDisableRoutine() override;

private:
    void Update()
    {
        if (!isDisposed) OnUpdateSubRoutine();
    }
    void FlipOverCamera();

    bool isPlaced = false;
};

class Particle : public AbstractParticle {
    CLASS(Particle, AbstractParticle)
    FIELDS_OF(Super, lifetime)

    float lifetime = 1; // in seconds; 0 is without end
    float lifeDelta = 0;

    void OnStartSubRoutine() override {}
    void OnEnableSubRoutine() override;
    void OnUpdateSubRoutine() override;
    void OnDisposeSubRoutine() override;
    void OnDisableSubRoutine() override;
};

// Part of a particle, whose end may end the whole.
class ParticleSubsystem : public Behaviour {
    CLASS(ParticleSubsystem, Behaviour)
    HANDLERS(OnPaticleSystemStopped)

    Ref<Particle> parent;

    void OnStart() override { parent = object().GetAbove<Particle>(); }
    void OnPaticleSystemStopped();
};
