/*
 * Runs what all states of a figure have in common, while derived states supply the motion and
 * their own steps. Activate stores the motion, so it has to come before Enter and Stay. Enter
 * settles the ability's cost before it records the state and shows its particles. Stay tries the
 * skill, then the attack, and leaves the frame to the derived state if neither begins. Changes of
 * state go through Go to the machine, which also provides the figure and the unit.
 */
#include "figures/figure_state.h"

#include "abilities/ability.h"
#include "abilities/ability_delivery.h"
#include "abilities/ability_target_search.h"
#include "abilities/damage.h"
#include "common/battle_settings.h"
#include "common/clock.h"
#include "figures/attachment_control.h"
#include "figures/figure.h"
#include "figures/figure_movement_control.h"
#include "figures/figure_target_control.h"
#include "figures/motion_control.h"
#include "figures/speed_control.h"
#include "stages/stage.h"
#include "units/unit.h"
#include "units/unit_extension.h"
#include "units/unit_faction.h"

namespace {
struct Traits {
    bool isLive = false, isPaused = false, isAttackable = false, isCastable = false;
    CostConsumeState cost = CostConsumeState::None;
    StateAbilityType ability = StateAbilityType::None;
};

constexpr Traits TraitsOf(FigureStateID id)
{
    using enum FigureStateID;
    switch (id) {
    case Idle:
    case Move: return {.isLive = true, .isAttackable = true, .isCastable = true};
    case Stopped:
    case Stunned:
    case Frozen:
    case Stonized:
    case Shocked: return {.isLive = true, .isPaused = true};
    // Attack states stay castable, so a skill can interrupt an attack. The skill's own states
    // aren't, which keeps a skill from restarting itself.
    case Attack_START:
    case Attack_IDLE: return {.isLive = true, .isCastable = true};
    case Attack_MOVE:
        return {
            .isLive = true, .isCastable = true, .cost = CostConsumeState::MOVE, .ability = StateAbilityType::Attack};
    case Attack_HIT:
        return {.isLive = true, .isCastable = true, .cost = CostConsumeState::HIT, .ability = StateAbilityType::Attack};
    case Skill_MOVE: return {.isLive = true, .cost = CostConsumeState::MOVE, .ability = StateAbilityType::Skill};
    case Skill_HIT: return {.isLive = true, .cost = CostConsumeState::HIT, .ability = StateAbilityType::Skill};
    case Panicked:
    case Skill_START:
    case Cinematic: return {.isLive = true};
    case None:
    case Appear:
    case Enter:
    case Spawn:
    case Surrender:
    case Retire: break;
    }
    // A state without a case of its own would also end up here and count as not live.
    return {};
}
}

bool FigureState::isLiveState() const
{
    return TraitsOf(id).isLive;
}
bool FigureState::isPausedState() const
{
    return TraitsOf(id).isPaused;
}
bool FigureState::isAttackableState() const
{
    return TraitsOf(id).isAttackable;
}
bool FigureState::isCastableState() const
{
    return TraitsOf(id).isCastable;
}
CostConsumeState FigureState::costConsumeState() const
{
    return TraitsOf(id).cost;
}
StateAbilityType FigureState::stateAbilityType() const
{
    return TraitsOf(id).ability;
}

// --- access to the figure, and its movement

Figure& FigureState::figure() const
{
    return machine->figure;
}

Unit& FigureState::unit() const
{
    return machine->unit;
}

void FigureState::Go(FigureStateID next) const
{
    machine->SetFigureStateID(next);
}

void FigureState::PlayMotion(bool forceStart) const
{
    UnitExtension::PlayMotion(figure(), motion, isPausedState(), forceStart);
}

void FigureState::UpdateMovement() const
{
    UpdateMovement(unit().target->stoppingDistance());
}

void FigureState::UpdateMovement(float stoppingDistance) const
{
    FigureMovementControl::UpdateMovement(figure(), motion, stoppingDistance);
}

UnitMotion FigureState::ClipMotion(std::string_view clip) const
{
    UnitMotion motion;
    motion.state = clip;
    motion.duration = figure().motionControl->ClipLength(clip);
    motion.muzzle = PivotName::ORIGIN;
    motion.ability = MotionAbilityType::Self;
    return motion;
}

// --- called by the state machine

void FigureState::Activate()
{
    motion = GetAnimatorState();
}

void FigureState::Enter()
{
    // Leaves before the state is recorded, so a refused state shows no particles and never reaches
    // OnEnter. Idle has no ability to pay for, so this detour can't be refused in turn.
    if (!TryAbilityCostConsume()) return Go(FigureStateID::Idle);
    figure().state = id;
    figure().attachmentControl->UpdateStateParticleList(id);
    OnEnter();
}

void FigureState::Exit()
{
    figure().attachmentControl->ClearStateParticleList(id);
    OnExit();
}

void FigureState::Stay()
{
    // A live unit becomes recognizable on reaching the battleground. Until then it neither casts,
    // attacks nor regenerates, but OnStay still runs, so that it can walk in.
    if (isLiveState() && !unit().isRecognizable()) unit().SetRecognizable(UnitExtension::IsInBattleGround(figure()));
    if (!unit().isRecognizable() || isPausedState() || !(TryCastSkill() || TryCastAttack())) OnStay();
    if (unit().isRecognizable()) Regenerate();
}

