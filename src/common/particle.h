// Visual effects from the object pool. After its lifetime, a particle returns to the pool. Time follows the speed of
// the battle.
#pragma once

#include "common/pool_object.h"
#include "engine/timeline.h"
#include "engine/widgets/sounds.h"

// The base of particles and projectiles.
class AbstractParticle : public PoolObject {
    CLASS(AbstractParticle, PoolObject)
    FIELDS_OF(Super, flipOverCamera, isShakeEffectParticle, isFlashEffectParticle, isSlowEffectParticle)

    // Moves the effect to the middle of the screen. If it was spawned to the right of the middle, also mirrors it.
    bool flipOverCamera = false;
    bool isShakeEffectParticle = false; // shakes the camera
    bool isFlashEffectParticle = false; // flashes when it appears
    bool isSlowEffectParticle = false;  // slows the battle down while it is shown

    // `timeline` and `sound` are set in OnStartRoutine().
    Ref<Timeline> timeline;
    Ref<EnableSound> sound; // `nullptr` if the particle has no sound

    virtual void OnStartSubRoutine() = 0;
    // Beware: this may run twice each time the object is spawned (see PoolObject).
    virtual void OnEnableSubRoutine() = 0;
    // Runs in each frame, but only after the subclass has registered this object on the event bus.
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

    bool isFlipped = false;
};

class Particle : public AbstractParticle {
    CLASS(Particle, AbstractParticle)
    FIELDS_OF(Super, lifetime)

    float lifetime = 1; // seconds; if 0, the particle stays until it is disposed
    float lifeDelta = 0;

    void OnStartSubRoutine() override {}
    void OnEnableSubRoutine() override;
    void OnUpdateSubRoutine() override;
    void OnDisposeSubRoutine() override;
    void OnDisableSubRoutine() override;
};

// A part of a particle. When its animation stops, the whole particle is disposed.
class ParticleSubsystem : public Behaviour {
    CLASS(ParticleSubsystem, Behaviour)
    HANDLERS(OnPaticleSystemStopped)

    Ref<Particle> parent;

    void OnStart() override { parent = object().GetAbove<Particle>(); }
    void OnPaticleSystemStopped();
};
