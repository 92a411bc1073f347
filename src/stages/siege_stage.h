// The player carries his fire to a nest of the night and breaks it. Guards stand before it, and it sends more from time
// to time. Whoever holds out sees the fire catch: then the nest sends nobody any more and burns down by itself.
#pragma once

#include "stages/battle_stage.h"

class SiegeStage : public BattleStage {
public:
    using BattleStage::BattleStage;
    void OnCreate() override;
    void OnPhaseEnter(Phase& phase) override;
    bool useTurretDeck() const override { return true; }
    bool useCoreDeck() const override { return true; }

protected:
    Routine OnStageEnterRoutine() override;
    UnitFactionName contestedSide(UnitFactionName) const override { return UnitFactionName::Bot; }
    // But what the nest sends goes for the heroes' camp: those who only waited could be shot from afar. No post can do
    // that for them: whoever is of the night begins at the one he heads for, and those of phase 0 serve all phases.
    SceneObject* GetUnitDestinationPosition(int phaseIndex, UnitFactionName faction, UnitCategoryName category,
                                            int slotIndex) const override;
    bool CheckStageWin() const override;
    bool CheckStageLose() const override;
    bool CheckPhaseWin() const override;
    bool isNextWaveDue() const override;

private:
    std::vector<Unit*> AllNests() const;
    std::vector<Unit*> FindNests() const; // those that stand
    bool hasFallen() const;               // the last of them, though it may still be seen
    void ShowFire(Unit& nest) const;
    Routine BurnDown();
    Routine FallWithTheNest();

    bool isBurning = false;
};
