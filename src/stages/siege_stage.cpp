#include "stages/siege_stage.h"

#include "common/clock.h"
#include "common/object_pool.h"
#include "common/translation.h"
#include "events/events.h"
#include "figures/attachment_control.h"
#include "figures/figure.h"
#include "figures/figure_health_control.h"
#include "stages/deck.h"
#include "ui/ui_notice.h"
#include "units/unit.h"

#include <algorithm>

namespace {
// The number of fires on a nest shortly before it is destroyed. They appear one by one as it loses health.
constexpr int mostFires = 4;

std::string FireName(int number)
{
    return FormatText("Fx_Nest_Fire_{0}", number);
}

bool isNest(const Unit& unit)
{
    return unit.isCore() && unit.attribute.faction() == UnitFactionName::Bot;
}

Coroutine BattleSeconds(float seconds)
{
    for (; seconds > 0; seconds -= CLOCK::i->deltaTime()) co_await NextFrame();
}
}

void SiegeStage::OnCreate()
{
    BattleStage::OnCreate();
    // Enemies that the nest sends begin with their spawn animation, at the foot of the nest.
    const auto isFromNest = [this](const Unit& unit) { return phaseIndex() > 0 && isEnemy(unit); };
    ListenFor(Events::UnitActivate, isFromNest,
              [](Unit& unit) { unit.figure->AI->SetFigureStateID(FigureStateID::Spawn); });
    ListenFor(Events::UnitDamage, isNest, [this](Unit& nest) { ShowFire(nest); });
    const auto isLastNest = [this](const Unit& unit) { return isNest(unit) && hasFallen(); };
    ListenFor(Events::UnitRetire, isLastNest, [this](Unit&) { StartCoroutine(FallWithTheNest()); });
}

Coroutine SiegeStage::OnStageEnterRoutine()
{
    co_await BattleStage::OnStageEnterRoutine();
    for (int i = 1; i <= mostFires; ++i)
        ObjectPool::RegisterPoolObject(ObjectPool::ToParticlePrefabResourcePath(FireName(i)), 1,
                                       ObjectPool::Category::PARTICLES);
}

// --- the nest

std::vector<Unit*> SiegeStage::AllNests() const
{
    std::vector<Unit*> nests;
    for (const auto& phase : phaseList)
        if (const Deck* cores = phase->enemy.core)
            for (Unit* nest : cores->slot.units()) nests.push_back(nest);
    return nests;
}

std::vector<Unit*> SiegeStage::FindNests() const
{
    std::vector<Unit*> nests = AllNests();
    std::erase_if(nests, [](const Unit* nest) { return nest->isConsumed || !nest->isLive(); });
    return nests;
}

bool SiegeStage::hasFallen() const
{
    return std::ranges::all_of(AllNests(), [](const Unit* nest) { return nest->isConsumed; });
}

// Starts BurnDown() in phase 0. In later phases, shows the nests' spawn effect, because they send more enemies.
void SiegeStage::OnPhaseEnter(Phase& phase)
{
    BattleStage::OnPhaseEnter(phase);
    if (phase.idx == 0) return StartCoroutine(BurnDown());
    for (const Unit* nest : FindNests()) FXControl::ApplyFX(*nest->figure->attachmentControl, nest->fx().spawn.start);
}

bool SiegeStage::isNextWaveDue() const
{
    return !isBurning && !hasFallen() && BattleStage::isNextWaveDue();
}

void SiegeStage::ShowFire(Unit& nest) const
{
    if (!nest.isLive()) return;
    const float damage = 1 - nest.health->percent();
    for (int i = 1; i <= mostFires; ++i)
        if (damage * (mostFires + 1) >= i) nest.figure->attachmentControl->Attach(PivotName::CENTER, FireName(i));
}

Coroutine SiegeStage::BurnDown()
{
    static constexpr float secondsToCatch = 45, secondsToBurn = 30;
    co_await BattleSeconds(secondsToCatch);
    if (isConcluded() || FindNests().empty()) co_return;
    isBurning = true;
    UIDefaultNotice::Play(true, {Translation::Get("Battle_NestBurns"), "Common", "Icon_Menu_Dungeon"});
    while (!isConcluded()) {
        co_await BattleSeconds(1);
        for (Unit* nest : FindNests()) {
            nest->health->current = std::max(nest->health->current - nest->health->max / secondsToBurn, 0.0f);
            Events::UnitDamage.Report(nest);
        }
    }
}

// Freezes the remaining enemies when the last nest is destroyed, and defeats them a moment later.
Coroutine SiegeStage::FallWithTheNest()
{
    static constexpr float secondsOfSilence = 0.8f;
    const auto setAll = [](FigureStateID state) {
        for (const Ref<Unit>& unit : std::vector<Ref<Unit>>(Unit::activeList.begin(), Unit::activeList.end()))
            if (unit && unit->isLive() && unit->attribute.faction() == UnitFactionName::Bot)
                unit->figure->AI->SetFigureStateID(state);
    };
    setAll(FigureStateID::Cinematic);
    co_await BattleSeconds(secondsOfSilence);
    setAll(FigureStateID::Retire);
}

// --- posts, victory and defeat

SceneObject* SiegeStage::GetUnitDestinationPosition(int phaseIndex, UnitFactionName faction, UnitCategoryName category,
                                                    int slotIndex) const
{
    if (phaseIndex > 0 && faction == UnitFactionName::Bot && category == UnitCategoryName::Combatant)
        return Stage::GetUnitDestinationPosition(phaseIndex, UnitFactionName::Player, category, slotIndex);
    return BattleStage::GetUnitDestinationPosition(phaseIndex, faction, category, slotIndex);
}

// Returns true only when the destroyed nests have disappeared, so that the player sees their end before the victory
// notice opens.
bool SiegeStage::CheckStageWin() const
{
    return hasFallen() && std::ranges::none_of(AllNests(), &Unit::isInitialized);
}

bool SiegeStage::CheckStageLose() const
{
    return !hasFallen() && CountRemaining(&Phase::player, &Phase::Faction::combatant) == 0;
}

// Doesn't count the core, because the nest stands through all phases.
bool SiegeStage::CheckPhaseWin() const
{
    const Phase::Faction& enemies = currentPhase()->enemy;
    return CountRemaining(enemies.combatant) + CountRemaining(enemies.turret) == 0;
}
