/*
 * Keeps track of what a unit aims at and where that is. The setters and the taunt methods store a
 * target through Aim; the frame update then lets HasTarget settle the taunt and CheckTarget
 * refresh the position. The distance methods work from that stored position, so they are as fresh
 * as the last update or setter call. `_hardTarget` is kept apart from `_entity`, which lets a
 * taunt outlast a change of target.
 */
#include "figures/figure_target_control.h"

#include "abilities/ability.h"
#include "common/battle_settings.h"
#include "engine/collider.h"
#include "events/events.h"
#include "figures/figure.h"
#include "units/unit.h"
#include "units/unit_extension.h"

namespace {
bool CanBeSeen(const Unit* unit)
{
    return unit && unit->isRecognizable();
}
}

FigureTargetControl::FigureTargetControl(Unit& unit) : FigureSubClass(unit)
{
    // HasTarget is more than a test: it also drops an invalid taunter or aims at a valid one.
    unit.figureTriggerRegistryList.emplace_back(
        Events::Update, TriggerHandlers{.validator = Bind<&FigureTargetControl::HasTarget>(this),
                                        .confirm = Bind<&FigureTargetControl::CheckTarget>(this)});
}

// --- choosing a target

void FigureTargetControl::Aim(Unit* entity, SceneObject* pivot, Vector3 position)
{
    _entity = entity;
    // The figure's copy of the target's ID is changed only here, together with `_entity`, so new
    // code should go through Aim.
    if (unit.figure) unit.figure->targetSID = entity ? entity->SID() : std::string();
    _pivot = pivot;
    _position = position;
}

void FigureTargetControl::SetEntity(Unit* target)
{
    if (CanBeSeen(target)) Aim(target, nullptr, target->position());
}

void FigureTargetControl::SetPivot(SceneObject* place)
{
    if (place) Aim(nullptr, place, place->WorldPosition());
}

void FigureTargetControl::SetPosition(Vector3 point)
{
    Aim(nullptr, nullptr, point);
}

void FigureTargetControl::Reset(Vector3 point)
{
    // Must be cleared too, or HasTarget would aim at the taunter again in the next frame.
    _hardTarget = nullptr;
    Aim(nullptr, nullptr, point);
}

void FigureTargetControl::Activate()
{
    // Starting at its own position gives a distance of 0, so the unit doesn't count as away from
    // its target.
    Reset(unit.position());
}

// --- taunts

void FigureTargetControl::SetTaunted(Unit* caster)
{
    if (!CanBeSeen(caster)) return;
    _hardTarget = caster;
    // A panicking unit only remembers the taunter here; HasTarget turns to it later.
    if (!unit.isPanicked.isTrue()) SetEntity(caster);
    ReturnToIdle();
}

void FigureTargetControl::ExpireTaunt(Unit* caster)
{
    if (!caster || _hardTarget != caster) return;
    _hardTarget = nullptr;
    // Drops the unit but keeps the pivot and the last position, so there is still a place to aim
    // at.
    Aim(nullptr, _pivot, _position);
    ReturnToIdle();
}

void FigureTargetControl::ReturnToIdle() const
{
    if (unit.isActive()) unit.figure->AI->CheckFlagStates();
}

bool FigureTargetControl::CheckHardTargetCastable(const Ability& ability) const
{
    return !_hardTarget || ability.castableOnHardTarget();
}

// --- updates in each frame

bool FigureTargetControl::HasTarget()
{
    // A confused ally may have taunted this unit, but only an enemy can be attacked.
    if (!CanBeSeen(_hardTarget) || UnitExtension::ToFactionRelation(unit, _hardTarget) != UnitRelationName::Enemy)
        _hardTarget = nullptr;
    // `_hardTarget` taunts this unit. A panicking unit only turns to it when the panic is over.
    if (_hardTarget && _hardTarget != _entity && !unit.isPanicked.isTrue()) Aim(_hardTarget, _pivot, _position);
    // A fixed point alone gives false: it doesn't move, so there is nothing to refresh.
    return _entity || _pivot;
}

void FigureTargetControl::CheckTarget()
{
    // Remains in force only if the target unit can't be seen and there is no pivot; otherwise the
    // lines below overwrite it.
    if (!unit.isRecognizable()) _position = DEFAULT_POSITION;
    if (CanBeSeen(_entity))
        _position = _entity->position();
    else if (_pivot)
        _position = _pivot->WorldPosition();
    // Runs after the position was read, so a pivot takes over with its current place, and without
    // one the last known position stays.
    if (_entity && !CanBeSeen(_entity)) Aim(nullptr, _pivot, _position);
}

// --- distances

bool FigureTargetControl::CheckTargetInRange(const Ability& ability) const
{
    return unit.isActivated() && DistanceBeyondRange(ability) <= BattleSettings::i->abilityRangeCalculateErrorLimit;
}

// Ranges count from body edge to body edge. With a range of 5, radii of 0.5 each and centres 7
// apart, the result is 7 - (5 + 0.5 + 0.5) = 1.
float FigureTargetControl::DistanceBeyondRange(const Ability& ability) const
{
    float range = ability.main.range.max + unit.figure->box->radius;
    if (CanBeSeen(_entity)) range += _entity->figure->box->radius;
    return (_position - unit.position()).Length() - range;
}

float FigureTargetControl::stoppingDistance() const
{
    // An inactive unit may have no running machine, and the sum below reads its current state.
    if (!unit.isActive()) return 0;
    const float other = CanBeSeen(_entity) ? _entity->figure->box->radius : 0;
    return unit.figure->box->radius + unit.figure->AI->state->baseStoppingDistance() + other;
}

float FigureTargetControl::sqrtDistance() const
{
    // The marker lies far below the field; measuring to it would make a unit without a target seem
    // about 999 metres away.
    return _position == DEFAULT_POSITION ? 0 : (_position - unit.position()).LengthSquared();
}
