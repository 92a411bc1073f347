/*
 * Spawns pooled particles under the points of a body and keeps them in `data`, which decides
 * whether a name is already attached and which particles may be detached. The pool can take a
 * particle back by itself and hand it to another body, so stale entries are dropped before new
 * ones are added. The figure's events drive the shadow and the ring: initialising sets them up,
 * deactivating removes the ring and then the remaining particles. `FXControl` bypasses `data` and
 * plays particles at world positions.
 */
#include "figures/attachment_control.h"

#include "common/hud_settings.h"
#include "common/object_pool.h"
#include "core/strings.h"
#include "engine/world/world_sprite.h"
#include "units/unit.h"

#include <algorithm>

DEFINE_CLASS(AttachmentControl)

namespace {
// Returns the first entry for the state, or null if the settings have none; the callers then
// attach or detach nothing.
const FXAttachment* ParticlesOf(FigureStateID state)
{
    for (const FXAttachment& attachment : HudSettings::i->stateParticle)
        if (attachment.state == state) return &attachment;
    return nullptr;
}
}

void AttachmentControl::RegisterBaseEvents()
{
    figure->onInitialize.Add(Bind<&AttachmentControl::InitializeControl>(this));
    figure->onDeactivate.Add(Bind<&AttachmentControl::DeactivateControl>(this));
}

void AttachmentControl::InitializeControl()
{
    // FadeState::OnEnter hides the shadow, so a body that is used again must show it here.
    if (shadow) shadow->SetActive(true);
    LightGround();
    AttachSelectionGizmo();
}

void AttachmentControl::DeactivateControl()
{
    // The ring goes first because this call also takes the shadow's particles out of `data`. The
    // second call then can't dispose particles that have already gone back to the pool.
    DetachSelectionGizmo();
    ClearStateParticleList();
}

SceneObject* AttachmentControl::FindPivot(PivotName pivot) const
{
    const auto orCenter = [&](const Ref<SceneObject>& place) { return place ? place.Get() : center.Get(); };
    switch (pivot) {
    case PivotName::HUD: return orCenter(hud);
    case PivotName::CENTER: break;
    case PivotName::ORIGIN: return orCenter(origin);
    case PivotName::SHADOW: return orCenter(shadow);
    case PivotName::WEAPON: return orCenter(weapon);
    case PivotName::SUBWEAPON: return orCenter(subWeapon);
    case PivotName::MUZZLE_WEAPON: return orCenter(weaponMuzzle);
    case PivotName::MUZZLE_SUBWEAPON: return orCenter(subWeaponMuzzle);
    case PivotName::HEAD_HORIZONTAL: return orCenter(headHorizontal);
    case PivotName::HEAD_VERTICAL: return orCenter(headVertical);
    }
    return center;
}

// --- attached particles

// Forgets particles that have ended. They are back in the pool, which may have given them to another body.
void AttachmentControl::ForgetEnded()
{
    // A particle counts as attached only while the nearest figure above it is this one. Others are
    // dropped from the list without being disposed, since they no longer belong to this body.
    std::erase_if(data, [this](const Ref<Particle>& particle) {
        return !particle || particle->object().GetAbove<Figure>() != figure;
    });
}

void AttachmentControl::Attach(PivotName pivot, std::string_view name)
{
    // Ended particles must go first, or their names would still block new ones: attaching a name
    // again after its particle has ended would do nothing.
    ForgetEnded();
    const auto bearsName = [&](const Ref<Particle>& particle) {
        return ObjectPool::GetPrefabNameFromClone(particle->object()) == name;
    };
    if (!StringValidationExtension::IsValid(name) || std::ranges::any_of(data, bearsName)) return;
    SceneObject* spawned = ObjectPool::Spawn(name, FindPivot(pivot));
    if (!spawned) return;
    // `data` holds only particles, so any other object would stay on the body with no entry to
    // detach it by. It goes back to the pool at once.
    if (auto* particle = spawned->Get<Particle>())
        data.push_back(particle);
    else
        ObjectPool::Despawn(*spawned);
}

void AttachmentControl::Detach(PivotName pivot, std::string_view name)
{
    if (!StringValidationExtension::IsValid(name)) return;
    // A missing point resolves to `center` here just as in Attach, so a particle that was attached
    // through the fallback is found again.
    const SceneObject* place = FindPivot(pivot);
    // Detach erases from `data` and so invalidates this loop, which must therefore end at the
    // first match. One match is enough because Attach keeps the names unique.
    for (const Ref<Particle>& particle : data)
        if (particle && particle->object().Parent() == place &&
            ObjectPool::GetPrefabNameFromClone(particle->object()) == name)
            return Detach(particle);
}

void AttachmentControl::Detach(Particle* particle)
{
    // Only a particle that `data` still held is disposed; for null, or one that is already
    // detached, the call does nothing.
    if (!particle || !std::erase(data, particle)) return;
    particle->Dispose();
}

