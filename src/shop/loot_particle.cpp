/*
 * Moves a drop through its phases, one step per update event: enter, then the effects in `vfx`,
 * then land, wait and exit, and at last Dispose(). Enabling the object stores where it stands,
 * sets the timers of the phases to zero and registers its triggers; disabling or disposing it
 * unregisters them. The subclasses turn the progress of a phase into positions or sizes.
 */
#include "shop/loot_particle.h"

#include "common/clock.h"
#include "engine/random.h"
#include "events/events.h"

#include <algorithm>

DEFINE_CLASS(LootParticle)
DEFINE_CLASS(ChestParticle)
DEFINE_CLASS(AssetParticle)

void LootParticle::OnStartRoutine()
{
    Listen(Events::Update, {.confirm = Bind<&LootParticle::Update>(this)});
}

void LootParticle::OnEnableRoutine()
{
    initialPosition = object().WorldPosition();
    enterDelta = landDelta = waitDelta = exitDelta = 0;
    for (const Ref<SceneObject>& effect : vfx)
        if (effect) effect->SetActive(false);
    OnEnableSubRoutine();
    Trigger::Register(*this);
}

void LootParticle::OnDisposeRoutine()
{
    Trigger::Unregister(*this);
}

void LootParticle::OnDisableRoutine()
{
    Trigger::Unregister(*this);
}

bool LootParticle::areEffectsShown() const
{
    // A missing effect counts as shown. Otherwise Update() would stop at this check in every
    // frame, and the drop would never land.
    return std::ranges::all_of(vfx, [](const Ref<SceneObject>& effect) { return !effect || effect->isActive(); });
}

bool LootParticle::Advance(float& delta, float duration, Phase phase)
{
    // Example with a duration of 0.2: a timer at 0.19 plus a frame of 0.03 gives 0.22, so the
    // phase gets 1.1 and the next call returns false. With a duration of 0, the phase is still
    // called, with 1.
    if (delta > duration) return false;
    delta += CLOCK::i->deltaTime();
    (this->*phase)(duration > 0 ? delta / duration : 1);
    return true;
}

void LootParticle::Update()
{
    if (isDisposed || Advance(enterDelta, enterDuration, &LootParticle::OnUpdateEnterSubRoutine)) return;
    if (!areEffectsShown()) {
        for (const Ref<SceneObject>& effect : vfx)
            if (effect) effect->SetActive(true);
        return;
    }
    if (Advance(landDelta, landDuration, &LootParticle::OnUpdateLandSubRoutine) ||
        Advance(waitDelta, waitDuration, &LootParticle::OnUpdateWaitSubRoutine) ||
        Advance(exitDelta, exitDuration, &LootParticle::OnUpdateExitSubRoutine))
        return;
    Dispose();
}

static Vector3 ScaleBy(Vector3 scale, float share)
{
    const Vector3 own{1, 1, 1};
    return own + (scale - own) * std::clamp(share, 0.f, 1.f);
}

void ChestParticle::OnUpdateEnterSubRoutine(float progress)
{
    object().SetWorldPosition(initialPosition + Vector3{0, enterHeight * enterCurve.At(progress), 0});
    object().scale = ScaleBy(enterScale, enterScaleCurve.At(progress));
}

void ChestParticle::OnUpdateLandSubRoutine(float progress)
{
    object().scale = ScaleBy(landScale, landScaleCurve.At(progress));
}

void AssetParticle::ModifyEntityCount(int count)
{
    // With 10 per piece, a count of 25 shows 2 pieces, and a count below 10 shows none.
    const int pieces = count / std::max(entityDivisionValue, 1);
    for (int i = 0; i < std::ssize(entity); ++i)
        if (entity[i]) entity[i]->SetActive(i < pieces);
}

void AssetParticle::OnEnableSubRoutine()
{
    destination.clear();
    // OnUpdateEnterSubRoutine() reads one destination per piece, so the list must be full before
    // the call below.
    for (std::size_t i = 0; i < entity.size(); ++i)
        destination.push_back({Random::Range(-1.f, 1.f), 0, Random::Range(-1.f, 1.f)});
    OnUpdateEnterSubRoutine(0); // the pooled pieces still lie where they landed the last time
}

void AssetParticle::OnUpdateEnterSubRoutine(float progress)
{
    const float way = std::clamp(progress, 0.f, 1.f);
    for (std::size_t i = 0; i < entity.size(); ++i)
        if (entity[i])
            entity[i]->SetWorldPosition(initialPosition + destination[i] * way +
                                        Vector3{0, enterCurve.At(progress), 0});
}
