/*
 * Creates stages from table rows and carries out the change from one to the next. Translate() and
 * TranslateRoutine() both create the new stage first, then run the same list of steps: stop the
 * old stage's coroutines, clear the figures, exit the stage, empty the pools, swap the scenes that
 * differ, and enter the new stage. Until Enter() runs, `_current` is still the old stage, and the
 * steps before it rely on that. The stage just left stays alive as `_previous` until the following
 * change enters its own stage.
 */
#include "stages/stage.h"

#include "abilities/buff.h"
#include "common/audio.h"
#include "common/battle_settings.h"
#include "common/object_pool.h"
#include "common/platform_services.h"
#include "core/battle_camera.h"
#include "core/job.h"
#include "core/strings.h"
#include "data/resource_cache.h"
#include "engine/log.h"
#include "engine/save_package.h"
#include "engine/scenes.h"
#include "engine/widgets/widget.h"
#include "events/events.h"
#include "figures/figure.h"
#include "figures/pathway.h"
#include "stages/battle_matrices.h"
#include "stages/context.h"
#include "stages/creep.h"
#include "stages/deck.h"
#include "stages/siege_stage.h"
#include "stages/stage_bonuses.h"
#include "stages/stage_kinds.h"
#include "stages/wave_decks.h"
#include "ui/ui.h"
#include "ui/ui_hud_instance.h"
#include "ui/ui_mask.h"
#include "ui/ui_overlays.h"
#include "units/mob_tables.h"
#include "units/unit.h"

// The behaviour that runs a stage's coroutines. Destroying its object stops them.
class StageHost : public Behaviour {
    CLASS(StageHost, Behaviour)
};
DEFINE_CLASS(StageHost)

// --- creation

Stage::Stage(StageReference* reference, int idx)
    : ConsumableInstance(reference), idx(std::max(idx, reference->idx)),
      context(ContextExtension::ToContext(reference->context))
{}

Stage::~Stage() = default;

void Stage::OnCreate()
{
    host = &SceneObject::Create(SID());
    // The stage is created before the scenes of the old one are unloaded, and its host has to
    // outlast that.
    host->isPermanent = true;
    host->Add<StageHost>();
    mobGroup = MobGroupTable::Find(reference->enemy.model);
    levelTable = DifficultyMatrixTable::Find(reference->difficulty);
    // This and the next lookup use the stage's own `idx` instead of the row's, because one
    // definition can serve several stages with different creeps and rewards.
    creepChanceModel = CreepChanceTable::Find(context->stageModel(), idx);
    clearBonusModel = ClearBonusChestTable::Find(context->stageModel(), quality(), idx);
    clearBonusFactor = ClearBonusChestTable::FactorOf(*reference);
    BuildPhases();
}

void Stage::OnDispose()
{
    // After a normal exit, EndCoroutines() has already destroyed the host. It still exists here if
    // the stage was never left that way.
    if (host) Destroy(*host);
    Trigger::Unregister(*this);
}

bool Stage::currentIsLobby()
{
    return current() && current()->reference->context == ContextName::Lobby;
}

bool Stage::isFighting()
{
    return current() && !currentIsLobby() && !current()->isConcluded();
}

void Stage::Reset()
{
    _current = _previous = nullptr;
}

SceneObject* Stage::GetUnitDestinationPosition(int phaseIndex, UnitFactionName faction, UnitCategoryName category,
                                               int slotIndex) const
{
    return Pathway::i ? Pathway::i->GetUnitPivot(phaseIndex, faction, category, slotIndex) : nullptr;
}

int Stage::rewardCount() const
{
    return BattleSettings::i->stageClearRewardCount;
}

void Stage::StartCoroutine(Coroutine routine)
{
    // Once EndCoroutines() has destroyed the host, the routine is dropped without running.
    // Handlers called during Exit() therefore can't start new work on the stage being left.
    if (host && !host->isDying()) host->Get<StageHost>()->StartCoroutine(std::move(routine));
}

// --- phases

void Stage::BuildPhases()
{
    const int count = static_cast<int>(reference->enemy.phase.size());
    for (int i = 0; i < count; ++i) {
        auto phase = std::make_unique<Phase>(*this, i, i + 1 == count);
        const auto ownDeck = [&](UnitCategoryName category) {
            return DeckExtension::ToDeck(context->deckModel(), UnitFactionName::Player, category,
                                         context->GetPlayerPhaseDeckIndex(i, category));
        };
        phase->player.core = ownDeck(UnitCategoryName::Core);
        phase->player.turret = ownDeck(UnitCategoryName::Turret);
        phase->player.combatant = ownDeck(UnitCategoryName::Combatant);
        WaveDecks::Fill(*phase);
        phaseList.push_back(std::move(phase));
    }
}

