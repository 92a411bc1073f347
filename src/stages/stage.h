// The place where the game is: the lobby, or a battle. Going anywhere is a translation: the old stage is left, its
// scenes are changed for those of the new one, and that is entered, all behind the progress mask.
//
//   Stage::Translate(ContextName::Scenario, StageQuality::Normal, 12);
//   Stage::current()->isConcluded()
//
// What differs between the kinds of stages stands in the virtual operations; battle_stage.h and stage_kinds.h have the
// kinds.
#pragma once

#include "data/trigger.h"
#include "platform/routine.h"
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
    // The one that is entered, and the one before.
    static Stage* current() { return _current; }
    static Stage* previous() { return _previous; }
    static bool currentIsLobby();
    // Forgets both.
    static void Reset();

    // Goes to a stage; an index below 0 is where the player is in that mode. Does nothing and answers false while
    // the game is on its way already, and when there is no such stage.
    static bool Translate(ContextName context, StageQuality quality, int stageIndex);
    // The same as one piece of work for the job queue.
    static Routine TranslateRoutine(ContextName context, StageQuality quality, int stageIndex);

    Stage(StageReference* reference, int idx);
    ~Stage() override;
    void OnCreate() override;
    void OnDispose() override;

    // --- what it is
    const int idx; // may be beyond the definition's, which then serves all that follow
    const Ref<Context> context;
    std::string SID() const { return StageExtension::ToStageSID(reference->context, idx, quality()); }
    StageQuality quality() const { return reference->quality; }
    StageMode mode() const { return reference->mode; }
    std::string displayTitle() const { return reference->GetDisplayTitle(); }
    std::string locationName() const { return reference->GetLocationName(); }
    const MobGroupReference* mobGroup = nullptr; // each none without a row
    const DifficultyMatrixReference* levelTable = nullptr;
    const CreepChanceReference* creepChanceModel = nullptr;
    const ClearBonusChestReference* clearBonusModel = nullptr;
    int rewardCount() const;  // how often its winner draws there
    int clearBonusFactor = 1; // what is drawn comes so many times

    // --- its waves
    std::vector<std::unique_ptr<Phase>> phaseList;
    int phaseIndex() const { return _phaseIndex; } // -1 before the first
    Phase* currentPhase() const;
    void StartPhase(int index); // one that the stage doesn't have: no effect
    // The first phase has the player's units; those of foes differ from phase to phase.
    Deck* CombatantDeck(int phase, UnitFactionName faction) const;

    // Won, lost or being left: nothing is decided here any more.
    bool isConcluded() const { return _isConcluded; }
    void SetConcluded() { _isConcluded = true; }

    int lostChests = 0; // fell while the bag was full

    // Runs while the stage is played; what is still going on when it is left ends then.
    void StartRoutine(Routine routine);

    // --- what the kinds differ in
    virtual bool useCombatantDeck() const { return true; }
    virtual bool useTurretDeck() const { return false; }
    virtual bool useCoreDeck() const { return false; }
    // From this phase on the player's combatants come one after the other.
    virtual int combatantSequencialEnteringPhaseIndex() const { return std::numeric_limits<int>::max(); }
    // Where the unit of a slot walks to.
    virtual SceneObject* GetUnitDestinationPosition(int phaseIndex, UnitFactionName faction, UnitCategoryName category,
                                                    int slotIndex) const;
    virtual void OnPhaseEnter(Phase&) {}
    virtual void OnLastPhaseEnter(Phase&) {}
    virtual void OnPhaseExit(Phase&) {}
    virtual void OnLastPhaseExit(Phase&) {}

protected:
    virtual Routine OnStageEnterRoutine() = 0;
    virtual Routine OnStageExitRoutine() { co_return; }

private:
    static Stage* Create(ContextName context, StageQuality quality, int index);
    static std::vector<Routine> GetTranslateRoutines(Ref<Stage> next);
    static Routine Enter(Ref<Stage> stage);
    static Routine EndRoutines(Ref<Stage> stage);
    static Routine Exit(Ref<Stage> stage);
    static Routine SetAppBackground(Ref<Stage> stage);
    void BuildPhases();

    static inline Ref<Stage> _current, _previous;
    Ref<SceneObject> host; // of its routines
    Ref<SceneObject> appBackground;
    int _phaseIndex = -1;
    bool _isConcluded = false;
};