void AttachmentControl::Attach(const FXAttachment& attachment)
{
    // The order decides who wins when two points name the same particle: if `hud` and `origin` are
    // equal, it appears at the HUD point only, because the later call finds the name in `data`.
    Attach(PivotName::HUD, attachment.hud);
    Attach(PivotName::CENTER, attachment.center);
    Attach(PivotName::ORIGIN, attachment.origin);
    Attach(PivotName::SHADOW, attachment.shadow);
}

void AttachmentControl::Detach(const FXAttachment& attachment)
{
    Detach(PivotName::HUD, attachment.hud);
    Detach(PivotName::CENTER, attachment.center);
    Detach(PivotName::ORIGIN, attachment.origin);
    Detach(PivotName::SHADOW, attachment.shadow);
}

void AttachmentControl::UpdateStateParticleList(FigureStateID state)
{
    // Clearing first restarts particles of this state that are still playing. Otherwise Attach
    // would find their names and leave the old ones running.
    ClearStateParticleList(state);
    if (const FXAttachment* particles = ParticlesOf(state)) Attach(*particles);
}

void AttachmentControl::ClearStateParticleList(FigureStateID state)
{
    if (const FXAttachment* particles = ParticlesOf(state)) Detach(*particles);
}

void AttachmentControl::ClearStateParticleList()
{
    // Without this, the loop would dispose particles that now play on another body.
    ForgetEnded();
    // Loops over a copy, because Detach erases from `data`.
    for (const Ref<Particle>& particle : std::vector(data)) Detach(particle);
}

// --- shadow and ring

// Gives the player's units and guests a shadow with an orange ring, because some enemies look like them. Structures
// don't get one.
void AttachmentControl::LightGround()
{
    auto* ground = shadow ? shadow->GetBelow<WorldSprite>() : nullptr;
    const UnitAttributeData& kind = figure->unit->attribute;
    if (ground && kind.form() == UnitFormName::Lifeform && kind.faction() != UnitFactionName::Bot)
        ground->sprite = "Shadow_Player";
}

void AttachmentControl::AttachSelectionGizmo()
{
    using enum UnitRankName;
    // Removing the old ring first keeps repeated calls from stacking rings, and leaves a unit that
    // doesn't qualify with none.
    DetachSelectionGizmo();
    const UnitAttributeData& kind = figure->unit->attribute;
    const bool isNotable = kind.rank() == Elite || kind.rank() == Champion || kind.rank() == Boss;
    if (kind.form() != UnitFormName::Lifeform || kind.faction() != UnitFactionName::Bot || !isNotable || !shadow)
        return;
    if (SceneObject* gizmo =
            ObjectPool::Spawn(FormatText("SelectionGizmo_{0}_{1}", kind.faction(), kind.rank()), shadow))
        gizmo->scale = {1, 1, 1};
}

void AttachmentControl::DetachSelectionGizmo()
{
    if (!shadow) return;
    // Forget the shadow's particles before they return to the pool, which may give them to another body.
    std::erase_if(data,
                  [&](const Ref<Particle>& particle) { return !particle || particle->object().Parent() == shadow; });
    // The children are collected first, because despawning may change the shadow's list during the
    // loop. Children that don't come from a pool stay where they are.
    std::vector<Ref<SceneObject>> hanging;
    for (const auto& child : shadow->Children()) hanging.push_back(child.get());
    for (const Ref<SceneObject>& child : hanging)
        if (child && SpawnPool::Of(*child)) ObjectPool::Despawn(*child);
}

// --- particles that aren't attached

namespace {
// Adds only spawned particles to `played`. An object without a Particle is spawned all the same,
// but the caller doesn't get it back.
void Play(std::vector<Ref<Particle>>& played, const std::string& name, Vector3 position, Quaternion rotation)
{
    if (!StringValidationExtension::IsValid(name)) return;
    const SceneObject* spawned = ObjectPool::Spawn(name, position, rotation);
    if (auto* particle = spawned ? spawned->Get<Particle>() : nullptr) played.push_back(particle);
}
}

std::vector<Ref<Particle>> FXControl::ApplyFX(AttachmentControl& body, const FXAttachment& attachment,
                                              SceneObject* muzzle)
{
    std::vector<Ref<Particle>> played;
    // Takes the body's points directly instead of calling FindPivot, so a missing point plays
    // nothing rather than falling back to `center`. Unlike Attach, it plays the same name at
    // several points.
    const auto play = [&](const std::string& name, const SceneObject* place) {
        if (place) Play(played, name, place->WorldPosition(), place->WorldRotation());
    };
    play(attachment.hud, body.hud);
    play(attachment.center, body.center);
    play(attachment.origin, body.origin);
    play(attachment.shadow, body.shadow);
    play(attachment.muzzle, muzzle);
    return played;
}

std::vector<Ref<Particle>> FXControl::ApplyFX(Vector3 position, Quaternion rotation, const FXAttachment& attachment)
{
    std::vector<Ref<Particle>> played;
    Play(played, attachment.shadow, position, rotation);
    return played;
}
