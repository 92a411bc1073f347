/*
 * Takes buffs from Add, which decides whether a new one is needed, through Initialize, which
 * enters it in the shared list `active` and puts its modifiers on the target, to Expire or Cancel,
 * which undo this. UpdateAll drives the listed buffs frame by frame. A cancelled buff loses its
 * target and waits in `ended` for a later UpdateAll to dispose it, so Transfer can start the same
 * object on another unit. Damage and hooks may end a buff midway, which is why `target` is tested
 * again after them.
 */
#include "abilities/buff.h"

#include "abilities/ability.h"
#include "abilities/buff_scripts.h"
#include "abilities/damage.h"
#include "common/battle_settings.h"
#include "common/clock.h"
#include "core/format.h"
#include "figures/attachment_control.h"
#include "figures/figure.h"
#include "stages/battle_area.h"
#include "units/unit.h"
#include "units/unit_extension.h"
#include "units/value_modifier_extension.h"

#include <algorithm>
#include <cmath>

// --- adding, updating and finding buffs

void Buff::Add(Unit& target, Ability& ability, const SceneObject* muzzle, Vector3 position,
               const std::vector<std::string>& buffs)
{
    for (const std::string& buff : buffs) Add(target, ability, muzzle, position, buff);
}

// A `duration` of 0 or less stands for the definition's own. It applies to a new buff only;
// extending an existing one ignores it.
void Buff::Add(Unit& target, Ability& ability, const SceneObject* muzzle, Vector3 position,
               const std::string& buffModel, float duration)
{
    BuffReference* reference = BuffTable::Find(buffModel);
    // The constructor builds the SID from the caster's, so there must be one.
    if (!reference || !ability.caster) return;
    const auto& tags = target.attribute.tag();
    // The target needs all the listed tags. An empty list accepts any unit.
    const bool isAccepted = std::ranges::all_of(
        reference->target, [&](SearchAttribute tag) { return std::ranges::find(tags, tag) != tags.end(); });
    if (!isAccepted) return;

    const BuffMethod method = BuffMethodTable::Find(reference->category);
    const auto same = FindAll([&](const Buff& buff) { return buff.target == &target && buff.reference == reference; });
    // Compares casters, not abilities: two abilities of one caster that add the same buff share
    // it.
    const auto isOwn = [&](const Buff* buff) { return buff->caster == ability.caster; };
    const bool hasOwn = std::ranges::any_of(same, isOwn);
    if (method == BuffMethod::IgnoreBySID && hasOwn) return;
    // Both methods restart the caster's own buff instead of adding a second. They differ over
    // other casters: if A's buff is on the target and B adds the same one, HardExtendBySID leaves
    // only B's, while SoftExtendBySID keeps both.
    if (method == BuffMethod::HardExtendBySID || method == BuffMethod::SoftExtendBySID) {
        for (Buff* buff : same)
            if (isOwn(buff))
                buff->ResetDuration();
            else if (method == BuffMethod::HardExtendBySID)
                buff->Cancel();
        if (hasOwn) return;
    }
    Create(*reference, target, ability, muzzle, position, duration);
}

// Gives the constructors of all scripts one signature, so that Create can choose among them with a
// plain function pointer.
template <class Script>
static Buff& Make(BuffReference& reference, Ability& ability, const SceneObject* muzzle, Vector3 position,
                  float duration)
{
    return CreateInstance<Script>(&reference, ability, muzzle, position, duration);
}

void Buff::Create(BuffReference& reference, Unit& target, Ability& ability, const SceneObject* muzzle, Vector3 position,
                  float duration)
{
    // The starting value also serves any script without a case of its own.
    auto make = &Make<ModifyStat>;
    switch (reference.script) {
    case BuffScript::ModifyStat: break;
    case BuffScript::Taunt: make = &Make<Taunt>; break;
    case BuffScript::Sentence: make = &Make<Sentence>; break;
    case BuffScript::Teleport: make = &Make<Teleport>; break;
    case BuffScript::Kidnap: make = &Make<Kidnap>; break;
    case BuffScript::Summon: make = &Make<Summon>; break;
    case BuffScript::Revive: make = &Make<Revive>; break;
    case BuffScript::SuicideExplosion: make = &Make<SuicideExplosion>; break;
    }
    // Initialize is separate from construction because Transfer runs it again for the next target.
    make(reference, ability, muzzle, position, duration).Initialize(target);
}

bool Buff::Contains(const Buff& buff)
{
    return std::ranges::find(active, &buff, &Ref<Buff>::Get) != active.end();
}

// Buffs that are added during the update wait for the next frame.
void Buff::UpdateAll(const std::function<bool(const Buff&)>& condition)
{
    // Dispose buffs that ended outside their own Update, unless Transfer has given them a new target.
    for (const Ref<Buff>& buff : std::exchange(ended, {}))
        if (buff && !buff->target) buff->Dispose();
    // Works on a copy, because an update can add buffs to `active` or remove them. Each reference
    // is tested again in the loop, as an earlier update may have disposed a later buff.
    std::vector<Ref<Buff>> now = active;
    if (condition) std::erase_if(now, [&](const Ref<Buff>& buff) { return !buff || !condition(*buff); });
    for (const Ref<Buff>& buff : now)
        if (buff && !buff->isDying()) buff->Update();
}

