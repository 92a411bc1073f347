/*
 * Runs a battle through its phases to victory or defeat. Entering a phase resets the clocks and
 * registers the triggers that belong to a running phase; on updates these advance the clocks, cast
 * skills and start the next phase once it is due. A unit that leaves the field prompts the check
 * for the end, which asks the derived stage for its rules. Either result marks the stage as
 * concluded, which stops further checks and phases. The time without progress also feeds the
 * healing factor.
 */
#include "stages/battle_stage.h"

#include "abilities/ability.h"
#include "account/account.h"
#include "common/battle_settings.h"
#include "common/clock.h"
#include "common/object_pool.h"
#include "common/platform_services.h"
#include "common/translation.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "engine/random.h"
#include "events/events.h"
#include "figures/figure.h"
#include "stages/advice.h"
#include "stages/context.h"
#include "stages/deck.h"
#include "stages/stage_pool.h"
#include "ui/menu.h"
#include "ui/ui.h"
#include "ui/ui_hud_instance.h"
#include "ui/ui_notice.h"
#include "units/unit.h"
#include "units/unit_faction.h"

#include <algorithm>

bool BattleStage::isEnemy(const Unit& unit)
{
    return unit.attribute.faction() == UnitFactionName::Bot && !unit.isMinion();
}

void BattleStage::OnCreate()
{
    Stage::OnCreate();
    Listen(Events::UnitDeactivate, {.confirm = Bind<&BattleStage::CheckWinOrLose>(this)});
    Listen(Events::UnitInitialize, {.confirm = Bind<&BattleStage::ActivateInitializedUnit>(this)});
    // Summoned units don't count as progress, so an enemy that keeps summoning can't hold off the
    // fading of healing by losing its minions.
    ListenFor(Events::UnitRetire, isEnemy, [this](Unit&) { sinceProgress = 0; });
    ListenFor(Events::AbilityCast, [this](Ability& ability) {
        skillCount += ability.isSkill() && ability.caster->attribute.faction() == UnitFactionName::Player;
    });
    // These two are just collected here. OnPhaseEnter() registers them and OnPhaseExit()
    // unregisters them, so the clocks stand still between phases.
    phaseTriggers.emplace_back(Events::Update, TriggerHandlers{.confirm = Bind<&BattleStage::UpdateTimer>(this)});
    phaseTriggers.emplace_back(Events::OnToggleAutoSkillCast,
                               TriggerHandlers{.confirm = Bind<&BattleStage::RefreshAutoSkillCast>(this)});
}

Coroutine BattleStage::OnStageEnterRoutine()
{
    co_await UIHudInstance::WarmUp();
    co_await StagePool::RegisterStagePoolObjects(phaseList);
    co_await ObjectPool::RegisterLootParticles();
    OpenScreens();
}

void BattleStage::OpenScreens()
{
    for (const char* screen : {"UIDashboardContext", "UIBattleContext"}) UI::OpenUI("Contexts", screen);
}

Coroutine BattleStage::OnStageExitRoutine()
{
    co_await Unit::DisposeAllMinions();
    for (const auto& phase : phaseList) co_await phase->Deinitialize();
}

void BattleStage::ActivateInitializedUnit()
{
    if (Unit* unit = Events::UnitInitialize.Value())
        unit->Activate();
    else
        Log::Error(FormatText(Unit::LOG_FORMAT_ENTITY_NOT_FOUND, ""));
}

SceneObject* BattleStage::GetUnitDestinationPosition(int phaseIndex, UnitFactionName faction, UnitCategoryName category,
                                                     int slotIndex) const
{
    // Swaps the faction for the contested side before the lookup, so that a faction's units can be
    // sent to the posts of the other one.
    return Stage::GetUnitDestinationPosition(phaseIndex, contestedSide(faction), category, slotIndex);
}

static void AnnounceGuests(const Phase& phase)
{
    if (!phase.guest.combatant) return;
    for (const Unit* guest : phase.guest.combatant->slot.units())
        UIDefaultNotice::Play(true, {Translation::Get("Battle_Guest", Translation::Get(guest->translation().title)),
                                     guest->icon().atlas, guest->icon().small});
}

void BattleStage::OnPhaseEnter(Phase& phase)
{
    StartCoroutine(phase.Initialize());
    AnnounceGuests(phase);
    // A new phase counts as progress, so healing is back at full strength, and the wait for the
    // following phase starts from 0.
    phaseTimer = sinceProgress = 0;
    RefreshAutoSkillCast();
    Trigger::Register(phaseTriggers);
}

