// The base of all battles. Starts one phase after the other, casts skills automatically, and checks for victory and
// defeat whenever a unit leaves the battlefield.
#pragma once

#include "stages/stage.h"

class BattleStage : public Stage {
public:
    using Stage::Stage;
    void OnCreate() override;

    void OnPhaseEnter(Phase& phase) override;
    void OnPhaseExit(Phase& phase) override;

    int skillCount = 0;   // skills that the player's units have cast
    float phaseTimer = 0; // seconds of battle time since the phase began; stays 0 in the last phase

    // Return whether the latest "StageWin" or "StageLose" event was about this stage.
    bool CheckWinningStage() const;
    bool CheckLosingStage() const;

    // Returns the factor for all healing in the current battle. It sinks from 1 to 0 after a long time without a new
    // phase or a defeated enemy: otherwise two factions that heal could fight forever.
    static float HealingFactor();

protected:
    Coroutine OnStageEnterRoutine() override;
    Coroutine OnStageExitRoutine() override;
    virtual void OpenScreens();

    virtual bool CheckStageWin() const = 0;
    virtual bool CheckStageLose() const = 0;
    virtual bool CheckPhaseWin() const = 0; // only used in stages without a phase timer
    // Returns true when the phase timer has run out or, in stages without one, when CheckPhaseWin() does.
    virtual bool isNextWaveDue() const;

    // Returns whether the unit is an enemy that wasn't summoned.
    static bool isEnemy(const Unit& unit);

    // The units of `side` walk to the posts of one faction. Returns that faction.
    virtual UnitFactionName contestedSide(UnitFactionName side) const = 0;
    SceneObject* GetUnitDestinationPosition(int phaseIndex, UnitFactionName faction, UnitCategoryName category,
                                            int slotIndex) const override;

    // Counts the units of a deck that aren't defeated yet, including those that haven't entered the battlefield.
    static int CountRemaining(const Ref<Deck>& deck);
    int CountPhaseEnemies() const;
    int CountRemaining(Phase::Faction Phase::*side, Ref<Deck> Phase::Faction::*deck) const; // in all phases

private:
    void ActivateInitializedUnit();
    void UpdateTimer();
    void YieldPhase();
    void RefreshAutoSkillCast();
    void AutoCastSkill();
    void CheckWinOrLose();
    void OnStageWin();
    void ShowAdAfterWin() const;
    void OnStageLose();
    void UnlockNextSpots();

    TriggerRegistryList phaseTriggers; // registered while a phase runs
    float sinceProgress = 0;           // seconds of battle time since a phase began or an enemy was defeated
    bool autoSkillCast = false;
    float autoCastTimer = 0; // seconds until the next automatic casts
};
