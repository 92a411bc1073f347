/*
 * Fills a live ability from its definition and decides when its caster may use it. OnCreate finds
 * the caster and passes the definition to Reset, which copies the values. UpdateCooltime then
 * counts up until isReady finds the cooltime over and the other conditions met. Effects and
 * summons are looked up through the current definition at each call, so they follow a Reset.
 */
#include "abilities/ability.h"

#include "abilities/ability_delivery.h"
#include "abilities/ability_fx.h"
#include "abilities/ability_summon.h"
#include "common/clock.h"
#include "engine/log.h"
#include "figures/figure.h"
#include "figures/speed_control.h"
#include "units/unit.h"
#include "units/unit_extension.h"
#include "units/unit_faction.h"

void Ability::OnCreate()
{
    // Must come before Reset, which scales the motion by the caster's and leaves bare factors
    // without one.
    caster = UnitExtension::ToUnitEntity(snapshot->casterSID);
    type = snapshot->type;
    Reset(*reference);
}

void Ability::Reset(AbilityReference& source)
{
    // The old passives must go while passiveList still names them. They return at the end, from
    // the new list, only if they were on before.
    const bool arePassivesOn = caster && caster->ability.RemoveAllPassives();
    reference = &source;
    // Copied afresh, so a repeated Reset doesn't multiply twice: factor 0.5 and a unit's 1.2 give
    // 0.6 each time.
    motion = source.motion;
    if (caster) {
        // The definition gives these durations as factors of the unit's own.
        motion.move.duration *= caster->motion().move.duration;
        motion.idle.duration *= caster->motion().idle.duration;
    }
    main = source.main;
    splash = source.splash;
    boost = source.boost;
    critical = source.critical;
    penetration = source.penetration;
    drain.Reset(source.drain);
    stack = source.stack;
    passiveList = UnitEffectExtension::ToUnitEffectModelList(source.passive);
    buff = source.buff;
    projectile = source.projectile;
    if (arePassivesOn) caster->ability.AddAllPassives();
}

const AbilityFxData& Ability::fx() const
{
    static const AbilityFxData nothing;
    const AbilityFxReference* row = AbilityFxTable::Find(reference->fx);
    if (!row) Log::Error("AbilityFxData Not Found: " + reference->fx);
    return row ? row->data : nothing;
}

AbilitySummonReference* Ability::summonReference() const
{
    return AbilitySummonTable::Find(reference->summonModel);
}

float Ability::requiredCooltime() const
{
    // Seconds, not a share: 10 less 2 gives 8.
    const float reduction = isSkill() && caster ? caster->data.finalized[UnitStat::skill_cooltime_reduction] : 0;
    return reference->cooltime - reduction;
}

bool Ability::isReady() const
{
    const UnitFaction* side = caster ? caster->faction() : nullptr;
    if (!side || side->sharedEnergy < costRequired() || currentCooltime < requiredCooltime()) return false;
    if (!AbilityDelivery::HasRoom(*this)) return false;
    // AttackSpecial is stopped by silence, not by blindness.
    return type == AbilityType::Attack ? !caster->isBlind.isTrue() : !caster->isSilent.isTrue();
}

// The cooltime of a normal attack runs at the speed of the caster's figure. All other cooltimes run at the speed of the
// battle.
void Ability::UpdateCooltime()
{
    if (!caster || currentCooltime >= requiredCooltime()) return;
    const Figure* figure = type == AbilityType::Attack ? caster->figure.Get() : nullptr;
    const float factor = figure && figure->speedControl ? figure->speedControl->localTimeScale() : 1;
    currentCooltime += CLOCK::i->deltaTime() * factor;
}