void BattleStage::OnPhaseExit(Phase&)
{
    Trigger::Unregister(phaseTriggers);
}

float BattleStage::HealingFactor()
{
    // Seconds without progress until healing starts to weaken, and seconds from then until it has no effect.
    static constexpr float patience = 90, fading = 60;
    const auto* battle = dynamic_cast<const BattleStage*>(Stage::current());
    // Healing is at full strength up to 90 seconds, at 0.5 after 120 and at 0 from 150 on. Outside
    // a battle, or without a current stage, the cast yields null and the factor is 1.
    return battle ? std::clamp(1 - (battle->sinceProgress - patience) / fading, 0.0f, 1.0f) : 1;
}

void BattleStage::UpdateTimer()
{
    sinceProgress += CLOCK::i->deltaTime();
    // The timer runs down just while automatic casting is on, because the subtraction is skipped
    // otherwise.
    if (autoSkillCast && (autoCastTimer -= CLOCK::i->deltaTime()) <= 0) {
        // Adding the interval instead of assigning it carries the overshoot over: with an interval
        // of 2 and a timer at -0.1, the next round comes after 1.9 seconds, so the average rate
        // doesn't depend on the frame rate.
        autoCastTimer += BattleSettings::i->autoCastSkillInterval;
        AutoCastSkill();
    }
    YieldPhase();
}

void BattleStage::YieldPhase()
{
    const Phase* phase = currentPhase();
    // The last phase leaves here, too, which is why its timer stays 0.
    if (isConcluded() || !phase || phase->isLast) return;
    if (isNextWaveDue())
        StartPhase(phaseIndex() + 1);
    else
        phaseTimer += CLOCK::i->deltaTime();
}

bool BattleStage::isNextWaveDue() const
{
    const float interval = reference->enemy.timer;
    // An interval of 0 or less means that the stage has no timer, and the next phase waits until
    // the current one is won.
    return interval > 0 ? phaseTimer >= interval : CheckPhaseWin();
}

void BattleStage::RefreshAutoSkillCast()
{
    autoSkillCast = Account::i && Account::i->isAutoSkillCast();
    // Zero lets the next update cast at once, after a phase begins as well as after the player
    // switches automatic casting on.
    autoCastTimer = 0;
}

// Casts skills in random order while energy lasts. Skips those the player is aiming and reserves their cost.
void BattleStage::AutoCastSkill()
{
    const Deck* deck = CombatantDeck(0, UnitFactionName::Player);
    const UnitFaction* side = Account::i ? Account::i->faction() : nullptr;
    if (!deck || !side) return;
    std::vector<Unit*> casters = deck->slot.units();
    // A local budget, not the faction's energy itself. With 10 energy and an aimed skill that
    // requires 4, the automatic casts can plan with 6, so the player can still afford the aimed
    // one.
    float energy = side->sharedEnergy;
    for (const Unit* unit : casters)
        if (unit->ability.skill && unit->ability.skill->isAimed) energy -= unit->ability.skill->costRequired();
    std::erase_if(casters, [&](const Unit* unit) {
        return !unit->isRecognizable() || !unit->figure->AI->state->CheckCastable() || unit->ability.skill->isAimed;
    });
    for (int left = BattleSettings::i->autoCastSkillCountMax; left > 0 && !casters.empty();) {
        const auto drawn = casters.begin() + Random::Range(0, static_cast<int>(casters.size()));
        Unit& caster = **drawn;
        // Removing the drawn unit before the attempt means that no unit is tried twice in a round,
        // and that the loop ends even if no cast succeeds. `caster` stays valid, because the
        // vector holds pointers.
        casters.erase(drawn);
        const Ability& skill = *caster.ability.skill;
        // A failed attempt uses up neither energy nor one of the casts in `left`. The figure is
        // checked again because earlier casts in this loop may have changed the battlefield since
        // the filter ran.
        if (skill.costRequired() > energy || !caster.figure || !caster.figure->AI ||
            !caster.figure->AI->state->CastSkill())
            continue;
        // The required and the consumed cost can differ: a skill that requires 5 but consumes 3
        // needs a budget of 5 and lowers it by 3.
        energy -= skill.costConsumed();
        --left;
    }
}

