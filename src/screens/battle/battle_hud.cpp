/*
 * Connects battle events to the screen. OnStartSubRoutine() registers the handlers: an activated
 * unit gets a health bar, a battle's first phase plays the stage sign, a win or loss opens its
 * notice, and leaving a stage clears the skill indicators. AnchorOf() stands apart from these
 * events and is also called by the floating labels.
 */
#include "screens/battle/battle_hud.h"

#include "common/hud_settings.h"
#include "common/translation.h"
#include "events/events.h"
#include "figures/attachment_control.h"
#include "figures/figure.h"
#include "screens/battle/ability_gizmo.h"
#include "screens/battle/stage_widgets.h"
#include "screens/battle/ui_defeat_notice.h"
#include "screens/battle/ui_health_bar.h"
#include "screens/battle/ui_victory_notice.h"
#include "stages/battle_stage.h"
#include "stages/difficulty.h"
#include "ui/ui.h"
#include "units/unit.h"

DEFINE_CLASS(BattleHud)

const SceneObject* BattleHud::AnchorOf(const Unit* unit)
{
    const Figure* figure = unit ? unit->figure.Get() : nullptr;
    // A missing unit, figure or attachment control yields `nullptr`, so callers must check the
    // result.
    return figure && figure->attachmentControl ? figure->attachmentControl->hud.Get() : nullptr;
}

static void ShowHealth(Unit& unit)
{
    const UnitFactionName side = unit.attribute.faction();
    const auto& bars = HudSettings::i->healthBar.prefab;
    const bool isFriend = side == UnitFactionName::Player || side == UnitFactionName::Guest;
    const bool isBoss = unit.attribute.rank() == UnitRankName::Boss;
    // The side is tested before the rank, so a boss that fights for the player gets the ally bar,
    // not the large one.
    const Ref<SceneObject>& bar = isFriend ? bars.healthBarAlly
                                  : isBoss ? bars.healthBarEnemy_LARGE
                                           : bars.healthBarEnemy;
    if (bar) Clone(*bar, UI::i->healthBarContainer).Get<UIHealthBar>()->Initialize(&unit);
}

static void ReportVictory(Stage& stage)
{
    UIBattleReport::Open<UIVictoryNotice>(
        stage, stage.reference->isSiege()
                   ? Translation::Get("Battle_SiegeWon")
                   : InDifficulty(stage.quality(), Translation::Get("关卡 {0} 完成", stage.idx)));
}

static void ReportDefeat(Stage& stage)
{
    UIBattleReport::Open<UIDefeatNotice>(
        stage, Translation::Get(stage.reference->isSiege() ? "Battle_SiegeLost" : "通关失败"));
}

void BattleHud::OnStartSubRoutine()
{
    ListenFor(Events::UnitActivate, ShowHealth);
    ListenFor(
        Events::PhaseEnter,
        [](const Phase& phase) { return phase.idx == 0 && dynamic_cast<const BattleStage*>(phase.stage.Get()); },
        [](const Phase& phase) { UIStageIndexSign::Play(phase); });
    ListenFor(Events::StageWin, ReportVictory);
    ListenFor(Events::StageLose, ReportDefeat);
    Listen(Events::StageExit, {.confirm = {this, [this] { StartCoroutine(AbilityGizmo::Clear()); }}});
}