Phase* Stage::currentPhase() const
{
    return _phaseIndex >= 0 && _phaseIndex < static_cast<int>(phaseList.size()) ? phaseList[_phaseIndex].get()
                                                                                : nullptr;
}

void Stage::StartPhase(int index)
{
    if (index < 0 || index >= std::ssize(phaseList)) return;
    Phase* old = currentPhase();
    _phaseIndex = index;
    // `_phaseIndex` has already moved on, so during the old phase's exit currentPhase() returns
    // the new phase. Handlers have to use the phase they are given. Before the first phase `old`
    // is null, and nothing exits. Starting the current index again exits and re-enters the same
    // phase.
    if (old) old->Exit();
    currentPhase()->Enter();
}

Deck* Stage::CombatantDeck(int phase, UnitFactionName faction) const
{
    if (phase < 0 || phase >= static_cast<int>(phaseList.size())) return nullptr;
    const Phase& wave = *phaseList[phase];
    return faction == UnitFactionName::Player ? wave.player.combatant : wave.enemy.combatant;
}

// --- changing the stage

Stage* Stage::Create(ContextName contextName, StageQuality quality, int index)
{
    const Context* context = ContextExtension::ToContext(contextName);
    if (context && index < 0) index = context->stageControl.currentStageIdx();
    StageReference* row = context ? StageExtension::ToStageModel(contextName, quality, index) : nullptr;
    if (!row) {
        Log::Error("Stage Not Found: " + StageExtension::ToStageMID(contextName, index, quality));
        return nullptr;
    }
    // The index is passed along with the row because the row may be defined for an earlier stage.
    // If a row with idx 10 is found for index 12, the stage gets idx 12.
    return &StageExtension::ToStageEntity(*row, index);
}

bool Stage::Translate(ContextName context, StageQuality quality, int stageIndex)
{
    if (Job::i->isBusy()) return false;
    // Creating the stage comes before any change, so if there is no such stage, the current one
    // simply goes on.
    Stage* next = Create(context, quality, stageIndex);
    if (!next) return false;
    if (context == ContextName::Scenario)
        PlatformServices::Track(FormatText("LevelTrack_{0}_{1}", quality, stageIndex), "EnterTimes", "enter");
    // Fixes the old battle's result before the mask covers it, so that it isn't won or lost during
    // the change.
    if (current()) current()->SetConcluded();
    // Building the list also sets `UIMask::nextName`, so it has to happen before Run() reads that
    // name.
    Job::i->Enqueue(GetTranslateRoutines(next));
    Job::i->Run(UIMask::nextName);
    return true;
}

Coroutine Stage::TranslateRoutine(ContextName context, StageQuality quality, int stageIndex)
{
    Stage* next = Create(context, quality, stageIndex);
    if (!next) co_return;
    for (Coroutine& step : GetTranslateRoutines(next)) co_await std::move(step);
}

static Coroutine LoadScene(std::string name)
{
    // A stage may go without this scene, so an invalid name is no error. A scene that hasn't
    // loaded after one frame is logged, and the change of stage goes on without it.
    if (!StringValidationExtension::IsValid(name)) co_return;
    Scenes::LoadAdditively(name);
    co_await NextFrame();
    if (!Scenes::isLoaded(name)) Log::Error(FormatText("Scene Not Found: {0}", name));
}

static Coroutine BackUpSaves()
{
    co_await NextFrame(); // the changes of this frame are written at its end
    SavePackage::Sync();
}

static Coroutine UnloadScene(std::string name)
{
    Scenes::Unload(name);
    co_await NextFrame();
}

