// A stage is a place of the game: the lobby or a battle. The code calls a change of stage a translation: behind the
// progress mask, the game leaves the old stage, replaces its scenes and enters the new stage.
//
//   Stage::Translate(ContextName::Scenario, StageQuality::Normal, 12);
//   Stage::current()->isConcluded()
//
// The subclasses are in battle_stage.h, stage_kinds.h and siege_stage.h.
#pragma once

#include "engine/coroutine.h"
#include "events/trigger.h"
#include "stages/phase.h"
#include "stages/stage_table.h"

#include <limits>
#include <memory>
#include <vector>

class ClearBonusChestReference;
class Context;
class CreepChanceReference;
class DifficultyMatrixReference;
class MobGroupReference;
class SceneObject;

class Stage : public ConsumableInstance<StageReference, StageTable>, public ITriggerEventListener {
public:
    // Return the stage that the player is in, and the one before it. Either may be `nullptr`.
    static Stage* current() { return _current; }
    static Stage* previous() { return _previous; }
    static bool currentIsLobby();
    static bool isFighting(); // the current stage is a battle that isn't over yet
    // Sets current() and previous() to `nullptr`.
    static void Reset();

    // Starts the change to a stage. A negative index means the player's current stage in that context. Returns false if
    // there is no such stage, or while a mask or a job runs, as during another change of stage.
    static bool Translate(ContextName context, StageQuality quality, int stageIndex);
    // Changes the stage as part of a job that the caller runs, without the checks of Translate().
    static Coroutine TranslateRoutine(ContextName context, StageQuality quality, int stageIndex);

    Stage(StageReference* reference, int idx);
    ~Stage() override;
    void OnCreate() override;
    void OnDispose() override;

    // --- definition
    const int idx; // may exceed reference->idx: a definition serves all stages up to the next definition
    const Ref<Context> context;
    std::string SID() const { return StageExtension::ToStageSID(reference->context, idx, quality()); }
    StageQuality quality() const { return reference->quality; }
    StageMode mode() const { return reference->mode; }
    std::string displayTitle() const { return reference->GetDisplayTitle(); }
    std::string locationName() const { return reference->GetLocationName(); }
    // The rows of four tables that apply to this stage; `nullptr` if a table has no such row.
    const MobGroupReference* mobGroup = nullptr;
    const DifficultyMatrixReference* levelTable = nullptr;
    const CreepChanceReference* creepChanceModel = nullptr;
    const ClearBonusChestReference* clearBonusModel = nullptr;
    int rewardCount() const;  // how many rewards a victory draws from clearBonusModel
    int clearBonusFactor = 1; // multiplies the amounts of the drawn rewards

    // --- phases
    std::vector<std::unique_ptr<Phase>> phaseList;
    int phaseIndex() const { return _phaseIndex; } // -1 before the first phase
    Phase* currentPhase() const;
    void StartPhase(int index); // does nothing if there is no such phase
    // Returns the player's deck of combatants or, for any other faction, the enemies' deck. The player usually has a
    // deck only in phase 0.
    Deck* CombatantDeck(int phase, UnitFactionName faction) const;

    // Returns whether the stage is won, lost or being left: the result can't change any more.
    bool isConcluded() const { return _isConcluded; }
    void SetConcluded() { _isConcluded = true; }

    int lostChests = 0; // chests that the player lost because the bag was full

    // Starts a coroutine, which is stopped if it's still running when the player leaves the stage.
    void StartCoroutine(Coroutine routine);

    // --- for subclasses to override
    virtual bool useCombatantDeck() const { return true; }
    virtual bool useTurretDeck() const { return false; }
    virtual bool useCoreDeck() const { return false; }
    // Returns the first phase in which the player's combatants enter at intervals instead of together.
    virtual int combatantSequencialEnteringPhaseIndex() const { return std::numeric_limits<int>::max(); }
    // Returns the post that the unit of a slot walks to, or `nullptr`.
    virtual SceneObject* GetUnitDestinationPosition(int phaseIndex, UnitFactionName faction, UnitCategoryName category,
                                                    int slotIndex) const;
    virtual void OnPhaseEnter(Phase&) {}
    virtual void OnLastPhaseEnter(Phase&) {}
    virtual void OnPhaseExit(Phase&) {}
    virtual void OnLastPhaseExit(Phase&) {}

protected:
    virtual Coroutine OnStageEnterRoutine() = 0;
    virtual Coroutine OnStageExitRoutine() { co_return; }

private:
    static Stage* Create(ContextName context, StageQuality quality, int index);
    static std::vector<Coroutine> GetTranslateRoutines(Ref<Stage> next);
    static Coroutine Enter(Ref<Stage> stage);
    static Coroutine EndCoroutines(Ref<Stage> stage);
    static Coroutine Exit(Ref<Stage> stage);
    static Coroutine SetAppBackground(Ref<Stage> stage);
    void BuildPhases();

    static inline Ref<Stage> _current, _previous;
    Ref<SceneObject> host; // runs the stage's coroutines
    Ref<SceneObject> appBackground;
    int _phaseIndex = -1;
    bool _isConcluded = false;
};