void Buff::Clear()
{
    const std::vector<Ref<Buff>> now = active;
    for (const Ref<Buff>& buff : now)
        if (buff) {
            // Cancel clears `target`, so OnDispose finds nothing to expire. The buffs go without
            // their end effect and without expiry damage.
            buff->Cancel();
            buff->Dispose();
        }
    active.clear();
}

Buff* Buff::FindUnitRetargetable(UnitFactionName faction, UnitRelationName relation, int level, bool isNuff)
{
    // `level` is an upper limit: 3 finds buffs of level 3 and below. The relation is that of the
    // buff's target to `faction`; who cast the buff doesn't matter.
    return Find([&](const Buff& buff) {
        return buff.reference->isNuff == isNuff && buff.reference->level <= level && buff.target &&
               UnitExtension::ToFactionRelation(faction, buff.target->attribute.faction()) == relation;
    });
}

// --- stealing, tossing and removing

// Returns a helpful buff of an enemy or a harmful buff of an ally, depending on `from`.
static Buff* FindMovable(const Ability& ability, int level, UnitRelationName from)
{
    return Buff::FindUnitRetargetable(ability.caster->attribute.faction(), from, level, from == UnitRelationName::Ally);
}

static void MoveBuffs(const Ability& ability, int level, int count, UnitRelationName from, UnitRelationName to)
{
    // Level 0 switches the effect off. At other levels the ability must have a caster, which is
    // read without a test.
    if (level == 0) return;
    const UnitFactionName side = ability.caster->attribute.faction();
    for (int i = 0; i < count; ++i) {
        // Searches anew each round, because a buff that was moved now belongs to the other side
        // and no longer matches.
        Buff* buff = FindMovable(ability, level, from);
        if (!buff) return;
        if (Unit* target = Unit::FindBuffReasignable(side, to, buff->model())) buff->Transfer(*target);
    }
}

static void EndBuffs(const Ability& ability, int level, int count, UnitRelationName relation)
{
    if (level == 0) return;
    for (int i = 0; i < count; ++i) {
        Buff* buff = FindMovable(ability, level, relation);
        if (!buff) return;
        // Expire rather than Cancel, so a removed buff still shows its end effect and deals its
        // expiry damage.
        buff->Expire();
    }
}

void Buff::StealBuff(const Ability& ability, int level, int count)
{
    MoveBuffs(ability, level, count, UnitRelationName::Enemy, UnitRelationName::Ally);
}
void Buff::TossNuff(const Ability& ability, int level, int count)
{
    MoveBuffs(ability, level, count, UnitRelationName::Ally, UnitRelationName::Enemy);
}
void Buff::RemoveBuff(const Ability& ability, int level, int count)
{
    EndBuffs(ability, level, count, UnitRelationName::Enemy);
}
void Buff::RemoveNuff(const Ability& ability, int level, int count)
{
    EndBuffs(ability, level, count, UnitRelationName::Ally);
}

// --- a single buff

Buff::Buff(BuffReference* reference, Ability& ability, const SceneObject* muzzle, Vector3 position, float duration)
    : ConsumableInstance(reference),
      SID(FormatText("{0}_{1}_{2}", ability.caster->SID(), ability.MID(), reference->model)), ability(&ability),
      caster(ability.caster), muzzle(muzzle), position(position),
      duration(duration > 0 ? duration : reference->duration)
{
    // Adds 1 rather than setting a value, so two buffs with the same flag make 2, and the end of
    // one leaves 1. The modifiers are kept as members because Cancel needs them to take back what
    // Initialize added.
    if (reference->flag != UnitEffectProperty::None)
        buffFlag = ValueModifierExtension::ToValueModifier(reference->flag, ValueModifier::Method::ValueAdd, 1);
    if (reference->property != UnitEffectProperty::None)
        buffModifier =
            ValueModifierExtension::ToValueModifier(reference->property, reference->method, reference->amount);
}

void Buff::Initialize(Unit& newTarget)
{
    // Transfer comes here after Cancel has taken the buff off the list, so it must be entered
    // again, but not twice.
    if (!Contains(*this)) active.emplace_back(this);
    target = &newTarget;
    if (buffFlag) ValueModifierExtension::AddModifier(newTarget.data.buffed, reference->flag, buffFlag, false);
    if (buffModifier)
        ValueModifierExtension::AddModifier(newTarget.data.buffed, reference->property, buffModifier, false);
    ShowOnTarget(&FXSequence::start);
    if (reference->damage.context == BuffContext::Initialize) AddDamage();
    if (target) OnInitialize();
}

