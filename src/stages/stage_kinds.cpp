/*
 * Runs the lobby's entry and decides how battles without a siege progress. In the lobby, entering
 * refreshes the tables' marks before the screens open. A defence battle derives its verdicts from
 * counts of remaining units, so nothing has to be reset between phases.
 */
#include "stages/stage_kinds.h"

#include "account/achievement.h"
#include "account/asset.h"
#include "account/vip_level.h"
#include "events/events.h"
#include "items/item_table.h"
#include "items/recipes.h"
#include "shop/chest.h"
#include "shop/loot.h"
#include "shop/message.h"
#include "shop/product.h"
#include "stages/context.h"
#include "stages/deck.h"
#include "ui/ui.h"
#include "ui/ui_hud_instance.h"
#include "units/unit.h"
#include "units/unit_recipes.h"
#include "units/unit_table.h"

#include <algorithm>

// --- stages without a battle

template <class... Tables>
static void RefreshNewMarks()
{
    ((Tables::i ? Tables::i->RefreshNewMark() : void()), ...);
}

Coroutine BaseStage::OnStageEnterRoutine()
{
    // A table without an instance is skipped, so the lobby can open even if some tables don't
    // exist.
    RefreshNewMarks<UnitRecipeTable, ItemRecipeTable, ProductTable, AssetTable, ItemTable, UnitTable, AchievementTable,
                    ChestTable, MessageTable, ContextTable, VipLevelTable>();
    OpenScreens();
    co_return;
}

void BaseStage::OpenScreens()
{
    for (const char* screen : {"UINpcContext", "UIDashboardContext", "UILobbyContext"}) UI::OpenUI("Contexts", screen);
}

void BaseStage::OnPhaseEnter(Phase& phase)
{
    if (phase.idx == 0) UILocationNameSubtitle::Play(locationName());
}

// --- battles

void DefenceStage::OnCreate()
{
    BattleStage::OnCreate();
    // Loot is handed out per enemy as it retires, so it doesn't wait for the victory.
    ListenFor(Events::UnitRetire, isEnemy, [this](Unit& enemy) { AccountExtension::ToLoot(enemy, *this); });
}

bool DefenceStage::CheckStageWin() const
{
    // Living summoned enemies are checked on their own and hold back the victory, even if no
    // combatant remains.
    const bool hasSummoned = std::ranges::any_of(Unit::summonList, [](const Unit* unit) {
        return unit->attribute.faction() == UnitFactionName::Bot && unit->isLive();
    });
    return !hasSummoned && CountRemaining(&Phase::enemy, &Phase::Faction::combatant) == 0;
}

bool DefenceStage::CheckStageLose() const
{
    return CountRemaining(&Phase::player, &Phase::Faction::core) == 0;
}

bool DefenceStage::CheckPhaseWin() const
{
    // The last phase never counts as won here: its end is left to CheckStageWin.
    const Phase* phase = currentPhase();
    return phase && !phase->isLast && CountPhaseEnemies() == 0;
}

void ArenaStage::OnPhaseExit(Phase& phase)
{
    BattleStage::OnPhaseExit(phase);
    StartCoroutine(phase.Deinitialize());
}
