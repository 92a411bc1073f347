/*
 * Drives pooled effects through each spawn. The base class applies mirroring, shake, flash and
 * slow motion, and passes each stage on to hooks that subclasses fill. Particle counts its
 * lifetime on the object's timeline and then disposes itself, while a ParticleSubsystem can end
 * its parent earlier.
 */
#include "common/particle.h"

#include "common/clock.h"
#include "core/battle_camera.h"
#include "events/events.h"

DEFINE_CLASS(AbstractParticle)
DEFINE_CLASS(Particle)
DEFINE_CLASS(ParticleSubsystem)

void AbstractParticle::OnStartRoutine()
{
    timeline = &object().GetOrAdd<Timeline>();
    sound = object().Get<EnableSound>();
    OnStartSubRoutine();
    Listen(Events::Update, {.confirm = Bind<&AbstractParticle::Update>(this)});
}

void AbstractParticle::OnEnableRoutine()
{
    if (flipOverCamera) FlipOverCamera();
    OnEnableSubRoutine();
}

// Has an effect only once per spawn, because OnEnableRoutine() may run twice. A second run would undo the mirroring:
// by then, the particle is in the middle.
void AbstractParticle::FlipOverCamera()
{
    if (isFlipped || !BattleCamera::i) return;
    isFlipped = true;
    Vector3 place = object().WorldPosition();
    const float middle = BattleCamera::i->object().WorldPosition().x;
    // With the camera at x = 2, an effect spawned at x = 5 gets scale.x -1 and moves to x = 2.
    object().scale = {place.x > middle ? -1.0f : 1.0f, 1, 1};
    place.x = middle;
    object().SetWorldPosition(place);
}

void AbstractParticle::OnReady()
{
    if (isShakeEffectParticle) Events::RequestStartCamShake.Report();
    if (isFlashEffectParticle) Events::RequestStartFlash.Report();
    // Counted here because OnReady() runs once per spawn. In OnEnableRoutine(), one spawn could
    // count twice, and the decrement in OnDisableRoutine() would no longer balance it.
    if (isSlowEffectParticle) CLOCK::Count(&CLOCK::slowEffectAgentCount, 1);
}

void AbstractParticle::OnDisableRoutine()
{
    isFlipped = false;
    if (isShakeEffectParticle) Events::RequestStopCamShake.Report();
    if (isSlowEffectParticle) CLOCK::Count(&CLOCK::slowEffectAgentCount, -1);
    OnDisableSubRoutine();
}

void Particle::OnEnableSubRoutine()
{
    lifeDelta = 0;
    if (sound) sound->SetEnabled(true);
    Trigger::Register(*this);
}

void Particle::OnUpdateSubRoutine()
{
    if (lifetime <= 0) return;
    // With a lifetime of 1 and steps of 0.4 s, the third update reaches 1.2 and the fourth
    // disposes the particle.
    if (lifeDelta < lifetime)
        lifeDelta += timeline->deltaTime();
    else
        Dispose();
}

void Particle::OnDisposeSubRoutine()
{
    Trigger::Unregister(*this);
}

void Particle::OnDisableSubRoutine()
{
    if (sound) sound->SetEnabled(false);
}

void ParticleSubsystem::OnPaticleSystemStopped()
{
    if (parent) parent->Dispose();
}