// --- victory and defeat

int BattleStage::CountRemaining(const Ref<Deck>& deck)
{
    if (!deck) return 0;
    const auto units = deck->slot.units();
    // A unit that isn't consumed still waits for its turn; a consumed one counts for as long as it
    // lives.
    return static_cast<int>(
        std::ranges::count_if(units, [](const Unit* unit) { return !unit->isConsumed || unit->isLive(); }));
}

// The pointers to members choose the faction and its deck, so that one loop can serve any
// combination of them. Phases without that deck add 0.
int BattleStage::CountRemaining(Phase::Faction Phase::*side, Ref<Deck> Phase::Faction::*deck) const
{
    int sum = 0;
    for (const auto& phase : phaseList) sum += CountRemaining((*phase).*side.*deck);
    return sum;
}

int BattleStage::CountPhaseEnemies() const
{
    int sum = 0;
    for (const Ref<Deck>& deck : currentPhase()->enemy.decks()) sum += CountRemaining(deck);
    return sum;
}

void BattleStage::CheckWinOrLose()
{
    // Units may still leave the field after the end; without this check they could report a second
    // result.
    if (isConcluded()) return;
    // Victory is tested first, so if the same unit's departure fulfils both conditions, the player
    // wins.
    if (CheckStageWin())
        OnStageWin();
    else if (CheckStageLose())
        OnStageLose();
}

// Unlocks what this victory opens on the map, and moves the player on to the first new stage of this context.
void BattleStage::UnlockNextSpots()
{
    const SpotData* won = MenuTable::i ? MenuTable::i->FindSpot(context->model(), quality(), idx) : nullptr;
    if (!won) return;
    const SpotData* nextSpot = nullptr;
    for (const Ref<MenuData>& next : won->nextUnlockData) {
        if (!next) continue;
        if (Menu* menu = next->control()) menu->Unlock();
        const auto* spot = dynamic_cast<const SpotData*>(next.Get());
        // Of several spots that open, the first one in this context becomes the next stage. The
        // others, and entries of other contexts, are just unlocked.
        if (!nextSpot && spot && spot->context == context->model()) nextSpot = spot;
    }
    if (nextSpot) context->stageControl.AdvanceTo(nextSpot->quality, nextSpot->idx);
}

void BattleStage::OnStageWin()
{
    Log::Info("通关了");
    UnlockNextSpots();
    // Set before the events go out, so that a unit that leaves while listeners react can't
    // conclude the stage again.
    SetConcluded();
    context->stageControl.SetMaxStageIdx(quality(), idx);
    const bool isNight = context->model() == ContextName::Scenario;
    if (isNight) PlatformServices::Track(FormatText("LevelTrack_{0}_{1}", quality(), idx), "WinTimes", "win");
    Advice::OnBattleEnd(BattleEnd::Victory);
    Events::StageWin.Report(this);
    if (isNight) ShowAdAfterWin();
}

// Shows an interstitial ad after some stages, and has the victory notice ask for a rating after others.
void BattleStage::ShowAdAfterWin() const
{
    static constexpr int nightsToAdvertisement = 5, nightsToRating = 7;
    // Stages 5, 10 and 15 show an ad, stages 7 and 14 may ask for a rating, and stage 35 can do
    // both.
    if (idx % nightsToAdvertisement == 0) {
        Log::Info("这个是5关的倍数");
        PlatformServices::ShowInterstitial();
        Log::Info("播放插屏");
    }
    if (idx % nightsToRating == 0 && PlatformServices::CanRate() && Preferences::Int("Ombrecast_Rate") != 1)
        Preferences::SetInt("Rate", 1);
}

bool BattleStage::CheckWinningStage() const
{
    return Events::StageWin.Value() == this;
}
bool BattleStage::CheckLosingStage() const
{
    return Events::StageLose.Value() == this;
}

void BattleStage::OnStageLose()
{
    SetConcluded();
    Account::i->SetAutoRepeatStage(false);
    // Fewer skills than finished phases count as a defeat without skills: at phase index 3, 2
    // casts do and 3 don't. In the first phase the index is 0, so the result is a plain defeat.
    Advice::OnBattleEnd(skillCount < phaseIndex() ? BattleEnd::DefeatWithoutSkills : BattleEnd::Defeat);
    Events::StageLose.Report(this);
}
