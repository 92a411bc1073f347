#include "figures/figure_health_control.h"

#include "common/battle_settings.h"
#include "common/hud_settings.h"
#include "data/events.h"
#include "figures/figure.h"
#include "platform/puppet.h"
#include "stages/hud/ui_health_bar.h"
#include "stages/stage.h"
#include "ui/ui.h"
#include "ui/ui_overlays.h"
#include "units/unit.h"

FigureHealthControl::FigureHealthControl(Unit& unit) : FigureSubClass(unit)
{
    unit.figureTriggerRegistryList.emplace_back(
        Events::UnitDamage, TriggerHandlers{.validator = Bind<&FigureHealthControl::IsSelfDamaged>(this),
                                            .confirm = Bind<&FigureHealthControl::CheckVital>(this)});
}

void FigureHealthControl::Activate()
{
    const UnitFactionName side = unit.attribute.faction();
    const auto& bars = HudSettings::i->healthBar.prefab;
    const bool isFriend = side == UnitFactionName::Player || side == UnitFactionName::Guest;
    const bool isBoss = unit.attribute.rank() == UnitRankName::Boss;
    const Ref<SceneObject>& bar = isFriend ? bars.healthBarAlly
                                  : isBoss ? bars.healthBarEnemy_LARGE
                                           : bars.healthBarEnemy;
    if (bar && UI::i) Clone(*bar, UI::i->healthBarContainer).Get<UIHealthBar>()->Initialize(&unit);
    max = current = unit.data.managed[UnitStat::health].value();
}

bool FigureHealthControl::IsSelfDamaged() const
{
    return Trigger::i->blackboard.damagingUnit == &unit;
}

void FigureHealthControl::CheckVital()
{
    if (auto* body = unit.figure ? unit.figure->object().GetBelow<Puppet>() : nullptr) body->Hurt();
    if (current > 0) {
        if (unit.isCore() && Stage::current() && !Stage::current()->isConcluded() &&
            percent() < BattleSettings::i->coreHealthLowWarningRate)
            UICoreWarningOverlay::Play(0);
        return;
    }
    unit.ReportFade();
    if (unit.isLive()) unit.figure->AI->SetFigureStateID(FigureStateID::Retire);
}