void FigureState::Regenerate()
{
    regenerationTimer += CLOCK::i->deltaTime();
    if (regenerationTimer < BattleSettings::i->regenerationInterval) return;
    // Subtracting the interval instead of setting 0 keeps the remainder: with an interval of 0.5,
    // a timer at 0.52 continues from 0.02.
    regenerationTimer -= BattleSettings::i->regenerationInterval;
    const auto& stats = unit().data.finalized;
    // The factor applies to the health stat, not to the health left. A bonus of 2, a stat of 200
    // and a factor of 0.01 give 4, however badly the unit is hurt.
    const float amount =
        stats[UnitStat::regeneration_live_bonus] + stats[UnitStat::health] * stats[UnitStat::regeneration_live_factor];
    if (amount > 0) DamageExtension::ExecuteRegeneration(unit(), amount);
}

// The ability's CostConsumeState says when it is paid for: on the way to the target, or when the hit motion begins.
bool FigureState::TryAbilityCostConsume() const
{
    Ability* ability = nullptr;
    if (stateAbilityType() == StateAbilityType::Attack) ability = unit().ability.attack;
    if (stateAbilityType() == StateAbilityType::Skill) ability = unit().ability.skill;
    // An ability that is paid for on the move is charged in Attack_MOVE and passes Attack_HIT
    // without a second charge.
    if (!ability || ability->costConsumeState() != costConsumeState()) return true;

    float& energy = unit().faction()->sharedEnergy;
    // Both conditions are checked before anything is spent, so a refusal costs nothing. The energy
    // needed and the energy taken are separate values: if 5 are required and 3 consumed, a faction
    // with 4 is refused, and one with 6 keeps 3.
    if (ability->costRequired() > energy || !AbilityDelivery::HasRoom(*ability)) return false;
    energy -= ability->costConsumed();
    ability->ResetCooltime();
    return true;
}

// --- skills and attacks

bool FigureState::HasTargetFor(const Ability& ability) const
{
    return AbilityTargetValidation::IsValidCombatantTarget(unit().target->entity(), ability, ability.main);
}

bool FigureState::isBattleOver()
{
    return Stage::current() && Stage::current()->isConcluded();
}

bool FigureState::FindTarget(Ability& ability) const
{
    if (isBattleOver()) return false;
    FigureTargetControl& target = *unit().target;
    // A hard target is never replaced here, even if the ability can't be used on it; the search is
    // only for units without one. Since it may find nothing, the target is validated again below.
    if (!HasTargetFor(ability) && !target.hardTarget())
        target.SetEntity(AbilityTargetSearch::FindTargetInCasterVision(ability, Unit::activeList, nullptr, ability.main,
                                                                       figure().position(), true));
    return HasTargetFor(ability) && target.CheckHardTargetCastable(ability);
}

bool FigureState::isOutOfReach(const Ability& ability) const
{
    // Uses the base speed because the current speed is 0 whenever the figure has stopped. A figure
    // that can walk is never out of reach, as it can close the distance.
    return !unit().target->CheckTargetInRange(ability) && figure().speedControl->movementSpeedBase() <= 0;
}

bool FigureState::CheckCastable() const
{
    const Ability* skill = unit().ability.skill;
    return skill && isCastableState() && skill->isReady();
}

// Checks neither the cooltime nor whether the state allows casting, so call CheckCastable first,
// as TryCastSkill does.
bool FigureState::CastSkill()
{
    // If the skill can't reach the target, the figure stays in its state: its attack may have a longer range.
    Ability* skill = unit().ability.skill;
    if (!skill || !FindTarget(*skill) || isOutOfReach(*skill)) return false;
    Go(FigureStateID::Skill_START);
    return true;
}

bool FigureState::TryCastSkill()
{
    return unit().isAutoCaster() && CheckCastable() && CastSkill();
}

bool FigureState::TryCastAttack()
{
    Ability* attack = unit().ability.attack;
    if (!attack || !isAttackableState() || !FindTarget(*attack)) return false;
    const bool canReach = !isOutOfReach(*attack);
    // A figure that can't walk would otherwise hold on to a target that it can't hit, so its
    // target becomes the unit's destination again.
    if (!canReach) unit().target->SetPivot(unit().destinationPivot);
    Go(canReach ? FigureStateID::Attack_START : FigureStateID::Idle);
    return canReach;
}

// --- called by the animator

void FigureState::OnMotionHit(const AnimationEvent& event)
{
    // The animator may go on from "Cast_Begin" to the state "Cast". The hits of both belong to the motion "Cast_Begin".
    const std::string& name = motion.state;
    if (name.empty() || motion.ability == MotionAbilityType::None) return;
    // For the motion "Cast_Begin", events from "Cast_Begin" and "Cast" both count. A name without
    // "_Begin" stays unchanged, so both tests then compare the same name. Events from other
    // animator states, such as one still fading out, are ignored.
    if (event.state.IsName(name) || event.state.IsName(StringManipulationExtension::Replace(name, "_Begin", "")))
        OnMotionHit();
}
