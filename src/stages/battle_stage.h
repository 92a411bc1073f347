// What all battles share: waves that follow each other, automatic casting, and the test for victory and defeat whenever
// a unit leaves the field.
#pragma once

#include "stages/stage.h"

class BattleStage : public Stage {
public:
    using Stage::Stage;
    void OnCreate() override;

    void OnPhaseEnter(Phase& phase) override;
    void OnPhaseExit(Phase& phase) override;

    float phaseTimer = 0; // seconds of battle in this phase

    // Whether it is this stage that the bus tells of as won, or lost.
    bool CheckWinningStage() const;
    bool CheckLosingStage() const;

    // What is left of each heal in the present battle. When for a long time no foe has come or fallen it is less and
    // less: two sides that only heal would never come to an end.
    static float HealingFactor();

protected:
    Routine OnStageEnterRoutine() override;
    Routine OnStageExitRoutine() override;
    virtual void OpenScreens();

    virtual bool CheckStageWin() const = 0;
    virtual bool CheckStageLose() const = 0;
    virtual bool CheckPhaseWin() const = 0; // asked only where waves don't go by the clock
    // A wave comes when its time is over; without such a time, when nobody of the one before is left.
    virtual bool isNextWaveDue() const;

    // One whom the night itself has sent.
    static bool isFoe(const Unit* unit);

    // To whose posts the units of a side walk.
    virtual UnitFactionName contestedSide(UnitFactionName side) const = 0;
    SceneObject* GetUnitDestinationPosition(int phaseIndex, UnitFactionName faction, UnitCategoryName category,
                                            int slotIndex) const override;

    // Units of a deck that have still to be beaten, those who haven't come yet too.
    static int CountRemaining(const Ref<Deck>& deck);
    int CountPhaseFoes() const;
    int CountRemaining(Phase::Faction Phase::*side, Ref<Deck> Phase::Faction::*deck) const; // of all phases

private:
    void ActivateInitializedUnit();
    void UpdateTimer();
    void YieldPhase();
    void RefreshAutoSkillCast();
    void AutoCastSkill();
    void CheckWinOrLose();
    void OnStageWin();
    void AskSomethingForNights() const;
    void OnStageLose();
    void UnlockNextSpots();

    TriggerRegistryList phaseTriggers; // on the bus while a phase runs
    float sinceProgress = 0;           // seconds of battle
    bool autoSkillCast = false;
    float autoCastTimer = 0; // seconds until the next turn of casting
};