std::vector<Coroutine> Stage::GetTranslateRoutines(Ref<Stage> next)
{
    std::vector<Coroutine> steps;
    UIMask::nextName = UIProgressMask::className;
    const Ref<Stage> old = _current;
    const StageSceneData& scene = next->reference->scene;
    // A scene that both stages share is neither unloaded nor loaded again. If the old stage has
    // background A and pathway P, and the next has A and Q, only P is unloaded and Q loaded.
    // Without an old stage both flags are false, so both scenes are loaded.
    const bool keepsBackground = old && old->reference->scene.background == scene.background;
    const bool keepsPathway = old && old->reference->scene.pathway == scene.pathway;
    // Runs while the list is being built, well ahead of the LoadScene() step, so that the
    // background can load during the steps between.
    if (!keepsBackground && StringValidationExtension::IsValid(scene.background))
        Scenes::PrepareAsync(scene.background);
    if (old) {
        steps.push_back(EndCoroutines(old)); // first, so that no unit enters the battlefield after Figure::Clear()
        steps.push_back(Figure::Clear());
        steps.push_back(Exit(old));
        steps.push_back(ObjectPool::DespawnAllClonesRoutine());
        // Stages with the same enemy model can reuse the pooled objects, so these are destroyed
        // only when the model changes.
        if (old->reference->enemy.model != next->reference->enemy.model)
            steps.push_back(ObjectPool::DestroyAllPoolItemRoutine());
        if (!keepsBackground) steps.push_back(UnloadScene(old->reference->scene.background));
        if (!keepsPathway) steps.push_back(UnloadScene(old->reference->scene.pathway));
    }
    // Comes after Exit(), so that the backup includes what the exit handlers have changed.
    steps.push_back(BackUpSaves());
    steps.push_back(UI::Clear());
    steps.push_back(UIHudInstance::Clear());
    if (!keepsBackground) steps.push_back(LoadScene(scene.background));
    // Has to come before Enter(), because it takes `_current` for the old stage.
    steps.push_back(SetAppBackground(next));
    if (!keepsPathway) steps.push_back(LoadScene(scene.pathway));
    steps.push_back(Enter(next));
    return steps;
}

// Replaces the interface's background, unless the next stage has the same one.
Coroutine Stage::SetAppBackground(Ref<Stage> stage)
{
    const std::string& name = stage->reference->scene.appBackground;
    if (_current && _current->reference->scene.appBackground == name) {
        // Both stages now refer to the same object. It is destroyed only when a stage with another
        // background follows.
        stage->appBackground = _current->appBackground;
        co_return;
    }
    if (_current && _current->appBackground) Destroy(*_current->appBackground);
    if (const auto* original = ResourceCache::LoadUI<SceneObject>({"App Backgrounds", name}))
        stage->appBackground = &AddChild(UI::i->object(), *original);
}

Coroutine Stage::Enter(Ref<Stage> stage)
{
    // Here `_previous` is the stage before the one just left. That one takes its place in the next
    // line and can still be read through previous().
    if (_previous) _previous->Dispose();
    _previous = _current;
    _current = stage;
    Trigger::Register(*stage);
    stage->context->OnStageEnter(*stage);
    co_await stage->OnStageEnterRoutine();
    co_await ObjectPool::RegisterSelectionGizmos();
    co_await ObjectPool::RegisterStateParticles();
    Audio::PlayPlaylist(stage->reference->scene.bgm);
    // The stage's own preparations and the pools are finished before units can be asked for. As
    // phase 0 starts before StageEnter is reported, listeners to StageEnter already find a current
    // phase, while PhaseEnter reaches the bus first.
    stage->StartPhase(0);
    Events::StageEnter.Report(stage);
    if (UICoreWarningOverlay::i) Destroy(UICoreWarningOverlay::i->object());
}

Coroutine Stage::EndCoroutines(Ref<Stage> stage)
{
    if (stage->host) Destroy(*stage->host);
    co_return;
}

Coroutine Stage::Exit(Ref<Stage> stage)
{
    // The phase exits while the stage is still registered for triggers and before its context is
    // told that the stage ends.
    if (Phase* phase = stage->currentPhase()) phase->Exit();
    co_await stage->OnStageExitRoutine();
    Buff::Clear();
    Trigger::Unregister(*stage);
    Events::StageExit.Report(stage);
    stage->context->OnStageExit();
}

// --- StageExtension

StageReference* StageExtension::ToStageModel(ContextName context, StageQuality quality, int idx)
{
    return StageTable::Find(context, quality, idx);
}

Stage& StageExtension::ToStageEntity(StageReference& reference, int idx)
{
    switch (reference.mode) {
    case StageMode::Defence: return CreateInstance<DefenceStage>(&reference, idx);
    case StageMode::Siege: return CreateInstance<SiegeStage>(&reference, idx);
    case StageMode::Cinema: return CreateInstance<CinemaStage>(&reference, idx);
    // These modes share BaseStage. They are listed instead of using `default`, so that a compiler
    // can warn when a new mode isn't handled.
    case StageMode::Base:
    case StageMode::Camp:
    case StageMode::Arena: break;
    }
    return CreateInstance<BaseStage>(&reference, idx);
}

Vector3 StageExtension::ToUIPoint(Vector3 pathwayPoint)
{
    return BattleCamera::i ? BattleCamera::i->ToInterface(pathwayPoint) : Vector3{};
}
