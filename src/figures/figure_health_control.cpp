/*
 * Keeps the health of one unit in step with its stats and reacts when that unit is hit. Activate
 * fills the health up, and later changes of the stat rescale it through FollowBuffs. Whoever
 * lowers `current` reports "UnitDamage"; IsSelfDamaged lets only the unit's own hits through to
 * CheckVital, which flashes the body and then either warns the player or retires the unit.
 */
#include "figures/figure_health_control.h"

#include "common/battle_settings.h"
#include "engine/puppet.h"
#include "events/events.h"
#include "figures/figure.h"
#include "stages/stage.h"
#include "ui/ui_overlays.h"
#include "units/unit.h"

FigureHealthControl::FigureHealthControl(Unit& unit) : FigureSubClass(unit)
{
    unit.figureTriggerRegistryList.emplace_back(
        Events::UnitDamage, TriggerHandlers{.validator = Bind<&FigureHealthControl::IsSelfDamaged>(this),
                                            .confirm = Bind<&FigureHealthControl::CheckVital>(this)});
    unit.data.finalized.onChange.Add(Bind<&FigureHealthControl::FollowBuffs>(this));
}

void FigureHealthControl::Activate()
{
    max = current = unit.data.managed[UnitStat::health].value();
}

void FigureHealthControl::FollowBuffs(UnitStat changed)
{
    const float value = unit.data.finalized[UnitStat::health];
    // Before Activate has set `max` there is no share to keep, and a new maximum of 0 would leave
    // percent() dividing by zero. With 60 of 100 left and a new maximum of 150, the share 0.6
    // gives 90.
    if (changed != UnitStat::health || !unit.isActive() || max <= 0 || value <= 0) return;
    const float share = percent();
    max = value;
    current = share * max;
}

bool FigureHealthControl::IsSelfDamaged() const
{
    return Events::UnitDamage.Value() == &unit;
}

void FigureHealthControl::CheckVital()
{
    // Make the body flash. A nest is hit so often that it would stay pale, so each of its flashes has to end first.
    const bool isNest = unit.isCore() && unit.attribute.faction() != UnitFactionName::Player;
    auto* body = unit.figure ? unit.figure->object().GetBelow<Puppet>() : nullptr;
    if (body && !(isNest && body->hurt > 0)) body->Hurt();
    if (current > 0) {
        // Warn the player when the Hearth has little health left.
        const Stage* stage = Stage::current();
        if (unit.isCore() && !isNest && stage && !stage->isConcluded() &&
            percent() < BattleSettings::i->coreHealthLowWarningRate)
            UICoreWarningOverlay::Play(0);
        return;
    }
    unit.ReportFade();
    if (unit.isLive()) unit.figure->AI->SetFigureStateID(FigureStateID::Retire);
}