void Buff::Update()
{
    // OnDispose then expires the buff. A dead target takes no expiry damage, as AddDamage skips
    // it.
    if (!target || !target->isLive()) return Dispose();
    if (remainTime() <= 0) {
        // Clears `target`, which keeps the following Dispose from expiring the buff a second time.
        Expire();
        return Dispose();
    }
    const float passed = CLOCK::i->deltaTime();
    delta += passed;
    tickDelta += passed;
    if (tickDelta >= BattleSettings::i->tickInterval) {
        // Keeps the surplus: at an interval of 0.5, a `tickDelta` of 0.52 leaves 0.02 for the next
        // tick. A frame runs one tick at most; after a long frame, the rest follow in the next
        // ones.
        tickDelta -= BattleSettings::i->tickInterval;
        if (reference->damage.context == BuffContext::Tick) AddDamage();
        if (target) OnTick();
    }
    if (target) AddForce();
    if (target) OnUpdate();
}

void Buff::AddDamage()
{
    const BuffReference::DamageData& data = reference->damage;
    if (!data.isValid() || !target || !target->isLive() || !ability || !ability->caster) return;
    if (!data.isHeal && target->isInvulnerable.isTrue()) return;
    Damage damage(*ability, *target, AbilityContext::Buff, data.isHeal ? 1 : -1);
    // Comes before the bonus, so a hit without power stays without effect even if the buff has a
    // bonus.
    if (damage.finalPower == 0) return;
    // Tick damage is given per second: at an interval of 0.5, a bonus of 20 adds 10 to each tick.
    const float share = data.context == BuffContext::Tick ? BattleSettings::i->tickInterval : 1;
    // A factor of 0 leaves the power as it is instead of cancelling it.
    if (data.factor > 0) damage.AddFactor(share * data.factor);
    if (data.bonus > 0) damage.AddBonus(share * data.bonus);
    if (damage.finalPower <= 0) return;
    DamageExtension::AddDamage(*target, damage);
    ShowOnTarget(&FXSequence::hit);
}

// The pointer to member lets one function show the start, hit and end effects.
void Buff::ShowOnTarget(FXAttachment FXSequence::*moment) const
{
    const BuffFxReference* fx = BuffFxTable::Find(reference->fx);
    if (fx && target && target->figure) FXControl::ApplyFX(*target->figure->attachmentControl, fx->data.*moment);
}

void Buff::AddForce()
{
    static constexpr float farAway = 99;
    const BuffReference::ForceData& force = reference->force;
    if (!force.isValid() || !target->isLive() || !target->figure || forceDelta > force.duration) return;
    const float passed = CLOCK::i->deltaTime();
    forceDelta += passed;
    const Vector3 place = target->figure->position();
    // A force from the caster follows it as it moves. If the caster is gone, the buff's fixed
    // position takes its place.
    const Vector3 origin = force.origin == BuffOrigin::Caster && caster ? caster->position() : position;
    // A pull ends at the origin. A push has no end point, so it aims at one far out on the line
    // away from the origin, and `duration` stops it.
    Vector3 destination = force.isPull ? origin : place + (place - origin).Normalized() * farAway;
    destination.y = 0;
    // Distance over duration is the speed: 6 metres in 0.5 seconds make 0.24 metres in a frame of
    // 0.02 seconds.
    BATTLEAREA::Drag(*target->figure, MoveTowards(place, destination, force.distance / force.duration * passed));
}

void Buff::Expire()
{
    // The effect and the damage need `target`, so both come before Cancel.
    ShowOnTarget(&FXSequence::end);
    if (reference->damage.context == BuffContext::Expire) AddDamage();
    OnExpire();
    Cancel();
}

void Buff::Cancel()
{
    if (target) {
        if (buffFlag) ValueModifierExtension::RemoveModifier(target->data.buffed, reference->flag, buffFlag);
        if (buffModifier)
            ValueModifierExtension::RemoveModifier(target->data.buffed, reference->property, buffModifier);
    }
    Leave();
    // `target` is still set here, so the hook can use it.
    OnCancel();
    target = nullptr;
    // Only queued, not disposed: Transfer goes on using the object after this returns.
    ended.emplace_back(this);
}

void Buff::Leave()
{
    std::erase_if(active, [this](const Ref<Buff>& buff) { return !buff || buff == this; });
}

void Buff::Transfer(Unit& newTarget)
{
    // Expiring first takes the modifiers off the old target, which also suffers any expiry damage.
    // The buff stays in `ended`, but its new target saves it from disposal there.
    Expire();
    Initialize(newTarget);
}

// If the target has died, `target` is still set, and the buff expires here.
void Buff::OnDispose()
{
    if (target) Expire();
    Leave();
    target = nullptr;
}

std::string Buff::GetTimerText() const
{
    // Rounds up, so 0.2 seconds left show as 1, and 0 appears only when the time is up.
    return ToText(static_cast<int>(std::ceil(remainTime())));
}
